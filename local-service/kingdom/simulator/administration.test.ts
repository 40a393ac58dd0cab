import { atMoment } from '../../demo/otherTime';
import { openAdministration } from './administration';

const MINUTE_MS = 60_000;
const administrator = { username: 'chef', password: 'Kpalime-Lome-2026', pin: '271828' };
const after = <T>(minutes: number, work: () => T): T =>
  atMoment(new Date(Date.now() + minutes * MINUTE_MS), work);

const open = (changes: object = {}) => {
  const sent: string[] = [];
  const administration = openAdministration({
    administrator: { ...administrator, ...changes },
    sendCode: (_, code) => sent.push(code),
  });
  const signIn = (password = administrator.password) => administration.signIn('chef', password);
  return { ...administration, signIn, sent };
};

test('a service without its own name, password and code signs nobody in', () => {
  const { signIn } = openAdministration({ sendCode: () => {} });
  expect(() => signIn('', '')).toThrow();
  expect(() => signIn(undefined, undefined)).toThrow();
});

test('a token moves money once it has passed the code, and for an hour', () => {
  const { signIn, verifyPin, refuseUnlessSimulating } = open();
  const { token } = signIn();
  expect(() => refuseUnlessSimulating(token)).toThrow();
  verifyPin(token, administrator.pin);
  after(59, () => refuseUnlessSimulating(token));
  expect(() => after(61, () => refuseUnlessSimulating(token))).toThrow();
  expect(() => refuseUnlessSimulating(null)).toThrow();
});

test('where the administrator has a phone, its code is needed too', () => {
  const { signIn, verifySmsCode, verifyPin, sendAgain, sent } = open({ phoneNumber: '+22997000000' });
  const { needs2FA, token, pendingToken, maskedPhone } = signIn();
  expect({ needs2FA, token, maskedPhone }).toEqual({ needs2FA: true, token: '', maskedPhone: '•••• 00' });
  expect(() => verifyPin(pendingToken, administrator.pin)).toThrow();
  expect(() => verifySmsCode(pendingToken, '')).toThrow();
  sendAgain(pendingToken);
  verifyPin(verifySmsCode(pendingToken, sent[1]), administrator.pin);
  expect(() => verifySmsCode(pendingToken, sent[1])).toThrow();
});

test('five wrong tries cost 15 minutes, also when the right password stands between them', () => {
  const { signIn, verifyPin } = open();
  for (let tries = 0; tries < 5; tries++) expect(() => verifyPin(signIn().token, '000000')).toThrow();
  expect(() => verifyPin(signIn().token, administrator.pin)).toThrow(/15 minutes/);
  for (let tries = 0; tries < 5; tries++) expect(() => signIn('Wrong')).toThrow();
  expect(() => after(14, signIn)).toThrow(/15 minutes/);
  after(16, () => verifyPin(signIn().token, administrator.pin));
});

test("whoever doesn't know the administrator's name can't lock them out", () => {
  const { signIn } = openAdministration({ administrator, sendCode: () => {} });
  for (let tries = 0; tries < 5; tries++) expect(() => signIn('admin', 'Wrong')).toThrow();
  expect(() => signIn('admin', administrator.password)).toThrow(/15 minutes/);
  expect(signIn(administrator.username, administrator.password).token).toBeTruthy();
});
