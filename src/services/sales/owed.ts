import type { Tx } from '@/db/connection';
import type { ChangeDueRow, CustomerDebtRow } from '@/db/rows';
import { changeRecord } from '@/db/syncedRecords';
import { roundToCents } from './saleMoney';

// What customers owe the business, and the business them. Two phones may each have collected on one debt while they
// were apart. Only one of their two rows wins, and it would ask for money that is paid already. So the stored remainder
// is a ceiling, and what counts is the original amount less the repayments on this phone.

const atMost = (stored: string, original: string, repaid: string): string =>
  `max(0, round(min(${stored}, ${original} - coalesce((${repaid}), 0)), 2))`;

/** `counted` is a condition on the repayments `p`. Payments made with the sale carry the debt's own time. */
export const debtLeft = (counted = 'true'): string =>
  atMost(
    'customer_debts.remaining_amount',
    'customer_debts.original_amount',
    `SELECT sum(p.amount) FROM sale_payments p
     WHERE p.sale_id = customer_debts.sale_id AND p.payment_date > customer_debts.created_at AND ${counted}`,
  );

/** `counted` is a condition on the returns `p`. */
export const changeLeft = (counted = 'true'): string =>
  atMost(
    'change_dues.remaining_due',
    'change_dues.amount_due',
    `SELECT sum(p.amount) FROM change_returns p WHERE p.change_due_id = change_dues.id AND ${counted}`,
  );

const DEBT_LEFT = debtLeft();
const CHANGE_LEFT = changeLeft();

export const IS_OPEN_DEBT = `debt_status IN ('OPEN', 'PARTIALLY_PAID')`;
export const IS_OPEN_CHANGE_DUE = `status IN ('OPEN', 'PARTIALLY_RETURNED')`;

/**
 * The debts on which something is still owed, with that amount in `still_owed`, to be read like a table:
 * `SELECT customer_id, still_owed FROM ${OPEN_DEBTS} WHERE business_id = ?`.
 */
export const OPEN_DEBTS = `(SELECT *, ${DEBT_LEFT} AS still_owed FROM customer_debts
  WHERE ${IS_OPEN_DEBT} AND ${DEBT_LEFT} > 0)`;

/** The same for the change that is still to be returned. */
export const OPEN_CHANGE_DUES = `(SELECT *, ${CHANGE_LEFT} AS still_owed FROM change_dues
  WHERE ${IS_OPEN_CHANGE_DUE} AND ${CHANGE_LEFT} > 0)`;

type Stored<Row> = Row & { still_owed: number };

/** A debt as it stands: its remaining amount and status follow from what was repaid. */
export async function findDebt(tx: Tx, by: 'id' | 'sale_id', id: string): Promise<CustomerDebtRow | null> {
  const stored = await tx.first<Stored<CustomerDebtRow>>(
    `SELECT *, ${DEBT_LEFT} AS still_owed FROM customer_debts WHERE ${by} = ? ORDER BY rowid LIMIT 1`,
    [id],
  );
  if (!stored) return null;
  const { still_owed: left, ...debt } = stored;
  const isOpen = debt.debt_status === 'OPEN' || debt.debt_status === 'PARTIALLY_PAID';
  return isOpen && left < debt.remaining_amount ? { ...debt, ...leftOfDebt(left) } : debt;
}

/** Change due as it stands; a sale whose debt two phones overpaid has several. */
export async function findChangeDues(tx: Tx, by: 'id' | 'sale_id', id: string): Promise<ChangeDueRow[]> {
  const rows = await tx.all<Stored<ChangeDueRow>>(
    `SELECT *, ${CHANGE_LEFT} AS still_owed FROM change_dues WHERE ${by} = ? ORDER BY rowid`,
    [id],
  );
  return rows.map(({ still_owed: left, ...due }) => {
    const isOpen = due.status === 'OPEN' || due.status === 'PARTIALLY_RETURNED';
    return isOpen && left < due.remaining_due ? { ...due, ...leftOfChange(due, left) } : due;
  });
}

const leftOfDebt = (left: number): Pick<CustomerDebtRow, 'remaining_amount' | 'debt_status'> => ({
  remaining_amount: left,
  debt_status: left === 0 ? 'PAID' : 'PARTIALLY_PAID',
});

const leftOfChange = (
  { amount_due }: Pick<ChangeDueRow, 'amount_due'>,
  left: number,
): Pick<ChangeDueRow, 'remaining_due' | 'amount_returned' | 'status'> => ({
  remaining_due: left,
  amount_returned: roundToCents(amount_due - left),
  status: left === 0 ? 'RETURNED' : 'PARTIALLY_RETURNED',
});

/** Stores what is left of a debt after a repayment. */
export async function lowerDebt(
  tx: Tx,
  { id, business_id }: Pick<CustomerDebtRow, 'id' | 'business_id'>,
  left: number,
  at: string,
): Promise<void> {
  await changeRecord(tx, business_id, 'CUSTOMER_DEBT', id, { ...leftOfDebt(left), updated_at: at });
}

/** Stores what is left of change due after a return. */
export async function lowerChangeDue(
  tx: Tx,
  due: Pick<ChangeDueRow, 'id' | 'business_id' | 'amount_due'>,
  left: number,
  at: string,
): Promise<void> {
  await changeRecord(tx, due.business_id, 'CHANGE_DUE', due.id, {
    ...leftOfChange(due, left),
    updated_at: at,
  });
}
