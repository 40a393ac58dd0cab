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
async function cashIn(
  paidOnline?: number,
  sourceMessageId = 'message',
): Promise<{ id: string; sale_number: string }> {
  const { businessId, userId: createdByUserId } = shop;
  const service = { businessId, createdByUserId, articleType: 'SERVICE' as const, name: 'Coiffure' };
  const { sale } = await createSale({
    ...{ businessId, createdByUserId, paidOnline, sourceMessageId },
    items: [{ article: await createArticle({ ...service, sellingPrice: 5000 }), quantity: 1 }],
    encaissements: [{ amount: 5000 - (paidOnline ?? 0), method: 'CASH' }],
  });
  return sale;
}
const markSent = () => db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
const answerWith = (order: NetworkOrder) => {
  server.answer = () => ({ body: { order } });
};
const check = async (userId = shop.userId) => {
  server.requests.length = 0;
  await checkDeposits(shop.businessId, userId);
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

test('after days without a line, all that was sold is asked about at once', async () => {
  for (const message of Array.from({ length: 12 }, (_, index) => `message ${index}`))
    await cashIn(2000, message);
  await markSent();
  answerWith(aReservation());
  expect([await check(), await check()]).toEqual([12, 0]);
});

test('whoever may not hear of an order is not asked for again, the next one on the phone is', async () => {
  await cashIn(2000);
  await markSent();
  server.answer = () => ({ status: 403, body: {} });
  expect([await check(), await check(), await check('next')]).toEqual([1, 0, 1]);
});

test('orders that the service fails at hold up no other', async () => {
  const fine = await cashIn(2000, 'fine');
  for (const message of ['a', 'b', 'c', 'd']) await cashIn(2000, message);
  await markSent();
  server.answer = ({ path }) =>
    path.endsWith('fine') ? { body: { order: aReservation(refundOf(2000)) } } : { status: 500, body: {} };
  const told = () => findRefundedDeposits(shop.businessId);
  for (let round = 0; round < 100 && (await told()).length === 0; round++) await check();
  expect(await told()).toMatchObject([{ saleId: fine.id }]);
});
