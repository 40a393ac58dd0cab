/*
 * Checks, with real requests to a running service, how wrong passwords are limited. Each test
 * starts from a new sign-up that gives Awa a token and one known phone. The tests then guess ten
 * times and see who still gets in: the phone's name decides the count at a sign-in, the session
 * once signed in.
 */
import { withService } from '../../tests/support/service';

const service = withService();

/**
 * The body is spread last, so a `status` field in it would replace the HTTP status.
 */
async function post(path: string, body: object, token = '') {
  const headers = { Authorization: `Bearer ${token}` };
  const reply = await fetch(service.address + path, { method: 'POST', headers, body: JSON.stringify(body) });
  return { status: reply.status, ...(await reply.json()) };
}

const OWN_PHONE = 'phone of Awa';
let awa: { pseudo: string; token: string; userId: string };
beforeEach(async () => {
  const person = { firstName: 'Awa', lastName: 'Mensah', password: 'Secret1!', deviceIdentifier: OWN_PHONE };
  awa = await post('/auth/signup-pseudo', person);
});
// Puts back the clock that the first test moves, or later tests would run with it.
afterEach(() => jest.restoreAllMocks());

/**
 * One after another, because the test compares the codes in order.
 */
const tenTimes = async (guess: () => Promise<{ code: string }>) => {
  const codes = [];
  for (let count = 0; count < 10; count++) codes.push((await guess()).code);
  return codes;
};

test('after ten wrong passwords an account waits a quarter of an hour, but not on the phone of its owner', async () => {
  const phoneNumber = '+22890112299';
  service.db.prepare('UPDATE accounts SET phone_number = ? WHERE user_id = ?').run(phoneNumber, awa.userId);
  const signIn = (password: string, deviceIdentifier?: string) =>
    post('/auth/login-pseudo', { pseudo: awa.pseudo, password, deviceIdentifier });
  let phones = 0;
  // With another name for the phone each time.
  const codes = await tenTimes(() => signIn('wrong', `phone ${phones++}`));
  // The tenth wrong try is itself answered with the wait, not only the one after it.
  expect(codes).toEqual([...Array(9).fill('NOT_SIGNED_IN'), 'TOO_MANY_TRIES']);
  expect((await signIn('Secret1!')).code).toBe('TOO_MANY_TRIES');
  // Under the other name neither.
  expect((await post('/auth/login-password', { phoneNumber, password: 'Secret1!' })).code).toBe(
    'TOO_MANY_TRIES',
  );
  // Her known phone has its own count, which the ten wrong tries left at zero.
  expect((await signIn('Secret1!', OWN_PHONE)).status).toBe(200);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 16 * 60_000);
  expect((await signIn('Secret1!')).status).toBe(200);
});

test.each([
  ['/auth/set-password', { password: 'Voleur33!' }, 'currentPassword'],
  ['/wallet/pin/reset', { newPin: '482915' }, 'password'],
])('whoever finds a signed-in phone does not guess its password at %s', async (path, body, field) => {
  const guess = (password: string) => post(path, { ...body, [field]: password }, awa.token);
  await tenTimes(() => guess('wrong'));
  // Even the right password is refused now, so going on guessing tells nothing.
  expect(await guess('Secret1!')).toMatchObject({ status: 403, code: 'TOO_MANY_TRIES' });
});
