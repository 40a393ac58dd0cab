import { getOpenDebts } from '@/services/sales/debts';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const read = () => getOpenDebts(shop.businessId);
  return { name: 'Debts list', app: read, bare: await recordReads(shop, read) };
};

export default measure;
