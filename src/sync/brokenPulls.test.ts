import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { noteUpdate } from '@/db/newColumns';
import { writeItem } from '@/platform/storage';
import { registerDevice } from '@/services/accounts/devices';
import { createCustomer, updateCustomer } from '@/services/sales/customers';
import { createShop, emptyDatabase, hire, type Shop } from '../../tests/support/database';
import { type ScriptedReply, withScriptedServer } from '../../tests/support/scriptedServer';
import { httpTransport } from './httpTransport';
import { clearLastPullTime } from './lastPull';
import { pullForUser } from './pull';
import { runSyncCycle } from './pushPass';

const server = withScriptedServer();

const OLD = '2020-01-01T00:00:00.000Z';
const SERVER_TIME = '2026-03-01T12:00:00.000Z';
const OWNER = { isOwner: true, permissions: [] as string[] };
/** More than the phone waits for before it stores something. */
const PAUSE = ' '.repeat(600_000);

let db: Database;
let shop: Shop;
let later: number;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  later = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + later);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => jest.restoreAllMocks());

const NO_NEWS = { success: true, entities: {}, serverTime: SERVER_TIME };

const serve = (rights: typeof OWNER) => {
  server.answer = ({ path }) => ({ body: path.startsWith('/sync') ? NO_NEWS : rights });
};

/** Of everything a part comes within a minute, and then the line is cut. */
async function* beginning(id: string) {
  const article = {
    id,
    business_id: shop.businessId,
    name: id,
    article_type: 'PRODUCT',
    selling_price: 500,
    created_by_user_id: shop.userId,
    created_at: OLD,
    updated_at: OLD,
  };
  yield `{"success":true,"serverTime":"${SERVER_TIME}","entities":{"ARTICLE":[${JSON.stringify(article)}${PAUSE}`;
  while (!(await db.first('SELECT 1 FROM articles WHERE id = ?', [id]))) {
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
  later += 60_000;
  throw new Error('the line is cut');
}

/** A gateway gives up after a minute. */
function timeOut() {
  later += 60_000;
  return { status: 504, body: { message: 'Endpoint request timed out' } };
}

/** News come at once, everything never comes. */
function serveOnBadLine(
  rights: typeof OWNER,
  answerWhole = (id: string): ScriptedReply => ({ body: beginning(id) }),
) {
  const seen = { whole: 0, pushed: [] as unknown[] };
  server.answer = ({ path, body }) => {
    if (path.startsWith('/sync/push')) seen.pushed.push((body as { entityType: string }).entityType);
    else if (!path.startsWith('/sync/pull')) return { body: rights };
    else if (!path.includes('since=')) return answerWhole(`article ${++seen.whole}`);
    return { body: NO_NEWS };
  };
  return seen;
}

async function openAsOwner(): Promise<void> {
  serve(OWNER);
  await saveSession('of the owner', '+22890112233');
  await registerDevice(shop.userId);
  await pullForUser(shop.businessId, shop.userId);
}

const addCustomer = (createdByUserId: string) =>
  createCustomer({ businessId: shop.businessId, createdByUserId, fullName: 'Afi' });

test.each([
  ['a colleague', ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'], undefined],
  ['a colleague who sees less', [], undefined],
  ['a colleague behind a gateway', ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'], timeOut],
  ['its owner, after an update of the app,', null, undefined],
])(
  'on a phone that holds the shop, %s sends changes and hears news though everything never comes through',
  async (_who, permissions, answerWhole) => {
    await openAsOwner();
    const colleague = await hire(shop, '+2');
    await registerDevice(colleague);
    const worker = permissions ? colleague : shop.userId;
    const customer = await addCustomer(worker);
    await runSyncCycle(httpTransport);
    if (permissions) await saveSession('of the colleague', '+2');
    else {
      await clearLastPullTime(shop.businessId);
      await writeItem(`sorimo_last_pull_${shop.businessId}`, SERVER_TIME);
    }

    const seen = serveOnBadLine(permissions ? { isOwner: false, permissions } : OWNER, answerWhole);
    await updateCustomer(customer.id, { fullName: 'Afi Mensah' }, worker);
    for (const hour = 60 * 60_000; later < hour; later += 60_000) {
      await runSyncCycle(httpTransport);
      await pullForUser(shop.businessId, worker);
    }
    expect(seen.pushed).toContain('CUSTOMER');
    // Each try asks twice, once without a file.
    expect(seen.whole).toBeLessThan(10);
  },
);

test('after a colleague who sees less, the owner’s changes wait for everything, which is tried once a pass', async () => {
  await openAsOwner();
  const colleague = await hire(shop, '+2');
  const customer = await addCustomer(colleague);
  await runSyncCycle(httpTransport);
  await saveSession('of the colleague', '+2');
  serve({ isOwner: false, permissions: [] });
  await pullForUser(shop.businessId, colleague);
  await saveSession('of the owner', '+22890112233');

  const seen = serveOnBadLine(OWNER);
  await updateCustomer(customer.id, { fullName: 'Afi Mensah' }, shop.userId);
  await runSyncCycle(httpTransport);
  expect(seen.pushed).not.toContain('CUSTOMER');
  expect(seen.whole).toBe(2);
});

test('after an update on a dead line, changes leave as soon as the line is back', async () => {
  await openAsOwner();
  const customer = await addCustomer(shop.userId);
  await runSyncCycle(httpTransport);
  await db.transaction((tx) => noteUpdate(tx, 97));
  await updateCustomer(customer.id, { fullName: 'Afi Mensah' }, shop.userId);
  server.answer = () => {
    later += 60_000;
    return null;
  };
  await runSyncCycle(httpTransport);

  later += 60_000;
  server.requests.length = 0;
  serve(OWNER);
  await runSyncCycle(httpTransport);
  const pushed = server.requests.filter(({ path }) => path.startsWith('/sync/push'));
  expect(pushed.map(({ body }) => body)).toContainEqual(
    expect.objectContaining({ entityType: 'CUSTOMER', operationType: 'UPDATE' }),
  );
});
