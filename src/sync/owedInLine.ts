import { getDatabase, type Tx } from '@/db/connection';
import { idFor, nowISO } from '@/db/ids';
import type { ChangeDueRow, CustomerDebtRow } from '@/db/rows';
import { addRecordOnce, changeRecord } from '@/db/syncedRecords';
import {
  changeLeft,
  debtLeft,
  findChangeDues,
  IS_OPEN_CHANGE_DUE,
  IS_OPEN_DEBT,
  lowerChangeDue,
  lowerDebt,
} from '@/services/sales/owed';
import {
  type Cancellation,
  closeOwed,
  hasUnrestoredStock,
  restoreStock,
  wasGivenBack,
} from '@/services/sales/reversals';
import { roundToCents } from '@/services/sales/saleMoney';
import { inShortTurns, type Step } from './shortTurns';

interface Known {
  seesAllMoney: boolean;
  /** Sales, or their repayments, on which others have collected: a shop has years of debts that are paid. */
  collected: readonly string[];
}

/**
 * Phones that are apart each store a remainder of their own, or collect on a sale that another one cancels. Run after a
 * pull, this brings the stored rows into line with the payments that are there, and queues them.
 */
export async function bringOwedIntoLine(
  businessId: string,
  { seesAllMoney, collected }: Known,
  check: () => Promise<void>,
): Promise<void> {
  const db = await getDatabase();
  const cancelled = await db.all<Cancellation>(unfinishedCancellations(seesAllMoney), [businessId]);
  const debts = await db.all<{ id: string }>(paidDebts('business_id'), [businessId]);
  const changeDues = await db.all<{ id: string }>(returnedChange('business_id'), [businessId]);
  const overpaid = await db.all<{ id: string }>(`${OVERPAID} AND ${IS_COLLECTED}`, [
    JSON.stringify(collected),
    JSON.stringify(collected),
  ]);
  // What was found is looked at again in its turn: somebody may have collected meanwhile.
  const steps: Step[] = [
    ...cancelled.map((sale) => (tx: Tx) => finishCancellation(tx, sale, seesAllMoney)),
    ...debts.map(({ id }) => async (tx: Tx) => {
      const debt = await tx.first<CustomerDebtRow & { left: number }>(paidDebts('id'), [id]);
      if (debt) await lowerDebt(tx, debt, debt.left, nowISO());
    }),
    ...changeDues.map(({ id }) => async (tx: Tx) => {
      const due = await tx.first<ChangeDueRow & { left: number }>(returnedChange('id'), [id]);
      if (due) await lowerChangeDue(tx, due, due.left, nowISO());
    }),
    ...overpaid.map(({ id }) => async (tx: Tx) => {
      const debt = await tx.first<CustomerDebtRow & { excess: number }>(`${OVERPAID} AND id = ?`, [id]);
      if (debt) await oweExcess(tx, debt, debt.excess);
    }),
  ];
  await inShortTurns(steps, check);
}

/**
 * What was collected beyond a debt is the customer's: two phones have each collected all of it, or one has collected while
 * another took the sale back. It came in with the repayments: the debt's own time tells that.
 */
async function oweExcess(tx: Tx, debt: CustomerDebtRow, excess: number, mayLower = false): Promise<void> {
  const { business_id, customer_id, sale_id, created_by_user_id, created_at } = debt;
  const { id, due } = await findExcess(tx, debt.id);
  if (!due) {
    await addRecordOnce(tx, business_id, 'CHANGE_DUE', {
      id,
      business_id,
      customer_id,
      sale_id,
      created_by_user_id,
      created_at,
      updated_at: created_at,
      amount_due: excess,
      amount_returned: 0,
      remaining_due: excess,
      status: 'OPEN',
    });
    return;
  }
  // Another repayment has come since: a phone that doesn't see all of them never lowers it.
  const owed = Math.max(excess, mayLower ? due.amount_returned : due.amount_due);
  if (owed === due.amount_due) return;
  const left = roundToCents(owed - due.amount_returned);
  const partly = due.amount_returned > 0 ? 'PARTIALLY_RETURNED' : 'OPEN';
  await changeRecord(tx, business_id, 'CHANGE_DUE', id, {
    amount_due: owed,
    remaining_due: left,
    status: left > 0 ? partly : 'RETURNED',
    updated_at: nowISO(),
  });
}

/** One that was closed with its sale stays closed: what is collected after that gets the next one. */
async function findExcess(tx: Tx, debtId: string): Promise<{ id: string; due: ChangeDueRow | undefined }> {
  let id = debtId;
  let due: ChangeDueRow | undefined;
  do {
    id = idFor('excess of debt', id);
    [due] = await findChangeDues(tx, 'id', id);
  } while (due?.status === 'CANCELLED');
  return { id, due };
}

/**
 * Cancelled sales for which something is open, or not owed yet, or goods were not put back. A cancellation counts once its
 * audit entry has arrived, which also says who and when. Without a debt or change due, all was undone by the
 * cancellation itself, unless the service made the sale: nothing tells when all of that has come.
 * A cross join starts with the few cancelled sales; left to choose, SQLite goes through the whole audit log.
 */
const unfinishedCancellations = (seesAllMoney: boolean): string => `
  SELECT s.id AS saleId, s.business_id AS businessId, a.user_id AS userId, min(a.action_date) AS at
  FROM sales s CROSS JOIN audit_log a ON a.entity_type = 'SALE' AND a.entity_id = s.id AND a.action_type = 'CANCEL'
  WHERE s.business_id = ? AND s.sale_status = 'CANCELLED'
    AND (s.remaining_amount > 0 OR s.order_id IS NOT NULL OR EXISTS (SELECT 1 FROM change_dues WHERE sale_id = s.id))
    AND (s.order_id IS NOT NULL AND ${hasUnrestoredStock('s.id')}
    OR EXISTS (SELECT 1 FROM customer_debts WHERE sale_id = s.id AND ${IS_OPEN_DEBT})
    OR EXISTS (SELECT 1 FROM change_dues WHERE sale_id = s.id AND ${IS_OPEN_CHANGE_DUE} AND ${isClosed(seesAllMoney)})
    ${seesAllMoney ? `OR EXISTS (${COLLECTED_LATE} AND sale_id = s.id AND ${IS_NOT_OWED})` : ''}
  )
  GROUP BY s.id`;

/** The money that moved without the knowledge of who cancelled stays where it went: nobody has given it back. */
async function finishCancellation(tx: Tx, sale: Cancellation, seesAllMoney: boolean): Promise<void> {
  await closeOwed(tx, sale, 'CUSTOMER_DEBT');
  await closeOwed(tx, sale, 'CHANGE_DUE', isClosed(seesAllMoney));
  await restoreStock(tx, sale);
  if (!seesAllMoney) return;
  const debt = await tx.first<CustomerDebtRow & { late: number }>(`${COLLECTED_LATE} AND sale_id = ?`, [
    sale.saleId,
  ]);
  if (debt) await oweExcess(tx, debt, debt.late, true);
}

const STANDS = `NOT EXISTS (SELECT 1 FROM sales WHERE sales.id = sale_id AND sale_status = 'CANCELLED')`;

/**
 * The receipt is sent last: with it, all of a repayment has arrived. Counted before, it would overwrite a due date that
 * the same phone has just moved.
 */
const HAS_RECEIPT = 'EXISTS (SELECT 1 FROM receipts WHERE source_entity_id = p.id)';

/** What is left is compared without the receipts first: mostly nothing differs, and the search ends there. */
const paidDebts = (by: 'id' | 'business_id'): string => `
  SELECT *, ${debtLeft(HAS_RECEIPT)} AS left FROM customer_debts
  WHERE ${by} = ? AND ${IS_OPEN_DEBT} AND ${debtLeft()} < round(remaining_amount, 2)
    AND ${debtLeft(HAS_RECEIPT)} < round(remaining_amount, 2) AND ${STANDS}`;

const repaid = (counted: string): string => `(SELECT sum(p.amount) FROM sale_payments p
  WHERE p.sale_id = customer_debts.sale_id AND p.payment_date > customer_debts.created_at AND ${counted})`;

const REPAID = repaid(HAS_RECEIPT);

const OVERPAID = `SELECT *, round(${REPAID} - original_amount, 2) AS excess FROM customer_debts
  WHERE round(${REPAID} - original_amount, 2) > 0 AND ${STANDS}`;

/** What was collected on a debt while somebody else took the sale back: it was not given back. */
const LATE = `round(${repaid(`${HAS_RECEIPT} AND NOT ${wasGivenBack('SALE_PAYMENT', 'p.id')}`)}, 2)`;
const COLLECTED_LATE = `SELECT *, ${LATE} AS late FROM customer_debts WHERE ${LATE} > 0`;

const IS_NOT_OWED = `NOT EXISTS (SELECT 1 FROM change_dues due
  WHERE due.sale_id = customer_debts.sale_id AND due.created_at = customer_debts.created_at AND due.status <> 'CANCELLED'
    AND (due.amount_due = ${LATE} OR due.status = 'RETURNED' AND due.amount_due > ${LATE}))`;

/**
 * Whether a cancellation has closed this change due. It hasn't when the money came late: with a repayment, or beyond one,
 * of which a later time tells. Who doesn't see all money can only tell it of a sale without a debt.
 */
const isClosed = (seesAllMoney: boolean): string =>
  seesAllMoney
    ? `CASE WHEN created_at > (SELECT created_at FROM sales WHERE sales.id = sale_id)
         THEN ${wasGivenBack('DEBT_PAYMENT', 'change_dues.id')}
         ELSE NOT EXISTS (${COLLECTED_LATE} AND customer_debts.sale_id = change_dues.sale_id) END`
    : '(SELECT remaining_amount FROM sales WHERE sales.id = sale_id) = 0';

const IS_COLLECTED = `sale_id IN (SELECT value FROM json_each(?)
  UNION SELECT sale_id FROM sale_payments WHERE id IN (SELECT value FROM json_each(?)))`;

const returnedChange = (by: 'id' | 'business_id'): string => `
  SELECT *, ${changeLeft(HAS_RECEIPT)} AS left FROM change_dues
  WHERE ${by} = ? AND ${IS_OPEN_CHANGE_DUE} AND ${changeLeft()} < round(remaining_due, 2)
    AND ${changeLeft(HAS_RECEIPT)} < round(remaining_due, 2)`;
