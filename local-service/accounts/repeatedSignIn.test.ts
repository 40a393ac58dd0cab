/*
 * Tests sign-in requests that are sent again over HTTP against a running service, with direct
 * looks into its database. A repeat counts as the same request when both its `Idempotency-Key` and
 * its body match what `openOnce` kept; the tests change one of these at a time, or the password,
 * or the clock. The last test goes another way: it changes a phone number and then pulls the
 * records as a phone would.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson } from '../../tests/support/servicePerson';

const service = withService({ code: '123456' });
afterEach(() => jest.restoreAllMocks());

/**
 * The reply's own fields are spread after `status`, so a body with a field of that name would hide
 * the HTTP status.
 */
async function ask(path: string, body: object, headers: Record<string, string>) {
  const init = { method: 'POST', headers, body: JSON.stringify(body) };
  const reply = await fetch(`${service.address}/auth/${path}`, init);
  return { status: reply.status, ...(await reply.json()) };
}

const phoneNumber = '+22890112233';
const signUp = { firstName: 'Awa', lastName: 'Mensah', password: 'Secret1!', deviceIdentifier: 'a' };
const byCode = { phoneNumber, code: '123456', deviceIdentifier: 'a' };

test('a sign-up sent twice with one key makes one account, and nobody enters it with the key alone', async () => {
  const header = { 'Idempotency-Key': randomUUID() };
  const first = await ask('signup-pseudo', signUp, header);
  const again = await ask('signup-pseudo', signUp, header);
  expect(again).toEqual({ ...first, token: expect.not.stringMatching(first.token) });
  // Same key, other password: the kept hash does not fit this body, so the service makes a
  // separate account.
  const stranger = await ask('signup-pseudo', { ...signUp, password: 'Voleur1!' }, header);
  expect(stranger.userId).not.toBe(first.userId);

  const kept = JSON.stringify(service.db.prepare('SELECT * FROM sign_ins').all());
  for (const secret of [first.token, again.token, signUp.password]) expect(kept).not.toContain(secret);
});

test('what was sent before a new password enters no more', async () => {
  const header = { 'Idempotency-Key': randomUUID() };
  const { userId, token } = await ask('signup-pseudo', signUp, header);
  const change = { password: 'Autre22!', currentPassword: signUp.password };
  await ask('set-password', change, { Authorization: `Bearer ${token}` });
  expect((await ask('signup-pseudo', signUp, header)).userId).not.toBe(userId);
});

test('a spent code enters again with its key, as long as a code holds', async () => {
  await ask('request-otp', { phoneNumber }, {});
  const header = { 'Idempotency-Key': randomUUID() };
  const { userId } = await ask('verify-otp', byCode, header);
  expect(await ask('verify-otp', byCode, header)).toMatchObject({ userId, isNewUser: true });
  expect((await ask('verify-otp', byCode, { 'Idempotency-Key': randomUUID() })).status).toBe(401);
  // The key is known here, but the wrong code changes the body, so the kept reply is not given.
  expect((await ask('verify-otp', { ...byCode, code: '000000' }, header)).status).toBe(401);
  // The argument is worked out before the mock has its value, so it is the real time plus 360,000
  // ms. `afterEach` puts the clock back.
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 6 * 60_000);
  expect((await ask('verify-otp', byCode, header)).status).toBe(401);
});

test('a new number is news to every phone of the person, also to the one that got no answer', async () => {
  const awa = addPerson(service, 'Awa');
  // Reads `businessId` only when called, so the first call must come after the line that sets it.
  const pull = (since = '') =>
    awa.ask('GET', `/sync/pull?businessId=${businessId}&since=${encodeURIComponent(since)}`);
  const businessId = addBusiness(service, awa, 'Chez Awa');
  const { serverTime, entities } = await pull();
  const change = { phoneNumber: '+22890445566', code: '123456' };
  await ask('request-otp', change, {});
  expect((await awa.ask('POST', '/auth/change-phone', change)).status).toBe(200);
  const [before] = entities.USER;
  // Asks only for what changed since the first pull: the person's row has to come again.
  const [after] = (await pull(serverTime)).entities.USER;
  expect(after).toMatchObject({ id: awa.userId, phone_number: change.phoneNumber });
  expect(after.updated_at > before.updated_at).toBe(true);
});
