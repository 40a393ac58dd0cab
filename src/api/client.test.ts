import { initDatabase } from '@/db/start';
import { withService } from '../../tests/support/service';
import { setPassword, signupPseudo, splitFullName, verifyOtp } from './auth';
import { network, post } from './client';
import { getReferralBalance } from './kingdom';
import { getPublicProfile } from './network';
import { doubtCopies, loadEarlyRead, loadRead, saveRead } from './offlineCache';
import { askOnce, UNTIL_ANSWERED } from './once';
import { clearStoredSession, saveSession } from './sessionStorage';
import { fetchMyProfile, getMyPermissions, getSalaireJusteHistory } from './team';

const service = withService();

async function signUp(fullName: string): Promise<void> {
  const account = await signupPseudo(fullName, 'Secret1!');
  await saveSession(account.token!, '', account.pseudo);
}

beforeAll(() => initDatabase());
beforeEach(clearStoredSession);
afterEach(() => service.recover());

test('a read falls back on the last known reply when the line is dead', async () => {
  expect(await fetchMyProfile()).toEqual({ success: false, errorMessage: 'Aucune session active.' });
  await signUp('Awa Mensah');
  const fresh = await fetchMyProfile();
  expect(fresh.data?.user).toMatchObject({ first_name: 'Awa', last_name: 'Mensah' });

  service.fail({ path: '*', lose: 'request' });
  const copy = await fetchMyProfile();
  expect(copy).toEqual({ ...fresh, offline: true, cachedAt: expect.any(String) });
  expect(await getMyPermissions('other')).toEqual({
    success: false,
    errorMessage: 'Connexion impossible. Vérifiez votre accès Internet et réessayez.',
  });

  service.recover();
  expect(await fetchMyProfile()).toEqual(fresh);
  service.fail({ path: '/me/profile', status: 500 });
  expect(await fetchMyProfile()).toMatchObject({ success: false, errorMessage: 'Erreur serveur (500).' });
});

test('a reply may lack what nobody has given yet; only an empty one is none', async () => {
  await signUp('Awa Mensah');
  const answer = (body: object) => service.fail({ path: '*', status: 200, body });
  answer({ success: true });
  expect(await getReferralBalance()).toEqual({ success: true, data: { success: true } });
  service.recover();
  answer({ displayName: null, sourceType: 'USER' });
  expect((await getPublicProfile('kofi')).data).toEqual({ displayName: null, sourceType: 'USER' });
  service.recover();
  answer({});
  for (const read of [getReferralBalance, () => getPublicProfile('ama')]) {
    expect((await read()).data).not.toEqual({});
  }
});

test.each(['{}', '[]', 'null', '{"calculations":null}'])(
  'a reply without its list, %s, is none: the last good one stays',
  async (body) => {
    await signUp('Awa Mensah');
    const spoil = () => service.fail({ path: '/salaire-juste/calculations', rewrite: () => body });
    spoil();
    expect(await getSalaireJusteHistory()).toEqual({
      success: false,
      errorMessage: 'Connexion impossible. Vérifiez votre accès Internet et réessayez.',
    });
    service.recover();
    const good = await getSalaireJusteHistory();
    expect(good).toMatchObject({ success: true, data: { calculations: [] } });
    spoil();
    for (let time = 0; time < 2; time++) {
      expect(await getSalaireJusteHistory()).toEqual({
        ...good,
        offline: true,
        cachedAt: expect.any(String),
      });
    }
  },
);

test('what concerns money or codes is never answered from the cache', async () => {
  await signUp('Awa Mensah');
  for (const path of ['/wallet/pin/status', '/wallet/status/1', '/me/profile']) await saveRead(path, 'reply');
  expect(await loadRead('/me/profile')).toMatchObject({ data: 'reply' });
  expect(await loadRead('/wallet/pin/status')).toBeNull();
  expect(await loadRead('/wallet/status/1')).toBeNull();
});

test('of what is asked about many places only the last ones are kept', async () => {
  await signUp('Awa Mensah');
  await saveRead('/opportunities/discover', 'everywhere');
  for (let place = 0; place < 15; place++) await saveRead(`/opportunities/discover?lat=${place}`, place);
  expect(await loadRead('/opportunities/discover?lat=4')).toBeNull();
  for (const path of ['/opportunities/discover', '/opportunities/discover?lat=5']) {
    expect(await loadRead(path)).not.toBeNull();
  }
});

test('a copy that may have broken a screen is not shown before the service was asked', async () => {
  await signUp('Awa Mensah');
  await saveRead('/offers', 'unreadable');
  expect(await loadEarlyRead('/offers')).toMatchObject({ data: 'unreadable' });
  doubtCopies();
  expect(await loadEarlyRead('/offers')).toBeNull();
  expect(await loadRead('/offers')).toMatchObject({ data: 'unreadable' });
  await new Promise((resolve) => setTimeout(resolve, 2));
  await saveRead('/offers', 'new');
  expect(await loadEarlyRead('/offers')).toMatchObject({ data: 'new' });
});

test("someone else's late reply is not stored under the new user", async () => {
  await signUp('Awa Mensah');
  service.fail({ path: '/me/profile', delayMs: 200, times: 1 });
  const late = fetchMyProfile();
  await new Promise((resolve) => setTimeout(resolve, 50));
  await signUp('Kofi Mensah');
  await late;
  service.fail({ path: '*', lose: 'request' });
  expect((await fetchMyProfile()).success).toBe(false);
});

test('a refusal gives the words, the code and the whole body of the service', async () => {
  await signUp('Awa Mensah');
  const refusal = { error: 'Règles modifiées.', code: 'RULES_CHANGED', terms: { fee: 2 } };
  service.fail({ path: '/network/x', status: 409, body: refusal });
  service.fail({ path: '/x', status: 409, body: refusal });
  for (const ask of [post, network.post]) {
    expect(await ask('/x', {})).toEqual({
      success: false,
      status: 409,
      errorMessage: refusal.error,
      errorCode: 'RULES_CHANGED',
      errorData: refusal,
    });
  }
});

test.each([429, 503] as const)(
  'a code that comes with a %d refuses nothing: a payment stays the same',
  async (status) => {
    await signUp('Awa Mensah');
    const payment = { purpose: 'withdrawal', subject: String(status), lastsMs: UNTIL_ANSWERED };
    const keys: string[] = [];
    const press = () =>
      askOnce(payment, (key) => {
        keys.push(key);
        return post('/x', {});
      });
    service.fail({ path: '/x', status, body: { code: 'TRY_LATER' } });
    await press();
    await press();
    expect(keys[1]).toBe(keys[0]);
  },
);

test('sign-in reports the reason in the words of the service', async () => {
  expect(await verifyOtp('+22890112233', '000000')).toMatchObject({
    success: false,
    errorMessage: 'Code incorrect ou expiré.',
  });
  const { token } = await signupPseudo('Awa', 'Secret1!');
  expect(await setPassword(token!, 'Nouveau1!')).toMatchObject({ success: false });
  expect(await setPassword(token!, 'Nouveau1!', 'Secret1!')).toEqual({ success: true });
});

test.each([
  ['  Awa   Afi Mensah ', { firstName: 'Awa', lastName: 'Afi Mensah' }],
  ['Awa', { firstName: 'Awa', lastName: 'Awa' }],
  ['', { firstName: '', lastName: '' }],
])('splits the name "%s"', (fullName, parts) => {
  expect(splitFullName(fullName)).toEqual(parts);
});
