/*
 * Takes orders for goods and bookings of services, and has them paid from the wallet of the buyer.
 * An order is first created without moving money; paying it is a separate request that checks
 * again what may have changed in between. Goods are then settled with the seller at once, while a
 * booking only has its deposit held and its hour kept. Whether reservation_price is null decides
 * between the two. Checks refuse by throwing, so they stand before the step that moves money.
 */
import type {
  AcceptedTerms,
  checkPurchasePaymentStatus,
  createOrderForImmediatePayment,
  createReservationOrder,
  getArticleCancellationRules,
  payOrderImmediately,
} from '@/api/checkout';
import { dayKey } from '@/services/dates';
import { openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import { findShownArticle, openShopSlug } from '../network/businesses';
import { findOrStartConversation } from '../network/conversations';
import { findIdentity } from '../network/identities';
import { noteSoldOut } from '../offers/liveOffers';
import type { Paths, ReplyTo } from '../paths';
import { findRecord, type RowOf } from '../records';
import { refuse } from '../refusals';
import { endOf, isFree, keepHour } from './availability';
import { cancellationRules, checkDayAndHour, clockAhead } from './calendar';
import { recordOnlineSale } from './onlineSale';
import {
  announceOrder,
  articlesOf,
  changeOrder,
  checkOffersLeft,
  createOrder,
  findOrder,
  type Order,
} from './orders';
import { checkNotCashedIn } from './paidAtTill';
import { checkTakesOnlinePayment, holdDeposit, settleGoods } from './settlement';
import { openBudget } from './startupBudgets';

/** Who buys: the person, or a business for which the person may buy. */
export function buyerOf(db: ServiceDatabase, userId: string, identityId: unknown): string {
  // Without a usable identity the person buys in their own name. Any other id must be a business
  // that the person may buy for; openBusiness is called for its refusal alone.
  if (typeof identityId !== 'string' || identityId === userId) return userId;
  openBusiness(db, userId, identityId, 'RESEAU_ACHETER');
  return identityId;
}

/**
 * The shape expected of a line in the request. It is only a cast: nothing here has checked the
 * quantity.
 */
interface Wanted {
  articleId: string;
  quantity: number;
}

/** Only what an open shop shows can be bought. */
function findShownArticles(db: ServiceDatabase, sellerId: unknown, wanted: unknown): RowOf<'ARTICLE'>[] {
  // Gives one article for each wanted line, in the same order and with repeats, which lets reserve
  // pair articles and quantities by index. Since an empty list is refused, there is always a first
  // article.
  const business = findRecord(db, 'BUSINESS', String(sellerId))?.row;
  if (!business || !openShopSlug(business)) throw refuse(404, "Cette boutique n'est plus ouverte.");
  if (!Array.isArray(wanted) || wanted.length === 0) throw refuse(400, 'Commande vide.');
  return wanted.map(({ articleId }: Wanted) => {
    const article = findShownArticle(db, business.id, String(articleId));
    if (!article) throw refuse(404, "Un article de cette commande n'est plus en vente.");
    return article;
  });
}

export function addPurchasePaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.post<typeof createOrderForImmediatePayment>('/payments/purchase/initiate', ({ userId, body }) => {
    // Called for its refusals. They come before the conversation is started, so a shop that can't
    // sell this gets no conversation from it.
    findShownArticles(db, body.businessId, body.items);
    checkTakesOnlinePayment(db, body.businessId);
    const buyerId = buyerOf(db, userId, body.buyerIdentityId);
    const conversation = findOrStartConversation(db, { from: buyerId, to: body.businessId });
    const order = createOrder(db, { buyerId, sellerId: body.businessId, conversation, lines: body.items });
    return { orderId: order.id, interactionId: conversation.id, totalAmount: order.total_amount };
  });

  signedIn.get<typeof getArticleCancellationRules>('/articles/:id/cancellation-rules', ({ param }) => {
    const article = findRecord(db, 'ARTICLE', param('id'))?.row;
    if (!article) throw refuse(404, 'Service introuvable.');
    return cancellationRules(article);
  });

  signedIn.post<typeof createReservationOrder>('/orders/reservation/create', ({ userId, body }) => {
    const order = reserve(db, buyerOf(db, userId, body.buyerIdentityId), body);
    return { orderId: order.id };
  });

  /** For the buyer's side alone. */
  const open = (userId: string, orderId: string): Order => {
    const order = findOrder(db, 'id', orderId);
    if (!order) throw refuse(404, 'Commande introuvable.');
    // The result isn't needed. For a stranger, the buyer's id is neither their own nor a business
    // they may buy for, so this throws.
    buyerOf(db, userId, order.buyer_id);
    return order;
  };

  signedIn.post<typeof payOrderImmediately>('/orders/:id/pay-wallet', ({ userId, param }) => {
    const order = open(userId, param('id'));
    // Whatever the key, an order is paid once.
    if (order.payment_status === 'NON_PAYEE') pay(db, order, userId);
    // A repeated request gets the same answer as the first one, since the order's own id stands
    // for the transaction.
    return { transactionId: order.id };
  });

  // Goods and bookings have different paid states; whatever isn't NON_PAYEE counts as successful.
  signedIn.get<typeof checkPurchasePaymentStatus>('/payments/purchase/:id/status', ({ userId, param }) => ({
    status: open(userId, param('id')).payment_status === 'NON_PAYEE' ? 'pending' : 'successful',
  }));
}

/**
 * Expects an order that is still unpaid and a payer already checked against its buyer. The payer
 * is the person who writes the message, even when a business buys.
 */
function pay(db: ServiceDatabase, order: Order, payerId: string): void {
  // The order may be old: since then the shop can have changed its currency, or cashed the same
  // order in at the till.
  checkTakesOnlinePayment(db, order.business_id);
  if (order.request_status === 'ANNULEE') throw refuse(409, 'Cette commande est annulée.');
  checkNotCashedIn(db, order);
  // Compared with null, not with falsy, so a booking with a deposit of 0 is still treated as a
  // booking.
  if (order.reservation_price === null) {
    // Before the money moves, as a sold-out offer must not be charged.
    checkOffersLeft(db, order);
    settleGoods(db, order);
    // From here on the steps use the changed order, not the one that was passed in.
    const paid = changeOrder(db, order, { payment_status: 'PAYEE' }, 'PAIEMENT_CONFIRME');
    announceOrder(db, paid, { writerId: payerId, content: describe(paid, 'Commande payée en ligne') });
    recordOnlineSale(db, paid);
    noteSoldOut(db, order.business_id);
    return;
  }
  // Checked again although reserve has done so: another buyer may have paid for the hour
  // meanwhile.
  checkSlot(db, order);
  holdDeposit(db, order);
  const paid = changeOrder(db, order, { payment_status: 'RESERVATION_PAYEE' }, 'PAIEMENT_CONFIRME');
  if (usesStartup(db, order)) openBudget(db, order);
  announceOrder(db, paid, { writerId: payerId, content: describe(paid, 'Réservation avec acompte') });
  // Only now does the hour count as taken for others, so an unpaid booking blocks nobody.
  keepHour(db, paid);
}

/**
 * A title with the order number, then a line for each article, such as "- 2 x Riz".
 */
const describe = (order: Order, title: string): string =>
  [
    `${title} — N° ${order.number}`,
    ...articlesOf(order).map(({ quantity, name }) => `- ${quantity} x ${name}`),
  ].join('\n');

/**
 * One such article is enough. The setting is read from the article as it is at payment; an article
 * that is gone counts as not having it.
 */
const usesStartup = (db: ServiceDatabase, order: Order): boolean =>
  articlesOf(order).some(
    ({ articleId }) => findRecord(db, 'ARTICLE', articleId)?.row.deposit_startup_enabled,
  );

/**
 * A booking without an hour has nothing to collide with. With a start of 10:30 and 60 minutes, the
 * hour asked for is 10:30 to 11:30; without a duration, 30 minutes are assumed.
 */
function checkSlot(db: ServiceDatabase, order: Order): void {
  const { requested_date: day, requested_time: start } = order;
  if (!day || !start) return;
  const slot = { start, end: endOf(start, order.duration_minutes ?? 30) };
  if (!isFree(db, order.business_id, day, slot)) {
    throw refuse(409, 'Ce créneau est déjà pris.', { code: 'SLOT_TAKEN' });
  }
}

/**
 * The order matters: the cheap checks of the request come first, then the order is created,
 * because its total is part of the terms that the buyer must have accepted.
 */
function reserve(db: ServiceDatabase, buyerId: string, body: Record<string, unknown>): Order {
  const { businessId, serviceLines, requestedDate, requestedTime } = body as {
    businessId: string;
    serviceLines: Wanted[];
    requestedDate: string;
    requestedTime: string | null;
  };
  const services = findShownArticles(db, businessId, serviceLines);
  checkTakesOnlinePayment(db, businessId);
  // Catches null and undefined, while a deposit of 0 passes.
  if (services.some((service) => service.reservation_price == null)) {
    throw refuse(409, 'Un de ces services ne se réserve pas avec un acompte.');
  }
  // A thousandth of a service would keep its hour for next to nothing.
  if (!serviceLines.every(({ quantity }) => Number.isInteger(quantity))) {
    throw refuse(400, 'Un service se réserve en entier.');
  }
  if (!requestedDate) throw refuse(400, 'Jour manquant.');
  // Also what makes the comparison of texts below valid: with 9:00 instead of 09:00 it would sort
  // wrongly.
  checkDayAndHour(requestedDate, requestedTime);
  // By the clock of the seller: a booking for an hour that has passed would only cost its deposit.
  const now = new Date(Date.now() + clockAhead(db, businessId)).toISOString();
  // Both sides have the form 2030-05-01T10:00, where the order of the text is the order of time.
  // Without an hour, 24:00 sorts after each minute of the day, so today can still be booked.
  if (`${requestedDate}T${requestedTime ?? '24:00'}` < now.slice(0, 16)) {
    throw refuse(409, 'Cette heure est passée.', { code: 'SLOT_PAST' });
  }

  // With several services, the first one sets the duration and the refund rules for the whole
  // booking.
  const rules = cancellationRules(services[0]!);
  // Deposits count per unit: two of a service with a deposit of 1000 make 2000.
  const depositAmount = services.reduce(
    (sum, service, index) => sum + service.reservation_price! * serviceLines[index]!.quantity,
    0,
  );
  const conversation = findOrStartConversation(db, { from: buyerId, to: businessId });
  // Setting reservation_price is what makes pay treat this order as a booking. A negative quantity
  // passes the whole-number check above and is refused in here.
  const order = createOrder(db, {
    buyerId,
    sellerId: businessId,
    conversation,
    lines: serviceLines,
    details: {
      reservation_price: depositAmount,
      requested_date: requestedDate,
      requested_time: requestedTime ?? null,
      duration_minutes: rules.durationMinutes,
    },
  });
  const terms: AcceptedTerms = { ...rules, depositAmount, totalAmount: order.total_amount };
  const accepted = body.acceptedTerms as Partial<AcceptedTerms> | undefined;
  // Each term must be there and strictly equal, so a missing acceptedTerms or "1000" as text is
  // refused. Names that the terms don't have are ignored.
  const isAccepted = (Object.keys(terms) as (keyof AcceptedTerms)[]).every(
    (name) => accepted?.[name] === terms[name],
  );
  // The current terms go along with the refusal, so the caller can show them.
  if (!isAccepted) throw refuse(409, 'Les conditions ont changé.', { code: 'RULES_CHANGED', terms });
  // Spares the buyer a booking that couldn't be paid; it doesn't keep the hour.
  checkSlot(db, order);
  return changeOrder(db, order, { contract: JSON.stringify(contractFor(db, order, terms, body)) });
}

/**
 * What was agreed, copied into the order as JSON, so later changes to the article don't alter it.
 * With a total of 4000 and a deposit of 1000, 3000 remain; a deposit above the total leaves 0, not
 * a negative rest.
 */
function contractFor(
  db: ServiceDatabase,
  order: Order,
  terms: AcceptedTerms,
  { customerName }: Record<string, unknown>,
): ReplyTo<object> {
  // An identity that can't be found gives an empty name instead of a failure.
  const nameOf = (id: string) => findIdentity(db, id)?.name ?? '';
  return {
    terms: {
      economics: {
        deposit: terms.depositAmount,
        total_price: terms.totalAmount,
        remaining: Math.max(0, terms.totalAmount - terms.depositAmount),
      },
      services: articlesOf(order).map(({ quantity, name }) => ({ quantity, name })),
      appointment: {
        date: order.requested_date ?? dayKey(Date.now()),
        time: order.requested_time ?? undefined,
        duration_minutes: terms.durationMinutes,
      },
      parties: {
        client: { name: String(customerName || nameOf(order.buyer_id)) },
        business: { name: nameOf(order.business_id) },
      },
    },
    refundPercentage: terms.refundPercentage,
    delayHours: terms.delayHours,
    acceptedAt: new Date().toISOString(),
    reference: order.number,
  };
}
