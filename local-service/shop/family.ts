import type { PublicShop } from '@/api/shop';
import type { ServiceDatabase } from '../database';
import type { Family } from '../family';
import { listPlacedBusinesses, listShownArticles, openShopSlug } from '../network/businesses';
import { refuse } from '../refusals';
import { addOrderPaths } from './orderPaths';
import { createOrderTables } from './orders';
import { indexSalesByMessage } from './paidAtTill';
import { addRecommendationPaths, createRecommendationTable } from './recommendations';
import { createBudgetTables } from './startupBudgets';

/** Online shops, orders and reservations. */
export const shop: Family = {
  createTables(db) {
    createOrderTables(db);
    indexSalesByMessage(db);
    createBudgetTables(db);
    createRecommendationTable(db);
  },
  addPaths(paths, db) {
    addOrderPaths(paths, db);
    addRecommendationPaths(paths, db);
    const { anyone } = paths;
    anyone.get<PublicShop>('/boutique/:slug/data', ({ param }) => {
      const business = findOpenShop(db, param('slug'));
      if (!business) throw refuse(404, "Cette boutique n'existe pas ou n'est plus active.");
      return {
        business: {
          id: business.id,
          name: business.business_name,
          logoUri: business.logo_uri ?? null,
          address: business.address ?? null,
          city: business.city ?? null,
          phone: business.phone_number ?? null,
        },
        articles: listShownArticles(db, business.id).map((article) => ({
          id: article.id,
          name: article.name,
          photo_uri: article.photo_uri ?? null,
          selling_price: article.selling_price,
          unit_of_measure: article.unit_of_measure ?? null,
          promoPrice: null,
          promoTitle: null,
          promoType: null,
          averageRating: null,
          reviewCount: 0,
        })),
      };
    });
  },
};

const findOpenShop = (db: ServiceDatabase, slug: string) =>
  listPlacedBusinesses(db).find((business) => openShopSlug(business) === slug);
