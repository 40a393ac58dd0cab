import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { nextReadableNumbers } from '@/db/readableNumbers';
import type { ArticleRow, ReceiptRow, SaleItemRow, SalePaymentRow, SaleRow } from '@/db/rows';
import { addRecords, changeRecord, type NewRecord } from '@/db/syncedRecords';
import { logAction, newLogEntry } from '@/services/accounts/auditLog';
import { exitId, findTracked, newStockMovement } from '@/services/catalogue/stockLedger';
import { newMoneyMovement } from './moneyLedger';
import { newReceipt, RECEIPT_NUMBERS } from './receipts';
import { closeOwed, restoreStock, reverseMoney } from './reversals';
import { type ChangeHandling, type Encaissement, roundToCents, settle, sumOf } from './saleMoney';
import { checkUnsold } from './soldOrders';

export interface SaleItemInput {
  article: Pick<ArticleRow, 'id' | 'name' | 'article_type' | 'selling_price'>;
  quantity: number;
  /** The article's selling price when absent. */
  unitPrice?: number;
}

export interface CreateSaleInput {
  businessId: string;
  createdByUserId: string;
  items: readonly SaleItemInput[];
  encaissements: readonly Encaissement[];
  /** Needed as soon as money stays owed, in either direction. */
  customerId?: string | null;
  changeHandling?: ChangeHandling;
  /** The conversation message whose order the sale fulfils. */
  sourceMessageId?: string | null;
  /** What the customer has paid online already, such as a deposit. It never lies in the till. */
  paidOnline?: number;
  debtDueDate?: string | null;
}

export type SaleLine = Pick<
  SaleItemRow,
  'article_id' | 'article_name' | 'article_type' | 'quantity' | 'unit_price' | 'line_total'
>;

type Payment = { amount: number; method: SalePaymentRow['payment_method'] };

export interface CreateSaleResult {
  sale: Omit<SaleRow, 'source_message_id' | 'order_id'>;
  receipt: ReceiptRow;
  lines: SaleLine[];
  /** As the customer handed them over, change included, after what was paid online. */
  payments: Payment[];
  debtAmount: number;
  changeDueAmount: number;
}

export interface CancelSaleResult {
  reversedAmount: number;
  stockRestoredCount: number;
  debtCancelled: boolean;
  changeDueCancelled: boolean;
}

/** Records a finished sale with everything that follows from it: stock, money, debt or change due, receipt. */
export const createSale = async (input: CreateSaleInput): Promise<CreateSaleResult> =>
  (await getDatabase()).transaction(recordingOf(input));

/** For a sale that is about to be paid: the first one after a start then takes no longer than the others. */
export const rehearseSale = async (input: CreateSaleInput): Promise<void> =>
  (await getDatabase()).rehearse(recordingOf(input));

function recordingOf(input: CreateSaleInput): (tx: Tx) => Promise<CreateSaleResult> {
  if (input.items.length === 0) throw new Error('Une vente doit contenir au moins un article (§510.1).');
  const lines = input.items.map(toLine);
  const total = roundToCents(sumOf(lines.map((line) => line.line_total)));
  const online = roundToCents(input.paidOnline ?? 0);
  // The rest of the deposit would stay with the business, and nobody would read of it.
  if (online > total) throw new Error("L'acompte déjà payé dépasse cette vente.");
  const rest = roundToCents(total - online);
  const { paid, debt, changeDue, kept } = settle(rest, input.encaissements, input.changeHandling);
  const paidOnline: Payment[] = online > 0 ? [{ amount: online, method: 'SORIMO_ONLINE' }] : [];
  const customerId = input.customerId ?? null;
  if ((debt > 0 || changeDue > 0) && !customerId) {
    throw new Error(
      "Un client doit être identifié dès qu'une dette ou une monnaie à rendre est créée (§3.10.6).",
    );
  }

  return async (tx) => {
    if (input.sourceMessageId) await checkUnsold(tx, input.sourceMessageId);
    // Every row carries this one time: what is later than the sale is a repayment.
    const at = nowISO();
    const series = [['V', 'sales'], RECEIPT_NUMBERS] as const;
    const [[saleNumber, receiptNumber], tracked] = await Promise.all([
      nextReadableNumbers(tx, input.businessId, series, true),
      findTracked(tx, productsOf(lines)),
    ]);
    const sale: CreateSaleResult['sale'] = {
      id: generateId(),
      business_id: input.businessId,
      sale_number: saleNumber,
      customer_id: customerId,
      sale_date: at,
      total_amount: total,
      paid_amount: roundToCents(online + paid),
      remaining_amount: debt,
      payment_status: paymentStatus(online + paid, debt),
      sale_status: 'ACTIVE',
      notes: null,
      created_by_user_id: input.createdByUserId,
      created_at: at,
      updated_at: at,
    };
    const receipt = newReceipt(
      {
        businessId: sale.business_id,
        type: 'SALE',
        sourceId: sale.id,
        userId: sale.created_by_user_id,
        at,
      },
      receiptNumber,
    );
    // The receipt after all that the sale consists of: once it has arrived on another phone, so has the sale.
    await addRecords(tx, sale.business_id, [
      ['SALE', { ...sale, source_message_id: input.sourceMessageId ?? null }],
      ...lines.flatMap((line) => newLine(sale, line, tracked.has(line.article_id))),
      ...[...paidOnline, ...kept].flatMap((payment) => newPayment(sale, payment)),
      ...(debt > 0 ? [newDebt(sale, input.debtDueDate ?? null)] : []),
      ...(changeDue > 0 ? [newChangeDue(sale, changeDue)] : []),
      ['RECEIPT', receipt],
      newLogEntry({
        businessId: sale.business_id,
        userId: sale.created_by_user_id,
        entityType: 'SALE',
        entityId: sale.id,
        actionType: 'CREATE',
        newData: sale,
      }),
    ]);
    const payments = [...paidOnline, ...input.encaissements.filter((payment) => payment.amount > 0)];
    return { sale, receipt, lines, payments, debtAmount: debt, changeDueAmount: changeDue };
  };
}

function toLine({ article, quantity, unitPrice = article.selling_price }: SaleItemInput): SaleLine {
  return {
    article_id: article.id,
    article_name: article.name,
    article_type: article.article_type,
    quantity,
    unit_price: unitPrice,
    line_total: unitPrice * quantity,
  };
}

function paymentStatus(paid: number, debt: number): SaleRow['payment_status'] {
  if (debt === 0) return 'PAID';
  return paid === 0 ? 'UNPAID' : 'PARTIALLY_PAID';
}

/** The columns that every record of a sale takes from the sale itself. */
type SaleOrigin = Pick<SaleRow, 'id' | 'business_id' | 'customer_id' | 'created_by_user_id' | 'created_at'>;

const productsOf = (lines: SaleLine[]): string[] =>
  lines.filter((line) => line.article_type === 'PRODUCT').map((line) => line.article_id);

function newLine(sale: SaleOrigin, line: SaleLine, isTracked: boolean): NewRecord[] {
  const id = generateId();
  const item: NewRecord = ['SALE_ITEM', { id, sale_id: sale.id, ...line, created_at: sale.created_at }];
  if (line.article_type !== 'PRODUCT' || !isTracked) return [item];
  const exit = newStockMovement({
    id: exitId(id),
    businessId: sale.business_id,
    articleId: line.article_id,
    type: 'SALE',
    direction: 'OUT',
    quantity: line.quantity,
    saleItemId: id,
    userId: sale.created_by_user_id,
    at: sale.created_at,
  });
  return [item, exit];
}

function newPayment(sale: SaleOrigin, { amount, method }: Payment): NewRecord[] {
  const id = generateId();
  const payment = {
    id,
    business_id: sale.business_id,
    sale_id: sale.id,
    amount,
    payment_method: method,
    payment_date: sale.created_at,
    created_by_user_id: sale.created_by_user_id,
    created_at: sale.created_at,
  };
  if (method === 'SORIMO_ONLINE') return [['SALE_PAYMENT', payment]];
  const movement = newMoneyMovement({
    businessId: sale.business_id,
    type: 'SALE_PAYMENT',
    direction: 'IN',
    amount,
    source: { type: 'SALE_PAYMENT', id },
    userId: sale.created_by_user_id,
    at: sale.created_at,
  });
  return [['SALE_PAYMENT', payment], movement];
}

const newDebt = (sale: SaleOrigin & Pick<SaleRow, 'remaining_amount'>, dueDate: string | null): NewRecord => [
  'CUSTOMER_DEBT',
  {
    id: generateId(),
    ...owedFor(sale),
    customer_id: sale.customer_id!,
    original_amount: sale.remaining_amount,
    remaining_amount: sale.remaining_amount,
    debt_status: 'OPEN',
    due_date: dueDate,
  },
];

const newChangeDue = (sale: SaleOrigin, amount: number): NewRecord => [
  'CHANGE_DUE',
  {
    id: generateId(),
    ...owedFor(sale),
    amount_due: amount,
    amount_returned: 0,
    remaining_due: amount,
    status: 'OPEN',
  },
];

const owedFor = (sale: SaleOrigin) => ({
  business_id: sale.business_id,
  customer_id: sale.customer_id,
  sale_id: sale.id,
  created_by_user_id: sale.created_by_user_id,
  created_at: sale.created_at,
  updated_at: sale.created_at,
});

/** Takes a sale back by adding rows in the other direction: nothing of it is changed or removed. */
export async function cancelSale(saleId: string, userId: string): Promise<CancelSaleResult> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const sale = await tx.first<SaleRow>('SELECT * FROM sales WHERE id = ?', [saleId]);
    if (!sale) throw new Error('Vente introuvable.');
    if (sale.sale_status === 'CANCELLED') throw new Error('Cette vente est déjà annulée.');
    if (!(await isWhole(tx, sale))) {
      throw new Error(
        "Cette vente n'est pas encore arrivée en entier sur ce téléphone. Réessayez après la prochaine synchronisation.",
      );
    }
    if (!(await showsAllOwed(tx, sale))) {
      throw new Error(
        "Cette vente a laissé une dette ou une monnaie à rendre que vous ne pouvez pas voir. Demandez à une personne qui voit tous les clients de l'annuler.",
      );
    }

    const cancellation = { saleId, businessId: sale.business_id, userId, at: nowISO() };
    const cancelled = { sale_status: 'CANCELLED', updated_at: cancellation.at } as const;
    await changeRecord(tx, sale.business_id, 'SALE', saleId, cancelled);
    await reverseMoney(tx, cancellation);
    const result: CancelSaleResult = {
      reversedAmount: await sumPayments(tx, saleId),
      stockRestoredCount: await restoreStock(tx, cancellation),
      debtCancelled: await closeOwed(tx, cancellation, 'CUSTOMER_DEBT'),
      changeDueCancelled: await closeOwed(tx, cancellation, 'CHANGE_DUE'),
    };
    await logAction(tx, {
      businessId: sale.business_id,
      userId,
      entityType: 'SALE',
      entityId: saleId,
      actionType: 'CANCEL',
      previousData: sale,
      newData: { ...sale, sale_status: 'CANCELLED' },
    });
    return result;
  });
}

/**
 * A sale made on another phone arrives in parts, its receipt last. A payment, a stock exit or a debt that came
 * after the cancellation would never be reversed.
 */
async function isWhole(tx: Tx, sale: SaleRow): Promise<boolean> {
  // The service makes sales of online orders, with a receipt or without. What comes later is undone when it comes.
  if (sale.order_id) return true;
  // From the end: it is mostly one of the last sales that is cancelled.
  const arrived = await tx.first<{ receipt: number | null; paid: number }>(
    `SELECT (SELECT 1 FROM receipts WHERE receipt_type = 'SALE' AND source_entity_id = s.id
         ORDER BY rowid DESC LIMIT 1) AS receipt,
       (SELECT COALESCE(SUM(amount), 0) FROM sale_payments WHERE sale_id = s.id) AS paid
     FROM sales s WHERE s.id = ?`,
    [sale.id],
  );
  return arrived?.receipt === 1 && arrived.paid > sale.paid_amount - 0.01;
}

/**
 * Who may not see all customers has no debts or change of other people's sales on the phone. They would stay owed for
 * a cancelled sale.
 */
async function showsAllOwed(tx: Tx, sale: SaleRow): Promise<boolean> {
  if (sale.order_id) return true;
  const owed = await tx.first<{ debt: number | null; changeDue: number | null; paid: number }>(
    `SELECT (SELECT 1 FROM customer_debts WHERE sale_id = s.id) AS debt,
       (SELECT 1 FROM change_dues WHERE sale_id = s.id) AS changeDue,
       (SELECT COALESCE(SUM(amount), 0) FROM sale_payments
         WHERE sale_id = s.id AND payment_date = s.created_at) AS paid
     FROM sales s WHERE s.id = ?`,
    [sale.id],
  );
  const hidesDebt = sale.remaining_amount > 0 && !owed?.debt;
  const hidesChange = (owed?.paid ?? 0) > sale.total_amount + 0.01 && !owed?.changeDue;
  return !hidesDebt && !hidesChange;
}

/** What the till has had, later repayments included. */
async function sumPayments(tx: Tx, saleId: string): Promise<number> {
  const paid = await tx.first<{ amount: number | null }>(
    `SELECT SUM(amount) AS amount FROM sale_payments WHERE sale_id = ? AND payment_method <> 'SORIMO_ONLINE'`,
    [saleId],
  );
  return paid?.amount ?? 0;
}

/** Whether the business has never sold anything, cancelled sales included. */
export async function isBusinessFirstSale(businessId: string): Promise<boolean> {
  const db = await getDatabase();
  return (await db.first('SELECT 1 FROM sales WHERE business_id = ? LIMIT 1', [businessId])) === null;
}

/** The money that the business holds by its ledger. */
export async function getCollectedAmount(businessId: string): Promise<number> {
  const db = await getDatabase();
  const row = await db.first<{ balance: number | null }>(
    `SELECT SUM(CASE direction WHEN 'IN' THEN amount ELSE -amount END) AS balance
     FROM financial_movements WHERE business_id = ? AND movement_status = 'ACTIVE'`,
    [businessId],
  );
  return row?.balance ?? 0;
}

/** Sales that count, of the current day in UTC. */
export async function getSalesCountToday(businessId: string): Promise<number> {
  const db = await getDatabase();
  const row = await db.first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM sales
     WHERE business_id = ? AND sale_status = 'ACTIVE' AND substr(sale_date, 1, 10) = ?`,
    [businessId, nowISO().slice(0, 10)],
  );
  return row?.count ?? 0;
}
