import { getLocalDeviceId } from '@/db/readableNumbers';
import { API_BASE_URL } from './config';
import { CONNECTION_FAILED, fieldOf, isDecision, parseJson, refusalText } from './replies';
import { readBody } from './replyBody';
import { withTimeLimit } from './timeLimit';

const PHONE_CHECK_TIMEOUT_MS = 40_000;
/** The service may have to wake up first; the button that was pressed stays busy until there is an answer. */
const TIMEOUT_MS = 60_000;

/** What the service answers to a sign-in. */
interface SignIn {
  token: string;
  userId: string;
  deviceId: string;
}

export interface PhoneSignIn extends SignIn {
  isNewUser: boolean;
}

export interface PseudoSignIn extends SignIn {
  /** The login identifier. */
  pseudo: string;
}

/** The outcome of a sign-in. A success without a token is none: the reply could not be read. */
export interface AuthResult extends Decision, Partial<PhoneSignIn & PseudoSignIn> {}

export interface KnownPhone {
  verified: boolean;
  hasPassword: boolean;
}

export interface PhoneCheck extends KnownPhone {
  /** No usable answer: the number may or may not be known. */
  networkError?: true;
}

/** Whether the service knows a phone number. */
export async function checkPhoneExists(phoneNumber: string): Promise<PhoneCheck> {
  const query = `phoneNumber=${encodeURIComponent(phoneNumber)}`;
  try {
    const body = await withTimeLimit(PHONE_CHECK_TIMEOUT_MS, async (signal): Promise<unknown> => {
      const response = await fetch(`${API_BASE_URL}/auth/phone-exists?${query}`, { signal });
      if (!response.ok) throw new Error(`status ${response.status}`);
      return JSON.parse(await readBody(response));
    });
    return {
      verified: fieldOf<KnownPhone>(body, 'verified') === true,
      hasPassword: fieldOf<KnownPhone>(body, 'hasPassword') === true,
    };
  } catch {
    return { verified: false, hasPassword: false, networkError: true };
  }
}

export interface SentCode {
  expiresInSeconds: number;
}

/** Has a one-time code sent to the phone number. */
export const requestOtp = (phoneNumber: string): Promise<Outcome & Partial<SentCode>> =>
  post<SentCode>('/auth/request-otp', { phoneNumber }, ['expiresInSeconds']);

/** `key`, here and for a sign-up: that of `useSignIn`. Sent again with the same one, the code is still good. */
export const verifyOtp = (phoneNumber: string, code: string, key?: string): Promise<AuthResult> =>
  signIn('/auth/verify-otp', { phoneNumber, code }, 'isNewUser', key);

export const loginWithPassword = (phoneNumber: string, password: string): Promise<AuthResult> =>
  signIn('/auth/login-password', { phoneNumber, password }, 'isNewUser');

/** Makes an account without a phone number; the service answers with its login identifier. */
export const signupPseudo = (fullName: string, password: string, key?: string): Promise<AuthResult> =>
  signIn('/auth/signup-pseudo', { ...splitFullName(fullName), password }, 'pseudo', key);

export const loginPseudo = (pseudo: string, password: string): Promise<AuthResult> =>
  signIn('/auth/login-pseudo', { pseudo, password }, 'pseudo');

interface Outcome {
  success: boolean;
  errorMessage?: string;
}

/** Of what is asked once: a code says that the service has refused it. */
interface Decision extends Outcome {
  errorCode?: string;
  status?: number;
}

/** `key`, here and below: of `askOnce`. The second press after a lost reply would call the password wrong. */
export const setPassword = (
  token: string,
  password: string,
  currentPassword?: string,
  key?: string,
): Promise<Decision> => post('/auth/set-password', { password, currentPassword }, [], token, key);

/** The service hasn't seen yet that the number is theirs: it waits for the code that `requestOtp` has sent there. */
export const CODE_NEEDED = 'CODE_NEEDED';

export interface NumberChange {
  phoneNumber: string;
  currentPassword?: string;
  /** Once the service has asked for it. */
  code?: string;
}

export const changePhoneWithPassword = (
  token: string,
  change: NumberChange,
  key?: string,
): Promise<Decision> => post('/auth/change-phone', change, [], token, key);

/** The first word and the rest; a single word serves as both. */
export function splitFullName(fullName: string): { firstName: string; lastName: string } {
  const [firstName = '', ...rest] = fullName.trim().split(/\s+/);
  return { firstName, lastName: rest.join(' ') || firstName };
}

const signIn = (
  path: string,
  body: object,
  ownField: 'isNewUser' | 'pseudo',
  key?: string,
): Promise<AuthResult> =>
  post<PhoneSignIn & PseudoSignIn>(
    path,
    withDevice(body),
    ['token', 'userId', 'deviceId', ownField],
    undefined,
    key,
  );

const withDevice = async (body: object): Promise<object> => ({
  ...body,
  deviceIdentifier: await getLocalDeviceId(),
  devicePlatform: 'ANDROID',
  deviceAppVersion: '0.1.0',
});

/** Sends a request outside any stored session and picks the named fields of a successful reply. */
async function post<Reply>(
  path: string,
  body: object | Promise<object>,
  fields: (keyof Reply & string)[],
  token?: string,
  key?: string,
): Promise<Decision> {
  try {
    const init = {
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        ...(token ? { Authorization: `Bearer ${token}` } : {}),
        ...(key ? { 'Idempotency-Key': key } : {}),
      },
      body: JSON.stringify(await body),
    };
    const { ok, status, reply } = await withTimeLimit(TIMEOUT_MS, async (signal) => {
      const response = await fetch(API_BASE_URL + path, { ...init, signal });
      return { ok: response.ok, status: response.status, reply: parseJson(await readBody(response)) };
    });
    if (!ok) {
      const refusal = { success: false, errorMessage: refusalText(status, reply), status };
      return key ? { ...refusal, errorCode: codeOf(status, reply) } : refusal;
    }
    const present = fields.filter((name) => fieldOf(reply, name) !== undefined);
    return { success: true, ...Object.fromEntries(present.map((name) => [name, fieldOf(reply, name)])) };
  } catch {
    return { success: false, errorMessage: CONNECTION_FAILED };
  }
}

/** These paths don't always give a code: there the service's own words are enough. */
const codeOf = (status: number, reply: unknown): string | undefined =>
  isDecision(status) && fieldOf(reply, 'error') ? String(fieldOf(reply, 'code') ?? 'REFUSED') : undefined;
