import { getBusinessById } from '@/services/accounts/businesses';
import { getArticleCategories } from '@/services/catalogue/articleCategories';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const read = () =>
    Promise.all([
      getBusinessById(shop.businessId),
      getArticlesByBusiness(shop.businessId),
      getArticleCategories(shop.businessId),
    ]);
  return { name: 'Open the management of the online shop', app: read, bare: await recordReads(shop, read) };
};

export default measure;
