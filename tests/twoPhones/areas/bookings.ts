import { randomUUID } from 'node:crypto';
import type { ArticleRow, SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import { findOrStartConversation } from '../../../local-service/network/conversations';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import { listRecords } from '../../../local-service/records';
import { cancelReservation } from '../../../local-service/shop/cancelReservation';
import { findOrder, type Order, placeOrder } from '../../../local-service/shop/orders';
import { holdDeposit } from '../../../local-service/shop/settlement';
import { accounts, giveMoney } from '../../../local-service/wallet/ledger';
import { type Area, type Deed, read } from '../area';
import { type Records, rowsIn } from '../serverRecords';

/** What was booked at each shop, as an open conversation shows it. */
const booked = new Map<string, Order[]>();

/** A customer books with a deposit, and may cancel before the shop has heard of anything else. */
const bookOrCancel: Area['happens'] = (db, businessId, random) => {
  const ofShop = booked.get(businessId) ?? [];
  const known = random.pick(ofShop);
  if (known && random.chance(0.5)) {
    try {
      cancelReservation(db, findOrder(db, 'id', known.id)!, 'CLIENT');
    } catch {
      // The till's sale has arrived before.
    }
    return;
  }
  const article = listRecords(db, 'ARTICLE', businessId).find(({ selling_price }) => selling_price > 0);
  if (!article) return;
  const buyerId = neighbourId('Maquis La Terrasse');
  const talk = findOrStartConversation(db, { from: buyerId, to: businessId });
  const { id } = placeOrder(db, talk, {
    ...{ senderId: buyerId, content: `Réservation ${randomUUID()}` },
    orderLines: [{ articleId: article.id, quantity: 1, unitPrice: 0 }],
    details: { reservation_price: 1, payment_status: 'RESERVATION_PAYEE' },
  });
  const order = findOrder(db, 'message_id', id)!;
  giveMoney(db, accounts.business(buyerId), 1);
  holdDeposit(db, order);
  booked.set(businessId, [order, ...ofShop].slice(0, 3));
};

/** With or without a line: a till that hears nothing goes on. */
const cashIn: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const order = random.pick(booked.get(businessId) ?? []);
  const [article] = await read<ArticleRow>(actor, 'articles', `selling_price > 0`);
  if (!order || !article) return;
  if (random.chance(0.3)) await app.checkOrder(order.message_id, { businessId, userId });
  const rest = order.total_amount - order.reservation_price!;
  await app.createSale({
    ...{ businessId, createdByUserId: userId, sourceMessageId: order.message_id },
    ...{ items: [{ article, quantity: 1, unitPrice: order.total_amount }], paidOnline: 1 },
    encaissements: [{ amount: rest, method: 'CASH' }],
  });
};

/** Does what the first screen asks for. */
const cancelRefunded: Deed = async ({ app, userId, businessId }) => {
  // A bad line ends a round.
  for (let round = 0; round < 10; round++) await app.checkDeposits(businessId, userId);
  for (const { saleId } of await app.findRefundedDeposits(businessId)) await app.cancelSale(saleId, userId);
};

/** No sale counts money that its customer has back. */
function findFaults(server: Records, db: ServiceDatabase): string[] {
  return rowsIn<SaleRow>(server, 'SALE')
    .filter((sale) => sale.sale_status === 'ACTIVE' && sale.source_message_id)
    .filter((sale) => findOrder(db, 'message_id', sale.source_message_id!)?.refunded_amount)
    .map(({ id }) => `sale ${id} counts a refunded deposit`);
}

/** What customers have booked at the shop, whose rest is cashed in at the till. */
export const bookings: Area = {
  happens: bookOrCancel,
  deeds: {
    'cash in what was booked': [3, cashIn],
    'cancel sales without their deposit': [1, cancelRefunded],
  },
  lastDeed: cancelRefunded,
  findFaults,
};
