import type { ApiResult } from '@/api/client';
import { askOnce, forget, isRecent, markDone, markHeard, newIdempotencyKey, newVisit } from '@/api/once';
import { CONNECTION_FAILED } from '@/api/replies';
import type { PurchaseBooks } from './purchaseBooks';
import {
  type AfterPurchase,
  findOutcome,
  finishPurchase,
  isPaidBy,
  listPurchases,
  listPurchasesOfOthers,
  type OrderToPay,
  type Purchase,
  type PurchaseNote,
  placeOfPurchase,
  type ReceiptToSend,
  type SendReceipt,
} from './purchaseNotes';

// A purchase is paid once. When the reply is lost, the next press, also after a restart, asks the service first how that
// ended instead of buying it all again.

/** An earlier payment of which the buyer has not heard how it ended. */
export interface UnheardPayment extends EarlierPayment {
  /** Otherwise it may still be on its way. */
  hasArrived: boolean;
}

/** Whether the buyer wants to buy now although an earlier payment has arrived, or may. */
export type AcceptsBoth = (unheard: UnheardPayment) => Promise<boolean>;

export interface Payment {
  purchase: Purchase;
  /** Has the service make the order. Null when the screen has already said why there is none. */
  order: () => Promise<OrderToPay | null>;
  /**
   * What can't be paid is found out here, once it is known that nothing was paid before. `isOrdered`: an earlier press
   * has made the order, and may be paying it just now.
   */
  check?: (isOrdered: boolean) => Promise<boolean>;
  acceptsBoth: AcceptsBoth;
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
  /** Who buys something else, or in another way, without knowing of these may get the goods twice. */
  unheard: PurchaseNote[];
}

/** How long whoever buys from the same seller again is told of a payment that got no answer. */
const UNHEARD_MS = 7 * 24 * 60 * 60_000;

/** Filled anew, a cart may hold the same articles in another order. */
const contentOf = ({ lines, ...purchase }: Purchase): string =>
  JSON.stringify({
    ...purchase,
    sellerName: '',
    lines: lines.map(({ articleId, quantity }) => `${articleId} ${quantity}`).sort(),
  });

/** One visit to a checkout: `useState(() => newCheckout(userId, sendReceipt))`. */
export function newCheckout(userId: string, sendReceipt?: SendReceipt) {
  const visit = newVisit();
  const isFromHere = ({ visits }: PurchaseNote): boolean => visits.includes(visit.id);

  /** The buyer is told of a payment only once its books are written: until then they may leave. */
  async function finish(place: Parameters<typeof finishPurchase>[0], isTold: boolean): Promise<void> {
    await finishPurchase(place, sendReceipt);
    // The money is gone, whatever a full phone can't note: the next visit tells it once more.
    const noted = isTold ? markHeard(place, visit) : markDone(place, false);
    await noted.catch((error) => console.warn('[achat]', error));
  }

  /** What became of earlier payments to the same seller of which the buyer has not heard. */
  async function settleEarlier(purchase: Purchase): Promise<Earlier> {
    const isToSeller = ({ about }: PurchaseNote) => about.purchase.sellerId === purchase.sellerId;
    const ofOthers = await listPurchasesOfOthers(userId, purchase.buyerId);
    const earlier: Earlier = { unheard: ofOthers.filter(isToSeller) };
    for (const note of (await listPurchases(userId)).reverse().filter(isToSeller)) {
      if (note.state === 'told') continue;
      const isSame = contentOf(note.about.purchase) === contentOf(purchase);
      // Of this visit's payments the buyer means none twice, whatever is in the cart by now.
      const isMeantOnce = isFromHere(note) || (isSame && isRecent(note));
      const { outcome, amount, errorMessage } = await findOutcome(note);
      const order = { ...note.about, amount: amount ?? note.about.amount };
      if (outcome === 'unknown' || (outcome === 'denied' && isMeantOnce)) {
        throw new Error(errorMessage ?? CONNECTION_FAILED);
      }
      if (outcome === 'paid') {
        await markDone(note, false);
        await finish(note, isMeantOnce);
        if (isMeantOnce) {
          return { paid: { ...order, earlier: isFromHere(note) ? null : describe(note) }, unheard: [] };
        }
        earlier.unheard.push({ ...note, state: 'done' });
      } else if (outcome === 'gone' || (outcome === 'unpaid' && !isRecent(note))) await forget(note);
      else if (outcome === 'unpaid') {
        earlier.unheard.push({ ...note, about: order });
        if (isSame) earlier.unpaid ??= order;
      }
    }
    return earlier;
  }

  /** Tells the buyer of each of these payments. Resolves to whether this purchase is wanted all the same. */
  async function isWantedToo(unheard: PurchaseNote[], acceptsBoth: AcceptsBoth): Promise<boolean> {
    for (const note of unheard) {
      const hasArrived = note.state === 'done';
      const isAccepted = await acceptsBoth({ ...describe(note), hasArrived });
      // A colleague who has paid still has to hear of it.
      if (hasArrived && isPaidBy(userId, note)) await markDone(note, !visit.isOver);
      if (!isAccepted) return false;
    }
    return true;
  }

  /** Pays an order once, however often the button is pressed. Null when the buyer or the screen has stopped it. */
  async function pay(payment: Payment): Promise<Paid | null> {
    const { purchase } = payment;
    const { paid, unpaid, unheard } = await settleEarlier(purchase);
    if (paid) return paid;
    const others = unheard.filter(({ about }) => about.orderId !== unpaid?.orderId);
    if (!(await isWantedToo(others, payment.acceptsBoth))) return null;
    if (payment.check && !(await payment.check(unpaid !== undefined))) return null;
    return payOrder(payment, unpaid ?? (await payment.order()), true);
  }

  async function payOrder(
    payment: Payment,
    order: OrderToPay | null,
    mayOrderAnew: boolean,
  ): Promise<Paid | null> {
    const { purchase } = payment;
    if (!order || !(await payment.accepts(order.amount))) return null;
    const { orderId, interactionId, amount } = order;
    const place = placeOfPurchase(userId, orderId);
    const about = { orderId, interactionId, amount, purchase };
    const { success, errorCode, errorMessage } = await askOnce(
      // `finish` notes that the buyer has heard of it.
      { ...place, about, left: await listWhatFollows(payment, order), lastsMs: UNHEARD_MS, isStep: true },
      (key) => payment.pay(orderId, key),
      visit,
    );
    // A promotion has sold out since the order was made: a new one has the price of now, and the buyer is asked.
    if (errorCode === 'PRICE_CHANGED' && mayOrderAnew) {
      return payOrder(payment, await payment.order(), false);
    }
    if (!success) throw new Error(errorMessage);
    await finish(place, true);
    return { orderId, interactionId, earlier: null };
  }

  return { pay, settleEarlier, isWantedToo, visit };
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
