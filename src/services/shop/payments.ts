import type { ApiResult } from '@/api/client';
import { askOnce, forget, isRecent, markDone, newIdempotencyKey, newVisit } from '@/api/once';
import { CONNECTION_FAILED } from '@/api/replies';
import type { PurchaseBooks } from './purchaseBooks';
import {
  type AfterPurchase,
  findOutcome,
  finishPurchase,
  listPurchases,
  type OrderToPay,
  type Purchase,
  type PurchaseNote,
  placeOfPurchase,
  type ReceiptToSend,
  type SendReceipt,
} from './purchaseNotes';

// A purchase is paid once. When the reply is lost, the next press, also after a restart, asks the service first how that
// ended instead of buying it all again.

export interface Payment {
  purchase: Purchase;
  /** Has the service make the order. Null when the screen has already said why there is none. */
  order: () => Promise<OrderToPay | null>;
  /** What can't be paid is found out here, once it is certain that nothing was paid already. */
  check?: () => Promise<boolean>;
  /** Whether the buyer wants this purchase too, though the payment of that order may still arrive. */
  acceptsBoth: (onItsWay: OrderToPay) => Promise<boolean>;
  /** Whether the buyer agrees to pay that much. */
  accepts: (amount: number) => Promise<boolean>;
  pay: (orderId: string, key: string) => Promise<ApiResult>;
  /** What goes into the books of a business that buys. */
  books?: (order: OrderToPay) => PurchaseBooks;
  /** What the seller reads beside the order, such as the day. */
  message?: () => Promise<string>;
  /** How the receipt is written. */
  receipt?: Omit<ReceiptToSend, 'orderId'>;
}

/** A payment of an earlier visit that turns out to have arrived. */
export interface EarlierPayment {
  amount: number;
  sentAt: string;
  sellerName: string;
}

export interface Paid {
  orderId: string;
  interactionId: string;
  earlier: EarlierPayment | null;
}

interface Earlier {
  /** One has arrived: there is nothing more to pay. */
  paid?: Paid;
  /** The unpaid order of the same purchase, to go on with. */
  unpaid?: OrderToPay;
  /** Their payments may still arrive: who buys something else or in another way meanwhile may get the goods twice. */
  onItsWay: OrderToPay[];
}

/** Filled anew, a cart may hold the same articles in another order. */
const contentOf = ({ lines, ...purchase }: Purchase): string =>
  JSON.stringify({
    ...purchase,
    sellerName: '',
    lines: lines.map(({ articleId, quantity }) => `${articleId} ${quantity}`).sort(),
  });

/** One visit to a checkout: `useState(() => newTill(userId, sendReceipt))`. */
export function newTill(userId: string, sendReceipt?: SendReceipt) {
  const visit = newVisit();
  const isFromHere = ({ visits }: PurchaseNote): boolean => visits.includes(visit.id);

  /** What became of this visit's payments, whatever is in the cart by now, and of earlier ones for the same purchase. */
  async function settleEarlier(purchase: Purchase): Promise<Earlier> {
    const earlier: Earlier = { onItsWay: [] };
    for (const note of (await listPurchases(userId)).reverse()) {
      const isSame = contentOf(note.about.purchase) === contentOf(purchase);
      if (note.state === 'told' || !isRecent(note) || !(isSame || isFromHere(note))) continue;
      const { outcome, amount, errorMessage } = await findOutcome(note);
      const order = { ...note.about, amount: amount ?? note.about.amount };
      if (outcome === 'unknown') throw new Error(errorMessage ?? CONNECTION_FAILED);
      if (outcome === 'paid') {
        await markDone(note, !visit.isOver);
        await finishPurchase(note, sendReceipt);
        return { paid: { ...order, earlier: isFromHere(note) ? null : describe(note) }, onItsWay: [] };
      }
      if (outcome === 'gone') await forget(note);
      else {
        earlier.onItsWay.push(order);
        if (isSame) earlier.unpaid ??= order;
      }
    }
    return earlier;
  }

  /** Pays an order once, however often the button is pressed. Null when the buyer or the screen has stopped it. */
  async function pay(payment: Payment): Promise<Paid | null> {
    const { purchase } = payment;
    const { paid, unpaid, onItsWay } = await settleEarlier(purchase);
    if (paid) return paid;
    const other = onItsWay.find((order) => order !== unpaid);
    if (other && !(await payment.acceptsBoth(other))) return null;
    if (payment.check && !(await payment.check())) return null;
    const order = unpaid ?? (await payment.order());
    if (!order || !(await payment.accepts(order.amount))) return null;
    const { orderId, interactionId, amount } = order;
    const place = placeOfPurchase(userId, orderId);
    const about = { orderId, interactionId, amount, purchase };
    const { success, errorMessage } = await askOnce(
      { ...place, about, left: await listWhatFollows(payment, order) },
      (key) => payment.pay(orderId, key),
      visit,
    );
    if (!success) throw new Error(errorMessage);
    await finishPurchase(place, sendReceipt);
    return { orderId, interactionId, earlier: null };
  }

  return { pay, settleEarlier, visit };
}

const describe = ({ about, sentAt }: PurchaseNote): EarlierPayment => ({
  amount: about.amount,
  sentAt,
  sellerName: about.purchase.sellerName,
});

async function listWhatFollows(payment: Payment, order: OrderToPay): Promise<AfterPurchase> {
  const { orderId, interactionId } = order;
  const content = await payment.message?.();
  const actingIdentityId = payment.purchase.buyerId;
  return {
    books: payment.books?.(order),
    message: content ? { interactionId, content, actingIdentityId, key: newIdempotencyKey() } : undefined,
    receipt: payment.receipt && { orderId, ...payment.receipt },
  };
}
