import type { ApiResult } from '@/api/client';
import { newIdempotencyKey } from '@/api/idempotency';
import { getOrderById, type NetworkOrder } from '@/api/orders';
import { CONNECTION_FAILED } from '@/api/replies';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { deleteNote, listNotes, readNote, writeNote } from '@/db/notes';
import { bookPurchase, type PurchaseBooks } from './purchaseBooks';

// Before the money for an order leaves, the phone notes which order it is for. When the reply is lost, nobody knows
// whether it was paid: the next press, also after a restart, asks the service first instead of buying it all again.

/** What is bought. The same again, while nobody knows how the first attempt ended, is taken for the same purchase. */
export interface Purchase {
  buyerId: string;
  sellerId: string;
  sellerName: string;
  lines: { articleId: string; quantity: number }[];
  /** Of a booking: "2026-03-05", "09:30". */
  day?: string;
  time?: string | null;
  /** The deposit out of which a startup budget pays. */
  escrowId?: string;
}

export interface OrderToPay {
  orderId: string;
  interactionId: string;
  /** By the service's own prices. */
  amount: number;
}

export interface Payment {
  purchase: Purchase;
  /** Has the service make the order. Null when the screen has already said why there is none. */
  order: () => Promise<OrderToPay | null>;
  /** What can't be paid is found out here, once it is certain that nothing was paid already. */
  check?: () => Promise<boolean>;
  /** Whether the buyer agrees to pay that much. */
  accepts: (amount: number) => Promise<boolean>;
  pay: (orderId: string, key: string) => Promise<ApiResult>;
  /** What goes into the books of a business that buys. */
  books?: (order: OrderToPay) => PurchaseBooks;
}

interface Note extends OrderToPay {
  userId: string;
  key: string;
  purchase: Purchase;
  sentAt: string;
  books: PurchaseBooks | null;
  /** The service has confirmed it; only the books are still to be written. */
  isPaid?: true;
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

const NOTE = 'purchase:';
const placeOf = ({ userId, orderId }: Note): string => `${NOTE}${userId}:${orderId}`;
const HOUR_MS = 60 * 60_000;

const save = async (note: Note) => writeNote(await getDatabase(), placeOf(note), JSON.stringify(note));
const forget = async (note: Note) => deleteNote(await getDatabase(), placeOf(note));
const isNoted = async (note: Note) => (await readNote(await getDatabase(), placeOf(note))) !== null;

async function readNotes(beginning: string): Promise<Note[]> {
  const notes = await listNotes(await getDatabase(), beginning);
  return notes.map(({ value }) => JSON.parse(value));
}

const isRecent = ({ sentAt }: Note): boolean => Date.parse(nowISO()) - Date.parse(sentAt) < HOUR_MS;

/** Filled anew, a cart may hold the same articles in another order. */
const contentOf = ({ lines, ...purchase }: Purchase): string =>
  JSON.stringify({
    ...purchase,
    sellerName: '',
    lines: lines.map(({ articleId, quantity }) => `${articleId} ${quantity}`).sort(),
  });

const isSame = (one: Purchase, other: Purchase): boolean => contentOf(one) === contentOf(other);

/** One visit to a checkout: `useState(() => newTill(userId))`. */
export function newTill(userId: string) {
  /** The orders for which money was sent from here and nobody knows how it ended. */
  const sentFor = new Set<string>();
  /** Whether the buyer still looks at the screen. */
  let isAttended = true;

  /** The payments of which nobody knows how they ended: this visit's own, and earlier ones for the same purchase. */
  async function listOpen(purchase: Purchase): Promise<Note[]> {
    const notes = await readNotes(`${NOTE}${userId}:`);
    return notes
      .filter((note) => !note.isPaid && isRecent(note))
      .filter((note) => sentFor.has(note.orderId) || isSame(note.purchase, purchase))
      .reverse();
  }

  /**
   * What became of earlier payments: `paid` when one has arrived, else the unpaid order to go on with if there is one for
   * the same purchase. Throws while the service can't say.
   */
  async function settleEarlier(purchase: Purchase): Promise<{ paid?: Paid; unpaid?: Note }> {
    let unpaid: Note | undefined;
    for (const open of await listOpen(purchase)) {
      const reply = await getOrderById(open.orderId);
      const order = reply.data?.order;
      if (!order || reply.offline) throw new Error(reply.errorMessage ?? CONNECTION_FAILED);
      if (isPaid(order)) {
        await close(open, isAttended);
        const isFromHere = sentFor.delete(open.orderId);
        return { paid: { ...open, earlier: isFromHere ? null : describe(open) } };
      }
      // Another purchase leaves the note: its payment may still be on the way.
      if (isSame(open.purchase, purchase)) unpaid ??= { ...open, amount: dueOf(order) ?? open.amount };
    }
    return { unpaid };
  }

  /** Pays an order once, however often the button is pressed. Null when the buyer or the screen has stopped it. */
  async function pay(payment: Payment): Promise<Paid | null> {
    const { purchase } = payment;
    const { paid, unpaid } = await settleEarlier(purchase);
    if (paid) return paid;
    if (payment.check && !(await payment.check())) return null;
    const order = unpaid ?? (await payment.order());
    if (!order || !(await payment.accepts(order.amount))) return null;
    const note: Note = {
      orderId: order.orderId,
      interactionId: order.interactionId,
      amount: order.amount,
      userId,
      key: unpaid?.key ?? newIdempotencyKey(),
      purchase,
      sentAt: nowISO(),
      books: payment.books?.(order) ?? null,
    };
    await save(note);
    sentFor.add(order.orderId);
    const { success, errorCode, errorMessage } = await payment.pay(order.orderId, note.key);
    if (!success) {
      if (errorCode) await forget(note);
      throw new Error(errorMessage);
    }
    sentFor.delete(order.orderId);
    await close(note, isAttended);
    return { ...order, earlier: null };
  }

  return {
    pay,
    settleEarlier,
    /** For an effect: whoever has left before the answer came hears of it at the next press for the same purchase. */
    attend: () => {
      isAttended = true;
      return () => {
        isAttended = false;
      };
    },
  };
}

const isPaid = ({ payment_status }: NetworkOrder): boolean => payment_status !== 'NON_PAYEE';
const dueOf = (order: NetworkOrder): number | null => order.reservation_price ?? order.total_amount;

const describe = ({ amount, sentAt, purchase }: Note): EarlierPayment => ({
  amount,
  sentAt,
  sellerName: purchase.sellerName,
});

/** The money is gone: whatever the phone fails to write now, the buyer is told so, and the next start writes it. */
async function close(note: Note, isTold: boolean): Promise<void> {
  try {
    if (note.books) {
      await save({ ...note, isPaid: true });
      await bookPurchase(note.books);
    }
    if (isTold) await forget(note);
    else await save({ ...note, books: null });
  } catch (error) {
    console.warn('[achats] à écrire au prochain démarrage', error);
  }
}

/** Writes what earlier payments have left unwritten. Those of which the service can't say more now stay noted. */
export async function bookEarlierPurchases(): Promise<void> {
  for (const note of await readNotes(NOTE)) {
    // One that still can't be written keeps none of the others waiting.
    await bookEarlier(note).catch((error) => console.warn('[achats] pas encore écrit', error));
  }
}

async function bookEarlier(note: Note): Promise<void> {
  if (note.isPaid) return close(note, true);
  const { data, offline } = await getOrderById(note.orderId);
  if (!data?.order || offline) return;
  if (isPaid(data.order) && note.books) await bookPurchase(note.books);
  // The buyer, who has seen no answer, may still come back to the same cart, or has done so meanwhile.
  if (!isRecent(note)) await forget(note);
  else if (isPaid(data.order) && (await isNoted(note))) await save({ ...note, books: null });
}
