import { createGroupedOpportunity } from '@/services/offers/offers';
import { recordBare } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const articles = await shop.db.all<{ id: string; name: string }>('SELECT id, name FROM articles LIMIT 30');
  const publish = () =>
    createGroupedOpportunity({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      type: 'PROMOTION',
      title: 'Promotion de la semaine',
      items: articles.map(({ id, name }) => ({ articleId: id, articleName: name, priceAmount: 500 })),
    });
  return { name: 'Publish a promotion of 30 articles', app: publish, bare: await recordBare(shop, publish) };
};

export default measure;
