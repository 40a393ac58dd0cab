import { randomUUID } from 'node:crypto';
import type { CardLine, InteractionMessage } from '@/api/conversations';
import type {
  NetworkOrder,
  OrderDeliveryStatus,
  OrderEventType,
  OrderLine,
  OrderPaymentStatus,
  OrderRequestStatus,
  ReservationContract,
} from '@/api/orders';
import type { ServiceDatabase } from '../database';
import { type Conversation, otherSide } from '../network/conversations';
import { findIdentity } from '../network/identities';
import { type Posted, postMessage } from '../network/messages';
import { noteSoldOut, readOffers } from '../offers/liveOffers';
import { checkLeft, readLeft } from '../offers/offerStock';
import type { ReplyTo } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { takeDetails } from './orderDetails';
import { findTillSale } from './paidAtTill';
import { readQuantity } from './quantities';

export function createOrderTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS orders (
      id TEXT PRIMARY KEY,
      number TEXT NOT NULL,
      message_id TEXT NOT NULL UNIQUE,
      conversation_id TEXT NOT NULL,
      business_id TEXT NOT NULL,
      buyer_id TEXT NOT NULL,
      order_type TEXT NOT NULL,
      lines TEXT NOT NULL,
      articles TEXT NOT NULL,
      total_amount REAL NOT NULL,
      payment_status TEXT NOT NULL,
      request_status TEXT,
      delivery_status TEXT,
      delivery_latitude REAL,
      delivery_longitude REAL,
      reservation_price REAL,
      contract TEXT,
      requested_date TEXT,
      requested_time TEXT,
      duration_minutes INTEGER,
      created_at TEXT NOT NULL,
      cancelled_at TEXT,
      cancelled_by TEXT,
      refunded_amount REAL
    );
    CREATE INDEX IF NOT EXISTS orders_by_seller ON orders (business_id);
    CREATE TABLE IF NOT EXISTS order_events (
      order_id TEXT NOT NULL,
      type TEXT NOT NULL,
      occurred_at TEXT NOT NULL
    );
    CREATE INDEX IF NOT EXISTS events_by_order ON order_events (order_id);
  `);
}

export interface Order {
  id: string;
  /** Counted by seller. */
  number: string;
  message_id: string;
  conversation_id: string;
  /** The seller. */
  business_id: string;
  /** The identity that buys. */
  buyer_id: string;
  order_type: NetworkOrder['order_type'];
  /** What the message's card shows, as JSON. */
  lines: string;
  /** The same as `OrderedArticle`s, as JSON. */
  articles: string;
  total_amount: number;
  /** As the service itself was paid; what the seller's till took is read from its sales. */
  payment_status: OrderPaymentStatus;
  request_status: OrderRequestStatus | null;
  delivery_status: OrderDeliveryStatus | null;
  delivery_latitude: number | null;
  delivery_longitude: number | null;
  /** The deposit of a reservation; null for any other order. */
  reservation_price: number | null;
  /** Of a reservation, as JSON. */
  contract: string | null;
  /** When a service is wished or booked for. */
  requested_date: string | null;
  requested_time: string | null;
  duration_minutes: number | null;
  created_at: string;
  cancelled_at: string | null;
  cancelled_by: NetworkOrder['cancelled_by'];
  refunded_amount: number | null;
}

/** One article of an order, at the price that the service has found. */
export interface OrderedArticle {
  articleId: string;
  name: string;
  articleType: 'PRODUCT' | 'SERVICE';
  quantity: number;
  unitPrice: number;
  /** The article in a promotion or special sale, when that was its price. */
  offerItemId?: string;
}

interface NewOrder {
  buyerId: string;
  sellerId: string;
  /** Null for a business that supplies itself. */
  conversation: Conversation | null;
  lines: readonly Pick<OrderLine, 'articleId' | 'quantity'>[];
  /** What the service knows beyond that, such as the place of delivery or a deposit. */
  details?: Partial<Order>;
}

/** Notes an order. Its two sides hear of it by `announceOrder`. */
export function createOrder(
  db: ServiceDatabase,
  { buyerId, sellerId, conversation, ...ordered }: NewOrder,
): Order {
  if (!findRecord(db, 'BUSINESS', sellerId)) throw refuse(400, 'Seul un commerce reçoit des commandes.');
  const articles = priceLines(db, sellerId, ordered.lines);
  const isService = articles.every(({ articleType }) => articleType === 'SERVICE');
  const lines: CardLine[] = articles.map(({ name, quantity, unitPrice }) => ({
    quantity,
    name,
    amount: unitPrice * quantity,
  }));
  const { count } = db
    .prepare<[string], { count: number }>('SELECT count(*) AS count FROM orders WHERE business_id = ?')
    .get(sellerId)!;
  const order: Order = {
    id: randomUUID(),
    number: String(count + 1).padStart(4, '0'),
    message_id: randomUUID(),
    conversation_id: conversation?.id ?? '',
    business_id: sellerId,
    buyer_id: buyerId,
    order_type: isService ? 'SERVICE' : 'GOODS',
    lines: JSON.stringify(lines),
    articles: JSON.stringify(articles),
    total_amount: lines.reduce((sum, { amount }) => sum + amount, 0),
    payment_status: 'NON_PAYEE',
    request_status: isService ? 'DEMANDE' : null,
    delivery_status: isService ? null : 'NON_DEMARREE',
    delivery_latitude: null,
    delivery_longitude: null,
    reservation_price: null,
    contract: null,
    requested_date: null,
    requested_time: null,
    duration_minutes: null,
    created_at: new Date().toISOString(),
    cancelled_at: null,
    cancelled_by: null,
    refunded_amount: null,
    ...(conversation && takeDetails(db, conversation.id)),
    ...ordered.details,
  };
  const columns = Object.keys(order);
  db.prepare(
    `INSERT INTO orders (${columns.join(', ')}) VALUES (${columns.map((column) => `@${column}`).join(', ')})`,
  ).run(order);
  return order;
}

/** Writes an order into the conversation of its two sides, as a message with its card. */
export const announceOrder = (
  db: ServiceDatabase,
  order: Order,
  posted: Omit<Posted, 'senderId' | 'id' | 'card'>,
): ReplyTo<InteractionMessage> =>
  postMessage(
    db,
    { id: order.conversation_id },
    {
      // By these the two sides know the message as an order, with all that can be done with it.
      orderLines: articlesOf(order).map(({ articleId, quantity, unitPrice }) => ({
        articleId,
        quantity,
        unitPrice,
      })),
      ...posted,
      senderId: order.buyer_id,
      id: order.message_id,
      card: {
        kind: 'ORDER',
        currency: currencyOf(db, order),
        lines: JSON.parse(order.lines),
        orderNumber: order.number,
        mode: order.payment_status === 'NON_PAYEE' ? 'ON_DELIVERY' : 'ONLINE',
        total: order.total_amount,
        clientName: findIdentity(db, order.buyer_id)?.name ?? null,
      },
    },
  );

interface Placed extends Posted {
  orderLines: OrderLine[];
  details?: Partial<Order>;
}

/** An order that is sent as a message, to be paid on delivery. */
export function placeOrder(
  db: ServiceDatabase,
  conversation: Conversation,
  { details, senderId, ...posted }: Placed,
): ReplyTo<InteractionMessage> {
  const order = createOrder(db, {
    buyerId: senderId,
    sellerId: otherSide(conversation, senderId),
    conversation,
    lines: posted.orderLines,
    details,
  });
  const message = announceOrder(db, order, posted);
  noteSoldOut(db, order.business_id);
  return message;
}

/**
 * At the seller's own prices, running promotions included, whatever the buyer's phone says. More than a promotion still
 * has is refused; one that has nothing left is no promotion any more.
 */
function priceLines(db: ServiceDatabase, sellerId: string, ordered: NewOrder['lines']): OrderedArticle[] {
  const offerOf = readOffers(db, sellerId);
  const articles = ordered.map(({ articleId, quantity }) => {
    const article = findRecord(db, 'ARTICLE', String(articleId));
    if (article?.ownerId !== sellerId) throw refuse(404, "Un article de cette commande n'existe plus.");
    const offered = offerOf(article.row);
    const unitPrice = offered?.price ?? article.row.selling_price;
    // Below zero, the buyer would be paid.
    if (!(unitPrice >= 0)) throw refuse(409, "Un article de cette commande n'a pas de prix.");
    const { id, name, article_type: articleType } = article.row;
    const offerItemId = offered?.item.id;
    return { articleId: id, name, articleType, quantity: readQuantity(quantity), unitPrice, offerItemId };
  });
  checkLeft(articles, ({ articleId }) => offerOf({ id: articleId })?.left ?? null);
  return articles;
}

/** Looks again when an order is paid: others may have ordered since it was made. */
export function checkOffersLeft(db: ServiceDatabase, order: Order): void {
  const leftOf = readLeft(db, order.business_id, order.id);
  checkLeft(articlesOf(order), ({ offerItemId }) => {
    const item = offerItemId && findRecord(db, 'OPPORTUNITY_ITEM', offerItemId)?.row;
    return item ? leftOf(item) : null;
  });
}

export const findOrder = (db: ServiceDatabase, by: 'id' | 'message_id', value: string): Order | undefined =>
  db.prepare<[string], Order>(`SELECT * FROM orders WHERE ${by} = ?`).get(value);

/** Stores what has changed of an order, with the event that tells of it. */
export function changeOrder(
  db: ServiceDatabase,
  order: Order,
  changes: Partial<Order>,
  event?: OrderEventType,
): Order {
  const names = Object.keys(changes).map((column) => `${column} = @${column}`);
  db.prepare(`UPDATE orders SET ${names.join(', ')} WHERE id = @id`).run({ ...changes, id: order.id });
  if (event) {
    db.prepare('INSERT INTO order_events VALUES (?, ?, ?)').run(order.id, event, new Date().toISOString());
  }
  return { ...order, ...changes };
}

export function listEvents(db: ServiceDatabase, order: Order) {
  const stored = db
    .prepare<[string], { event_type: OrderEventType; occurred_at: string }>(
      'SELECT type AS event_type, occurred_at FROM order_events WHERE order_id = ? ORDER BY rowid',
    )
    .all(order.id);
  const paidAt = paymentOf(db, order).paid_at;
  if (!paidAt || stored.some(({ event_type }) => event_type === 'PAIEMENT_CONFIRME')) return stored;
  return [...stored, { event_type: 'PAIEMENT_CONFIRME' as const, occurred_at: paidAt }].sort((a, b) =>
    a.occurred_at.localeCompare(b.occurred_at),
  );
}

type Payment = Pick<ReplyTo<NetworkOrder>, 'payment_status' | 'paid_at' | 'paid_amount' | 'sold_lines'>;

/** Paid through the service, or at the seller's till. */
function paymentOf(db: ServiceDatabase, order: Order): Payment {
  const sale = findTillSale(db, order);
  const sold_lines = sale?.lines ?? null;
  if (sale?.paidAt) {
    return { payment_status: 'PAYEE', paid_at: sale.paidAt, paid_amount: sale.paidAmount, sold_lines };
  }
  const { payment_status, total_amount, reservation_price } = order;
  const confirmed = db
    .prepare<[string], { occurred_at: string }>(
      `SELECT occurred_at FROM order_events WHERE order_id = ? AND type = 'PAIEMENT_CONFIRME' LIMIT 1`,
    )
    .get(order.id);
  const paidOnline =
    payment_status === 'NON_PAYEE' ? 0 : (reservation_price ?? total_amount) - (order.refunded_amount ?? 0);
  return {
    payment_status,
    paid_at: confirmed?.occurred_at ?? null,
    paid_amount: sale?.paidAmount ?? paidOnline,
    sold_lines,
  };
}

export function toNetworkOrder(db: ServiceDatabase, order: Order): ReplyTo<NetworkOrder> {
  const lines: CardLine[] = JSON.parse(order.lines);
  const { cancelled_at, refunded_amount, reservation_price } = order;
  return {
    id: order.id,
    business_id: order.business_id,
    order_type: order.order_type,
    is_reservation: reservation_price !== null,
    ...paymentOf(db, order),
    request_status: order.request_status,
    delivery_status: order.delivery_status,
    delivery_latitude: order.delivery_latitude,
    delivery_longitude: order.delivery_longitude,
    source_message_id: order.message_id,
    total_amount: order.total_amount,
    reservation_price,
    created_at: order.created_at,
    cancelled_at,
    cancelled_by: order.cancelled_by,
    refund:
      cancelled_at && refunded_amount !== null
        ? { date: cancelled_at, amount: refunded_amount, grossAmount: reservation_price ?? 0 }
        : null,
    refund_status: refunded_amount === null ? null : 'DONE',
    items: lines.map(({ name }) => ({ article_name: name })),
    currency: currencyOf(db, order),
  };
}

/** In which the seller counts. */
export const currencyOf = (db: ServiceDatabase, { business_id }: Order): string | null =>
  findRecord(db, 'BUSINESS', business_id)?.row.default_currency ?? null;

export const contractOf = ({ contract }: Order): ReplyTo<ReservationContract> | null =>
  contract ? JSON.parse(contract) : null;

export const articlesOf = ({ articles }: Order): OrderedArticle[] => JSON.parse(articles);
