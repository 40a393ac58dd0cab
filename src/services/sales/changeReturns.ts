/*
 * Pays back change still owed to a customer and reads what was paid back so far. `returnChange`
 * caps the amount at the debt, then writes the return, the cash movement, the lowered debt, the
 * receipt and the audit entry in one transaction, so that a failure leaves none of them.
 * `getChangeDueDetail` gathers a debt, its sale's origin and its earlier returns without writing
 * anything.
 */
import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ChangeDueRow, ChangeReturnRow, ReceiptRow } from '@/db/rows';
import { addRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';
import { addMoneyMovement } from './moneyLedger';
import { findChangeDues, lowerChangeDue } from './owed';
import { addReceipt } from './receipts';
import { getDifference, roundToCents, sumOf } from './saleMoney';
import { getSaleOrigin, receiptNumberOf, type SaleOrigin } from './saleOrigin';

export interface ChangeReturnResult {
  receipt: ReceiptRow;
  /**
   * What was recorded, which is less than the amount asked for when that exceeded the debt.
   */
  amountReturned: number;
  remainingDue: number;
  status: ChangeDueRow['status'];
}

/** Records change that was handed back in cash; what exceeds the change due is left out. */
export async function returnChange(
  changeDueId: string,
  amount: number,
  userId: string,
): Promise<ChangeReturnResult> {
  const db = await getDatabase();
  // Who sees all customers but not all sales has the change due without its sale.
  return db.transactionWithoutForeignKeys(async (tx) => {
    // One time for all records of this return, so they agree with each other.
    const at = nowISO();
    const [due] = await findChangeDues(tx, 'id', changeDueId);
    if (!due) throw new Error('Monnaie à rendre introuvable.');
    if (due.status === 'RETURNED') throw new Error('Cette monnaie a déjà été entièrement restituée.');
    if (due.status === 'CANCELLED') throw new Error('Cette monnaie a été annulée avec la vente.');
    const owed = roundToCents(due.remaining_due);
    // With 300 owed, a request for 500 records 300 and leaves 0, while 200 leaves 100 and the
    // status `PARTIALLY_RETURNED`.
    const returned = Math.min(roundToCents(amount), owed);
    // Written as a negation so that NaN is refused too; `returned <= 0` would let it through.
    if (!(returned > 0)) throw new Error('Le montant à rendre doit être supérieur à zéro.');
    // Rounded again because a subtraction such as 0.3 - 0.1 leaves a residue, and the status below
    // depends on an exact 0.
    const left = roundToCents(owed - returned);
    const status = left === 0 ? 'RETURNED' : 'PARTIALLY_RETURNED';

    // Made up front because the cash movement and the receipt both refer to this return.
    const id = generateId();
    const businessId = due.business_id;
    await addRecord(tx, businessId, 'CHANGE_RETURN', {
      id,
      business_id: businessId,
      change_due_id: due.id,
      amount: returned,
      return_date: at,
      created_by_user_id: userId,
      created_at: at,
    });
    await addMoneyMovement(tx, {
      businessId,
      type: 'CHANGE_RETURN',
      direction: 'OUT',
      amount: returned,
      source: { type: 'CHANGE_RETURN', id },
      userId,
      at,
    });
    await lowerChangeDue(tx, due, left, at);
    const receipt = await addReceipt(tx, { businessId, type: 'CHANGE_RETURN', sourceId: id, userId, at });
    // `status` goes only into this entry and the result; `lowerChangeDue` is given just the amount
    // left.
    await logAction(tx, {
      businessId,
      userId,
      entityType: 'CHANGE_DUE',
      entityId: due.id,
      actionType: 'UPDATE',
      previousData: due,
      newData: { ...due, remaining_due: left, status },
    });
    return { receipt, amountReturned: returned, remainingDue: left, status };
  });
}

export interface ChangeReturnOfDue extends Pick<ChangeReturnRow, 'id' | 'return_date' | 'amount'> {
  receipt_number: string;
}

export interface ChangeDueDetailRecord extends SaleOrigin {
  changeDue: ChangeDueRow;
  saleId: string;
  /** The oldest first. */
  previousReturns: ChangeReturnOfDue[];
}

/**
 * Gives null for an unknown id, where `returnChange` throws.
 */
export async function getChangeDueDetail(changeDueId: string): Promise<ChangeDueDetailRecord | null> {
  const db = await getDatabase();
  const [changeDue] = await findChangeDues(db, 'id', changeDueId);
  if (!changeDue) return null;
  return {
    changeDue,
    saleId: changeDue.sale_id,
    ...(await getSaleOrigin(db, changeDue)),
    previousReturns: await getReturns(db, changeDueId),
  };
}

/** What phones that were apart have handed over beyond the change that was due. */
export const returnedTooMuch = (due: number, returns: readonly { amount: number }[]): number =>
  Math.max(0, getDifference(sumOf(returns.map(({ amount }) => amount)), due));

/**
 * Takes a transaction or, as in `getChangeDueDetail`, the database itself.
 */
export const getReturns = (tx: Tx, changeDueId: string): Promise<ChangeReturnOfDue[]> =>
  tx.all(
    `SELECT id, return_date, amount, ${receiptNumberOf('change_returns.id')} AS receipt_number
     FROM change_returns WHERE change_due_id = ? ORDER BY return_date`,
    [changeDueId],
  );
