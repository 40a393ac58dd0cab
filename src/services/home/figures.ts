import { getDatabase } from '@/db/connection';
import { getStockList } from '@/services/catalogue/stock';
import { OPEN_CHANGE_DUES, OPEN_DEBTS } from '@/services/sales/owed';

export type Period = 'TODAY' | 'WEEK' | 'MONTH';

/** Amounts in the business's currency. */
export interface DashboardSummary {
  /** What came into the shop; negative when more was given back than taken. */
  encaisse: number;
  depenses: number;
  /** Owed today, whatever the period. */
  dettesEnCours: number;
  monnaiesEnCours: number;
}

export interface StockAlert {
  articleId: string;
  articleName: string;
  currentStock: number;
  threshold: number;
  isOutOfStock: boolean;
}

const DAYS_BEFORE_TODAY: Record<Period, number> = { TODAY: 0, WEEK: 6, MONTH: 30 };

/** Periods begin at midnight on the phone's clock. */
export function periodStartISO(period: Period): string {
  const today = new Date();
  const day = today.getDate() - DAYS_BEFORE_TODAY[period];
  return new Date(today.getFullYear(), today.getMonth(), day).toISOString();
}

export async function getDashboardSummary(businessId: string, period: Period): Promise<DashboardSummary> {
  const db = await getDatabase();
  const start = periodStartISO(period);
  const sums = await db.first<
    DashboardSummary & { paidFromTill: number | null; back: number | null; expensesReduceCash: number | null }
  >(
    // What was ordered and paid online has left the online balance, not the till. The money of an expense of an earlier
    // day that is taken back is in the till again on that day, as that of a cancelled sale leaves it then.
    `WITH spent AS (
       SELECT amount, network_order_id FROM expenses
       WHERE business_id = ? AND expense_date >= ? AND expense_status = 'ACTIVE'
     )
     SELECT
       (SELECT sum(CASE WHEN movement_type IN ('SALE_PAYMENT', 'DEBT_PAYMENT') THEN amount ELSE -amount END)
        FROM financial_movements
        WHERE business_id = ? AND movement_date >= ? AND movement_status = 'ACTIVE'
          AND movement_type IN ('SALE_PAYMENT', 'DEBT_PAYMENT', 'SALE_CANCELLATION', 'CHANGE_RETURN')) AS encaisse,
       (SELECT sum(amount) FROM spent) AS depenses,
       (SELECT sum(amount) FROM spent WHERE network_order_id IS NULL) AS paidFromTill,
       (SELECT sum(m.amount) FROM financial_movements m CROSS JOIN expenses e ON e.id = m.source_entity_id
        WHERE m.business_id = ? AND m.movement_date >= ? AND m.movement_type = 'EXPENSE_CANCELLATION'
          AND e.expense_date < ? AND e.expense_status = 'CANCELLED' AND e.network_order_id IS NULL) AS back,
       (SELECT sum(still_owed) FROM ${OPEN_DEBTS} WHERE business_id = ?) AS dettesEnCours,
       (SELECT sum(still_owed) FROM ${OPEN_CHANGE_DUES} WHERE business_id = ?) AS monnaiesEnCours,
       (SELECT link_expenses_to_cash FROM businesses WHERE id = ?) AS expensesReduceCash`,
    [businessId, start, businessId, start, businessId, start, start, businessId, businessId, businessId],
  );
  const { encaisse, depenses, dettesEnCours, monnaiesEnCours, paidFromTill, back, expensesReduceCash } =
    sums!;
  return {
    encaisse: (encaisse ?? 0) - (expensesReduceCash === 1 ? (paidFromTill ?? 0) - (back ?? 0) : 0),
    depenses: depenses ?? 0,
    dettesEnCours: dettesEnCours ?? 0,
    monnaiesEnCours: monnaiesEnCours ?? 0,
  };
}

/** What has run out, then what runs low, the smallest stock first. */
export async function getStockAlerts(businessId: string): Promise<StockAlert[]> {
  const entries = await getStockList(businessId);
  return entries
    .filter(({ state }) => state !== 'NORMAL')
    .map(({ article, currentStock, state }) => ({
      articleId: article.id,
      articleName: article.name,
      currentStock,
      threshold: article.low_stock_threshold ?? 0,
      isOutOfStock: state === 'OUT',
    }))
    .sort((a, b) => Number(b.isOutOfStock) - Number(a.isOutOfStock) || a.currentStock - b.currentStock);
}
