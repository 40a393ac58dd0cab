import { createHash, randomBytes, randomInt, timingSafeEqual } from 'node:crypto';
import type { adminLogin } from '@/api/admin';
import type { ServiceSettings } from '../../family';
import type { ReplyTo } from '../../paths';
import { refuse } from '../../refusals';
import { limitTries } from '../../wrongTries';

const MINUTE_MS = 60_000;
const SESSION_MS = 60 * MINUTE_MS;
const SMS_CODE_MS = 10 * MINUTE_MS;

interface Session {
  endsAt: number;
  knowsPin: boolean;
}

interface HalfDoneSignIn {
  endsAt: number;
  smsCode: string;
}

/** Who may run the simulation. All of it is in memory: a restart signs everybody out. */
export function openAdministration({ administrator, code: fixedCode, sendCode }: ServiceSettings) {
  const sessions = new Map<string, Session>();
  const halfDone = new Map<string, HalfDoneSignIn>();
  const checkTry = limitTries(5);

  /** Each code is counted by itself: a right password must not buy new tries at the others. */
  const check = (what: string, isRight: boolean, otherwise: string) =>
    checkTry(what, isRight, refuse(403, otherwise));

  function begin(): string {
    const token = newToken();
    sessions.set(token, { endsAt: Date.now() + SESSION_MS, knowsPin: false });
    return token;
  }

  function send(signIn: HalfDoneSignIn): void {
    signIn.smsCode = fixedCode ?? String(randomInt(1_000_000)).padStart(6, '0');
    sendCode(administrator!.phoneNumber!, signIn.smsCode);
  }

  const find = <Kept extends { endsAt: number }>(among: Map<string, Kept>, token: unknown): Kept => {
    for (const [known, { endsAt }] of among) if (endsAt <= Date.now()) among.delete(known);
    const found = among.get(String(token));
    if (!found) throw refuse(401, "Session d'administrateur expirée, reconnectez-vous.");
    return found;
  };

  return {
    signIn(username: unknown, password: unknown): ReplyTo<typeof adminLogin> {
      if (!administrator) throw refuse(403, "Aucun administrateur n'est prévu sur ce service.");
      // Both are compared: how long it takes tells nothing.
      const isRight = [isSame(username, administrator.username), isSame(password, administrator.password)];
      // By name: whoever doesn't know it can't keep the administrator out.
      const what = `password of ${digest(String(username)).toString('hex')}`;
      check(what, !isRight.includes(false), 'Identifiant ou mot de passe incorrect.');
      const { phoneNumber } = administrator;
      if (!phoneNumber) return { needs2FA: false, pendingToken: '', maskedPhone: '', token: begin() };
      const pendingToken = newToken();
      const signIn = { endsAt: Date.now() + SMS_CODE_MS, smsCode: '' };
      halfDone.set(pendingToken, signIn);
      send(signIn);
      return { needs2FA: true, pendingToken, maskedPhone: `•••• ${phoneNumber.slice(-2)}`, token: '' };
    },

    verifySmsCode(pendingToken: unknown, code: unknown): string {
      check('smsCode', isSame(code, find(halfDone, pendingToken).smsCode), 'Code incorrect.');
      halfDone.delete(String(pendingToken));
      return begin();
    },

    sendAgain: (pendingToken: unknown) => send(find(halfDone, pendingToken)),

    verifyPin(token: unknown, pin: unknown): void {
      const session = find(sessions, token);
      check('pin', isSame(pin, administrator!.pin), 'Code incorrect.');
      session.knowsPin = true;
    },

    /** Without the simulator's code a token is worth nothing yet. */
    refuseUnlessSimulating(token: unknown): void {
      if (!find(sessions, token).knowsPin) throw refuse(401, "Entrez d'abord le code du simulateur.");
    },
  };
}

const newToken = (): string => randomBytes(32).toString('base64url');

const digest = (text: string): Buffer => createHash('sha256').update(text).digest();
const isSame = (typed: unknown, right: string): boolean =>
  timingSafeEqual(digest(String(typed)), digest(right));
