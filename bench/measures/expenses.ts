import { getExpenses } from '@/services/catalogue/expenses';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const read = async () => {
    await getExpenses(shop.businessId);
    await getExpenses(shop.businessId, { period: 'MONTH' });
    await getExpenses(shop.businessId, { search: 'transport' });
  };
  return {
    name: '5,000 expenses: all, the month, a search',
    app: read,
    bare: await recordReads(shop, read),
  };
};

export default measure;
