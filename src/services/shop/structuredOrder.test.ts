import { saveSession } from '@/api/sessionStorage';
import { idFor } from '@/db/ids';
import { writeItem } from '@/platform/storage';
import { emptyDatabase } from '../../../tests/support/database';
import { withScriptedServer } from '../../../tests/support/scriptedServer';
import { findOrderOnItsWay, submitStructuredOrder } from './structuredOrder';

const server = withScriptedServer();

beforeEach(async () => {
  await emptyDatabase();
  await saveSession('token', '+22990000000');
  server.answer = ({ path }) => (path.endsWith('/messages') ? null : { body: { id: 'talk' } });
});

const order = (userId: string, messageContent = '2 x Riz, samedi 26 décembre') =>
  submitStructuredOrder({
    ...{ userId, buyer: { type: 'BUSINESS', id: 'shop' }, sellerBusinessId: 'seller', messageContent },
    orderItems: [{ articleId: 'rice', quantity: 2, unitPrice: 500 }],
  });

const keys = () =>
  server.requests
    .filter(({ path }) => path.endsWith('/messages'))
    .map(({ headers }) => headers['idempotency-key']);

test('the same order hours later is the same one: its text names the day', async () => {
  await order('awa');
  jest.useFakeTimers({
    now: Date.now() + 5 * 60 * 60_000,
    doNotFake: ['nextTick', 'setImmediate', 'setTimeout'],
  });
  await order('awa').finally(() => jest.useRealTimers());
  expect(keys()[1]).toBe(keys()[0]);
});

test('an order that got no answer before the app was renewed is the same one', async () => {
  const old = idFor('order message', 'shop', 'seller', '2 x Riz, samedi 26 décembre');
  await writeItem(`sorimo_payment_order_${old}`, `old-key ${Date.now()}`);
  await order('awa');
  expect(keys()).toEqual(['old-key']);
});

test('two people who order for one business on one phone send their own, and the second is asked first', async () => {
  const place = { buyerId: 'shop', sellerId: 'seller' };
  await order('awa');
  expect(await findOrderOnItsWay('awa', place, '2 x Riz, samedi 26 décembre')).toBeUndefined();
  expect(await findOrderOnItsWay('kofi', place, '2 x Riz, samedi 26 décembre')).toBeDefined();
  // To the service, a key belongs to the person who sent it.
  await order('kofi');
  expect(new Set(keys()).size).toBe(2);
});
