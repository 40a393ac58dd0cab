/*
 * Sets getStockAlerts against a single query that nets the active movements per article and keeps
 * what is at or below zero or its own threshold, lowest stock first.
 */
import { getStockAlerts } from '@/services/home/figures';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = ({ bare, businessId }) => ({
  name: 'Stock alerts, 1,500 of 5,000 articles',
  app: () => getStockAlerts(businessId),
  // With 5 in and 3 out the stock is 2, listed from a threshold of 2 upwards. The inner join drops
  // articles without an active movement.
  bare: () =>
    bare
      .prepare(
        `SELECT a.id, a.name, m.stock FROM articles a JOIN (
           SELECT article_id, SUM(iif(direction = 'IN', quantity, -quantity)) AS stock FROM stock_movements
           WHERE business_id = ? AND movement_status = 'ACTIVE' GROUP BY article_id
         ) m ON m.article_id = a.id
         WHERE a.business_id = ? AND (m.stock <= 0 OR m.stock <= a.low_stock_threshold) ORDER BY m.stock`,
      )
      .all(businessId, businessId),
});

export default measure;
