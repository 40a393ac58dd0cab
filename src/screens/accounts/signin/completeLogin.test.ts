import { loginPseudo, loginWithPassword, requestOtp, signupPseudo, verifyOtp } from '@/api/auth';
import {
  clearStoredSession,
  loadPendingPassword,
  loadSession,
  savePendingPassword,
} from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { ensureBusiness, PLACEHOLDER_TIMESTAMP } from '@/db/placeholders';
import type { UserRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import {
  createBusiness,
  getBusinessesForUser,
  isBusinessOwner,
  updateBusinessName,
} from '@/services/accounts/businesses';
import {
  createUser,
  getSignedInUser,
  getUserById,
  getUserByPhoneNumber,
  getUserByPseudo,
  updateUserCity,
  updateUserFullName,
} from '@/services/accounts/users';
import { createArticleCategory } from '@/services/catalogue/articleCategories';
import { addArticleExternalContent } from '@/services/catalogue/articleLinks';
import { addArticleCustomField } from '@/services/catalogue/articleQuestions';
import { createArticle, updateArticle } from '@/services/catalogue/articles';
import { httpTransport } from '@/sync/httpTransport';
import { clearLastPullTime } from '@/sync/lastPull';
import { pullForUser } from '@/sync/pull';
import { runSyncCycle } from '@/sync/pushPass';
import { setMember } from '../../../../local-service/access';
import { changeRecord, findRecord, saveRecord } from '../../../../local-service/records';
import { emptyDatabase } from '../../../../tests/support/database';
import { withService } from '../../../../tests/support/service';
import {
  catchUpOnLogin,
  completeLocalLogin,
  completeLoginPseudo,
  openInstantAccount,
  type SignedIn,
} from './completeLogin';

const service = withService({ code: '123456' });
const AWA = '+22890112233';
const NO_CONNECTION = 'Connexion impossible. Vérifiez votre accès Internet et réessayez.';

let db: Database;
beforeEach(async () => {
  db = await emptyDatabase();
  await clearStoredSession();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  service.recover();
  jest.restoreAllMocks();
});

/** What this phone recorded reaches the server, then another phone takes its place. */
async function changePhone(): Promise<void> {
  await pushAll();
  const businesses = await db.all<{ id: string }>('SELECT id FROM businesses');
  for (const { id } of businesses) await clearLastPullTime(id);
  await emptyDatabase();
  await clearStoredSession();
}

/** A pass that the sign-in has started may still be running; the next one sends what it left. */
async function pushAll(): Promise<void> {
  const isWaiting = () => db.first(`SELECT id FROM sync_queue WHERE sync_status <> 'COMPLETED'`);
  while (await isWaiting()) {
    await runSyncCycle(httpTransport);
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
}

const signUp = async (name = { firstName: 'Awa', lastName: 'Mensah' }) => {
  const account = (await signupPseudo(`${name.firstName} ${name.lastName}`, 'Secret1!')) as SignedIn;
  return { pseudo: account.pseudo!, ...(await completeLoginPseudo(account.pseudo!, account, name)) };
};

const signInByIdentifier = async (pseudo: string) =>
  completeLoginPseudo(pseudo, (await loginPseudo(pseudo, 'Secret1!')) as SignedIn);

const signInByCode = async (phoneNumber: string) => {
  await requestOtp(phoneNumber);
  return completeLocalLogin(phoneNumber, (await verifyOtp(phoneNumber, '123456')) as SignedIn);
};

test('a shop begun on one phone is found on the next by its identifier', async () => {
  const { user, business, pseudo } = await signUp();
  await updateBusinessName(business.id, user.id, 'Chez Awa');
  await changePhone();

  const found = await signInByIdentifier(pseudo);
  expect(found.business).toMatchObject({ id: business.id, business_name: 'Chez Awa' });
  expect(await getUserById(user.id)).toMatchObject({ first_name: 'Awa', last_name: 'Mensah', pseudo });
  expect(await loadSession()).toMatchObject({ pseudo, phoneNumber: '' });
});

test('without the list of businesses nothing is created, except for a new person', async () => {
  const { pseudo } = await signUp();
  await changePhone();
  service.fail({ path: '/businesses/mine', lose: 'request' });
  await expect(signInByIdentifier(pseudo)).rejects.toThrow(NO_CONNECTION);
  expect(await db.all('SELECT id FROM businesses')).toEqual([]);

  const kofi = await signUp({ firstName: 'Kofi', lastName: 'Adjei' });
  expect(kofi.business.owner_user_id).toBe(kofi.user.id);
});

test('listed businesses that cannot be brought stop the sign-in', async () => {
  const { pseudo } = await signUp();
  await changePhone();
  service.fail({ path: '/sync/pull', status: 500 });
  await expect(signInByIdentifier(pseudo)).rejects.toThrow(/^Vos commerces existent mais/);
  expect(await db.all('SELECT id FROM businesses')).toEqual([]);
});

test('a shop that a bad line has kept away comes later', async () => {
  const { user, business, pseudo } = await signUp();
  const { business: second } = await createBusiness({ ownerUserId: user.id, businessName: 'Au port' });
  await changePhone();
  service.fail({ path: '/sync/pull', lose: 'reply', times: 2 });
  await signInByIdentifier(pseudo);
  expect(await getBusinessesForUser(user.id)).toHaveLength(1);
  await catchUpOnLogin(user.id);
  const found = (await getBusinessesForUser(user.id)).map(({ id }) => id);
  expect(found.sort()).toEqual([business.id, second.id].sort());
});

test('an employment that ended while another shop was open is over by the next start', async () => {
  const { user } = await signUp();
  const employer = { businessId: 'employer', person: user.id };
  const times = { created_at: nowISO(), updated_at: nowISO() };
  const row = {
    id: 'employer',
    owner_user_id: 'kofi',
    business_name: 'Chez Kofi',
    business_type: 'Commerce',
    ...times,
  };
  saveRecord(service.db, 'BUSINESS', { ownerId: 'employer', row });
  setMember(service.db, employer);
  await catchUpOnLogin(user.id);
  expect(await getBusinessesForUser(user.id)).toHaveLength(2);
  setMember(service.db, { ...employer, status: 'INACTIVE' });
  await catchUpOnLogin(user.id);
  expect(await getBusinessesForUser(user.id)).toMatchObject([{ owner_user_id: user.id }]);
});

test('a shop known only as the supplier of another is not opened before it has been brought', async () => {
  const { user, business, pseudo } = await signUp();
  await changePhone();
  await ensureBusiness(db, business.id);
  service.fail({ path: '/sync/pull', status: 500 });
  await expect(signInByIdentifier(pseudo)).rejects.toThrow(/^Vos commerces existent mais/);
  expect(await getBusinessesForUser(user.id)).toEqual([]);
});

test('an owner finds the shop whose phone was lost before it had sent everything', async () => {
  const { user, business, pseudo } = await signUp();
  await changePhone();
  service.db.prepare(`DELETE FROM records WHERE type = 'BUSINESS_USER' AND owner_id = ?`).run(business.id);
  expect((await signInByIdentifier(pseudo)).business.id).toBe(business.id);
  expect(await isBusinessOwner(business.id, user.id)).toBe(true);
});

test('an account begun on the phone keeps its work when its number is confirmed', async () => {
  const begun = await createUser({ firstName: '', phoneNumber: AWA, phoneVerified: false });
  const business = await openInstantAccount(begun.id, AWA);
  await updateUserFullName(begun.id, 'Awa', null);
  await updateBusinessName(business.id, begun.id, 'Chez Awa');
  // Without a token each pass is refused, until everything is blocked.
  await db.run(`UPDATE sync_queue SET sync_status = 'FAILED', retry_count = 20`);

  const { user, business: opened } = await signInByCode(AWA);
  expect(opened.id).toBe(business.id);
  expect(user.id).not.toBe(begun.id);
  expect(await getUserById(begun.id)).toBeNull();
  await pushAll();
  expect(findRecord(service.db, 'BUSINESS', business.id)?.row).toMatchObject({
    owner_user_id: user.id,
    business_name: 'Chez Awa',
  });
  expect(findRecord(service.db, 'USER', user.id)?.row.first_name).toBe('Awa');
});

test('closed while the sign-in is still running, the app goes on with an account that the server accepts', async () => {
  const phoneNumber = '+22890112255';
  const begun = await createUser({ firstName: '', phoneNumber, phoneVerified: false });
  const business = await openInstantAccount(begun.id, phoneNumber);
  await savePendingPassword(phoneNumber, 'Secret1!');
  service.fail({ path: '/auth/set-password', delayMs: 300 });
  const signingIn = signInByCode(phoneNumber);
  while (!(await loadSession())?.token) await new Promise((resolve) => setTimeout(resolve, 5));

  const owner = await getSignedInUser((await loadSession())!);
  expect(owner?.id).not.toBe(begun.id);
  expect((await getBusinessesForUser(owner!.id)).map(({ id }) => id)).toEqual([business.id]);
  await signingIn;
});

test('an account begun on the phone takes nothing from the one that the server has', async () => {
  const phoneNumber = '+22890112266';
  const { user } = await signInByCode(phoneNumber);
  await updateUserFullName(user.id, 'Afi', 'Lawson');
  await updateUserCity(user.id, 'Lomé');
  await changePhone();
  const begun = await createUser({ firstName: '', phoneNumber, phoneVerified: false });
  await openInstantAccount(begun.id, phoneNumber);

  service.fail({ path: '/me/profile', status: 500 });
  await signInByCode(phoneNumber);
  await pushAll();
  const known = { first_name: 'Afi', last_name: 'Lawson', city: 'Lomé' };
  expect(findRecord(service.db, 'USER', user.id)?.row).toMatchObject(known);
  expect(await getUserById(user.id)).toMatchObject(known);
});

test('all that was noted in the catalogue before the first sign-in reaches the next phone', async () => {
  const phoneNumber = '+22890112299';
  const user = await createUser({ firstName: 'Esi', phoneNumber, phoneVerified: false });
  const { id: businessId } = await openInstantAccount(user.id, phoneNumber);
  const { id: categoryId } = await createArticleCategory(businessId, 'Tissus');
  const { id } = await createArticle({
    businessId,
    createdByUserId: user.id,
    articleType: 'PRODUCT',
    name: 'Pagne',
    sellingPrice: 5000,
  });
  await addArticleCustomField(businessId, id, user.id, 'Quelle taille ?');
  await addArticleExternalContent(businessId, id, 'https://example.com', 'VIDEO', user.id);
  await updateArticle(id, { sellingPrice: 6000, categoryId }, user.id);
  const count = async () => {
    const tables = [
      'article_custom_fields',
      'article_external_contents',
      'article_categories',
      'article_history',
    ];
    return Promise.all(tables.map(async (table) => (await db.all(`SELECT id FROM ${table}`)).length));
  };
  const noted = await count();
  expect(Math.min(...noted)).toBeGreaterThan(0);

  const signIn = async () => {
    await requestOtp(phoneNumber);
    await completeLocalLogin(phoneNumber, (await verifyOtp(phoneNumber, '123456')) as SignedIn);
  };
  await signIn();
  await changePhone();
  await signIn();
  expect(await count()).toEqual(noted);
});

test.each([
  ['the line is dead', '+22890112244', { lose: 'request' }],
  ['the service is unwell', '+22890112245', { status: 503, body: { error: 'Service occupé.' } }],
] as const)('a password chosen before the sign-in is sent again when %s', async (_, phoneNumber, fault) => {
  await savePendingPassword(phoneNumber, 'Secret1!');
  service.fail({ path: '/auth/set-password', times: 1, ...fault });
  const { user } = await signInByCode(phoneNumber);
  expect((await getUserById(user.id))?.password_hash).toBeNull();
  await catchUpOnLogin(user.id);
  expect((await getUserById(user.id))?.password_hash).toBe('SET_LOCALLY');
  expect(await loadPendingPassword(phoneNumber)).toBeNull();
  expect((await loginWithPassword(phoneNumber, 'Secret1!')).userId).toBe(user.id);
});

describe('a person whom the phone knows only from shared records', () => {
  const NO_BUSINESS = /^Vos commerces existent mais/;
  const appear = (id: string) =>
    insertRow(db, 'users', {
      id,
      first_name: '',
      phone_number: '',
      phone_verified: 0,
      created_at: PLACEHOLDER_TIMESTAMP,
      updated_at: PLACEHOLDER_TIMESTAMP,
    });
  const KOFI = '+22890445566';
  const kofi = async () => {
    const { user } = await signInByCode(KOFI);
    await updateUserFullName(user.id, 'Kofi', 'Adjei');
    await changePhone();
    await appear(user.id);
    return user.id;
  };

  test('gets the name and the number at once', async () => {
    const id = await kofi();
    service.fail({ path: '/sync/pull', status: 500 });
    await expect(signInByCode(KOFI)).rejects.toThrow(NO_BUSINESS);
    expect(await getUserByPhoneNumber(KOFI)).toMatchObject({ id, first_name: 'Kofi', last_name: 'Adjei' });
  });

  test('gets the identifier, by which the next start finds them', async () => {
    const { user, pseudo } = await signUp();
    await changePhone();
    await appear(user.id);
    service.fail({ path: '/sync/pull', status: 500 });
    await expect(signInByIdentifier(pseudo)).rejects.toThrow(NO_BUSINESS);
    expect(await getUserByPseudo(pseudo)).toMatchObject({ id: user.id, first_name: 'Awa' });
  });

  test('is named by the next pull when there is no profile, and the server forgets nothing', async () => {
    const id = await kofi();
    service.fail({ path: '/me/profile', status: 500 });
    service.fail({ path: '/sync/pull', status: 500, times: 2 });
    await expect(signInByCode(KOFI)).rejects.toThrow(NO_BUSINESS);
    await pushAll();
    expect(findRecord(service.db, 'USER', id)?.row).toMatchObject({ first_name: 'Kofi', last_name: 'Adjei' });
    await signInByCode(KOFI);
    expect(await getUserById(id)).toMatchObject({ first_name: 'Kofi', last_name: 'Adjei' });
  });
});

test('signing in again does not send an old name over a newer one', async () => {
  const phoneNumber = '+22890778899';
  const { user, business } = await signInByCode(phoneNumber);
  await updateUserFullName(user.id, 'Esi', null);
  await pushAll();
  changeRecord(service.db, 'USER', user.id, { first_name: 'Esinam' });

  await signInByCode(phoneNumber);
  await pushAll();
  expect(findRecord(service.db, 'USER', user.id)?.row.first_name).toBe('Esinam');
  await pullForUser(business.id, user.id);
  expect((await getUserById(user.id))?.first_name).toBe('Esinam');
});

test.each([
  ['sent', '+22890001122'],
  ['still waiting', '+22890001144'],
])(
  'a number that has changed hands leaves its former owner alone, whose record is %s',
  async (state, phoneNumber) => {
    if (state !== 'sent') service.fail({ path: '/sync/push', lose: 'request' });
    const former = await signInByCode(phoneNumber);
    await updateUserFullName(former.user.id, 'Ama', null);
    if (state === 'sent') await pushAll();
    const before = (await getUserById(former.user.id)) as UserRow;
    service.db.prepare('UPDATE accounts SET phone_number = NULL WHERE user_id = ?').run(former.user.id);

    const next = await signInByCode(phoneNumber);
    expect(next.user.id).not.toBe(former.user.id);
    expect(next.business.id).not.toBe(former.business.id);
    expect(await getUserById(former.user.id)).toEqual({ ...before, phone_number: '' });
    expect((await getBusinessesForUser(former.user.id)).map(({ id }) => id)).toEqual([former.business.id]);
  },
);

test('a number that a colleague no longer has does not merge the two', async () => {
  const phoneNumber = '+22890001133';
  const now = new Date().toISOString();
  const colleague = { id: 'yaovi', first_name: 'Yaovi', phone_verified: 0, created_at: now, updated_at: now };
  await insertRow(db, 'users', { ...colleague, phone_number: phoneNumber });
  const { user } = await signInByCode(phoneNumber);
  expect(user.id).not.toBe('yaovi');
  expect(await getUserById('yaovi')).toMatchObject({ ...colleague, phone_number: '' });
});
