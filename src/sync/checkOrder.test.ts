import { saveSession } from '@/api/sessionStorage';
import { createArticle } from '@/services/catalogue/articles';
import { cancelSale, createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { anOrder, aReservation } from '../../tests/support/orders';
import { NO_NEWS, withScriptedServer } from '../../tests/support/scriptedServer';
import { checkOrder } from './checkOrder';
import { pullForUser } from './pull';

const server = withScriptedServer();
let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22990000000');
});

const answerWith = (order: object) => {
  server.answer = ({ path }) => (path.startsWith('/orders') ? { body: { order } } : NO_NEWS);
};
const check = () => checkOrder('message', shop);
const sold = [{ article_id: 'rice', article_name: 'Riz', quantity: 1, unit_price: 700 }];

test.each([
  ['was paid at another till', anOrder({ payment_status: 'PAYEE' }), 'déjà encaissée'],
  ['was sold there on credit', anOrder({ sold_lines: sold }), 'déjà encaissée'],
  ['is a booking that was cancelled', aReservation({ request_status: 'ANNULEE' }), 'annulée'],
])('an order that %s is not cashed in', async (_, order, reason) => {
  answerWith(order);
  await expect(check()).rejects.toThrow(reason);
});

test('an unpaid order is cashed in, and so is one whose sale was taken back here a moment ago', async () => {
  answerWith(anOrder({ sold_lines: null }));
  await check();
  const { businessId, userId: createdByUserId } = shop;
  const article = { businessId, createdByUserId, articleType: 'SERVICE' as const, name: 'Coupe' };
  const { sale } = await createSale({
    ...{ businessId, createdByUserId, sourceMessageId: 'message' },
    items: [{ article: await createArticle({ ...article, sellingPrice: 700 }), quantity: 1 }],
    encaissements: [{ amount: 700, method: 'CASH' }],
  });
  await cancelSale(sale.id, createdByUserId);
  answerWith(anOrder({ payment_status: 'PAYEE' }));
  await check();
});

test('a service that tells nothing of sales is asked for the records too, anew if a pull already runs', async () => {
  const countPulls = () => server.requests.filter(({ path }) => path.startsWith('/sync/pull')).length;
  answerWith(anOrder());
  await check();
  expect(countPulls()).toBe(1);

  const { answer } = server;
  server.answer = async (request) => {
    if (request.path.startsWith('/sync/pull')) await new Promise((resolve) => setTimeout(resolve, 300));
    return answer(request);
  };
  const pulling = pullForUser(shop.businessId, shop.userId);
  await check();
  await pulling;
  expect(countPulls()).toBe(3);
});

test('nobody waits at the till for a dead line', async () => {
  server.answer = () => null;
  await check();
  server.answer = () => new Promise(() => {});
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance', 'Date'] });
  const checked = check();
  jest.advanceTimersByTime(3_000);
  jest.useRealTimers();
  await checked;
});
