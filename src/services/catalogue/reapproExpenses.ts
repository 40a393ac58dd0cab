import { getDatabase, type Tx } from '@/db/connection';
import { idFor, nowISO } from '@/db/ids';
import type { ReapproOrderRow } from '@/db/rows';
import { addRecords, changeRecord, changeRecords } from '@/db/syncedRecords';
import { isPricedPer, PAID_QUANTITY, saveUnitCosts, sumPurchases } from '@/engine/costing/unitCost';
import { newLogEntry } from '@/services/accounts/auditLog';
import { ensureNetworkExpenseCategory, NETWORK_CATEGORIES } from './expenseCategories';
import { addExpenses, beginningOfIds, findExpenseId, keepOneExpense } from './expenses';
import { type OrderedGoods, reapproOrderId } from './reapproOrders';
import { unitInBooks } from './units';

// Restocking that is paid: each order becomes an expense, and all of them together what an article costs.

interface TrackedOrder
  extends Pick<
    ReapproOrderRow,
    | 'id'
    | 'article_id'
    | 'network_interaction_id'
    | 'network_order_id'
    | 'unit_label'
    | 'unit_price'
    | 'expense_id'
  > {
  quantity: number;
  articleName: string;
  articleUnit: string;
  supplierName: string | null;
  supplierArticleId: string | null;
}

const TRACKED_ORDERS = `
  SELECT o.id, o.article_id, o.network_interaction_id, o.network_order_id, o.unit_label, o.unit_price, o.expense_id,
    ${PAID_QUANTITY} AS quantity, a.name AS articleName, a.unit_of_measure AS articleUnit, b.business_name AS supplierName,
    l.supplier_article_id AS supplierArticleId
  FROM reappro_orders o
  JOIN articles a ON a.id = o.article_id
  LEFT JOIN article_supplier_links l ON l.id = o.supplier_link_id
  LEFT JOIN businesses b ON b.id = l.supplier_business_id`;

/**
 * Books the restocking of a conversation that has been paid online: each order becomes one expense, whichever phone sees
 * the payment first. Without the ids of the paid orders, everything in the conversation counts as paid. `andOlder`: also
 * what was noted under no order, as in older versions.
 */
export async function recognizePaidReapproExpenses(
  networkInteractionId: string,
  businessId: string,
  userId: string,
  paidOrderIds?: readonly string[],
  andOlder = false,
): Promise<void> {
  const paid = { interactionId: networkInteractionId, businessId, userId, paidOrderIds, andOlder };
  const db = await getDatabase();
  await db.transaction((tx) => addReapproExpenses(tx, paid));
}

type Purchaser = Pick<OrderedGoods, 'interactionId' | 'businessId' | 'userId'>;

/** `recognizePaidReapproExpenses` as part of other work. */
export async function addReapproExpenses(
  tx: Tx,
  {
    paidOrderIds,
    andOlder,
    ...purchaser
  }: Purchaser & { paidOrderIds?: readonly string[]; andOlder?: boolean },
): Promise<void> {
  const older = andOlder ? 'OR o.network_order_id IS NULL' : '';
  const orders = await tx.all<TrackedOrder>(
    `${TRACKED_ORDERS}
     WHERE o.network_interaction_id = ? AND o.business_id = ? AND o.status = 'ACTIVE' AND o.expense_id IS NULL
       AND ${PAID_QUANTITY} * o.unit_price > 0
       ${paidOrderIds ? `AND (o.network_order_id IN (SELECT value FROM json_each(?)) ${older})` : ''}
     ORDER BY o.rowid`,
    [purchaser.interactionId, purchaser.businessId, ...(paidOrderIds ? [JSON.stringify(paidOrderIds)] : [])],
  );
  const expenseDate = nowISO();
  const paid = orders.map((order) => ({
    ...order,
    expenseDate,
    expenseId: idFor('expense of restock order', order.id),
    networkOrderId: order.network_order_id,
  }));
  await bookOrders(tx, purchaser, paid);
}

/** What the supplier's till has had for an order. */
export interface TillPayment {
  paidAt: string;
  /** By the supplier's article; null when nobody tells: then it was what had been ordered. */
  lines: { articleId: string; quantity: number; unitPrice: number }[] | null;
}

/**
 * Brings the restocking of an order in line with what its supplier was paid at the door: what isn't paid, or no longer,
 * is no expense. Returns what it comes to, with the supplier's articles that it covers.
 */
export async function settleReapproOrder(
  tx: Tx,
  { orderId, ...purchaser }: Purchaser & { orderId: string },
  payment: TillPayment | null,
): Promise<{ amount: number; articleIds: string[] }> {
  const orders = await tx.all<TrackedOrder>(
    `${TRACKED_ORDERS}
     WHERE o.network_interaction_id = ? AND o.network_order_id = ? AND o.business_id = ? AND o.status = 'ACTIVE'
     ORDER BY o.rowid`,
    [purchaser.interactionId, orderId, purchaser.businessId],
  );
  const unbooked: PaidOrder[] = [];
  const covered = { amount: 0, articleIds: [] as string[] };
  const change = (id: string, changes: Partial<ReapproOrderRow>) =>
    changeRecord(tx, purchaser.businessId, 'REAPPRO_ORDER', id, { ...changes, updated_at: nowISO() });
  for (const order of orders) {
    const sold = payment?.lines?.filter(({ articleId }) => isFor(order, articleId));
    const goods = payment && (sold ? sumUp(sold) : order);
    const amount = goods ? goods.quantity * (goods.unit_price ?? 0) : 0;
    covered.articleIds.push(...(sold ?? []).map(({ articleId }) => articleId));
    covered.amount += amount;
    // Its own line, not its share of the whole: 15,000 for one of two sacks is no 7,500 a sack.
    if (sold && goods && amount > 0) {
      await change(order.id, { expected_quantity: goods.quantity, unit_price: goods.unit_price });
    }
    // Who may not see other people's expenses leaves them to those who do.
    if (order.expense_id && !(await tx.first('SELECT 1 FROM expenses WHERE id = ?', [order.expense_id])))
      continue;
    const beginning = beginningOfIds('expense of restock order', order.id);
    const { userId } = purchaser;
    const booked = await keepOneExpense(tx, beginning, {
      amount,
      userId,
      known: order.expense_id,
      backAt: payment?.paidAt,
    });
    await change(order.id, { expense_id: booked?.id ?? null });
    if (booked || !payment || !goods || amount <= 0) continue;
    const { paidAt: expenseDate } = payment;
    const expenseId = await findExpenseId(tx, beginning, expenseDate);
    // Only what was paid online names its order: everything else has left the till.
    unbooked.push({ ...order, ...goods, expenseId, expenseDate, networkOrderId: null });
  }
  await bookOrders(tx, purchaser, unbooked);
  return covered;
}

/** The link that names the supplier's article may have gone; the row's id was made from it. */
const isFor = (order: TrackedOrder, articleId: string): boolean =>
  order.supplierArticleId === articleId || order.id === reapproOrderId(order.network_order_id!, articleId);

function sumUp(lines: NonNullable<TillPayment['lines']>): { quantity: number; unit_price: number } {
  const quantity = lines.reduce((sum, line) => sum + line.quantity, 0);
  const amount = lines.reduce((sum, line) => sum + line.quantity * line.unitPrice, 0);
  return { quantity, unit_price: quantity > 0 ? amount / quantity : 0 };
}

interface PaidOrder extends TrackedOrder {
  expenseId: string;
  expenseDate: string;
  networkOrderId: string | null;
}

async function bookOrders(
  tx: Tx,
  { businessId, userId }: Purchaser,
  orders: readonly PaidOrder[],
): Promise<void> {
  if (orders.length === 0) return;
  const category = await ensureNetworkExpenseCategory(tx, businessId, NETWORK_CATEGORIES.restocking);
  const expenses = orders.map((order) => ({
    ...expenseOf(order),
    createdByUserId: userId,
    categoryId: category.id,
  }));
  await addExpenses(tx, businessId, expenses);

  const booked = orders.map(({ id, expenseId: expense_id }) => ({ id, expense_id }));
  await changeRecords(tx, businessId, 'REAPPRO_ORDER', booked);
  const log = booked.map(({ id: entityId, expense_id: expenseId }) =>
    newLogEntry({
      businessId,
      userId,
      entityType: 'REAPPRO_ORDER',
      entityId,
      actionType: 'UPDATE',
      newData: { expenseId, reason: 'PAYMENT_CONFIRMED' },
    }),
  );
  await addRecords(tx, businessId, log);
  await updateUnitCosts(tx, orders, businessId);
}

const RESTOCKING = `${NETWORK_CATEGORIES.restocking} — `;

/** What a list shows of an expense: of restocking the article, for which there is no room behind the long word. */
export const shortLabelOf = ({ description }: { description: string }): string =>
  description.startsWith(RESTOCKING) ? description.slice(RESTOCKING.length) : description;

function expenseOf(order: PaidOrder) {
  const goods = `${order.quantity} ${unitInBooks(order.unit_label)}`;
  return {
    id: order.expenseId,
    amount: order.quantity * order.unit_price!,
    label: RESTOCKING + order.articleName,
    expenseDate: order.expenseDate,
    description: order.supplierName ? `Fournisseur : ${order.supplierName} · ${goods}` : goods,
    networkInteractionId: order.network_interaction_id,
    networkOrderId: order.networkOrderId,
  };
}

/**
 * The mean price of all that was paid for each article, by quantity. Where nothing new tells the price of a unit, the cost
 * stays: somebody may have typed it.
 */
async function updateUnitCosts(tx: Tx, orders: readonly TrackedOrder[], businessId: string): Promise<void> {
  const priced = orders.filter((order) => isPricedPer(order.articleUnit, order.unit_label));
  const purchases = await sumPurchases(
    tx,
    priced.map((order) => order.article_id),
  );
  await saveUnitCosts(
    tx,
    [...purchases].map(([articleId, { quantity, amount, ...count }]) => ({
      articleId,
      businessId,
      newValue: amount / quantity,
      precisionLevel: 'OBSERVED',
      reasonCode: 'REAPPRO_DELIVERY',
      reasonDetail: `Moyenne pondérée cumulative sur ${count.orders} réapprovisionnement(s) payé(s) (§6-7 Annexe Prix Juste)`,
      lastQuantityObtained: quantity,
    })),
  );
}

export interface RecognizedExpense {
  id: string;
  description: string;
  amount: number;
  expenseDate: string;
  networkInteractionId: string | null;
  networkOrderId: string | null;
}

/** What restocking an article has cost, the newest first. */
export async function getRecognizedReapproExpensesForArticle(
  articleId: string,
): Promise<RecognizedExpense[]> {
  return (await getDatabase()).all<RecognizedExpense>(
    `SELECT e.id, e.description, e.amount, e.expense_date AS expenseDate,
       o.network_interaction_id AS networkInteractionId, o.network_order_id AS networkOrderId
     FROM reappro_orders o JOIN expenses e ON e.id = o.expense_id
     WHERE o.article_id = ? AND o.status = 'ACTIVE' AND e.expense_status = 'ACTIVE'
     ORDER BY e.expense_date DESC, e.rowid DESC`,
    [articleId],
  );
}

/** Paid orders of an article whose expense this phone doesn't hold: another person's, which the user may not see. */
export async function countUnlistedPaidOrders(articleId: string): Promise<number> {
  const db = await getDatabase();
  return (await db.first<{ count: number }>(
    `SELECT count(*) AS count FROM reappro_orders o
     WHERE o.article_id = ? AND o.status = 'ACTIVE' AND o.expense_id IS NOT NULL
       AND NOT EXISTS (SELECT 1 FROM expenses WHERE id = o.expense_id AND expense_status = 'ACTIVE')`,
    [articleId],
  ))!.count;
}
