import { getQuotesByBusiness } from '@/services/quotes/quotes';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const read = () => getQuotesByBusiness(shop.businessId);
  return { name: 'List of 5,000 quotes', app: read, bare: await recordReads(shop, read) };
};

export default measure;
