/*
 * Answers the requests that open accounts, sign people in and change a password or phone number. A
 * sign-in first checks its proof, then `open` finds or registers the phone as a USER_DEVICE
 * record, and `signIn` makes a token tied to that phone. The code sign-in and the sign-up do the
 * first steps inside `openOnce` and make the token outside it. The two paths for signed-in people
 * act on the account behind the token and share `checkCurrentPassword`.
 */
import { randomInt, randomUUID } from 'node:crypto';
import type { KnownPhone, PhoneSignIn, PseudoSignIn, SentCode } from '@/api/auth';
import type { ServiceDatabase } from '../database';
import type { ServiceSettings } from '../family';
import type { Paths } from '../paths';
import { changeRecord, findRecord, listRecords, saveRecord } from '../records';
import { Refusal, refuse } from '../refusals';
import { freezeWithdrawals } from '../wallet/pin';
import {
  type Account,
  CODE_MS,
  choosePseudo,
  createAccount,
  createToken,
  endOtherSessions,
  findAccount,
  hashPassword,
  keepCode,
  redeemCode,
  type SignedInPerson,
} from './accounts';
import { setPushToken } from './me';
import { checkOwnPassword, checkPassword } from './passwordTries';
import { forgetSignIns, openOnce } from './repeatedSignIn';

/**
 * What a phone says about itself in the request body, where each field may be missing.
 * `deviceIdentifier` is what recognises it when it comes back.
 */
interface Device {
  deviceIdentifier?: string;
  devicePlatform?: string;
  deviceAppVersion?: string;
}

/** Accounts and sign-in. */
export function addAuthPaths(
  { anyone, signedIn }: Paths,
  db: ServiceDatabase,
  { code: fixedCode, sendCode }: ServiceSettings,
): void {
  // An account opened by code has no password yet, so `verified` can be true while `hasPassword`
  // is false.
  anyone.get<KnownPhone>('/auth/phone-exists', ({ query }) => {
    const account = findAccount(db, 'phone_number', query('phoneNumber'));
    return { verified: account !== null, hasPassword: Boolean(account?.password) };
  });

  anyone.post<SentCode>('/auth/request-otp', ({ body: { phoneNumber } }) => {
    // A plus sign and 8 to 15 digits: +22890112299 passes with 11, the same number with spaces
    // does not.
    if (!/^\+\d{8,15}$/.test(phoneNumber)) throw refuse(400, 'Numéro de téléphone invalide.');
    // The draw runs from 0 to 999999, and padding keeps six digits: 4821 becomes 004821.
    const code = fixedCode ?? String(randomInt(1_000_000)).padStart(6, '0');
    // Takes the place of an earlier code for this number, which stops working here, and starts a
    // full count of attempts.
    const expiresInSeconds = keepCode(db, phoneNumber, code);
    sendCode(phoneNumber, code);
    return { expiresInSeconds };
  });

  anyone.post<PhoneSignIn>('/auth/verify-otp', (call) => {
    const { phoneNumber, code, ...device } = call.body;
    const opened = openOnce(db, call, CODE_MS, () => {
      // Returned, not thrown: the wrong guess stays counted.
      if (!redeemCode(db, phoneNumber, code)) return refuse(401, 'Code incorrect ou expiré.');
      const known = findAccount(db, 'phone_number', phoneNumber);
      // An unknown number gets its account here, without a name or a password, since the code is
      // proof enough of who holds it.
      const account = known ?? createAccount(db, { firstName: '', phoneNumber });
      return { ...open(account, device), isNewUser: !known };
    });
    // A refusal passes through untouched. Otherwise the token counts as given for a code, which
    // for ten minutes lets its holder choose a password without the old one.
    return opened instanceof Refusal ? opened : signIn(opened, true);
  });

  anyone.post<PhoneSignIn>('/auth/login-password', ({ body }) => {
    const account = findAccount(db, 'phone_number', body.phoneNumber);
    // An unknown number and a wrong password get the same refusal, so the answer does not tell
    // which numbers have an account.
    checkPassword(db, account, body, refuse(401, 'Numéro ou mot de passe incorrect.'));
    return signIn({ ...open(account, body), isNewUser: false });
  });

  anyone.post<PseudoSignIn>('/auth/signup-pseudo', (call) => {
    const { firstName, lastName, password, ...device } = call.body;
    if (!firstName || !password) throw refuse(400, 'Nom et mot de passe requis.');
    const opened = openOnce(db, call, Number.POSITIVE_INFINITY, () => {
      // A second Awa Mensah becomes awa.mensah2, so the answer has to tell the person which
      // identifier they got.
      const pseudo = choosePseudo(db, firstName, lastName);
      const account = createAccount(db, { firstName, lastName, pseudo, password: hashPassword(password) });
      return { ...open(account, device), pseudo };
    });
    return signIn(opened);
  });

  anyone.post<PseudoSignIn>('/auth/login-pseudo', ({ body }) => {
    const account = findAccount(db, 'pseudo', body.pseudo);
    checkPassword(db, account, body, refuse(401, 'Identifiant ou mot de passe incorrect.'));
    return signIn({ ...open(account, body), pseudo: body.pseudo });
  });

  signedIn.post<object>('/auth/set-password', (call) => {
    const { userId, byCode, body } = call;
    const { password, currentPassword } = body;
    if (!password) throw refuse(400, 'Mot de passe requis.');
    // A token fresh from a one-time code may leave out the current password, but one that is sent
    // is still checked.
    if (!byCode || currentPassword) checkCurrentPassword(call, currentPassword);
    db.prepare('UPDATE accounts SET password = ? WHERE user_id = ?').run(hashPassword(password), userId);
    // Whoever chooses a new one may have lost a phone.
    endOtherSessions(db, call);
    forgetSignIns(db, userId);
    // The phone that asks says anew where its notifications go.
    setPushToken(db, userId, null);
    return {};
  });

  signedIn.post<object>('/auth/change-phone', (call) => {
    const { userId, body } = call;
    const { phoneNumber, currentPassword, code } = body;
    // Also for the first one: whoever holds its phone may then choose a password without the old one.
    checkCurrentPassword(call, currentPassword);
    if (!/^\+\d{8,15}$/.test(phoneNumber)) throw refuse(400, 'Numéro de téléphone invalide.');
    const holder = findAccount(db, 'phone_number', phoneNumber);
    // The search also covers other spellings of the number. Finding the person's own account is
    // fine: they may be writing the same number differently.
    if (holder && holder.user_id !== userId) throw refuse(409, 'Ce numéro est déjà utilisé.');
    // What is meant for a number arrives at whoever has it here: typing it is no proof.
    if (!code) throw refuse(400, 'Confirmez ce numéro avec un code reçu par SMS.', { code: 'CODE_NEEDED' });
    // Returned, not thrown, as at the sign-in. At 401 and 403 the app would ask for the password again.
    if (!redeemCode(db, phoneNumber, code)) {
      return refuse(400, 'Code incorrect ou expiré.', { code: 'CODE_NEEDED' });
    }
    // The code is used up by now, so the same request sent again gets the refusal above.
    db.prepare('UPDATE accounts SET phone_number = ? WHERE user_id = ?').run(phoneNumber, userId);
    // Their phones hear of it, also one whose answer is lost: the number before would open a second account.
    changeRecord(db, 'USER', userId, {});
    freezeWithdrawals(db, userId);
    return {};
  });

  // Passes when the account has no password, as there is nothing to compare. Wrong tries are
  // counted per session, so both paths that call this draw on one count.
  function checkCurrentPassword(person: SignedInPerson, password: unknown): void {
    if (!findAccount(db, 'user_id', person.userId)?.password) return;
    checkOwnPassword(db, person, password, refuse(403, 'Mot de passe actuel incorrect.'));
  }

  // Must come after the proof: `checkPassword` gives a registered phone tries of its own, so
  // registering before a wrong password is refused would give a guesser new tries with each phone
  // name.
  const open = ({ user_id: userId }: Account, device: Device) => ({
    userId,
    deviceId: registerDevice(userId, device),
  });

  // The phone's name comes from the stored record, not from the request. Without one the token
  // still works, but no row is kept in phone_sign_ins.
  const signIn = <Opened extends { userId: string; deviceId: string }>(opened: Opened, byCode = false) => {
    const phone = findRecord(db, 'USER_DEVICE', opened.deviceId)?.row.device_identifier;
    return { ...opened, token: createToken(db, { userId: opened.userId, byCode, phone }) };
  };

  function registerDevice(userId: string, device: Device): string {
    const now = new Date().toISOString();
    const phones = listRecords(db, 'USER_DEVICE', userId);
    const known = phones.find((row) => row.device_identifier === device.deviceIdentifier);
    // A phone that comes back keeps its device id and freezes nothing.
    if (known) return known.id;
    // The first phone of an account is no reason for a freeze; a further one is.
    if (phones.length > 0) freezeWithdrawals(db, userId);
    const row = {
      id: randomUUID(),
      user_id: userId,
      device_identifier: device.deviceIdentifier,
      platform: device.devicePlatform,
      app_version: device.deviceAppVersion,
      last_seen_at: now,
      status: 'ACTIVE',
      created_at: now,
      updated_at: now,
    };
    saveRecord(db, 'USER_DEVICE', { ownerId: userId, row });
    return row.id;
  }
}
