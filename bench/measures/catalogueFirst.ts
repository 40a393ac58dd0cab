import { getCatalogue, getUncountedCatalogue } from '@/services/catalogue/catalogue';
import { median } from '../../tests/support/median';
import type { MakeMeasure } from '../run';
import { SQL } from './catalogue';

/** The first visit adds up all sales. A sale recorded meanwhile must not notice. */
const measure: MakeMeasure = async ({ bare, businessId, db }) => {
  await getCatalogue(businessId);
  let shown = 0;
  const longestWaits: number[] = [];
  return {
    name: 'Catalogue, first count of 100,000 sales',
    prepare: () => db.run('UPDATE rewrites SET times = times + 1'),
    app: async () => {
      const start = performance.now();
      await getUncountedCatalogue(businessId);
      shown = performance.now() - start;
      let counting = true;
      const count = getCatalogue(businessId).finally(() => {
        counting = false;
      });
      let longest = 0;
      while (counting) {
        const asked = performance.now();
        await db.first('SELECT 1');
        longest = Math.max(longest, performance.now() - asked);
      }
      await count;
      longestWaits.push(longest);
    },
    bare: () => bare.prepare(SQL).all({ businessId }),
    rounds: 10,
    finish: async () => {
      const wait = median(longestWaits);
      return `listed after ${shown.toFixed()} ms; others mostly waited up to ${wait.toFixed()} ms`;
    },
  };
};

export default measure;
