/*
 * Checks that changes made on two phones are brought together rightly when the clock leaps, by the
 * twenty minutes of a sleep or by hours that the phone sets itself. The tests write a record, send
 * it to the scripted server and move the time of day with letPass; the server then answers with
 * somebody else's version, or leaps the clock while a request is under way. What decides is the
 * time between the two versions, not how late the pull comes. So the order of answerWith and
 * letPass matters: an answer bears the time at which it was set.
 */
import { waitFor } from '@testing-library/react-native';
import { saveActiveBusinessId, saveSession } from '@/api/sessionStorage';
import { nowISO } from '@/db/ids';
import type { BusinessRow } from '@/db/rows';
import type { Columns } from '@/db/writeRow';
import { comeBack, putAway } from '@/platform/front.node';
import { getBusinessById, updateBusinessName } from '@/services/accounts/businesses';
import { createCustomer, updateCustomer } from '@/services/sales/customers';
import { whenOver } from '@/services/sharedRun';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { NO_NEWS, withScriptedServer } from '../../tests/support/scriptedServer';
import { httpTransport } from './httpTransport';
import { startPeriodicSync } from './periodic';
import { pullForUser } from './pull';
import { runSyncCycle } from './pushPass';

const server = withScriptedServer();
const MINUTE = 60_000;

let shop: Shop;
let known: BusinessRow;

/** Only the tests move the time of day. `performance.now()` stands still, as while an Android phone sleeps. */
const letPass = (milliseconds: number) => jest.setSystemTime(Date.now() + milliseconds);

beforeAll(() => {
  // Any timer that startPeriodicSync sets here is a fake one and stays behind when the real ones
  // return, so none goes off in the middle of a test.
  jest.useFakeTimers();
  startPeriodicSync(httpTransport);
  jest.useRealTimers();
});
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  await saveActiveBusinessId(shop.businessId);
  known = (await getBusinessById(shop.businessId))!;
  jest.useFakeTimers({
    doNotFake: [
      ...(['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const),
      ...(['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask'] as const),
    ],
  });
  // Makes what a test writes newer than the `known` row by at least a minute.
  letPass(MINUTE);
  server.requests = [];
});
// Coming back sets off a pull. The requests are emptied first, so that the wait sees this pull and
// no earlier one; whenOver then keeps it from running on into the next test's database.
afterEach(async () => {
  jest.useRealTimers();
  server.requests = [];
  comeBack();
  await waitFor(() => expect(server.requests.some(({ path }) => path.startsWith('/sync/pull'))).toBe(true));
  await whenOver('pull ');
});

const pushed = () => server.requests.flatMap(({ path, body }) => (path === '/sync/push' ? [body] : []));

/** Sends what this phone has written; a pass of the test before may still be ending. */
const send = () =>
  waitFor(async () => {
    await runSyncCycle(httpTransport);
    expect(pushed().length).toBeGreaterThan(0);
  });

/** Somebody else has sent the business as they know it, a moment after this phone or much later. */
function answerWith(changes: Partial<BusinessRow>): void {
  // `known` was read before the test changed anything, so this version has the old name beside the
  // new city.
  const theirs = { ...known, ...changes, updated_at: nowISO() };
  const body = { success: true, entities: { BUSINESS: [theirs] }, serverTime: nowISO(), isOwner: true };
  server.answer = () => ({ body });
}

const nameOnPhone = async () => (await getBusinessById(shop.businessId))?.business_name;

test.each([
  ['the app comes back to the foreground', 'active'],
  ['a pull goes on behind it', 'background'],
] as const)('after a sleep, a correction of what was sent before stays when %s', async (_when, state) => {
  await updateBusinessName(shop.businessId, shop.userId, 'Chez Ava');
  await send();
  putAway();
  letPass(20 * MINUTE);
  // This version is 20 minutes newer than 'Chez Ava', so its name must win along with its city.
  answerWith({ city: 'Lomé' });
  letPass(MINUTE);
  server.requests = [];

  if (state === 'active') comeBack();
  else await pullForUser(shop.businessId, shop.userId);
  await waitFor(async () => expect((await getBusinessById(shop.businessId))?.city).toBe('Lomé'));
  // Would send 'Chez Ava' again if the phone still held on to it.
  await runSyncCycle(httpTransport);
  expect(await nameOnPhone()).toBe('Chez Awa');
  expect(pushed()).toEqual([]);
});

test('a change just sent stays when the phone sets its clock by hours while the app is open', async () => {
  await updateBusinessName(shop.businessId, shop.userId, 'Chez Awa et Kofi');
  await send();
  // With one millisecond between the versions, only the city may be taken over. The 180 minutes
  // pass after the answer is set and must not make the sent name look old.
  letPass(1);
  answerWith({ city: 'Lomé' });
  letPass(180 * MINUTE);
  await pullForUser(shop.businessId, shop.userId);
  expect(await getBusinessById(shop.businessId)).toMatchObject({
    business_name: 'Chez Awa et Kofi',
    city: 'Lomé',
  });
});

test.each([
  ['pull', ['pull', 'pull', 'BUSINESS', 'CUSTOMER']],
  ['BUSINESS', ['pull', 'BUSINESS', 'pull', 'CUSTOMER']],
])(
  'a phone that sleeps over its %s asks for newer news before it sends another change',
  async (what, order) => {
    const { businessId, userId } = shop;
    const { id } = await createCustomer({ businessId, createdByUserId: userId, fullName: 'Kofi' });
    await send();
    await updateBusinessName(businessId, userId, 'Chez Awa et Kofi');
    await updateCustomer(id, { fullName: 'Kofi Mensah' }, userId);

    const seen: string[] = [];
    server.answer = ({ path, body }) => {
      const type = path.startsWith('/sync/pull')
        ? 'pull'
        : path === '/sync/push' && String((body as Columns).entityType);
      if (type && order.includes(type)) seen.push(type);
      // The clock leaps inside the first request of this kind. For 'BUSINESS' that means pull,
      // BUSINESS, the sleep, then a second pull before CUSTOMER may leave.
      if (type === what && seen.filter((one) => one === what).length === 1) letPass(20 * MINUTE);
      return NO_NEWS;
    };
    putAway();
    await waitFor(() => expect(seen).toEqual(order));
  },
);
