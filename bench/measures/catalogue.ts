/*
 * Compares the app's catalogue with one query that returns articles with their sales and stock.
 */
import { getCatalogue } from '@/services/catalogue/catalogue';
import type { MakeMeasure } from '../run';

/**
 * Sales and stock are summed per article before they are joined: joined directly, 3 sale lines and
 * 4 movements would give 12 rows and wrong sums. The left joins keep articles that never sold, and
 * SQLite puts their empty `last` at the end.
 */
export const SQL = `
  SELECT a.id, a.name, a.article_type, a.selling_price, a.low_stock_threshold, sold.*, stock.*
  FROM articles a
  LEFT JOIN (SELECT article_id, COUNT(*) AS lines, MAX(sale_date) AS last
             FROM sales JOIN sale_items ON sale_id = sales.id
             WHERE business_id = @businessId AND sale_status = 'ACTIVE' GROUP BY article_id) sold
    ON sold.article_id = a.id
  LEFT JOIN (SELECT article_id, SUM(iif(direction = 'IN', quantity, -quantity)) AS balance,
               MAX(movement_type IN ('INITIAL_STOCK', 'RESTOCK')) AS tracked
             FROM stock_movements WHERE business_id = @businessId AND movement_status = 'ACTIVE' GROUP BY article_id) stock
    ON stock.article_id = a.id
  WHERE a.business_id = @businessId AND a.status = 'ACTIVE' ORDER BY last DESC`;

const measure: MakeMeasure = ({ bare, businessId }) => ({
  name: 'Catalogue of 5,000 articles, 100,000 sales',
  app: () => getCatalogue(businessId),
  bare: () => bare.prepare(SQL).all({ businessId }),
});

export default measure;
