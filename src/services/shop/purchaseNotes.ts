import { sendInteractionMessage } from '@/api/conversations';
import {
  type Asked,
  finishLeft,
  forget,
  isRecent,
  isRefused,
  isUnheard,
  listAsked,
  markDone,
  writeAsked,
} from '@/api/once';
import { getOrderById } from '@/api/orders';
import { getDatabase } from '@/db/connection';
import { deleteNote, listNotes } from '@/db/notes';
import type { Language } from '@/i18n/translate';
import { noteOrder } from './boughtOrders';
import { hasPaid } from './orderState';
import { bookPurchase, type PurchaseBooks } from './purchaseBooks';

// What the phone notes of a purchase before the money leaves: which order it is for, and what follows once it is paid.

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

/** The receipt that goes into the conversation. */
export interface ReceiptToSend {
  orderId: string;
  language: Language;
  currency: string;
}

/** Resolves to whether nothing is left to be sent. */
export type SendReceipt = (receipt: ReceiptToSend) => Promise<boolean>;

/** What follows once the order is paid, by the screen or by the next start. */
export interface AfterPurchase {
  books?: PurchaseBooks;
  /** What the seller reads beside the order, with its key. */
  message?: { interactionId: string; content: string; actingIdentityId: string; key: string };
  receipt?: ReceiptToSend;
}

export type PurchaseNote = Asked<OrderToPay & { purchase: Purchase }, AfterPurchase> & { about: object };

const PURPOSE = 'purchase';

export const placeOfPurchase = (userId: string, orderId: string) => ({
  purpose: PURPOSE,
  subject: `${userId}:${orderId}`,
});

export const listPurchases = (userId: string) => listAsked(PURPOSE, `${userId}:`) as Promise<PurchaseNote[]>;

export const isPaidBy = (userId: string, { subject }: PurchaseNote): boolean =>
  subject.startsWith(`${userId}:`);

/** Payments that others on this phone have sent for the same business, and not heard of. Only they can ask about them. */
export const listPurchasesOfOthers = async (userId: string, buyerId: string): Promise<PurchaseNote[]> =>
  ((await listAsked(PURPOSE)) as PurchaseNote[]).filter(
    (note) =>
      !isPaidBy(userId, note) && note.about.purchase.buyerId === buyerId && isUnheard(note) && isRecent(note),
  );

/**
 * How a payment has ended. Nobody can have paid an order that is `gone`; of one that is `denied` this person hears
 * nothing.
 */
interface Outcome {
  outcome: 'paid' | 'unpaid' | 'gone' | 'denied' | 'unknown';
  /** What is to be paid by now. */
  amount?: number | null;
  errorMessage?: string;
}

/** Asks the service, unless the phone knows already. */
export async function findOutcome({ state, about }: PurchaseNote): Promise<Outcome> {
  if (state !== 'sent') return { outcome: 'paid' };
  const reply = await getOrderById(about.orderId);
  const { data, offline, status, errorCode, errorMessage } = reply;
  if (errorCode === 'NOT_FOUND') return { outcome: 'gone' };
  // Without a code nobody says that the order is gone, and asking again tells no more.
  if (isRefused(reply) || status === 404) return { outcome: 'denied', errorMessage };
  if (!data?.order || offline) return { outcome: 'unknown', errorMessage };
  if (hasPaid(data.order)) return { outcome: 'paid' };
  const { reservation_price, total_amount } = data.order;
  return { outcome: 'unpaid', amount: reservation_price ?? total_amount };
}

/**
 * The money is gone: whatever the phone fails to do now, the buyer is told so, and the next start does it. The books are
 * written when it resolves; what is `sent` goes on by itself, and the screen may close.
 */
export async function finishPurchase(
  place: Pick<PurchaseNote, 'purpose' | 'subject'>,
  sendReceipt?: SendReceipt,
): Promise<{ sent: Promise<void> }> {
  await finishLeft<AfterPurchase>(place, { books: book });
  const sent = finishLeft<AfterPurchase>(place, {
    message: async ({ interactionId, key, ...message }) => {
      const reply = await sendInteractionMessage(interactionId, message, key);
      return reply.success || isRefused(reply);
    },
    receipt: sendReceipt,
  });
  return { sent };
}

async function book(books: PurchaseBooks): Promise<void> {
  await bookPurchase(books);
  // A deposit can come back, and the rest is paid at the door: later, while the buyer waits now.
  const { businessId, userId, interactionId, sellerId, sellerName, orderId, kind } = books;
  const bought = { businessId, userId, interactionId, sellerId, sellerName };
  if (kind === 'deposit') await noteOrder(bought, { orderId });
}

/**
 * Does what earlier payments have left undone. Those of which the service can't say more now stay noted, and so do those
 * of other people: to whoever is signed in now, it denies that there is such an order.
 */
export async function finishEarlierPurchases(userId: string, sendReceipt?: SendReceipt): Promise<void> {
  for (const note of await listPurchases(userId)) {
    const { outcome } = await findOutcome(note);
    if (outcome === 'paid') {
      // The buyer, who has seen no answer, may still come back to the same cart, or to the same seller.
      await markDone(note, false);
      await (await finishPurchase(note, sendReceipt)).sent;
    } else if (outcome === 'gone' || (outcome === 'unpaid' && !isRecent(note))) await forget(note);
  }
}

/** What older versions noted of a purchase: its books may still be unwritten. */
interface OldNote extends OrderToPay {
  userId: string;
  key: string;
  purchase: Purchase;
  sentAt: string;
  books: PurchaseBooks | null;
  /** Only the books are still to be written. */
  isPaid?: true;
}

/** For the first start after such a version. */
export const convertOldNotes = async (): Promise<void> =>
  (await getDatabase()).transaction(async (tx) => {
    for (const { key: place, value } of await listNotes(tx, 'purchase:')) {
      const { userId, key, purchase, sentAt, books, isPaid, ...order }: OldNote = JSON.parse(value);
      await writeAsked(tx, {
        ...placeOfPurchase(userId, order.orderId),
        key,
        askedAt: sentAt,
        sentAt,
        visits: ['older version'],
        state: isPaid ? 'told' : 'sent',
        about: { ...order, purchase },
        left: { books },
      });
      await deleteNote(tx, place);
    }
  });
