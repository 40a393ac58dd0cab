import {
  type ConversationSummary,
  type InteractionMessage,
  loadStoredConversations,
} from '@/api/conversations';
import { type Asked, findAsked, forget, isRefused, listAsked, noteLeft } from '@/api/once';
import { getOrderById, getOrderByMessage, type NetworkOrder } from '@/api/orders';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { readNote, writeNote } from '@/db/notes';
import { getAccess } from '@/services/accounts/access';
import { getBusinessById } from '@/services/accounts/businesses';
import { hasGrantedPermission } from '@/services/accounts/permissions';
import { recognizePaidReapproExpenses } from '@/services/catalogue/reapproExpenses';
import { trackReapproOrder } from '@/services/catalogue/reapproOrders';
import { shareRun } from '@/services/sharedRun';
import { bookOrder, type OrderingBusiness } from './orderBooks';
import { isSettled } from './orderState';
import type { BoughtLine } from './purchaseBooks';

// What a business has ordered and pays when it comes, or has booked with a deposit. How that ends, only the service can
// say: the phone that has ordered notes it, and asks until nothing more can happen.

export interface BoughtOrder extends OrderingBusiness {
  sellerId: string;
  /** The goods fill the shelves of the business. */
  restocking?: BoughtLine[];
  restockedArticleId?: string;
}

/** By the message that ordered, or by the order itself. */
type Source = { messageId: string } | { orderId: string };

type Followed = { order: BoughtOrder & { source: Source; orderedAt: string } };
type Place = Pick<Asked, 'purpose' | 'subject'>;

const PURPOSE = 'bought-order';
const listFollowed = (userId: string) =>
  listAsked(PURPOSE, `${userId}:`) as Promise<(Asked & { left: Followed })[]>;

/** Each question costs data: at most one in ten minutes, and fewer the longer nothing happens. */
const LEAST_PAUSE_MS = 10 * 60_000;
const SHARE_OF_AGE = 20;
/** Many a seller never says that the goods have arrived. A sale that is taken back later is seen in its conversation. */
const LONGEST_AFTER_PAYMENT_MS = 30 * 24 * 60 * 60_000;

/**
 * Whoever has ordered for a business notes it here, and asks what the order is. Without the message's id nobody can ask
 * how it ends.
 */
export async function followOrder(bought: BoughtOrder, source: Source | null): Promise<void> {
  if (!source) return trackRestocking(bought, null);
  const { place, order } = await noteOrder(bought, source);
  await ask(place, order);
}

/** Has it asked about later, with the others. */
export async function noteOrder(bought: BoughtOrder, source: Source) {
  const id = 'messageId' in source ? source.messageId : source.orderId;
  const place = { purpose: PURPOSE, subject: `${bought.userId}:${id}` };
  const order = { ...bought, source, orderedAt: nowISO() };
  await noteLeft<Followed>(place, { order });
  return { place, order };
}

/** For the start and after each pull: asks how the orders stand whose turn it is, and books what has changed. */
export const bookOpenOrders = (userId: string): Promise<void> =>
  shareRun(`bought orders ${userId}`, async () => {
    await findFirstDay();
    const now = Date.parse(nowISO());
    for (const { sentAt, left, ...place } of await listFollowed(userId)) {
      const age = now - Date.parse(left.order.orderedAt);
      const pause = Math.max(LEAST_PAUSE_MS, age / SHARE_OF_AGE);
      // The phone's clock may have been set back since.
      if (Math.abs(now - Date.parse(sentAt)) >= pause) await ask(place, left.order);
    }
  });

const FIRST_DAY = 'purchases at the door since';

/**
 * When this phone began to book what others of the business have bought at the door. What was paid before stands in the
 * books already, or people have written it down themselves: looking at an old conversation changes no past month.
 */
async function findFirstDay(): Promise<string> {
  const db = await getDatabase();
  const known = await readNote(db, FIRST_DAY);
  if (known) return known;
  const now = nowISO();
  await writeNote(db, FIRST_DAY, now);
  return now;
}

async function ask(place: Place, bought: Followed['order']): Promise<void> {
  try {
    // Also notes when it was asked last.
    await noteLeft<Followed>(place, { order: bought });
    const { source } = bought;
    const reply = await ('messageId' in source
      ? getOrderByMessage(source.messageId)
      : getOrderById(source.orderId));
    if (reply.data?.order && !reply.offline) await settle(place, bought, reply.data.order);
    else if (isRefused(reply)) {
      await trackRestocking(bought, null);
      await stopFollowing(place);
    }
  } catch (error) {
    console.warn('[commandes] pas encore dans les comptes', error);
  }
}

async function settle(place: Place, bought: Followed['order'], order: NetworkOrder): Promise<void> {
  await trackRestocking(bought, order.id);
  await bookOrder(bought, order);
  const paidAt =
    order.payment_status === 'PAYEE' ? Date.parse(order.paid_at ?? order.created_at) : Number.NaN;
  const isLongPaid = Date.parse(nowISO()) - paidAt > LONGEST_AFTER_PAYMENT_MS;
  if (isSettled(order) || isLongPaid) await stopFollowing(place);
  else if (bought.restocking)
    await noteLeft<Followed>(place, { order: { ...bought, restocking: undefined } });
}

async function stopFollowing(place: Place): Promise<void> {
  const asked = await findAsked(place);
  if (asked) await forget(asked);
}

async function trackRestocking(
  { restocking: lines, sellerId: supplierBusinessId, ...bought }: BoughtOrder,
  orderId: string | null,
): Promise<void> {
  if (lines) await trackReapproOrder({ ...bought, supplierBusinessId, orderId, lines });
}

/** An order as a conversation shows it. */
export interface SeenOrder {
  message: Pick<InteractionMessage, 'id' | 'sender_identity_id' | 'card_data'>;
  order: NetworkOrder;
}

type Conversation = Omit<OrderingBusiness, 'sellerName'>;

/**
 * The same for the orders of a conversation, which has asked for them already: whoever opens it sees them, also on
 * another phone than the one that has ordered. `areAllPaid`: all orders that it ever held.
 */
export async function bookSeenOrders(
  conversation: Conversation,
  seen: readonly SeenOrder[],
  areAllPaid: boolean,
): Promise<void> {
  const { businessId, userId, interactionId } = conversation;
  const followed = await listFollowed(userId);
  const firstDay = await findFirstDayOf(conversation);
  const paidOnline: string[] = [];
  for (const { message, order } of seen) {
    if (order.business_id === businessId) continue;
    const own = followed.find(({ subject }) =>
      [message.id, order.id].some((id) => subject === `${userId}:${id}`),
    );
    if (own) await settle(own, own.left.order, order);
    else if (order.is_reservation || order.sold_lines?.length || isPaidOnDelivery(message)) {
      const isBuyer = message.sender_identity_id === businessId && Boolean(order.sold_lines?.length);
      const addsPurchase = isBuyer && firstDay !== null && (order.paid_at ?? order.created_at) >= firstDay;
      const sellerName = addsPurchase ? await findSellerName(conversation, order) : '';
      await bookOrder({ ...conversation, sellerName }, order, { addsPurchase });
    } else if (order.payment_status === 'PAYEE') paidOnline.push(order.id);
  }
  if (areAllPaid || paidOnline.length > 0) {
    await recognizePaidReapproExpenses(interactionId, businessId, userId, paidOnline, areAllPaid);
  }
}

/** An order whose card has not come is left as if it were paid online. */
const isPaidOnDelivery = ({ card_data: card }: SeenOrder['message']): boolean =>
  card?.kind === 'ORDER' && card.mode !== 'ONLINE';

/**
 * Null where nothing is added: older versions booked restocking under no order, and nobody can tell which. Nor can those
 * who don't see the expenses of others tell what is booked, and the journal would count it twice.
 */
async function findFirstDayOf({ businessId, userId, interactionId }: Conversation): Promise<string | null> {
  if (!hasGrantedPermission(await getAccess(businessId, userId), 'TRANSACTIONS_VOIR_TOUTES')) return null;
  const db = await getDatabase();
  const old = await db.first(
    'SELECT 1 FROM reappro_orders WHERE network_interaction_id = ? AND business_id = ? AND network_order_id IS NULL',
    [interactionId, businessId],
  );
  return old ? null : findFirstDay();
}

async function findSellerName(
  { businessId, interactionId }: Conversation,
  order: NetworkOrder,
): Promise<string> {
  const seller = await getBusinessById(order.business_id);
  if (seller) return seller.business_name;
  // The list of all the user's conversations, or that of the business: whichever was opened here.
  const stored = await Promise.all([loadStoredConversations(), loadStoredConversations(businessId)]);
  const isThis = (one: ConversationSummary) =>
    one.interactionId === interactionId && one.myIdentityId === businessId;
  return stored.flatMap((conversations) => conversations ?? []).find(isThis)?.otherName ?? '';
}
