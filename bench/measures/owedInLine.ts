import { bringOwedIntoLine } from '@/sync/owedInLine';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  let longest = 0;
  const look = () =>
    bringOwedIntoLine(shop.businessId, { seesAllMoney: true, collected: [] }, async () => {});
  return {
    name: 'What is owed brought into line after a pull',
    app: look,
    bare: await recordReads(shop, look, (ms) => {
      longest = Math.max(longest, ms);
    }),
    finish: async () => `longest statement ${longest.toFixed(1)} ms`,
  };
};

export default measure;
