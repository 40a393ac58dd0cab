import { act, renderHook, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import type { ArticleRow, SyncQueueRow } from '@/db/rows';
import { changeRecords } from '@/db/syncedRecords';
import { type EntityType, enqueueSync } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import { createBusiness, getUserRoleForBusiness, updateBusinessName } from '@/services/accounts/businesses';
import { handleBusinessAccessRevoked } from '@/services/accounts/permissions';
import { createUser } from '@/services/accounts/users';
import { createArticle, updateArticlePhoto } from '@/services/catalogue/articles';
import { createOpportunity, enqueueAllLocalOpportunities, updateOpportunity } from '@/services/offers/offers';
import { createCustomer, updateCustomer } from '@/services/sales/customers';
import { cancelSale, createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase, hire, type Shop } from '../../tests/support/database';
import { NO_NEWS, withScriptedServer } from '../../tests/support/scriptedServer';
import { httpTransport } from './httpTransport';
import { bringBusiness } from './myBusinesses';
import { runSyncCycle } from './pushPass';
import { UNREACHABLE } from './request';
import {
  getSyncStatus,
  listBlockedOperations,
  refreshSyncStatus,
  retryBlockedOperations,
  tryBlockedOperationsOnce,
  useSyncStatus,
} from './status';

const server = withScriptedServer();

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
});

const queue = (entityType: EntityType, entityId: string, operationType: 'CREATE' | 'UPDATE' = 'CREATE') =>
  enqueueSync(db, { businessId: shop.businessId, entityType, entityId, operationType });

const entries = () => db.all<SyncQueueRow>('SELECT * FROM sync_queue ORDER BY rowid');
const push = () => runSyncCycle(httpTransport);

test('parents are sent first, each with its current row', async () => {
  await queue('BUSINESS_USER', 'gone');
  await queue('BUSINESS_SETTINGS', (await db.first<{ id: string }>('SELECT id FROM business_settings'))!.id);
  const id = await queue('BUSINESS', shop.businessId);
  await db.run(`UPDATE businesses SET business_name = 'Neuf'`);

  expect(await push()).toEqual({ attempted: 3, succeeded: 3, failed: 0 });

  const [business, settings, ...others] = server.requests;
  expect(others).toEqual([]);
  expect(business).toMatchObject({
    method: 'POST',
    path: '/sync/push',
    body: {
      syncQueueId: id,
      businessId: shop.businessId,
      entityType: 'BUSINESS',
      entityId: shop.businessId,
      operationType: 'CREATE',
      payload: { id: shop.businessId, business_name: 'Neuf', logo_uri: null, link_expenses_to_cash: 0 },
    },
  });
  expect(business?.headers.authorization).toBe('Bearer token');
  expect(settings?.body).toMatchObject({ entityType: 'BUSINESS_SETTINGS' });
  expect((await entries()).map((entry) => entry.sync_status)).toEqual(Array(3).fill('COMPLETED'));
});

test.each([
  ['a refusal for good', 400, { permanent: true, errorMessage: 'Non' }, 20, 'Non'],
  ['a 403, whatever its body says', 403, { permanent: false }, 20, 'Erreur serveur (403).'],
  ['a 403 of somebody on the way', 403, '<html>Bloqué</html>', 3, 'Erreur serveur (403).'],
  ['a refusal', 409, { errorMessage: 'Pas encore' }, 4, 'Pas encore'],
  ['a server error', 500, 'not json', 3, 'Erreur serveur (500).'],
  ['a server error for good', 500, { permanent: true }, 20, 'Erreur serveur (500).'],
  ['a page that claims success', 200, '<!DOCTYPE html><p>Rechargez', 3, UNREACHABLE],
  ['a 200 without success', 200, { success: false }, 4, 'Erreur serveur (200).'],
  [
    'a lost connection, even when called permanent',
    403,
    { permanent: true, errorMessage: 'Connexion impossible' },
    3,
    'Connexion impossible',
  ],
])('%s', async (_what, status, body, retries, message) => {
  await queue('BUSINESS', shop.businessId);
  await db.run('UPDATE sync_queue SET retry_count = 3');
  server.answer = () => ({ status, body });
  expect(await push()).toEqual({ attempted: 1, succeeded: 0, failed: 1 });
  expect((await entries())[0]).toMatchObject({
    sync_status: 'FAILED',
    retry_count: retries,
    error_message: message,
  });
});

test('a dead line stops the pass and blocks nothing; a reply lost after the work is sent again', async () => {
  for (let count = 0; count < 5; count++) await queue('BUSINESS', shop.businessId, 'UPDATE');
  server.answer = () => null;
  expect(await push()).toEqual({ attempted: 5, succeeded: 0, failed: 1 });
  expect((await entries()).map((entry) => [entry.sync_status, entry.retry_count])).toEqual([
    ['FAILED', 0],
    ...Array(4).fill(['PENDING', 0]),
  ]);
  await refreshSyncStatus();
  expect(getSyncStatus()).toMatchObject({
    pending: 5,
    blocked: 0,
    offline: true,
    diag: 'BUSINESS/UPDATE x0: Connexion impossible — réessai automatique plus tard.',
  });

  server.answer = () => ({ body: { success: true } });
  expect(await push()).toEqual({ attempted: 5, succeeded: 5, failed: 0 });
  expect(getSyncStatus().offline).toBe(false);
  expect(server.requests[1]?.body).toEqual(server.requests[0]?.body);
});

test('a receipt, which vouches for its sale, waits for the rest of it, also for what was refused', async () => {
  const article = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Riz 1 kg',
    sellingPrice: 700,
    initialStock: 10,
  });
  const sell = () =>
    createSale({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      items: [{ article, quantity: 1 }],
      encaissements: [{ method: 'CASH', amount: 700 }],
    });
  await push();
  const refused = await sell();
  const accepted = await sell();
  const [exit] = await db.all<{ id: string }>(
    `SELECT m.id FROM stock_movements m JOIN sale_items i ON i.id = m.source_entity_id WHERE i.sale_id = ?`,
    [refused.sale.id],
  );
  const sentReceipts = () =>
    server.requests
      .map(({ body }) => body as { entityType: string; entityId: string })
      .filter(({ entityType }) => entityType === 'RECEIPT')
      .map(({ entityId }) => entityId);

  server.answer = ({ body }) =>
    (body as { entityId: string }).entityId === exit!.id
      ? { status: 403, body: {} }
      : { body: { success: true } };
  await push();
  await push();
  expect(sentReceipts()).toEqual([accepted.receipt.id]);

  server.answer = () => ({ body: { success: true } });
  await retryBlockedOperations();
  await push();
  expect(sentReceipts()).toEqual([accepted.receipt.id, refused.receipt.id]);
});

test('a change made while its record is being sent is sent by the next pass', async () => {
  await queue('BUSINESS', shop.businessId);
  server.answer = async () => {
    await db.run(`UPDATE businesses SET business_name = 'Neuf'`);
    await queue('BUSINESS', shop.businessId, 'UPDATE');
    expect(await push()).toEqual({ attempted: 0, succeeded: 0, failed: 0 });
    server.answer = () => ({ body: { success: true } });
    return { body: { success: true } };
  };
  await push();
  expect((await entries()).map((entry) => entry.sync_status)).toEqual(['COMPLETED', 'PENDING']);
  await push();
  expect(server.requests.at(-1)?.body).toMatchObject({ payload: { business_name: 'Neuf' } });
});

test('an entry whose pass was cut off is sent again', async () => {
  await queue('BUSINESS', shop.businessId);
  const broken = { push: () => Promise.reject(new Error('killed')) };
  await expect(runSyncCycle(broken)).rejects.toThrow('killed');
  expect((await entries())[0]?.sync_status).toBe('PROCESSING');
  expect(await push()).toMatchObject({ succeeded: 1 });
});

test('blocked entries are shown and sent again only on request', async () => {
  await queue('BUSINESS', shop.businessId);
  server.answer = () => ({ status: 403, body: { errorMessage: 'Accès refusé.' } });
  await push();
  expect(await listBlockedOperations()).toMatchObject([{ error_message: 'Accès refusé.' }]);
  server.answer = () => ({ body: { success: true } });
  expect(await push()).toMatchObject({ attempted: 0 });
  await retryBlockedOperations();
  expect(getSyncStatus()).toMatchObject({ pending: 1, blocked: 0 });
  expect(await push()).toMatchObject({ succeeded: 1 });
});

test('the first record that a business refuses tells that the user was removed from it', async () => {
  const seller = await hire(shop, '+22890112244');
  await saveSession('seller', '+22890112244');
  await createCustomer({ businessId: shop.businessId, createdByUserId: seller, fullName: 'Afi' });
  // The log entry names the customer: it would otherwise wait for good.
  server.answer = ({ path }) => ({ status: path.startsWith('/sync/') ? 403 : 500, body: { success: false } });
  await push();
  await waitFor(async () => expect(await getUserRoleForBusiness(shop.businessId, seller)).toBeNull());
  await waitFor(() => expect(getSyncStatus()).toMatchObject({ pending: 0, blocked: 2 }));
});

test('what was recorded in a business that the user was removed from stays, and counts as work to check', async () => {
  const seller = await hire(shop, '+22890112244');
  await saveSession('token', '+22890112244');
  const id = await queue('BUSINESS', shop.businessId, 'UPDATE');
  await handleBusinessAccessRevoked(shop.businessId, seller);
  expect(await push()).toMatchObject({ attempted: 0 });
  await refreshSyncStatus();
  expect(getSyncStatus()).toMatchObject({ pending: 0, blocked: 1 });
  await retryBlockedOperations();
  expect(await listBlockedOperations()).toMatchObject([{ id }]);
});

test.each([
  ['takes', true, { pending: 0, blocked: 0 }],
  ['refuses', false, { pending: 0, blocked: 4 }],
])(
  'a service that %s what somebody recorded before their removal is asked once for each record, and for no news',
  async (_, takes, left) => {
    const seller = await hire(shop, '+22890112244');
    await saveSession('token', '+22890112244');
    const owner = { businessId: shop.businessId, createdByUserId: seller };
    const customer = await createCustomer({ ...owner, fullName: 'Afi' });
    await updateCustomer(customer.id, { fullName: 'Afi Mensah' }, seller);
    await handleBusinessAccessRevoked(shop.businessId, seller);
    server.answer = () => (takes ? { body: { success: true } } : { status: 403, body: { success: false } });
    await push();
    await push();
    await refreshSyncStatus();
    expect(getSyncStatus()).toMatchObject(left);
    expect(server.requests.map(({ path }) => path)).toEqual(Array(3).fill('/sync/push'));
  },
);

test('who is taken back sends what was refused when the work there had ended', async () => {
  const seller = await hire(shop, '+22890112244');
  await saveSession('token', '+22890112244');
  await queue('BUSINESS', shop.businessId);
  server.answer = () => ({ status: 403, body: { errorMessage: "Vous n'avez plus accès à ce commerce." } });
  await push();
  await waitFor(() => expect(getSyncStatus()).toMatchObject({ pending: 0, blocked: 1 }));
  await waitFor(async () => expect(await getUserRoleForBusiness(shop.businessId, seller)).toBeNull());
  server.answer = () => NO_NEWS;
  const membership = {
    membership_id: 'new',
    membership_role: 'SELLER',
    membership_status: 'ACTIVE',
  } as const;
  await bringBusiness({ id: shop.businessId, ...membership }, seller);
  expect(await push()).toMatchObject({ succeeded: 1 });
});

test('a screen follows the status', async () => {
  await queue('BUSINESS', shop.businessId);
  const { result } = renderHook(useSyncStatus);
  await waitFor(() => expect(result.current.pending).toBe(1));
  server.answer = () => null;
  await act(push);
  await waitFor(() => expect(result.current).toMatchObject({ pending: 1, offline: true }));
  server.answer = () => ({ body: { success: true } });
  await act(push);
  await waitFor(() => expect(result.current).toMatchObject({ pending: 0, offline: false }));
});

test('without a token, or with an expired one, the work waits for the next sign-in', async () => {
  await saveSession(null, '+22890112233');
  for (let count = 0; count < 5; count++) await queue('BUSINESS', shop.businessId, 'UPDATE');
  for (let pass = 0; pass < 21; pass++) expect(await push()).toMatchObject({ attempted: 5, failed: 1 });
  expect(server.requests).toEqual([]);
  expect((await entries())[0]).toMatchObject({ retry_count: 0, error_message: 'Aucune session active.' });
  await refreshSyncStatus();
  expect(getSyncStatus()).toMatchObject({ pending: 5, needsSignIn: 'signedOut' });

  server.answer = () => ({ status: 401, body: { errorMessage: 'Session expirée' } });
  await saveSession('old', '+22890112233');
  for (let pass = 0; pass < 21; pass++) await push();
  await refreshSyncStatus();
  expect(getSyncStatus()).toMatchObject({ pending: 5, blocked: 0, needsSignIn: 'expired' });

  server.answer = () => ({ body: { success: true } });
  await saveSession('new', '+22890112233');
  await refreshSyncStatus();
  expect(getSyncStatus().needsSignIn).toBeUndefined();
  expect(await push()).toMatchObject({ succeeded: 5 });
});

describe('a service that is unwell', () => {
  const sell = async (article: ArticleRow, customerId?: string) =>
    createSale({
      customerId,
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      items: [{ article, quantity: 1 }],
      encaissements: [{ method: 'CASH', amount: 700 }],
    });
  const addArticle = async (name: string, photo?: string) => {
    const { id } = await createArticle({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      articleType: 'PRODUCT',
      name,
      sellingPrice: 700,
      initialStock: 10,
    });
    if (photo) await updateArticlePhoto(id, photo);
    return (await db.first<ArticleRow>('SELECT * FROM articles WHERE id = ?', [id]))!;
  };
  const left = () => db.all<SyncQueueRow>(`SELECT * FROM sync_queue WHERE sync_status <> 'COMPLETED'`);

  let isUnwell: (body: string) => boolean;
  /** It refuses what names a record that it has not received. */
  beforeEach(() => {
    isUnwell = () => false;
    const received = new Set<string>();
    server.answer = ({ body }) => {
      if (!body) return NO_NEWS;
      if (isUnwell(JSON.stringify(body))) return { status: 502, body: '<html>Bad gateway' };
      const { entityId, payload } = body as { entityId: string; payload: Columns };
      const { article_id: article, sale_id: sale } = payload;
      if ([article, sale].some((id) => typeof id === 'string' && !received.has(id))) {
        return { status: 409, body: { errorMessage: 'Pas encore reçu' } };
      }
      received.add(entityId);
      return { body: { success: true } };
    };
  });

  test('keeps no sale on the phone once it is well again', async () => {
    const article = await addArticle('Riz');
    for (let count = 0; count < 13; count++) await sell(article);
    isUnwell = () => true;
    for (let pass = 0; pass < 22; pass++) expect(await push()).toMatchObject({ succeeded: 0, failed: 3 });
    await refreshSyncStatus();
    expect(getSyncStatus().blocked).toBe(0);
    isUnwell = () => false;
    await push();
    await push();
    expect(await left()).toEqual([]);
  });

  test('whose gateway answers one record with its own page still gets all others', async () => {
    const refused = await addArticle('SELECT');
    const { sale } = await sell(await addArticle('Riz'));
    const answer = server.answer;
    server.answer = (request) =>
      JSON.stringify(request.body).includes(refused.id)
        ? { body: '<html>Request rejected' }
        : answer(request);
    await push();
    expect((await left()).map((entry) => entry.entity_id)).not.toContain(sale.id);
    expect(getSyncStatus().offline).toBe(false);
    server.answer = () => ({ body: '<html>Rechargez votre forfait' });
    await push();
    expect(getSyncStatus().offline).toBe(true);
  });

  test('keeps no line of a sale apart from it while the customer does not get through', async () => {
    const article = await addArticle('Riz');
    await push();
    const customer = await createCustomer({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      fullName: 'Kofi',
      phoneNumber: '+4',
    });
    isUnwell = (body) => body.includes('"entityType":"CUSTOMER"');
    await sell(article, customer.id);
    await sell(article);
    for (let pass = 0; pass < 2; pass++) await push();
    expect(
      (await left()).filter((entry) => entry.entity_type !== 'CUSTOMER' && entry.retry_count > 0),
    ).toEqual([]);
    isUnwell = () => false;
    await push();
    expect(await left()).toEqual([]);
  });

  test.each([
    ['of three articles', 3, 1],
    ['changed three times', 1, 3],
  ])(
    'pictures %s that no gateway takes hold up no other sale, and end blocked',
    async (_whose, articles, changes) => {
      for (let count = 0; count < articles; count++) await addArticle(`Photo ${count}`);
      const rice = await addArticle('Riz');
      await push();
      const photo = `data:image/jpeg;base64,${'A'.repeat(150_000)}`;
      for (const { id } of await db.all<ArticleRow>(`SELECT id FROM articles WHERE name LIKE 'Photo%'`)) {
        for (let change = 0; change < changes; change++) await updateArticlePhoto(id, `${photo}${change}`);
      }
      isUnwell = (body) => body.includes(photo);
      const { sale } = await sell(rice);
      await push();
      await push();
      const isSent = (id: string) =>
        server.requests.some(({ body }) => (body as { entityId: string } | null)?.entityId === id);
      expect(isSent(sale.id)).toBe(true);
      for (let pass = 0; pass < 21; pass++) {
        await sell(rice);
        await push();
      }
      await push();
      expect(await left()).toHaveLength(3);
      expect((await left()).every((entry) => entry.retry_count === 20)).toBe(true);
    },
  );
});

test('a large record that the service has just taken is not sent again unchanged', async () => {
  const change = async (name: string) => {
    await db.run('UPDATE businesses SET business_name = ?', [name]);
    await queue('BUSINESS', shop.businessId, 'UPDATE');
  };
  await db.run('UPDATE businesses SET logo_uri = ?', ['x'.repeat(100_000)]);
  for (let count = 0; count < 5; count++) await change(`Chez ${count}`);
  expect(await push()).toMatchObject({ succeeded: 5 });
  expect(server.requests).toHaveLength(1);
  await change('Neuf');
  await push();
  expect(server.requests).toHaveLength(2);
});

test('a change is sent on top of what others have written, and waits while nobody can say what that is', async () => {
  const sent = () => server.requests.filter(({ path }) => path === '/sync/push').map(({ body }) => body);
  await updateBusinessName(shop.businessId, shop.userId, 'Chez Awa et Kofi');
  const business = (await db.first<Columns>('SELECT * FROM businesses'))!;
  server.answer = ({ path }) =>
    path === '/sync/push' ? { body: { success: true } } : { status: 500, body: '' };
  expect(await push()).toMatchObject({ succeeded: 1 });
  expect(sent()).toMatchObject([{ entityType: 'AUDIT_LOG' }]);

  const theirs = {
    ...business,
    business_name: 'Chez Awa',
    city: 'Kpalimé',
    updated_at: '2099-01-01T00:00:00.000Z',
  };
  server.answer = () => ({
    body: { success: true, entities: { BUSINESS: [theirs] }, serverTime: '2026-03-01T12:00:00.000Z' },
  });
  await push();
  expect(sent()[1]).toMatchObject({ payload: { business_name: 'Chez Awa et Kofi', city: 'Kpalimé' } });
});

test('on a line so slow that a pass cannot wait for the news, changes leave once these have come', async () => {
  await updateBusinessName(shop.businessId, shop.userId, 'Chez Awa et Kofi');
  const { setTimeout: wait } = globalThis;
  // The longest wait for the news.
  jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((run: () => void, ms: number, ...values: []) =>
      wait(run, ms === 10_000 ? 20 : ms, ...values)) as typeof setTimeout);
  server.answer = async ({ path }) => {
    if (path.startsWith('/sync/pull')) await new Promise((resolve) => wait(resolve, 100));
    return NO_NEWS;
  };
  const sent = () =>
    server.requests.flatMap(({ path, body }) => (path === '/sync/push' ? (body as Columns).entityType : []));
  await push();
  expect(sent()).toEqual(['AUDIT_LOG']);
  await waitFor(() => expect(sent()).toEqual(['AUDIT_LOG', 'BUSINESS']));
  // The next test begins no pass before this one has ended.
  await waitFor(async () =>
    expect((await entries()).filter(({ sync_status }) => sync_status !== 'COMPLETED')).toEqual([]),
  );
  jest.restoreAllMocks();
});

test('more changes than leave while their news are fresh are sent all the same, with newer news', async () => {
  const { businessId, userId } = shop;
  const names = Array.from({ length: 25 }, (_, index) => `Savon ${index}`);
  const article = {
    ...{ businessId, createdByUserId: userId },
    articleType: 'PRODUCT',
    sellingPrice: 500,
  } as const;
  const articles = await Promise.all(names.map((name) => createArticle({ ...article, name })));
  await push();
  await db.transaction((tx) =>
    changeRecords(
      tx,
      businessId,
      'ARTICLE',
      articles.map(({ id }) => ({ id, unit_of_measure: 'Carton' })),
    ),
  );
  let seconds = 0;
  const { now } = performance;
  performance.now = () => seconds * 1_000;
  server.requests = [];
  server.answer = ({ path }) => {
    if (path === '/sync/push') seconds++;
    return NO_NEWS;
  };
  expect(await push()).toEqual({ attempted: 25, succeeded: 10, failed: 15 });
  await refreshSyncStatus();
  await waitFor(() => expect(getSyncStatus().pending).toBe(0));
  expect(server.requests.filter(({ path }) => path.startsWith('/sync/pull'))).toHaveLength(3);
  performance.now = now;
});

test('a business whose news cannot be had holds back its own changes alone, whatever their entries are called, and no cancelled sale', async () => {
  const { businessId, userId } = shop;
  const article = await createArticle({
    ...{ businessId, createdByUserId: userId, articleType: 'SERVICE', name: 'Coupe', sellingPrice: 500 },
  });
  const { sale } = await createSale({
    ...{ businessId, createdByUserId: userId, items: [{ article, quantity: 1 }] },
    encaissements: [{ amount: 500, method: 'CASH' }],
  });
  const offer = { businessId, createdByUserId: userId, title: 'Foire' };
  const offerId = await createOpportunity({
    ...offer,
    ...{ type: 'EVENT', locationType: 'MY_BUSINESS', priceType: 'FREE', actionType: 'CONTACTER' },
  });
  await push();
  await updateOpportunity(offerId, { title: 'Marché' });
  await cancelSale(sale.id, userId);
  await enqueueAllLocalOpportunities(businessId);
  await createCustomer({ businessId, createdByUserId: userId, fullName: 'Kofi' });
  const { business: other } = await createBusiness({
    ownerUserId: userId,
    businessName: 'Chez Kofi',
    businessType: 'Commerce',
  });
  await updateBusinessName(other.id, userId, 'Chez Esi');

  server.requests = [];
  server.answer = ({ path }) => (path.includes(businessId) ? { status: 500, body: '' } : NO_NEWS);
  await push();
  const sent = server.requests.filter(({ path }) => path === '/sync/push').map(({ body }) => body as Columns);
  const typesOf = (owner: string) =>
    new Set(sent.filter((body) => body.businessId === owner).map((body) => body.entityType));
  expect(typesOf(businessId)).toEqual(new Set(['CUSTOMER', 'SALE', 'FINANCIAL_MOVEMENT', 'AUDIT_LOG']));
  expect(sent).toContainEqual(expect.objectContaining({ entityId: other.id, operationType: 'UPDATE' }));
});

test('what somebody else has left unsent waits for them, or for a colleague', async () => {
  const seller = await hire(shop, '+2');
  const stranger = await createUser({ firstName: 'Esi', phoneNumber: '+3' });
  await queue('BUSINESS', shop.businessId, 'UPDATE');
  await enqueueSync(db, {
    businessId: seller,
    entityType: 'USER',
    entityId: seller,
    operationType: 'UPDATE',
  });
  const sentBy = async (phoneNumber: string) => {
    await saveSession('token', phoneNumber);
    await refreshSyncStatus();
    const { pending } = getSyncStatus();
    const before = server.requests.length;
    await push();
    expect(server.requests).toHaveLength(before + pending);
    return server.requests.slice(before).map(({ body }) => (body as { entityId: string }).entityId);
  };
  expect(await sentBy('+3')).toEqual([stranger.id]);
  expect(await sentBy('+22890112233')).toEqual([shop.businessId]);
  await queue('BUSINESS', shop.businessId, 'UPDATE');
  expect(await sentBy('+2')).toEqual([seller, shop.businessId]);
});

test('at each start a blocked entry gets one more try', async () => {
  await queue('BUSINESS', shop.businessId);
  server.answer = () => ({ status: 403, body: {} });
  await push();
  await tryBlockedOperationsOnce();
  expect(await push()).toMatchObject({ failed: 1 });
  expect(await push()).toMatchObject({ attempted: 0 });
});

test('a large picture has the time that a slow line needs; a small record does not', async () => {
  await queue('BUSINESS', shop.businessId);
  let reply = () => {};
  server.answer = () =>
    new Promise((resolve) => {
      reply = () => resolve({ body: { success: true } });
    });
  const arrival = async (count: number) => {
    while (server.requests.length < count) await new Promise((resolve) => setImmediate(resolve));
  };
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
  try {
    const small = push();
    await arrival(1);
    jest.advanceTimersByTime(20_000);
    expect(await small).toMatchObject({ failed: 1 });

    await db.run('UPDATE businesses SET logo_uri = ?', ['x'.repeat(1_100_000)]);
    const large = push();
    await arrival(2);
    jest.advanceTimersByTime(119_000);
    reply();
    expect(await large).toMatchObject({ succeeded: 1 });
  } finally {
    jest.useRealTimers();
  }
});

test('a picture that the service has taken is not sent again after a restart, whatever else changes is', async () => {
  await db.run('UPDATE businesses SET logo_uri = ?', ['x'.repeat(200_000)]);
  await queue('BUSINESS', shop.businessId);
  await push();
  // The app starts anew, with what the phone has stored.
  let transport = httpTransport;
  const [connection, storage] = [
    jest.requireActual('@/db/connection'),
    jest.requireActual('@/platform/storage'),
  ];
  jest.isolateModules(() => {
    jest.doMock('@/db/connection', () => connection);
    jest.doMock('@/platform/storage', () => storage);
    transport = require('./httpTransport').httpTransport;
  });
  await queue('BUSINESS', shop.businessId);
  expect(await runSyncCycle(transport)).toMatchObject({ succeeded: 1 });
  expect(server.requests).toHaveLength(1);
  const change = async (column: string, value: string) => {
    await db.run(`UPDATE businesses SET ${column} = ?`, [value]);
    await queue('BUSINESS', shop.businessId);
    await runSyncCycle(transport);
  };
  await change('logo_uri', 'x'.repeat(210_000));
  expect(server.requests).toHaveLength(2);
  // News of another phone under a change of this one: neither the time nor the length tells them apart.
  await change('city', 'Lomé');
  await change('city', 'Kara');
  expect(server.requests).toHaveLength(4);
});
