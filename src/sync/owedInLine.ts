import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { ChangeDueRow, CustomerDebtRow } from '@/db/rows';
import {
  changeLeft,
  debtLeft,
  IS_OPEN_CHANGE_DUE,
  IS_OPEN_DEBT,
  lowerChangeDue,
  lowerDebt,
} from '@/services/sales/owed';
import { closeOwed, reverseMoney, unreversedMoney } from '@/services/sales/reversals';
import { inShortTurns, type Step } from './shortTurns';

/**
 * Phones that are apart each store a remainder of their own, or collect on a sale that another one cancels. Run after a
 * pull, this brings the stored rows into line with the payments that are there, and queues them.
 */
export async function bringOwedIntoLine(
  businessId: string,
  seesAllMoney: boolean,
  check: () => Promise<void>,
): Promise<void> {
  const db = await getDatabase();
  const cancelled = await db.all<CancelledSale>(unfinishedCancellations(seesAllMoney), [businessId]);
  const debts = await db.all<{ id: string }>(paidDebts('business_id'), [businessId]);
  const changeDues = await db.all<{ id: string }>(returnedChange('business_id'), [businessId]);
  // What was found is looked at again in its turn: somebody may have collected meanwhile.
  const steps: Step[] = [
    ...cancelled.map((sale) => (tx: Tx) => finishCancellation(tx, sale, seesAllMoney)),
    ...debts.map(({ id }) => async (tx: Tx) => {
      const debt = await tx.first<CustomerDebtRow & { settled: number }>(paidDebts('id'), [id]);
      if (debt) await lowerDebt(tx, debt, debt.settled, nowISO());
    }),
    ...changeDues.map(({ id }) => async (tx: Tx) => {
      const due = await tx.first<ChangeDueRow & { settled: number }>(returnedChange('id'), [id]);
      if (due) await lowerChangeDue(tx, due, due.settled, nowISO());
    }),
  ];
  await inShortTurns(steps, { check, foreignKeys: false });
}

interface CancelledSale {
  saleId: string;
  businessId: string;
  userId: string;
  at: string;
}

/**
 * Cancelled sales for which something is open, or money was not given back. A cancellation counts once its audit entry
 * has arrived, which also says who and when. Without a debt or change due, all was undone by the cancellation itself.
 * A cross join starts with the few cancelled sales; left to choose, SQLite goes through the whole audit log.
 */
const unfinishedCancellations = (seesAllMoney: boolean): string => `
  SELECT s.id AS saleId, s.business_id AS businessId, a.user_id AS userId, min(a.action_date) AS at
  FROM sales s CROSS JOIN audit_log a ON a.entity_type = 'SALE' AND a.entity_id = s.id AND a.action_type = 'CANCEL'
  WHERE s.business_id = ? AND s.sale_status = 'CANCELLED'
    AND (s.remaining_amount > 0 OR EXISTS (SELECT 1 FROM change_dues WHERE sale_id = s.id)) AND (
    EXISTS (SELECT 1 FROM customer_debts WHERE sale_id = s.id AND ${IS_OPEN_DEBT})
    OR EXISTS (SELECT 1 FROM change_dues WHERE sale_id = s.id AND ${IS_OPEN_CHANGE_DUE})
    ${seesAllMoney ? `OR EXISTS (${unreversedMoney('s.id')})` : ''}
  )
  GROUP BY s.id`;

async function finishCancellation(tx: Tx, sale: CancelledSale, seesAllMoney: boolean): Promise<void> {
  await closeOwed(tx, sale, 'CUSTOMER_DEBT');
  await closeOwed(tx, sale, 'CHANGE_DUE');
  if (seesAllMoney) await reverseMoney(tx, sale);
}

const STANDS = `NOT EXISTS (SELECT 1 FROM sales WHERE sales.id = sale_id AND sale_status = 'CANCELLED')`;

/**
 * The receipt is sent last: with it, all of a repayment has arrived. Counted before, it would overwrite a due date that
 * the same phone has just moved.
 */
const HAS_RECEIPT = 'EXISTS (SELECT 1 FROM receipts WHERE source_entity_id = p.id)';

/** What is left is compared without the receipts first: mostly nothing differs, and the search ends there. */
const paidDebts = (by: 'id' | 'business_id'): string => `
  SELECT *, ${debtLeft(HAS_RECEIPT)} AS settled FROM customer_debts
  WHERE ${by} = ? AND ${IS_OPEN_DEBT} AND ${debtLeft()} < round(remaining_amount, 2)
    AND ${debtLeft(HAS_RECEIPT)} < round(remaining_amount, 2) AND ${STANDS}`;

const returnedChange = (by: 'id' | 'business_id'): string => `
  SELECT *, ${changeLeft(HAS_RECEIPT)} AS settled FROM change_dues
  WHERE ${by} = ? AND ${IS_OPEN_CHANGE_DUE} AND ${changeLeft()} < round(remaining_due, 2)
    AND ${changeLeft(HAS_RECEIPT)} < round(remaining_due, 2) AND ${STANDS}`;
