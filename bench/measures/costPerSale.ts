import { computeAverageOperationalCostPerSale } from '@/engine/costing/operationalCost';
import { OPENING } from '../fillShop';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = ({ bare, businessId }) => {
  // A young business has no cost per sale yet.
  bare
    .prepare('UPDATE businesses SET created_at = ? WHERE id = ?')
    .run(new Date(OPENING).toISOString(), businessId);
  const since = new Date(Date.now() - 30 * 86_400_000).toISOString();
  return {
    name: 'What running the shop costs for each sale',
    app: () => computeAverageOperationalCostPerSale(businessId),
    bare: () => {
      bare
        .prepare(
          `SELECT sum(e.amount) FROM expenses e LEFT JOIN expense_categories c ON c.id = e.category_id
           WHERE e.business_id = ? AND e.expense_status = 'ACTIVE' AND e.expense_date >= ?
             AND c.default_code IS NOT 'GOODS_PURCHASE' AND e.id NOT IN
               (SELECT expense_id FROM reappro_orders WHERE business_id = ? AND expense_id IS NOT NULL)`,
        )
        .get(businessId, since, businessId);
      // By its index, so that the app is seen to read the year.
      bare
        .prepare(
          `SELECT count(*) FROM sales INDEXED BY idx_sales_date
           WHERE business_id = ? AND sale_date >= ? AND sale_status = 'ACTIVE'`,
        )
        .get(businessId, since);
    },
  };
};

export default measure;
