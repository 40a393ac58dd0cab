import type { NetworkOrder } from '@/api/orders';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { anOrder, aReservation } from '../../../tests/support/orders';
import { withScriptedServer } from '../../../tests/support/scriptedServer';
import { checkDeposits, findRefundedDeposits } from './refundedDeposits';
import { cancelSale, createSale } from './sales';

const server = withScriptedServer();
let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22990000000');
});

/** The rest of a booking, or an order without a deposit, that the till has cashed in. */
async function cashIn(paidOnline?: number): Promise<{ id: string; sale_number: string }> {
  const { businessId, userId: createdByUserId } = shop;
  const service = { businessId, createdByUserId, articleType: 'SERVICE' as const, name: 'Coiffure' };
  const { sale } = await createSale({
    ...{ businessId, createdByUserId, paidOnline, sourceMessageId: 'message' },
    items: [{ article: await createArticle({ ...service, sellingPrice: 5000 }), quantity: 1 }],
    encaissements: [{ amount: 5000 - (paidOnline ?? 0), method: 'CASH' }],
  });
  return sale;
}
const markSent = () => db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
const answerWith = (order: NetworkOrder) => {
  server.answer = () => ({ body: { order } });
};
const check = async () => {
  server.requests.length = 0;
  await checkDeposits(shop.businessId, shop.userId);
  return server.requests.length;
};
const refundOf = (amount: number): Partial<NetworkOrder> => ({
  ...{ request_status: 'ANNULEE', cancelled_at: '2026-03-05T12:00:00.000Z', refund_status: 'DONE' },
  refund: { date: '2026-03-05T12:00:00.000Z', amount, grossAmount: 2000 },
});

test('a refunded deposit is told of once the sale was sent, until that is cancelled', async () => {
  const sale = await cashIn(2000);
  answerWith(aReservation(refundOf(2000)));
  expect(await check()).toBe(0);
  await markSent();
  server.answer = () => null;
  expect(await check()).toBe(1);
  expect(await findRefundedDeposits(shop.businessId)).toEqual([]);

  answerWith(aReservation(refundOf(2000)));
  expect([await check(), await check()]).toEqual([1, 0]);
  const told = { saleId: sale.id, saleNumber: sale.sale_number, amount: 2000 };
  expect(await findRefundedDeposits(shop.businessId)).toEqual([told]);
  await cancelSale(sale.id, shop.userId);
  expect(await findRefundedDeposits(shop.businessId)).toEqual([]);
});

test.each([
  ['that stands', aReservation(), []],
  ['cancelled too late for all of it', aReservation(refundOf(500)), [500]],
  ['cancelled too late for any of it', aReservation(refundOf(0)), []],
  [
    'whose refund is still owed',
    aReservation({ request_status: 'ANNULEE', refund_status: 'PENDING', reservation_price: 2000 }),
    [2000],
  ],
])('of a booking %s, what went back counts', async (_, order, amounts) => {
  await cashIn(2000);
  await markSent();
  answerWith(order);
  await check();
  expect((await findRefundedDeposits(shop.businessId)).map(({ amount }) => amount)).toEqual(amounts);
});

test('an order without a deposit is not asked about', async () => {
  await cashIn();
  await markSent();
  answerWith(anOrder());
  expect(await check()).toBe(0);
});
