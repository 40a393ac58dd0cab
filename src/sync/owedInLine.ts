import { getDatabase, type Tx } from '@/db/connection';
import { idFor, nowISO } from '@/db/ids';
import type { ChangeDueRow, CustomerDebtRow } from '@/db/rows';
import { addRecordOnce, changeRecord } from '@/db/syncedRecords';
import {
  changeLeft,
  debtLeft,
  IS_OPEN_CHANGE_DUE,
  IS_OPEN_DEBT,
  lowerChangeDue,
  lowerDebt,
} from '@/services/sales/owed';
import {
  closeOwed,
  hasUnrestoredStock,
  restoreStock,
  reverseMoney,
  unreversedMoney,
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
  const cancelled = await db.all<CancelledSale>(unfinishedCancellations(seesAllMoney), [businessId]);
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
      const debt = await tx.first<CustomerDebtRow & { settled: number }>(paidDebts('id'), [id]);
      if (debt) await lowerDebt(tx, debt, debt.settled, nowISO());
    }),
    ...changeDues.map(({ id }) => async (tx: Tx) => {
      const due = await tx.first<ChangeDueRow & { settled: number }>(returnedChange('id'), [id]);
      if (due) await lowerChangeDue(tx, due, due.settled, nowISO());
    }),
    ...overpaid.map(({ id }) => async (tx: Tx) => {
      const debt = await tx.first<CustomerDebtRow & { excess: number }>(`${OVERPAID} AND id = ?`, [id]);
      if (debt) await oweExcess(tx, debt, debt.excess);
    }),
  ];
  await inShortTurns(steps, check);
}

/** What two phones have collected twice. It came in with the repayments: the debt's own time tells that. */
async function oweExcess(tx: Tx, debt: CustomerDebtRow, excess: number): Promise<void> {
  const { business_id, customer_id, sale_id, created_by_user_id, created_at } = debt;
  const id = idFor('excess of debt', debt.id);
  await addRecordOnce(tx, business_id, 'CHANGE_DUE', {
    business_id,
    customer_id,
    sale_id,
    created_by_user_id,
    created_at,
    updated_at: created_at,
    id,
    amount_due: excess,
    amount_returned: 0,
    remaining_due: excess,
    status: 'OPEN',
  });
  // Another repayment has come since: a phone that doesn't see all of them never lowers it.
  const due = await tx.first<ChangeDueRow>('SELECT * FROM change_dues WHERE id = ?', [id]);
  if (!due || due.amount_due >= excess) return;
  await changeRecord(tx, business_id, 'CHANGE_DUE', id, {
    amount_due: excess,
    remaining_due: roundToCents(excess - due.amount_returned),
    status: due.amount_returned > 0 ? 'PARTIALLY_RETURNED' : 'OPEN',
    updated_at: nowISO(),
  });
}

interface CancelledSale {
  saleId: string;
  businessId: string;
  userId: string;
  at: string;
}

/**
 * Cancelled sales for which something is open, or money or goods were not given back. A cancellation counts once its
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
    OR EXISTS (SELECT 1 FROM change_dues WHERE sale_id = s.id AND ${IS_OPEN_CHANGE_DUE})
    ${seesAllMoney ? `OR EXISTS (${unreversedMoney('s.id')})` : ''}
  )
  GROUP BY s.id`;

async function finishCancellation(tx: Tx, sale: CancelledSale, seesAllMoney: boolean): Promise<void> {
  await closeOwed(tx, sale, 'CUSTOMER_DEBT');
  await closeOwed(tx, sale, 'CHANGE_DUE');
  await restoreStock(tx, sale);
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

const REPAID = `(SELECT sum(p.amount) FROM sale_payments p WHERE p.sale_id = customer_debts.sale_id
  AND p.payment_date > customer_debts.created_at AND ${HAS_RECEIPT})`;

const OVERPAID = `SELECT *, round(${REPAID} - original_amount, 2) AS excess FROM customer_debts
  WHERE round(${REPAID} - original_amount, 2) > 0 AND ${STANDS}`;

const IS_COLLECTED = `sale_id IN (SELECT value FROM json_each(?)
  UNION SELECT sale_id FROM sale_payments WHERE id IN (SELECT value FROM json_each(?)))`;

const returnedChange = (by: 'id' | 'business_id'): string => `
  SELECT *, ${changeLeft(HAS_RECEIPT)} AS settled FROM change_dues
  WHERE ${by} = ? AND ${IS_OPEN_CHANGE_DUE} AND ${changeLeft()} < round(remaining_due, 2)
    AND ${changeLeft(HAS_RECEIPT)} < round(remaining_due, 2) AND ${STANDS}`;
