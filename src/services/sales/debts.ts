import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { CustomerDebtRow, ReceiptRow, SalePaymentRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';
import { addMoneyMovement } from './moneyLedger';
import { findDebt, lowerDebt, OPEN_DEBTS } from './owed';
import { addReceipt } from './receipts';
import { type PaymentMethod, roundToCents } from './saleMoney';
import { articlesOf, getSaleOrigin, receiptNumberOf, type SaleOrigin, UNKNOWN } from './saleOrigin';

export interface DebtPaymentInput {
  debtId: string;
  /** What the customer handed over; what exceeds the debt becomes change due. */
  amountReceived: number;
  paymentMethod: PaymentMethod;
  createdByUserId: string;
}

export interface DebtPaymentResult {
  appliedAmount: number;
  changeExcess: number;
  remainingDue: number;
  debtStatus: CustomerDebtRow['debt_status'];
  receipt: ReceiptRow;
  businessId: string;
  saleId: string;
  customerId: string;
}

/** Records what a customer pays on a debt, with everything that follows from it. */
export async function recordDebtPayment(input: DebtPaymentInput): Promise<DebtPaymentResult> {
  const received = roundToCents(input.amountReceived);
  if (!(received > 0)) throw new Error('Le montant encaissé doit être supérieur à zéro.');
  const db = await getDatabase();
  // Who sees all customers but not all sales has the debt without its sale.
  return db.transactionWithoutForeignKeys(async (tx) => {
    const debt = await findDebt(tx, 'id', input.debtId);
    if (!debt) throw new Error('Dette introuvable.');
    if (debt.debt_status === 'PAID') throw new Error('Cette dette est déjà entièrement remboursée.');
    if (debt.debt_status === 'CANCELLED') throw new Error('Cette dette a été annulée avec la vente.');

    const at = laterThan(debt.created_at);
    const owed = roundToCents(debt.remaining_amount);
    const applied = Math.min(received, owed);
    const excess = roundToCents(received - applied);
    const left = roundToCents(owed - applied);
    const repayment: Repayment = { debt, userId: input.createdByUserId, at };
    const paymentId = await addRepayment(tx, repayment, applied, input.paymentMethod);
    await lowerDebt(tx, debt, left, at);
    if (excess > 0) await addExcess(tx, repayment, excess);
    const receipt = await addReceipt(tx, {
      businessId: debt.business_id,
      type: 'DEBT_PAYMENT',
      sourceId: paymentId,
      userId: input.createdByUserId,
      at,
    });
    const debtStatus = left === 0 ? 'PAID' : 'PARTIALLY_PAID';
    await logAction(tx, {
      businessId: debt.business_id,
      userId: input.createdByUserId,
      entityType: 'CUSTOMER_DEBT',
      entityId: debt.id,
      actionType: 'UPDATE',
      previousData: debt,
      newData: { ...debt, remaining_amount: left, debt_status: debtStatus },
    });
    return {
      appliedAmount: applied,
      changeExcess: excess,
      remainingDue: left,
      debtStatus,
      receipt,
      businessId: debt.business_id,
      saleId: debt.sale_id,
      customerId: debt.customer_id,
    };
  });
}

/** Only a later time tells a repayment from what was paid with the sale, also on a phone whose clock is behind. */
function laterThan(time: string): string {
  const now = nowISO();
  return now > time ? now : new Date(Date.parse(time) + 1).toISOString();
}

interface Repayment {
  debt: CustomerDebtRow;
  userId: string;
  at: string;
}

async function addRepayment(
  tx: Tx,
  { debt, userId, at }: Repayment,
  amount: number,
  method: SalePaymentRow['payment_method'],
): Promise<string> {
  const id = generateId();
  await addRecord(tx, debt.business_id, 'SALE_PAYMENT', {
    id,
    business_id: debt.business_id,
    sale_id: debt.sale_id,
    amount,
    payment_method: method,
    payment_date: at,
    created_by_user_id: userId,
    created_at: at,
  });
  await addMoney(tx, { debt, userId, at }, amount, id);
  return id;
}

/** What was handed over beyond the debt is in the till too, until it is given back. */
async function addExcess(tx: Tx, { debt, userId, at }: Repayment, amount: number): Promise<void> {
  const id = generateId();
  await addRecord(tx, debt.business_id, 'CHANGE_DUE', {
    id,
    business_id: debt.business_id,
    customer_id: debt.customer_id,
    sale_id: debt.sale_id,
    amount_due: amount,
    amount_returned: 0,
    remaining_due: amount,
    status: 'OPEN',
    created_by_user_id: userId,
    created_at: at,
    updated_at: at,
  });
  await addMoney(tx, { debt, userId, at }, amount, id);
}

const addMoney = (tx: Tx, { debt, userId, at }: Repayment, amount: number, sourceId: string) =>
  addMoneyMovement(tx, {
    businessId: debt.business_id,
    type: 'DEBT_PAYMENT',
    direction: 'IN',
    amount,
    source: { type: 'DEBT_PAYMENT', id: sourceId },
    userId,
    at,
  });

export async function updateDebtDueDate(debtId: string, dueDate: string, userId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const debt = await tx.first<CustomerDebtRow>('SELECT * FROM customer_debts WHERE id = ?', [debtId]);
    if (!debt) throw new Error('Dette introuvable.');
    const changes = { due_date: dueDate, updated_at: nowISO() };
    await changeRecord(tx, debt.business_id, 'CUSTOMER_DEBT', debtId, changes);
    await logAction(tx, {
      businessId: debt.business_id,
      userId,
      entityType: 'CUSTOMER_DEBT',
      entityId: debtId,
      actionType: 'UPDATE',
      previousData: debt,
      newData: { ...debt, due_date: dueDate },
    });
  });
}

/** An open debt as the list shows it; `remaining_amount` is what is still owed. */
export interface OpenDebtRow extends CustomerDebtRow {
  customer_name: string;
  customer_phone: string | null;
  sale_number: string;
  sale_date: string;
  articles_summary: string;
}

/** Every open debt of the business, the oldest first. */
export async function getOpenDebts(businessId: string): Promise<OpenDebtRow[]> {
  const db = await getDatabase();
  const debts = await db.all<OpenDebtRow & { still_owed: number }>(
    `SELECT d.*, coalesce(c.full_name, '${UNKNOWN}') AS customer_name, c.phone_number AS customer_phone,
       coalesce(s.sale_number, '${UNKNOWN}') AS sale_number, coalesce(s.sale_date, d.created_at) AS sale_date,
       ${articlesOf('d.sale_id')} AS articles_summary
     FROM ${OPEN_DEBTS} d LEFT JOIN customers c ON c.id = d.customer_id LEFT JOIN sales s ON s.id = d.sale_id
     WHERE d.business_id = ? ORDER BY d.created_at`,
    [businessId],
  );
  return debts.map(({ still_owed, ...debt }) => ({ ...debt, remaining_amount: still_owed }));
}

export interface DebtRepaymentRow extends Pick<SalePaymentRow, 'id' | 'payment_date' | 'amount'> {
  receipt_number: string;
}

export interface DebtDetailRecord extends SaleOrigin {
  debt: CustomerDebtRow;
  /** The oldest first. */
  payments: DebtRepaymentRow[];
}

export async function getDebtDetail(debtId: string): Promise<DebtDetailRecord | null> {
  const db = await getDatabase();
  const debt = await findDebt(db, 'id', debtId);
  if (!debt) return null;
  return { debt, ...(await getSaleOrigin(db, debt)), payments: await getRepayments(db, debt) };
}

/** What was paid after the sale. */
export const getRepayments = (
  tx: Tx,
  { sale_id, created_at }: Pick<CustomerDebtRow, 'sale_id' | 'created_at'>,
): Promise<DebtRepaymentRow[]> =>
  tx.all(
    `SELECT id, payment_date, amount, ${receiptNumberOf('sale_payments.id')} AS receipt_number
     FROM sale_payments WHERE sale_id = ? AND payment_date > ? ORDER BY payment_date`,
    [sale_id, created_at],
  );
