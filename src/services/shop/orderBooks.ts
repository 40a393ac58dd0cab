import type { NetworkOrder } from '@/api/orders';
import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { BusinessRow, ExpenseRow } from '@/db/rows';
import { ensureNetworkExpenseCategory, NETWORK_CATEGORIES } from '@/services/catalogue/expenseCategories';
import {
  addExpenses,
  beginningOfIds,
  findExpenseId,
  keepOneExpense,
  takeBackExpense,
} from '@/services/catalogue/expenses';
import { settleReapproOrder } from '@/services/catalogue/reapproExpenses';
import { isForeign } from './money';
import { getCost, getDeposit, isCancelled } from './orderState';
import { onlineExpenseId } from './purchaseBooks';

// What a business has bought and paid at the seller's till, or booked with a deposit, as its own books tell it. The
// order may change after that: the seller takes the sale back and makes another one, a booking is cancelled. So the books
// are brought in line with the order as it stands, again and again, by whichever phone sees it.

/** A business that has ordered, and whoever keeps its books. */
export interface OrderingBusiness {
  businessId: string;
  userId: string;
  interactionId: string;
  sellerName: string;
}

interface Payment {
  paidAt: string;
  amount: number;
}

/**
 * What the seller's till has had for an order. A deposit was paid online, and is booked by itself. A till without a line
 * doesn't hear that a booking was cancelled: what it took was paid all the same.
 */
function findTillPayment(order: NetworkOrder): { whole?: Payment; part?: Payment } {
  if (isCancelled(order) && !order.sold_lines?.length) return {};
  const deposit = getDeposit(order);
  if (order.payment_status === 'PAYEE') {
    const amount = (order.paid_amount ?? getCost(order)) - deposit;
    return { whole: { paidAt: order.paid_at ?? order.created_at, amount } };
  }
  const amount = (order.paid_amount ?? 0) - deposit;
  // Nobody says when a part was paid: it is noticed on the same day.
  return amount > 0 ? { part: { paidAt: nowISO(), amount } } : {};
}

/**
 * Brings the books in line with an order that is paid at the seller's till. Without `addsPurchase`, what isn't for the
 * stock is only taken back.
 */
export async function bookOrder(
  buyer: OrderingBusiness,
  order: NetworkOrder,
  { addsPurchase = true } = {},
): Promise<void> {
  const { businessId, interactionId, userId } = buyer;
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const business = await tx.first<BusinessRow>('SELECT default_currency FROM businesses WHERE id = ?', [
      businessId,
    ]);
    if (!business || isForeign(order.currency, business.default_currency)) return;
    await settleDeposit(tx, userId, order);
    const { whole: payment = null, part } = findTillPayment(order);
    const lines = order.sold_lines?.length ? order.sold_lines : null;
    const restocked = await settleReapproOrder(
      tx,
      { businessId, userId, interactionId, orderId: order.id },
      payment && {
        paidAt: payment.paidAt,
        lines:
          lines?.map(({ article_id: articleId, quantity, unit_price: unitPrice }) => ({
            articleId,
            quantity,
            unitPrice,
          })) ?? null,
      },
    );
    const rest = payment && { ...payment, amount: payment.amount - restocked.amount };
    const others = lines?.filter(({ article_id }) => !restocked.articleIds.includes(article_id));
    if (addsPurchase || !rest) await settlePurchase(tx, buyer, order, { payment: rest, lines: others });
    // Once all is paid it belongs to the expenses above, and its money was back on that day.
    const partPaid = {
      payment: part ?? null,
      isPart: true,
      backAt: payment?.paidAt,
      lines: lines ?? undefined,
    };
    // Who doesn't add the whole leaves the part: without it, the books would have nothing.
    const isMissing = !addsPurchase && Boolean(payment ?? part) && !restocked.amount;
    if (!isMissing) await settlePurchase(tx, buyer, order, partPaid);
  });
}

/** A deposit that has come back, or a part of it, was none. */
async function settleDeposit(tx: Tx, userId: string, order: NetworkOrder): Promise<void> {
  if (!isCancelled(order) || !order.refund) return;
  const expense = await tx.first<ExpenseRow>('SELECT * FROM expenses WHERE id = ?', [
    onlineExpenseId(order.id),
  ]);
  const kept = (order.reservation_price ?? order.refund.grossAmount) - order.refund.amount;
  if (expense) await takeBackExpense(tx, expense, { kept, userId });
}

interface Purchase {
  payment: Payment | null;
  lines?: NonNullable<NetworkOrder['sold_lines']>;
  /** Not yet the whole price. Older versions take back any expense of their own for an order that isn't paid in full. */
  isPart?: boolean;
  /** When money that turns out not to have left was in the till again. */
  backAt?: string;
}

/** What isn't for the stock. An expense tells its order by its id. */
async function settlePurchase(
  tx: Tx,
  { businessId, userId, interactionId, sellerName }: OrderingBusiness,
  order: NetworkOrder,
  { payment, lines, isPart = false, backAt = payment?.paidAt }: Purchase,
): Promise<void> {
  const amount = payment && payment.amount > 0.005 ? payment.amount : 0;
  const beginning = beginningOfIds(isPart ? 'part paid at till' : 'expense paid at till', order.id);
  const right = await keepOneExpense(tx, beginning, { amount, userId, backAt });
  if (!payment || !amount || right) return;
  const category = await ensureNetworkExpenseCategory(tx, businessId, NETWORK_CATEGORIES.goods);
  await addExpenses(tx, businessId, [
    {
      id: await findExpenseId(tx, beginning, isPart ? String(amount) : payment.paidAt),
      createdByUserId: userId,
      amount,
      label: [NETWORK_CATEGORIES.goods, sellerName].filter(Boolean).join(' — '),
      expenseDate: payment.paidAt,
      categoryId: category.id,
      description:
        lines?.map(({ quantity, article_name: name }) => `${quantity} × ${name}`).join(', ') ??
        order.items.map(({ article_name: name }) => name).join(', '),
      // Without the order's id, which only what was paid online has: this has left the till.
      networkInteractionId: interactionId,
    },
  ]);
}
