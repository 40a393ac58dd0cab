/*
 * Compares the app's two stock reads, awaited one after the other and timed as one, with two bare
 * queries: the articles by name, and one pass over the active movements grouped by article.
 */
import { getNotYetIntegratedProducts, getStockList } from '@/services/catalogue/stock';
import type { MakeMeasure } from '../run';

const TRACKING = `('INITIAL_STOCK', 'RESTOCK')`;

const measure: MakeMeasure = ({ bare, businessId }) => ({
  name: 'Stock list of 5,000 articles, 100,000 sales',
  app: async () => {
    await getStockList(businessId);
    await getNotYetIntegratedProducts(businessId);
  },
  bare: () => {
    const products = bare
      .prepare(
        `SELECT id, name, unit_of_measure, low_stock_threshold FROM articles WHERE business_id = ? ORDER BY name`,
      )
      .all(businessId);
    // MAX over the IN test gives 1 as soon as one movement has a type from TRACKING, otherwise 0.
    const levels = bare
      .prepare(
        `SELECT article_id, SUM(iif(direction = 'IN', quantity, -quantity)), MAX(movement_type IN ${TRACKING})
         FROM stock_movements WHERE business_id = ? AND movement_status = 'ACTIVE' GROUP BY article_id`,
      )
      .all(businessId);
    return { products, levels };
  },
});

export default measure;
