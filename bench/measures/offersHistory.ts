import { getOpportunitiesForBusiness, getOpportunityItems } from '@/services/offers/offers';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const read = async () => {
    const offers = await getOpportunitiesForBusiness(shop.businessId);
    await getOpportunityItems(offers.map(({ id }) => id));
  };
  return { name: 'History of 500 offers with pictures', app: read, bare: await recordReads(shop, read) };
};

export default measure;
