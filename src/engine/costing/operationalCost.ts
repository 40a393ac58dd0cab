import { getDatabase } from '@/db/connection';
import type { BusinessRow } from '@/db/rows';
import { beginningOfNetworkIds, NETWORK_CATEGORIES } from '@/services/catalogue/expenseCategories';

const DAY_MS = 86_400_000;
/** A younger business has too few sales for its rent to be spread over them. */
const KNOWN_AFTER_DAYS = 90;
const WINDOW_DAYS = 30;

/**
 * What running the business costs for each sale, by the last 30 days. Goods are left out: those bought for an article are
 * its own cost, wherever their expense was filed, and no other article's.
 */
export async function computeAverageOperationalCostPerSale(businessId: string): Promise<number> {
  const db = await getDatabase();
  const business = await db.first<Pick<BusinessRow, 'created_at'>>(
    'SELECT created_at FROM businesses WHERE id = ?',
    [businessId],
  );
  const now = Date.now();
  if (!business || now - Date.parse(business.created_at) < KNOWN_AFTER_DAYS * DAY_MS) return 0;
  const since = new Date(now - WINDOW_DAYS * DAY_MS).toISOString();
  const { goods } = NETWORK_CATEGORIES;
  const { expenses, sales } = (await db.first<{ expenses: number; sales: number }>(
    `SELECT
       (SELECT coalesce(sum(e.amount), 0) FROM expenses e LEFT JOIN expense_categories c ON c.id = e.category_id
        WHERE e.business_id = ? AND e.expense_status = 'ACTIVE' AND e.expense_date >= ?
          AND c.default_code IS NOT 'GOODS_PURCHASE' AND NOT (c.source IS 'NETWORK' AND (c.name = ? OR c.id LIKE ? || '%'))
          AND e.id NOT IN (SELECT expense_id FROM reappro_orders
            WHERE business_id = ? AND status = 'ACTIVE' AND expense_id IS NOT NULL)) AS expenses,
       (SELECT count(*) FROM sales
        WHERE business_id = ? AND sale_date >= ? AND sale_status = 'ACTIVE') AS sales`,
    [businessId, since, goods, beginningOfNetworkIds(businessId, goods), businessId, businessId, since],
  ))!;
  return sales === 0 ? 0 : expenses / sales;
}
