import { getDashboardSummary } from '@/services/home/figures';
import { OPEN_CHANGE_DUES, OPEN_DEBTS } from '@/services/sales/owed';
import { onLastDay } from '../lastDay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = (shop) => {
  const { bare, businessId } = shop;
  const onThatDay = onLastDay(shop);
  const { start } = bare
    .prepare(`SELECT strftime('%Y-%m-%dT00:00:00.000Z', MAX(sale_date), '-30 days') AS start FROM sales`)
    .get() as { start: string };
  const read = (sql: string, ...values: string[]) => bare.prepare(sql).get(businessId, ...values);
  return {
    name: 'Figures of a month, 100,000 sales',
    app: () => onThatDay(() => getDashboardSummary(businessId, 'MONTH')),
    bare: () => [
      read(
        `SELECT sum(iif(movement_type IN ('SALE_PAYMENT', 'DEBT_PAYMENT'), amount, -amount)) FROM financial_movements
         WHERE business_id = ? AND movement_date >= ? AND movement_status = 'ACTIVE'`,
        start,
      ),
      read('SELECT sum(amount) FROM expenses WHERE business_id = ? AND expense_date >= ?', start),
      read(`SELECT sum(still_owed) FROM ${OPEN_DEBTS} WHERE business_id = ?`),
      read(`SELECT sum(still_owed) FROM ${OPEN_CHANGE_DUES} WHERE business_id = ?`),
    ],
  };
};

export default measure;
