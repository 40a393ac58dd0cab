import { clearStoredSession, saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { noteUpdate } from '@/db/newColumns';
import { type Columns, insertRow } from '@/db/writeRow';
import { writeItem } from '@/platform/storage';
import { onAccessNews } from '@/services/accounts/access';
import {
  getBusinessesForUser,
  getUserRoleForBusiness,
  requestCertificationLocally,
} from '@/services/accounts/businesses';
import { registerDevice } from '@/services/accounts/devices';
import { getCachedBusinessPermissions } from '@/services/accounts/permissions';
import {
  createUser,
  getActiveReseauIdentity,
  getUserById,
  markPasswordSet,
  saveSimulatorSettings,
  setActiveReseauIdentity,
} from '@/services/accounts/users';
import { createShop, emptyDatabase, hire, type Shop } from '../../tests/support/database';
import {
  type ReceivedRequest,
  type ScriptedReply,
  withScriptedServer,
} from '../../tests/support/scriptedServer';
import type { PulledEntities } from './applyRows';
import { httpTransport } from './httpTransport';
import { clearLastPullTime, getLastPullTime, setLastPullTime } from './lastPull';
import { bringBusiness, fetchMyBusinesses } from './myBusinesses';
import { forceFullResync, type PullResult, pullForUser, pullFromServer } from './pull';
import { runSyncCycle } from './pushPass';

const server = withScriptedServer();

const SERVER_TIME = '2026-03-01T12:00:00.000Z';
const OLD = '2020-01-01T00:00:00.000Z';
const NEW = '2099-01-01T00:00:00.000Z';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(async () => {
  jest.restoreAllMocks();
});

/** The server sends these rows and grants these rights. */
function serve(entities: PulledEntities, rights: object = { isOwner: true, permissions: [] }): void {
  server.answer = ({ path }) =>
    path.startsWith('/sync/pull')
      ? { body: { success: true, entities, serverTime: SERVER_TIME } }
      : { body: rights };
}

const pull = async (entities: PulledEntities) => {
  serve(entities);
  return pullFromServer(shop.businessId);
};

const times = (updated_at = NEW): Columns => ({ created_at: OLD, updated_at });

const article = (id: string, changes: object = {}) => ({
  id,
  business_id: shop.businessId,
  name: id,
  article_type: 'PRODUCT',
  selling_price: 500,
  created_by_user_id: shop.userId,
  ...times(),
  ...changes,
});

const sale = (id: string, changes: object = {}) => ({
  id,
  business_id: shop.businessId,
  sale_number: id,
  sale_date: OLD,
  total_amount: 500,
  created_by_user_id: shop.userId,
  ...times(),
  ...changes,
});

const item = (id: string, sale_id: string, changes: object = {}) => ({
  id,
  sale_id,
  article_id: 'rice',
  article_name: 'Riz',
  article_type: 'PRODUCT',
  quantity: 1,
  unit_price: 500,
  line_total: 500,
  created_at: OLD,
  ...changes,
});

const quote = (id: string, changes: object = {}) => ({
  id,
  business_id: shop.businessId,
  quote_number: id,
  quote_date: OLD,
  created_by_user_id: shop.userId,
  ...times(),
  ...changes,
});

const columnOf = async (table: string, column: string) =>
  (await db.all<Columns>(`SELECT ${column} AS value FROM ${table} ORDER BY id`)).map((row) => row.value);

test('a first pull asks for everything, the next for what came since, with an overlap', async () => {
  expect(await pull({})).toEqual({
    success: true,
    entitiesReceived: 0,
    sinceUsed: '(aucune - pull complet)',
    serverTimeReceived: SERVER_TIME,
    rowFailures: [],
  });
  expect(await getLastPullTime(shop.businessId)).toBe('2026-03-01T11:59:50.000Z');
  expect((await pull({})).sinceUsed).toBe('2026-03-01T11:59:50.000Z');
  expect(server.requests.map((request) => request.path)).toEqual([
    `/sync/pull?businessId=${shop.businessId}`,
    `/sync/pull?businessId=${shop.businessId}&since=2026-03-01T11%3A59%3A50.000Z`,
  ]);
  expect((await forceFullResync(shop.businessId, shop.userId)).sinceUsed).toBe('(aucune - pull complet)');
});

test.each([
  ['goes on from the time that it kept for everybody', async () => {}, OLD],
  [
    'does so too where a colleague works on another phone',
    async () => {
      await registerDevice(shop.userId);
      await registerDevice(await hire(shop, '+2'));
      await db.run(`UPDATE user_devices SET device_identifier = 'theirs' WHERE user_id <> ?`, [shop.userId]);
    },
    OLD,
  ],
  [
    'begins anew where a colleague has signed in, whose pulls have moved that time',
    async () => {
      await registerDevice(shop.userId);
      await registerDevice(await hire(shop, '+2'));
    },
    '(aucune - pull complet)',
  ],
  [
    'begins anew where the tables were updated too',
    () => db.transaction((tx) => noteUpdate(tx, 98)),
    '(aucune - pull complet)',
  ],
])('a phone with an app of before %s', async (_what, prepare, since) => {
  await writeItem(`sorimo_last_pull_${shop.businessId}`, OLD);
  await prepare();
  expect((await pull({})).sinceUsed).toBe(since);
  expect((await pull({})).sinceUsed).toMatch('2026');
});

test('pulls asked for together are one; a full one waits for it and then asks for everything', async () => {
  await setLastPullTime(shop.businessId, OLD);
  serve({});
  const { answer } = server;
  let resync: Promise<PullResult> | undefined;
  server.answer = async (request) => {
    resync ??= forceFullResync(shop.businessId, shop.userId);
    await new Promise((resolve) => setTimeout(resolve, 50));
    return answer(request);
  };
  const pulls = [pullFromServer(shop.businessId), pullFromServer(shop.businessId)];
  const results = [...(await Promise.all(pulls)), await resync];
  expect(results.map((result) => result?.sinceUsed)).toEqual([OLD, OLD, '(aucune - pull complet)']);
  expect(server.requests.filter(({ path }) => path.startsWith('/sync/pull'))).toHaveLength(2);
});

test('rows are stored parents first, in the columns and forms that the phone has', async () => {
  const result = await pull({
    REMINDER: [{ id: 'r' }],
    UNKNOWN: [{ id: 'u' }],
    SALE_ITEM: [item('line', 'sold')],
    SALE: [sale('sold', { created_by_user_id: 'someone-new', search_vector_fr: 'x' })],
    ARTICLE: [article('rice', { media_urls: ['a', 'b'], is_service: false })],
    USER: [{ id: 'member', first_name: 'Ama', phone_number: '+1', password_hash: '$2b$10$abc', ...times() }],
    BUSINESS: [
      {
        id: shop.businessId,
        owner_user_id: shop.userId,
        business_name: 'Renommé',
        business_type: 'Commerce',
        boutique_active: true,
        weekly_hours: { mon: [8, 18] },
        ...times(),
      },
    ],
  });
  expect(result).toMatchObject({ entitiesReceived: 5, rowFailures: [] });
  expect(await columnOf('sale_items', 'sale_id')).toEqual(['sold']);
  expect(await db.first(`SELECT * FROM businesses WHERE id = ?`, [shop.businessId])).toMatchObject({
    business_name: 'Renommé',
    boutique_active: 1,
    weekly_hours: '{"mon":[8,18]}',
  });
  expect(await db.first(`SELECT password_hash FROM users WHERE id = 'member'`)).toEqual({
    password_hash: 'SET_LOCALLY',
  });
  expect(await db.first(`SELECT first_name, updated_at FROM users WHERE id = 'someone-new'`)).toEqual({
    first_name: '',
    updated_at: '1970-01-01T00:00:00.000Z',
  });
  expect(await columnOf('sync_queue', 'id')).toEqual([]);
});

describe('a row that the phone already has', () => {
  beforeEach(() => insertRow(db, 'articles', article('rice', times('2026-01-01T00:00:00.000Z')) as Columns));

  test.each([
    ['newer', { name: 'Riz', updated_at: NEW }, 'Riz'],
    ['as old, but differs', { name: 'Riz', updated_at: '2026-01-01T00:00:00.000Z' }, 'Riz'],
    ['older', { name: 'Riz', updated_at: OLD }, 'rice'],
    [
      'newer but without some required columns',
      { name: 'Riz', article_type: undefined, updated_at: NEW },
      'Riz',
    ],
  ])('one that is %s', async (_age, changes, name) => {
    expect(await pull({ ARTICLE: [article('rice', changes)] })).toMatchObject({ entitiesReceived: 1 });
    expect(await columnOf('articles', 'name')).toEqual([name]);
  });

  test('one that is equal is not written again', async () => {
    const equal = { ...article('rice', times('2026-01-01T00:00:00.000Z')), selling_price: '500' };
    await db.exec(
      `CREATE TEMP TRIGGER rewritten BEFORE UPDATE ON articles BEGIN SELECT RAISE(FAIL, 'again'); END`,
    );
    const { rowFailures } = await pull({ ARTICLE: [equal] });
    await db.exec('DROP TRIGGER rewritten');
    expect(rowFailures).toEqual([]);
  });

  test('a record that never changes is only added', async () => {
    await pull({ SALE: [sale('sold')], SALE_ITEM: [item('line', 'sold')] });
    await pull({ SALE_ITEM: [item('line', 'sold', { quantity: 9 }), item('second', 'sold')] });
    expect(await columnOf('sale_items', 'quantity')).toEqual([1, 1]);
  });
});

test('rows in which different columns are left out are all stored, a refused one aside', async () => {
  const result = await pull({
    ARTICLE: [
      article('a', { description: 'Long' }),
      article('b'),
      article('c', { description: 'Rond' }),
      article('d', { name: null }),
      article('e', { low_stock_threshold: 3 }),
    ],
  });
  expect(result.rowFailures).toEqual([expect.stringMatching(/^ARTICLE:d — .*NOT NULL/)]);
  expect(
    await db.all('SELECT id, description, low_stock_threshold AS low FROM articles ORDER BY id'),
  ).toEqual([
    { id: 'a', description: 'Long', low: null },
    { id: 'b', description: null, low: null },
    { id: 'c', description: 'Rond', low: null },
    { id: 'e', description: null, low: 3 },
  ]);
});

test('whom somebody acts for on this phone is nobody else’s to say', async () => {
  await setActiveReseauIdentity(shop.userId, shop.businessId);
  await saveSimulatorSettings(shop.userId, { members: 3 });
  const others = { active_reseau_identity_id: 'elsewhere', simulator_last_settings: '{}' };
  const person = { phone_number: '+22890112233', ...others, ...times() };
  await pull({
    USER: [
      { id: shop.userId, first_name: 'Awa Mensah', ...person },
      { id: 'new', first_name: 'Kofi', ...person },
    ],
  });
  expect(await getUserById(shop.userId)).toMatchObject({
    first_name: 'Awa Mensah',
    active_reseau_identity_id: shop.businessId,
    simulator_last_settings: '{"members":3}',
  });
  expect(await getActiveReseauIdentity('new')).toBeNull();
});

test('a refused row is reported and stops no other, whatever refuses it', async () => {
  const result = await pull({
    ARTICLE: [
      article('a'),
      article('b', { name: null }),
      article('c', { article_type: 'ANIMAL' }),
      article('d'),
    ],
    QUOTE: [quote('lapsed', { lifecycle_status: 'LAPSED' }), quote('open')],
  });
  expect(result.entitiesReceived).toBe(3);
  expect(result.rowFailures).toEqual([
    expect.stringMatching(/^ARTICLE:b — .*NOT NULL/),
    expect.stringMatching(/^ARTICLE:c — .*CHECK/),
    expect.stringMatching(/^QUOTE:lapsed — .*CHECK.*LOCKED/),
  ]);
  expect(await columnOf('articles', 'id')).toEqual(['a', 'd']);
  expect(await columnOf('quotes', 'id')).toEqual(['open']);
});

test('rows that name somebody or something the phone lacks are kept', async () => {
  const result = await pull({
    ARTICLE: [article('rice')],
    REAPPRO_ORDER: [
      {
        id: 'order',
        business_id: shop.businessId,
        article_id: 'rice',
        supplier_link_id: 'link',
        expected_quantity: 1,
        ...times(),
      },
    ],
    ARTICLE_SUPPLIER_LINK: [
      {
        id: 'link',
        article_id: 'rice',
        business_id: shop.businessId,
        supplier_business_id: 'wholesaler',
        ...times(),
      },
    ],
    SALE: [sale('credit', { customer_id: 'purged' })],
    CUSTOMER_NOTE: [
      {
        id: 'note',
        business_id: shop.businessId,
        customer_id: 'purged',
        title: '',
        content: '',
        created_by_user_id: 'x',
        ...times(),
      },
    ],
  });
  expect(result.rowFailures).toEqual([]);
  expect(result.entitiesReceived).toBe(5);
  expect(await db.first(`SELECT * FROM businesses WHERE id = 'wholesaler'`)).toMatchObject({
    owner_user_id: 'wholesaler',
    updated_at: '1970-01-01T00:00:00.000Z',
  });
  expect(await columnOf('sales', 'customer_id')).toEqual(['purged']);
  expect(await db.first('PRAGMA foreign_keys')).toEqual({ foreign_keys: 1 });
});

test('a membership, settings or favourite known under another id is updated and keeps its id', async () => {
  const favorite = { owner_id: shop.userId, owner_type: 'USER', entity_type: 'ARTICLE', entity_id: 'rice' };
  await insertRow(db, 'favorites', { id: 'mine', ...favorite, ...times(OLD) });
  await db.run(`UPDATE business_users SET id = 'local'`);
  await db.run(`UPDATE business_settings SET id = 'local'`);
  const result = await pull({
    BUSINESS_USER: [
      {
        id: 'server',
        business_id: shop.businessId,
        user_id: shop.userId,
        role: 'MANAGER',
        status: 'ACTIVE',
        ...times(),
      },
    ],
    BUSINESS_SETTINGS: [{ id: 'server', business_id: shop.businessId, low_stock_threshold: 9, ...times() }],
    FAVORITE: [{ id: 'server', ...favorite, status: 'CANCELLED', ...times() }],
  });
  expect(result).toMatchObject({ entitiesReceived: 3, rowFailures: [] });
  expect(await db.all('SELECT id, role FROM business_users')).toEqual([{ id: 'local', role: 'MANAGER' }]);
  expect(await db.all('SELECT id, low_stock_threshold AS low FROM business_settings')).toEqual([
    { id: 'local', low: 9 },
  ]);
  expect(await db.all('SELECT id, status FROM favorites')).toEqual([{ id: 'mine', status: 'CANCELLED' }]);
});

test.each([
  ['no reply', null, 'Connexion impossible — réessai automatique plus tard.'],
  ['an error with words', { status: 500, body: { errorMessage: 'Plus tard' } }, 'Plus tard'],
  ['an error without', { status: 502, body: '<html>' }, 'Erreur serveur (502).'],
  ['no success', { body: { entities: {} } }, 'Erreur serveur (200).'],
  [
    'no usable time',
    { body: { success: true, entities: {} } },
    'Connexion impossible — réessai automatique plus tard.',
  ],
])('%s leaves the starting point where it was', async (_what, reply, errorMessage) => {
  await setLastPullTime(shop.businessId, OLD);
  server.answer = () => reply;
  expect(await pullFromServer(shop.businessId)).toEqual({ success: false, errorMessage });
  expect(await getLastPullTime(shop.businessId)).toBe(OLD);
});

test('rows that a full storage refuses come again with the next pull', async () => {
  await db.exec(`CREATE TRIGGER full BEFORE INSERT ON sales
    BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END`);
  expect((await pull({ SALE: [sale('sold')] })).success).toBe(false);
  expect(await getLastPullTime(shop.businessId)).toBeNull();
  await db.exec('DROP TRIGGER full');
  await pull({ SALE: [sale('sold')] });
  expect(await columnOf('sales', 'id')).toEqual(['sold']);
});

describe('rights', () => {
  const refuse = () => {
    server.answer = () => ({ status: 403, body: {} });
  };
  const role = () => getUserRoleForBusiness(shop.businessId, shop.userId);

  test('a 403 of the service ends a membership until a pull is allowed again; an owner keeps the shop', async () => {
    refuse();
    await pullForUser(shop.businessId, shop.userId);
    expect(await role()).toBe('OWNER');

    const seller = await hire(shop, '+2');
    const [membership] = await db.all<Columns>('SELECT * FROM business_users WHERE user_id = ?', [seller]);
    await saveSession('of the seller', '+2');
    const roleOfSeller = () => getUserRoleForBusiness(shop.businessId, seller);
    server.answer = () => ({ status: 403, body: '<html>Votre forfait est épuisé</html>' });
    await pullForUser(shop.businessId, seller);
    expect(await roleOfSeller()).toBe('SELLER');
    refuse();
    await pullForUser(shop.businessId, seller);
    expect(await roleOfSeller()).toBeNull();
    serve({ BUSINESS_USER: [membership!] }, { isOwner: false, permissions: [] });
    expect((await pullForUser(shop.businessId, seller)).sinceUsed).toMatch('complet');
    expect(await roleOfSeller()).toBe('SELLER');
  });

  test('that have changed are told once, by the pull that found it', async () => {
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    const told: unknown[] = [];
    const stop = onAccessNews(({ userId, access }) => told.push([userId, access.role, access.permissions]));
    serve({}, { isOwner: false, permissions: ['DEVIS_GERER'] });
    await pullForUser(shop.businessId, seller);
    await pullForUser(shop.businessId, seller);
    refuse();
    await pullForUser(shop.businessId, seller);
    await pullForUser(shop.businessId, seller);
    stop();
    expect(told).toEqual([
      [seller, 'SELLER', ['DEVIS_GERER']],
      [seller, null, []],
    ]);
  });

  test('they are refreshed and decide what stays; the next person receives everything again', async () => {
    await createUser({ id: 'seller', firstName: 'Kofi', phoneNumber: '+2' });
    const entities = { SALE: [sale('theirs'), sale('own', { created_by_user_id: 'seller' })] };
    serve(entities, { isOwner: false, permissions: ['DEVIS_GERER'] });
    await saveSession('of the seller', '+2');
    await pullForUser(shop.businessId, 'seller');
    expect(await columnOf('sales', 'id')).toEqual(['own']);
    expect(await getCachedBusinessPermissions(shop.businessId)).toEqual({
      isOwner: false,
      permissions: ['DEVIS_GERER'],
    });

    expect((await pullForUser(shop.businessId, 'seller')).sinceUsed).toMatch('2026');
    serve(entities);
    await saveSession('token', '+22890112233');
    expect((await pullForUser(shop.businessId, shop.userId)).sinceUsed).toMatch('complet');
    expect(await columnOf('sales', 'id')).toEqual(['own', 'theirs']);
    expect((await pullForUser(shop.businessId, shop.userId)).sinceUsed).toMatch('2026');
  });

  test('what they do not allow goes although the pull fails, and comes again for the owner', async () => {
    const theirs = { SALE: [sale('theirs')] };
    serve(theirs);
    await pullForUser(shop.businessId, shop.userId);
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    const pullInVain = async (rights: ScriptedReply) => {
      server.answer = ({ path }) => (path.startsWith('/sync/pull') ? { status: 500, body: {} } : rights);
      expect(await pullForUser(shop.businessId, seller)).toMatchObject({ success: false });
      return columnOf('sales', 'id');
    };
    expect(await pullInVain({ status: 500, body: {} })).toEqual(['theirs']);
    expect(await pullInVain({ body: { isOwner: false, permissions: [] } })).toEqual([]);
    serve(theirs);
    await saveSession('token', '+22890112233');
    expect((await pullForUser(shop.businessId, shop.userId)).sinceUsed).toMatch('complet');
    expect(await columnOf('sales', 'id')).toEqual(['theirs']);
  });

  test('widened rights bring the older records', async () => {
    const entities = { SALE: [sale('theirs', { created_by_user_id: 'x' })] };
    const sinceWith = async (...permissions: string[]) => {
      serve(entities, { isOwner: false, permissions });
      return (await pullForUser(shop.businessId, shop.userId)).sinceUsed;
    };
    expect(await sinceWith()).toMatch('complet');
    expect(await sinceWith()).toMatch('2026');
    expect(await sinceWith('TRANSACTIONS_VOIR_TOUTES')).toMatch('complet');
    expect(await sinceWith('TRANSACTIONS_VOIR_TOUTES')).toMatch('2026');
  });

  test('an owner receives what the service kept from the employee before, also without having removed it', async () => {
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    serve({}, { isOwner: false, permissions: [] });
    await forceFullResync(shop.businessId, seller);
    await saveSession('token', '+22890112233');
    serve({ SALE: [sale('kept back')] });
    expect((await pullForUser(shop.businessId, shop.userId)).sinceUsed).toMatch('complet');
    await saveSession('of the seller', '+2');
    expect((await pullForUser(shop.businessId, seller)).sinceUsed).toMatch('2026');
  });

  test('each person goes on from their own last pull; who is new on the phone gets everything', async () => {
    const colleague = await hire(shop, '+2');
    const signIn = (who: string) =>
      who === colleague ? saveSession('of the colleague', '+2') : saveSession('token', '+22890112233');
    const pullAt = async (who: string, serverTime: string) => {
      await signIn(who);
      server.answer = ({ path }) => ({
        body: path.startsWith('/sync/pull')
          ? { success: true, entities: {}, serverTime }
          : { isOwner: who === shop.userId, permissions: ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'] },
      });
      return (await pullForUser(shop.businessId, who)).sinceUsed;
    };
    expect(await pullAt(shop.userId, '2026-03-01T12:00:10.000Z')).toMatch('complet');
    expect(await pullAt(colleague, '2026-03-02T12:00:10.000Z')).toMatch('complet');
    expect(await pullAt(shop.userId, '2026-03-03T12:00:10.000Z')).toBe('2026-03-01T12:00:00.000Z');
    expect(await pullAt(colleague, '2026-03-04T12:00:10.000Z')).toBe('2026-03-02T12:00:00.000Z');
    await clearLastPullTime(shop.businessId);
    for (const who of [shop.userId, colleague]) expect(await pullAt(who, SERVER_TIME)).toMatch('complet');
  });

  test.each([
    ['', () => pullForUser(shop.businessId, shop.userId)],
    [
      ', also with a time of an older app',
      () => writeItem(`sorimo_last_pull_${shop.businessId}`, SERVER_TIME),
    ],
    [
      ', also once its tables were updated',
      async () => {
        await pullForUser(shop.businessId, shop.userId);
        await db.transaction((tx) => noteUpdate(tx, 98));
      },
    ],
    [
      ', also when both have come at once',
      async () => {
        await writeItem(`sorimo_last_pull_${shop.businessId}`, SERVER_TIME);
        await db.transaction((tx) => noteUpdate(tx, 98));
      },
    ],
  ])(
    'a shop that is there opens for a colleague with its news, all else comes behind%s',
    async (_when, fill) => {
      serve({});
      await registerDevice(shop.userId);
      await fill();
      const colleague = await hire(shop, '+2');
      await saveSession('of the colleague', '+2');
      await registerDevice(colleague);
      serve({}, { isOwner: false, permissions: ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'] });
      const before = server.requests.length;
      await bringBusiness({ id: shop.businessId }, colleague);
      const asked = server.requests.slice(before).filter(({ path }) => path.startsWith('/sync/pull'));
      expect(asked.map(({ path }) => path)).toEqual([expect.stringContaining('since=2026')]);
      expect((await pullForUser(shop.businessId, colleague)).sinceUsed).toMatch('complet');
      expect((await pullForUser(shop.businessId, colleague)).sinceUsed).toMatch('2026');
    },
  );

  test('a shop comes whole once, not every minute, while nobody tells a seller’s rights', async () => {
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    const pullWith = async (rights: ScriptedReply) => {
      serve({});
      const { answer } = server;
      server.answer = (request) => (request.path.startsWith('/sync/pull') ? answer(request) : rights);
      return (await pullForUser(shop.businessId, seller)).sinceUsed;
    };
    const unwell = { status: 500, body: {} };
    expect(await pullWith(unwell)).toMatch('complet');
    for (let minute = 0; minute < 2; minute++) expect(await pullWith(unwell)).toMatch('2026');
    // The service may have left out what it has said only now that they may see.
    const rights = { body: { isOwner: false, permissions: ['TRANSACTIONS_VOIR_TOUTES'] } };
    expect(await pullWith(rights)).toMatch('complet');
    for (const answer of [unwell, rights]) expect(await pullWith(answer)).toMatch('2026');
  });

  test('what a seller was not allowed to see while nobody said so comes once they are allowed again', async () => {
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    const rights = { isOwner: false, permissions: ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'] };
    serve({}, rights);
    await pullForUser(shop.businessId, seller);
    const before = await getLastPullTime(shop.businessId);
    server.answer = ({ path }) =>
      path.startsWith('/sync/pull')
        ? { body: { success: true, entities: {}, serverTime: '2026-03-05T12:00:00.000Z' } }
        : { status: 500, body: {} };
    expect(await pullForUser(shop.businessId, seller)).toMatchObject({ success: true });
    serve({ SALE: [sale('of a colleague')] }, rights);
    expect((await pullForUser(shop.businessId, seller)).sinceUsed).toBe(before);
  });

  test('rights that could not be read are none, until a pull reads them', async () => {
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    serve({ SALE: [sale('theirs')] }, { isOwner: false, permissions: ['TRANSACTIONS_VOIR_TOUTES'] });
    const { answer } = server;
    server.answer = (request) =>
      request.path.startsWith('/businesses/') ? { status: 500, body: {} } : answer(request);
    expect(await pullForUser(shop.businessId, seller)).toMatchObject({ success: true });
    expect(await columnOf('sales', 'id')).toEqual([]);
    server.answer = answer;
    await pullForUser(shop.businessId, seller);
    expect(await columnOf('sales', 'id')).toEqual(['theirs']);

    server.answer = (request) => (request.path.startsWith('/businesses/') ? null : answer(request));
    await saveSession('token', '+22890112233');
    await pullForUser(shop.businessId, shop.userId);
    expect(await columnOf('sales', 'id')).toEqual(['theirs']);
  });

  test('who is taken back receives what was removed from the phone before', async () => {
    const seller = await hire(shop, '+2');
    await saveSession('of the seller', '+2');
    const entities = { SALE: [sale('theirs')] };
    serve(entities, { isOwner: false, permissions: [] });
    await pullForUser(shop.businessId, seller);
    expect(await columnOf('sales', 'id')).toEqual([]);
    refuse();
    await pullForUser(shop.businessId, seller);
    serve(entities, { isOwner: false, permissions: ['TRANSACTIONS_VOIR_TOUTES'] });
    expect((await pullForUser(shop.businessId, seller)).sinceUsed).toMatch('complet');
    expect(await columnOf('sales', 'id')).toEqual(['theirs']);
    expect((await pullForUser(shop.businessId, seller)).sinceUsed).toMatch('2026');
  });

  test('work begun for one person does not go on with the session of the next', async () => {
    await createUser({ id: 'next', firstName: 'Kofi', phoneNumber: '+2' });
    await saveSession('of the next', '+2');
    refuse();
    expect((await pullForUser(shop.businessId, shop.userId)).success).toBe(false);
    expect(await role()).toBe('OWNER');
  });

  test.each([
    ['before the rights came', '/businesses/'],
    ['before the rows came', '/sync/pull'],
  ])('somebody else signing in %s ends the pull', async (_when, path) => {
    serve({ SALE: [sale('theirs', { created_by_user_id: 'x' })] }, { isOwner: false, permissions: [] });
    const answer = server.answer;
    server.answer = async (request: ReceivedRequest) => {
      if (request.path.startsWith(path)) await saveSession('another', '+2');
      return answer(request);
    };
    expect(await pullForUser(shop.businessId, shop.userId)).toMatchObject({ success: false });
    expect(await columnOf('sales', 'id')).toEqual([]);
  });
});

describe('what is decided together', () => {
  const business = (changes: object) => ({
    id: shop.businessId,
    owner_user_id: shop.userId,
    business_name: 'Du service',
    business_type: 'Commerce',
    ...times(OLD),
    ...changes,
  });
  const myBusiness = () => db.first<Columns>('SELECT * FROM businesses WHERE id = ?', [shop.businessId]);
  const me = () => db.first<Columns>('SELECT * FROM users WHERE id = ?', [shop.userId]);

  test('a phone whose date is ahead learns what the service decides, and keeps the rest', async () => {
    await pull({ BUSINESS: [business({ certification_status: 'APPROVED', boutique_active: true })] });
    expect(await myBusiness()).toMatchObject({
      business_name: 'Chez Awa',
      certification_status: 'APPROVED',
      boutique_active: 1,
    });
    await pull({ USER: [{ id: shop.userId, first_name: 'X', payout_phone_number: '+5', ...times(OLD) }] });
    expect(await me()).toMatchObject({ first_name: 'Awa', payout_phone_number: '+5' });
  });

  test.each([
    ['older', OLD],
    ['newer', NEW],
  ])('a request that the service has not received outlives its %s row', async (_age, age) => {
    await requestCertificationLocally(shop.businessId, shop.userId, '1');
    const rejected = { certification_status: 'REJECTED', certification_requested_at: null, ...times(age) };
    await pull({ BUSINESS: [business(rejected)] });
    expect(await myBusiness()).toMatchObject({ certification_status: 'PENDING', charter_version: '1' });
    expect((await myBusiness())?.certification_requested_at).not.toBeNull();
    await db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
    await pull({ BUSINESS: [business(rejected)] });
    expect(await myBusiness()).toMatchObject({ certification_status: 'REJECTED' });
  });

  test('a nameless row of the service takes no name and no city away, but learns them', async () => {
    await db.run(`UPDATE users SET city = 'Lomé'`);
    const row = { id: shop.userId, first_name: '', city: null, phone_number: '+22890112233', ...times() };
    await pull({ USER: [row] });
    expect(await me()).toMatchObject({ first_name: 'Awa', city: 'Lomé' });
    expect(String((await me())?.updated_at) > NEW).toBe(true);
    await runSyncCycle(httpTransport);
    expect(server.requests.at(-1)?.body).toMatchObject({ payload: { first_name: 'Awa', city: 'Lomé' } });

    // A person can remove the city.
    await pull({ USER: [{ ...row, first_name: 'Awa', updated_at: '2100-01-01T00:00:00.000Z' }] });
    expect(await me()).toMatchObject({ first_name: 'Awa', city: null });
  });

  test('that a password is missing in a row does not mean that there is none', async () => {
    await markPasswordSet(shop.userId);
    await pull({ USER: [{ id: shop.userId, first_name: 'Awa', password_hash: null, ...times() }] });
    expect(await me()).toMatchObject({ password_hash: 'SET_LOCALLY' });
  });
});

test('a clock of the service that was set right hides nothing', async () => {
  await setLastPullTime(shop.businessId, '2026-03-02T12:00:00.000Z');
  await pull({});
  expect((await pull({})).sinceUsed).toMatch('complet');
  expect((await pull({})).sinceUsed).toMatch('2026-03-01');
});

describe('a long reply', () => {
  beforeEach(() => clearLastPullTime('far'));
  const PAUSE = ' '.repeat(600_000);
  const business = () => ({
    id: 'far',
    owner_user_id: shop.userId,
    business_name: 'Au loin',
    business_type: 'Commerce',
    ...times(),
  });
  const member = () => ({
    id: 'm',
    business_id: 'far',
    user_id: shop.userId,
    role: 'OWNER',
    status: 'ACTIVE',
    ...times(),
  });
  const ofFar = { business_id: 'far' };
  const receipt = {
    id: 'r',
    ...ofFar,
    receipt_type: 'SALE',
    source_entity_id: 'sold',
    receipt_number: 'R-1',
    generated_at: OLD,
    created_by_user_id: 'x',
  };
  const begin = () =>
    `{"success":true,"serverTime":"${SERVER_TIME}","entities":{"BUSINESS":[${JSON.stringify(business())}],
     "BUSINESS_USER":[${JSON.stringify(member())}],"RECEIPT":[${JSON.stringify(receipt)}],
     "ARTICLE":[${JSON.stringify(article('rice', ofFar))}${PAUSE}`;
  const end = () =>
    `,${JSON.stringify(article('salt', ofFar))}],"SALE":[${JSON.stringify(sale('sold', ofFar))}]}}`;

  const answerWith = (reply: () => AsyncGenerator<string>) => {
    server.answer = ({ path }) => ({
      body: path.startsWith('/sync/pull') ? reply() : { isOwner: true, permissions: [] },
    });
  };
  const until = async (isSo: () => Promise<boolean>) => {
    while (!(await isSo())) await new Promise((resolve) => setTimeout(resolve, 5));
  };
  const isStored = async (id = 'rice') => (await columnOf('articles', 'id')).includes(id);

  test('is stored while it comes; the shop opens and its sales can be cancelled once all is there', async () => {
    const early: unknown[] = [];
    answerWith(async function* () {
      yield begin();
      await until(isStored);
      early.push(await getUserRoleForBusiness('far', shop.userId), await columnOf('receipts', 'id'));
      early.push(await getLastPullTime('far'));
      yield end();
    });
    expect(await pullForUser('far', shop.userId)).toMatchObject({ entitiesReceived: 6, rowFailures: [] });
    expect(early).toEqual([null, [], null]);
    expect(await getUserRoleForBusiness('far', shop.userId)).toBe('OWNER');
    expect(await columnOf('receipts', 'id')).toEqual(['r']);
    expect(await columnOf('articles', 'id')).toEqual(['rice', 'salt']);
    expect(await db.all(`SELECT business_name FROM businesses WHERE id = 'far'`)).toEqual([
      { business_name: 'Au loin' },
    ]);
  });

  test('that breaks off leaves no shop that could be opened, and the next pull brings all', async () => {
    let isWhole = false;
    answerWith(async function* () {
      yield begin();
      await until(isStored);
      if (!isWhole) throw new Error('the line is cut');
      yield end();
    });
    expect(await pullForUser('far', shop.userId)).toMatchObject({ success: false });
    expect(await columnOf('articles', 'id')).toEqual(['rice']);
    expect(await getLastPullTime('far')).toBeNull();
    expect(await getBusinessesForUser(shop.userId)).toHaveLength(1);
    isWhole = true;
    expect(await pullForUser('far', shop.userId)).toMatchObject({ entitiesReceived: 6, rowFailures: [] });
    expect(await getBusinessesForUser(shop.userId)).toHaveLength(2);
  });

  test('that still comes after ten minutes is not asked for once more beside it', async () => {
    let later = 0;
    jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + later);
    let joined: Promise<PullResult> | undefined;
    answerWith(async function* () {
      yield begin();
      await until(isStored);
      later += 9 * 60_000;
      yield `,${JSON.stringify(article('oil', ofFar))}${PAUSE}`;
      await until(() => isStored('oil'));
      later += 9 * 60_000;
      joined ??= pullForUser('far', shop.userId);
      await new Promise((resolve) => setTimeout(resolve, 50));
      yield end();
    });
    expect(await pullForUser('far', shop.userId)).toMatchObject({ entitiesReceived: 7 });
    expect(await joined).toMatchObject({ entitiesReceived: 7 });
    expect(server.requests.filter(({ path }) => path.startsWith('/sync/pull'))).toHaveLength(1);
  });

  test('that breaks off is not asked for again every minute where the shop is there', async () => {
    let later = 0;
    jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + later);
    const wholeReply = async function* () {
      yield begin();
      yield end();
    };
    answerWith(wholeReply);
    await pullForUser('far', shop.userId);
    await db.transaction((tx) => noteUpdate(tx, 98));
    await db.run(`DELETE FROM articles WHERE id = 'rice'`);
    answerWith(async function* () {
      yield begin();
      await until(isStored);
      later += 60_000;
      throw new Error('the line is cut');
    });
    expect(await pullForUser('far', shop.userId)).toMatchObject({ success: false });
    answerWith(wholeReply);
    expect((await pullForUser('far', shop.userId)).sinceUsed).toMatch('2026');
    later += 30 * 60_000;
    expect((await pullForUser('far', shop.userId)).sinceUsed).toMatch('complet');
  });

  test('of which the service says only at the end that it refuses, stores nothing', async () => {
    answerWith(async function* () {
      yield begin().replace('"success":true,', '');
      yield `${end().slice(0, -1)},"success":false}`;
    });
    expect(await pullForUser('far', shop.userId)).toMatchObject({ success: false });
    expect(await columnOf('articles', 'id')).toEqual([]);
  });
});

test('what is no row with an id is named, and the rest stored', async () => {
  const rows = [null, sale('sold'), { sale_number: 'x' }, 5] as unknown as PulledEntities[string];
  const { rowFailures, entitiesReceived } = await pull({ SALE: rows, ARTICLE: [article('rice')] });
  expect(entitiesReceived).toBe(2);
  expect(rowFailures).toHaveLength(3);
  expect(await columnOf('sales', 'id')).toEqual(['sold']);
});

test('the server’s list of businesses, or none', async () => {
  const list = [{ id: 'b', membership_id: 'm', membership_role: 'OWNER', membership_status: 'ACTIVE' }];
  server.answer = () => ({ body: { success: true, businesses: list } });
  expect(await fetchMyBusinesses()).toEqual(list);
  server.answer = () => null;
  expect(await fetchMyBusinesses()).toEqual([]);
  await clearStoredSession();
  expect(await fetchMyBusinesses()).toEqual([]);
  expect(await pullFromServer('b')).toEqual({ success: false, errorMessage: 'Aucune session active.' });
  expect(server.requests).toHaveLength(2);
});
