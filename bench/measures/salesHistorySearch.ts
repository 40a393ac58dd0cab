import { countSales, getSalesHistory } from '@/services/sales/salesHistory';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const read = async () => {
    await getSalesHistory(shop.businessId, { search: 'client 12', limit: 50 });
    await countSales(shop.businessId, { search: 'client 12' });
  };
  return {
    name: "Search for a customer in the sales' history",
    app: read,
    bare: await recordReads(shop, read),
  };
};

export default measure;
