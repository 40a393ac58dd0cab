import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { generateId, nowISO } from '@/db/ids';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { emptyDatabase } from '../tests/support/database';
import { withService } from '../tests/support/service';
import { openBusiness, setMember } from './access';
import type { RecordRow } from './records';
import { startService } from './service';
import { parentType } from './sync/parents';

const service = withService({ code: '123456' });

interface Person {
  userId: string;
  token: string;
  pseudo: string;
}

/** The status and the fields of the body. */
// biome-ignore lint/suspicious/noExplicitAny: each test knows the reply that it asks for.
type Reply = Record<string, any> & { status: number };

async function send(
  method: string,
  path: string,
  token?: string,
  body?: object,
  more: Record<string, string> = {},
): Promise<Reply> {
  const headers = { ...more, ...(token && { Authorization: `Bearer ${token}` }) };
  const response = await fetch(service.address + path, { method, headers, body: JSON.stringify(body) });
  return { status: response.status, ...(await response.json()) };
}

const signUp = async (firstName: string): Promise<Person> =>
  (await send('POST', '/auth/signup-pseudo', undefined, {
    firstName,
    lastName: 'Mensah',
    password: 'Secret1!',
    deviceIdentifier: `phone of ${firstName}`,
  })) as unknown as Person;

const push = (
  { token }: Person,
  entityType: EntityType,
  businessId: string,
  payload: RecordRow,
  operationType = 'CREATE',
): Promise<Reply> =>
  send('POST', '/sync/push', token, {
    businessId,
    entityType,
    entityId: payload.id,
    operationType,
    payload,
  });

const pull = ({ token }: Person, businessId: string, since = ''): Promise<Reply> =>
  send('GET', `/sync/pull?businessId=${businessId}${since && `&since=${encodeURIComponent(since)}`}`, token);

async function openShop(owner: Person): Promise<string> {
  const id = generateId();
  await push(owner, 'BUSINESS', id, { id, owner_user_id: owner.userId, updated_at: nowISO() });
  return id;
}

const article = (businessId: string, owner: Person, name: string, updatedAt = nowISO()) => ({
  id: generateId(),
  business_id: businessId,
  created_by_user_id: owner.userId,
  name,
  updated_at: updatedAt,
});

test('signs people in by identifier, by code and by password', async () => {
  const awa = await signUp('Éva');
  expect(awa.pseudo).toBe('eva.mensah');
  expect((await signUp('Eva')).pseudo).toBe('eva.mensah2');
  const login = { pseudo: 'eva.mensah', password: 'Secret1!' };
  expect(await send('POST', '/auth/login-pseudo', undefined, login)).toMatchObject({
    status: 200,
    userId: awa.userId,
  });
  expect(
    await send('POST', '/auth/login-pseudo', undefined, { ...login, password: 'secret1!' }),
  ).toMatchObject({ status: 401, error: 'Identifiant ou mot de passe incorrect.' });

  const phoneNumber = '+22890112233';
  await send('POST', '/auth/request-otp', undefined, { phoneNumber });
  expect((await send('POST', '/auth/verify-otp', undefined, { phoneNumber, code: '000000' })).status).toBe(
    401,
  );
  const first = await send('POST', '/auth/verify-otp', undefined, { phoneNumber, code: '123456' });
  expect(first).toMatchObject({ status: 200, isNewUser: true });
  // Spent, and none at all.
  for (const code of ['123456', undefined]) {
    expect((await send('POST', '/auth/verify-otp', undefined, { phoneNumber, code })).status).toBe(401);
  }

  await send('POST', '/auth/set-password', first.token, { password: 'Premier1!' });
  const second = await send('POST', '/auth/login-password', undefined, {
    phoneNumber,
    password: 'Premier1!',
  });
  expect(second).toMatchObject({ status: 200, userId: first.userId, isNewUser: false });
  const change = { password: 'Autre22!', currentPassword: 'faux' };
  expect((await send('POST', '/auth/set-password', second.token, change)).status).toBe(403);
  expect((await send('POST', '/auth/set-password', second.token, { password: 'Autre22!' })).status).toBe(403);
});

test('a new password signs out the other phones, and a code replaces the old one for ten minutes only', async () => {
  const phoneNumber = '+22890112244';
  const byCode = async () => {
    await send('POST', '/auth/request-otp', undefined, { phoneNumber });
    return send('POST', '/auth/verify-otp', undefined, { phoneNumber, code: '123456' });
  };
  const choose = ({ token }: Reply, password: string) =>
    send('POST', '/auth/set-password', token, { password });
  const profile = async ({ token }: Reply) => {
    const { status, sessionEnded } = await send('GET', '/me/profile', token);
    return [status, sessionEnded];
  };

  const stolen = await byCode();
  expect((await choose(stolen, 'Premier1!')).status).toBe(200);
  const own = await byCode();
  const bystander = await signUp('Kofi');
  expect((await choose(own, 'Autre22!')).status).toBe(200);
  const phones = [stolen, own, { status: 200, ...bystander }, { status: 200, token: 'unknown' }];
  expect(await Promise.all(phones.map(profile))).toEqual([
    [401, true],
    [200, undefined],
    [200, undefined],
    [401, false],
  ]);

  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 11 * 60_000);
  expect((await choose(own, 'Voleur33!')).status).toBe(403);
  clock.mockRestore();
});

test('whoever holds a phone gives the account no number of their own without its password', async () => {
  const awa = await signUp('Awa');
  const change = { phoneNumber: '+22890112255' };
  expect((await send('POST', '/auth/change-phone', awa.token, change)).status).toBe(403);
  const known = { ...change, currentPassword: 'Secret1!', code: '123456' };
  await send('POST', '/auth/request-otp', undefined, change);
  expect((await send('POST', '/auth/change-phone', awa.token, known)).status).toBe(200);
});

test('a number is theirs who read the code that was sent there, not theirs who typed it', async () => {
  const thief = await signUp('Kodjo');
  const phoneNumber = '+22890112266';
  const take = (code?: string) =>
    send('POST', '/auth/change-phone', thief.token, { phoneNumber, currentPassword: 'Secret1!', code });
  const isKnown = async () =>
    (await send('GET', `/auth/phone-exists?phoneNumber=${encodeURIComponent(phoneNumber)}`)).verified;

  expect(await take()).toMatchObject({ status: 400, code: 'CODE_NEEDED' });
  await send('POST', '/auth/request-otp', undefined, { phoneNumber });
  for (let guess = 0; guess < 5; guess++) {
    expect(await take('000000')).toMatchObject({ status: 400, code: 'CODE_NEEDED' });
  }
  // Too many guesses: not even the right one.
  expect((await take('123456')).status).toBe(400);
  expect(await isKnown()).toBe(false);
  await send('POST', '/auth/request-otp', undefined, { phoneNumber });
  expect((await take('123456')).status).toBe(200);
  expect(await isKnown()).toBe(true);
});

test('withdrawals pause when an account is opened on another phone, and there alone', async () => {
  const awa = await signUp('Ablavi');
  const isFrozenAfter = async (deviceIdentifier: string) => {
    const login = { pseudo: awa.pseudo, password: 'Secret1!', deviceIdentifier };
    const { token } = await send('POST', '/auth/login-pseudo', undefined, login);
    return (await send('GET', '/wallet/overview', token)).freeze.frozen;
  };
  expect(await isFrozenAfter('phone of Ablavi')).toBe(false);
  expect(await isFrozenAfter('new phone')).toBe(true);
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 25 * 3_600_000);
  expect(await isFrozenAfter('new phone')).toBe(false);
  clock.mockRestore();
});

test('notifications go to whoever uses the phone now', async () => {
  const [awa, kofi] = [await signUp('Awa'), await signUp('Kofi')];
  const phones = async () => {
    const profiles = await Promise.all([awa, kofi].map(({ token }) => send('GET', '/me/profile', token)));
    return profiles.map(({ user }) => user.expo_push_token ?? null);
  };
  for (const { token } of [awa, kofi]) await send('POST', '/me/push-token', token, { token: 'one phone' });
  expect(await phones()).toEqual([null, 'one phone']);
  await send('POST', '/me/push-token', awa.token, { token: 'another phone' });
  expect(await phones()).toEqual(['another phone', 'one phone']);
  // Nor to a phone that was lost.
  await send('POST', '/auth/set-password', kofi.token, { password: 'Autre22!', currentPassword: 'Secret1!' });
  expect(await phones()).toEqual(['another phone', null]);
});

test('logs nothing of a body that it cannot read', async () => {
  const log = jest.spyOn(console, 'error').mockImplementation(() => {});
  const body = '{"password": Secret1!}';
  const reply = await fetch(`${service.address}/auth/login-password`, { method: 'POST', body });
  expect(reply.status).toBe(400);
  expect(log).not.toHaveBeenCalled();
  log.mockRestore();
});

test('does the work once for each key and person, and not at all when it is refused', async () => {
  const [awa, kofi] = [await signUp('Awa'), await signUp('Kofi')];
  const key = generateId();
  const choose = ({ token }: Person, path: string, body: object) =>
    send('POST', path, token, body, { 'Idempotency-Key': key });

  expect(await choose(awa, '/auth/set-password', { password: '' })).toMatchObject({
    status: 400,
    error: 'Mot de passe requis.',
    errorMessage: 'Mot de passe requis.',
    code: 'INVALID',
  });
  const change = { password: 'Premier1!', currentPassword: 'Secret1!' };
  const first = await choose(awa, '/auth/set-password', change);
  expect(first).toEqual({ status: 200, success: true });
  // Done anew, this would be refused: the current password is another one by now.
  expect(await choose(awa, '/auth/set-password', change)).toEqual(first);
  expect((await choose(awa, '/auth/change-phone', change)).status).toBe(422);
  expect((await choose(kofi, '/auth/set-password', { ...change, currentPassword: 'faux' })).status).toBe(403);
});

test('opens a business to its owner and its active members only', async () => {
  const [awa, kofi] = [await signUp('Awa'), await signUp('Kofi')];
  expect(await pull(awa, generateId())).toMatchObject({ status: 404 });
  const shop = await openShop(awa);
  const bread = article(shop, kofi, 'Pain');

  expect(await push(kofi, 'ARTICLE', shop, bread)).toMatchObject({
    status: 403,
    errorMessage: expect.any(String),
  });
  setMember(service.db, { businessId: shop, person: kofi.pseudo, permissions: ['DEVIS_GERER'] });
  expect(await push(kofi, 'ARTICLE', shop, bread)).toMatchObject({ status: 200, success: true });
  expect(await send('GET', `/businesses/${shop}/my-permissions`, kofi.token)).toMatchObject({
    isOwner: false,
    permissions: ['DEVIS_GERER'],
  });
  expect((await send('GET', '/businesses/mine', kofi.token)).businesses).toMatchObject([
    { id: shop, membership_role: 'SELLER', membership_status: 'ACTIVE' },
  ]);
  const mayDo = (needed: 'OWNER' | 'DEVIS_GERER' | 'SOLDES_VOIR') => () =>
    openBusiness(service.db, kofi.userId, shop, needed).isOwner;
  expect(mayDo('DEVIS_GERER')()).toBe(false);
  expect(mayDo('SOLDES_VOIR')).toThrow();
  expect(mayDo('OWNER')).toThrow();
  const promotion = { id: generateId(), business_id: shop, user_id: kofi.userId, role: 'OWNER' };
  expect((await push(kofi, 'BUSINESS_USER', shop, promotion)).status).toBe(403);

  setMember(service.db, { businessId: shop, person: kofi.pseudo, status: 'INACTIVE' });
  expect((await pull(kofi, shop)).status).toBe(403);
  expect((await send('GET', '/businesses/mine', kofi.token)).businesses).toEqual([]);

  expect((await push(kofi, 'USER', awa.userId, { id: awa.userId, first_name: 'Kofi' })).status).toBe(403);
  const theft = await openShop(kofi);
  expect((await push(kofi, 'ARTICLE', theft, { ...bread, business_id: theft })).status).toBe(403);
});

test('nobody becomes somebody else, nor makes others work for them', async () => {
  const [awa, kofi] = [await signUp('Awa'), await signUp('Kofi')];
  const disguise = { id: awa.userId, owner_user_id: kofi.userId, updated_at: nowISO() };
  expect((await push(kofi, 'BUSINESS', awa.userId, disguise)).status).not.toBe(200);
  expect((await pull(kofi, awa.userId)).status).toBe(404);

  const trap = await openShop(kofi);
  const membership = { id: generateId(), business_id: trap, role: 'SELLER', status: 'ACTIVE' };
  const join = ({ userId }: Person) =>
    push(kofi, 'BUSINESS_USER', trap, { ...membership, user_id: userId, updated_at: nowISO() });
  expect((await join(awa)).status).toBe(403);
  expect((await join(kofi)).status).toBe(200);
  expect((await join(awa)).status).toBe(403);
  expect((await send('GET', '/businesses/mine', awa.token)).businesses).toEqual([]);
  expect((await pull(kofi, trap)).entities.USER).toMatchObject([{ id: kofi.userId }]);
});

test('keeps the newest content, whatever the order in which it comes', async () => {
  const awa = await signUp('Awa');
  const shop = await openShop(awa);
  const bread = article(shop, awa, 'Pain', '2026-01-02T00:00:00.000Z');
  const names = async () => ((await pull(awa, shop)).entities.ARTICLE as RecordRow[]).map((row) => row.name);

  await push(awa, 'ARTICLE', shop, bread, 'UPDATE');
  expect(
    await push(awa, 'ARTICLE', shop, {
      ...bread,
      name: 'Vieux pain',
      updated_at: '2026-01-01T00:00:00.000Z',
    }),
  ).toMatchObject({ status: 200, success: true });
  expect(await names()).toEqual(['Pain']);
  await push(awa, 'ARTICLE', shop, bread);
  expect(await names()).toEqual(['Pain']);
  await push(awa, 'ARTICLE', shop, { ...bread, name: 'Baguette', updated_at: '2026-01-03T00:00:00.000Z' });
  expect(await names()).toEqual(['Baguette']);
});

test('sends what it received since, not what was written since', async () => {
  const awa = await signUp('Awa');
  const shop = await openShop(awa);
  await push(awa, 'ARTICLE', shop, article(shop, awa, 'Pain'));
  await new Promise((resolve) => setTimeout(resolve, 5));
  const { serverTime } = await pull(awa, shop);
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect((await pull(awa, shop, serverTime)).entities).toEqual({ USER: [] });

  await push(awa, 'ARTICLE', shop, article(shop, awa, 'Savon', '2026-01-01T00:00:00.000Z'));
  expect((await pull(awa, shop, serverTime)).entities.ARTICLE).toMatchObject([{ name: 'Savon' }]);

  const kofi = await signUp('Kofi');
  const { serverTime: later } = await pull(awa, shop);
  await new Promise((resolve) => setTimeout(resolve, 5));
  setMember(service.db, { businessId: shop, person: kofi.pseudo });
  expect((await pull(awa, shop, later)).entities).toMatchObject({
    USER: [{ id: kofi.userId, first_name: 'Kofi', password_hash: 'SET_LOCALLY' }],
    BUSINESS_USER: [{ user_id: kofi.userId }],
  });
});

test('refuses for now what names an unknown record', async () => {
  const awa = await signUp('Awa');
  const shop = await openShop(awa);
  const sale = { id: generateId(), business_id: shop, customer_id: generateId() };
  expect(await push(awa, 'SALE', shop, sale)).toMatchObject({ status: 409, permanent: false });
  expect(await push(awa, 'REMINDER' as EntityType, shop, sale)).toMatchObject({
    status: 400,
    permanent: true,
  });
});

test('leaves alone what phones do not decide', async () => {
  const awa = await signUp('Awa');
  const shop = await openShop(awa);
  await send('POST', '/me/push-token', awa.token, { token: 'push-token' });
  await push(awa, 'USER', awa.userId, {
    id: awa.userId,
    first_name: '',
    city: 'Lomé',
    password_hash: 'stolen',
    expo_push_token: null,
    updated_at: nowISO(),
  });
  expect((await send('GET', '/me/profile', awa.token)).user).toMatchObject({
    first_name: 'Awa',
    city: 'Lomé',
    password_hash: 'SET_LOCALLY',
    expo_push_token: 'push-token',
  });

  const certification = async (changes: object) => {
    await push(awa, 'BUSINESS', shop, { id: shop, updated_at: nowISO(), ...changes }, 'UPDATE');
    return (await send('GET', `/certification/${shop}/status`)).certificationStatus;
  };
  expect(await certification({ certification_status: 'CERTIFIED', boutique_active: 1 })).toBe('NONE');
  const question = { certification_status: 'PENDING', certification_requested_at: nowISO() };
  expect(await certification(question)).toBe('PENDING');
  await send('POST', '/development/records', undefined, {
    entityType: 'BUSINESS',
    id: shop,
    changes: { certification_status: 'CERTIFIED', certification_reviewed_at: nowISO() },
  });
  expect(await certification(question)).toBe('CERTIFIED');
  expect((await pull(awa, shop)).entities.BUSINESS[0].boutique_active).toBeUndefined();
});

test('keeps its data in a file between two starts', async () => {
  const dataFile = join(mkdtempSync(join(tmpdir(), 'service-')), 'data.db');
  for (const expected of ['awa.mensah', 'awa.mensah2']) {
    const started = await startService({ dataFile });
    const body = JSON.stringify({ firstName: 'Awa', lastName: 'Mensah', password: 'Secret1!' });
    const reply = await fetch(`${started.address}/auth/signup-pseudo`, { method: 'POST', body });
    expect((await reply.json()).pseudo).toBe(expected);
    await started.close();
  }
});

test('fails on request', async () => {
  const awa = await signUp('Awa');
  const shop = await openShop(awa);
  const bread = article(shop, awa, 'Pain');
  service.fail({ path: '/sync/*', lose: 'reply', times: 1 });
  await expect(push(awa, 'ARTICLE', shop, bread)).rejects.toThrow();
  expect((await pull(awa, shop)).entities.ARTICLE).toHaveLength(1);

  service.fail({ path: '/sync/push', lose: 'request' });
  await expect(push(awa, 'ARTICLE', shop, article(shop, awa, 'Riz'))).rejects.toThrow();
  service.recover();
  expect((await pull(awa, shop)).entities.ARTICLE).toHaveLength(1);

  await send('POST', '/development/failures', undefined, { path: '/me/profile', status: 503, times: 1 });
  expect((await send('GET', '/me/profile', awa.token)).status).toBe(503);
  expect((await send('GET', '/me/profile', awa.token)).status).toBe(200);
});

test('knows every reference between the records of phones', async () => {
  const db = await emptyDatabase();
  const tables = Object.entries(ENTITY_TABLE_MAP) as [EntityType, string][];
  const typeOf = new Map(tables.map(([type, table]) => [table, type]));
  for (const [type, table] of tables) {
    const references = await db.all<{ from: string; table: string }>(`PRAGMA foreign_key_list(${table})`);
    for (const { from, table: parent } of references.filter((reference) => typeOf.has(reference.table))) {
      expect([type, from, parentType(type, from)]).toEqual([type, from, typeOf.get(parent)]);
    }
  }
});
