import { createHash, randomBytes, randomUUID, scryptSync, timingSafeEqual } from 'node:crypto';
import { spellingsOf } from '@/services/phoneNumbers';
import type { ServiceDatabase } from '../database';
import { findRecord, type RowOf, saveRecord } from '../records';

/** How long a one-time code holds. */
export const CODE_MS = 5 * 60_000;
const CODE_ATTEMPTS = 5;
const CHOICE_MS = 10 * 60_000;

/** How a person signs in: by phone number, by login identifier, or both. */
export interface Account {
  user_id: string;
  phone_number: string | null;
  pseudo: string | null;
  password: string | null;
}

export interface Token {
  userId: string;
  /** Given for a one-time code just now: the phone number's owner may choose a new password without the old one. */
  byCode: boolean;
  /** What the phone called itself at the sign-in. */
  phone?: string | null;
}

/** One sign-in that holds. */
export interface SignedInPerson extends Token {
  session: string;
}

export function createAccountTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS accounts (
      user_id TEXT PRIMARY KEY,
      phone_number TEXT UNIQUE,
      pseudo TEXT UNIQUE,
      password TEXT
    );
    CREATE TABLE IF NOT EXISTS tokens (
      hash TEXT PRIMARY KEY,
      user_id TEXT NOT NULL,
      -- Until when it counts as given for a one-time code, in ms; 0 for a password.
      by_code INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS ended_sessions (hash TEXT PRIMARY KEY);
    CREATE TABLE IF NOT EXISTS codes (
      phone_number TEXT PRIMARY KEY,
      code TEXT NOT NULL,
      expires_at INTEGER NOT NULL,
      attempts_left INTEGER NOT NULL
    );
    -- Who has signed in on which phone: it outlives the tokens.
    CREATE TABLE IF NOT EXISTS phone_sign_ins (
      hash TEXT PRIMARY KEY,
      user_id TEXT NOT NULL,
      phone TEXT NOT NULL
    );
    CREATE INDEX IF NOT EXISTS sign_ins_by_phone ON phone_sign_ins (phone, user_id);
  `);
}

/** Somebody's, however their phone number is written: whoever has it as it is given comes first. */
export function findAccount(
  db: ServiceDatabase,
  by: 'user_id' | 'phone_number' | 'pseudo',
  value: string,
): Account | null {
  const find = db.prepare<string[], Account>(`SELECT * FROM accounts WHERE ${by} = ?`);
  const values = by === 'phone_number' && value ? spellingsOf(String(value)) : [value];
  for (const one of values) {
    const account = find.get(one);
    if (account) return account;
  }
  return null;
}

/** The ways to write a number, without those that are, in old data, somebody else's. */
export function numbersLike(db: ServiceDatabase, phoneNumber: string): string[] {
  const holder = (number: string) => findAccount(db, 'phone_number', number)?.user_id;
  return spellingsOf(phoneNumber).filter((number) => holder(number) === holder(phoneNumber));
}

export interface NewAccount {
  /** For someone whose records name an id already. */
  userId?: string;
  firstName: string;
  lastName?: string;
  phoneNumber?: string;
  pseudo?: string;
  /** Hashed. */
  password?: string;
}

export function createAccount(db: ServiceDatabase, person: NewAccount): Account {
  const now = new Date().toISOString();
  const account: Account = {
    user_id: person.userId ?? randomUUID(),
    phone_number: person.phoneNumber ?? null,
    pseudo: person.pseudo ?? null,
    password: person.password ?? null,
  };
  db.prepare('INSERT INTO accounts VALUES (@user_id, @phone_number, @pseudo, @password)').run(account);
  saveRecord(db, 'USER', {
    ownerId: account.user_id,
    row: {
      id: account.user_id,
      first_name: person.firstName,
      last_name: person.lastName ?? null,
      phone_verified: person.phoneNumber ? 1 : 0,
      preferred_language: 'fr',
      status: 'ACTIVE',
      identity_verified: 0,
      created_at: now,
      updated_at: now,
    },
  });
  return account;
}

const PRIVATE_COLUMNS = ['expo_push_token', 'payout_phone_number', 'payout_network'];

/** A user's record as phones get it: with how the user signs in, and without what concerns the user alone. */
export function getUserRow(db: ServiceDatabase, userId: string, readerId: string): RowOf<'USER'> | null {
  const row = findRecord(db, 'USER', userId)?.row;
  const account = findAccount(db, 'user_id', userId);
  if (!row || !account) return null;
  if (userId !== readerId) for (const column of PRIVATE_COLUMNS) delete row[column];
  return {
    ...row,
    phone_number: account.phone_number ?? '',
    pseudo: account.pseudo,
    password_hash: account.password ? 'SET_LOCALLY' : null,
  };
}

/** A login identifier made from the name, such as awa.mensah, that nobody has yet. */
export function choosePseudo(db: ServiceDatabase, firstName: string, lastName: string): string {
  const name = `${firstName}.${lastName}`
    .normalize('NFD')
    .toLowerCase()
    .replace(/[^a-z0-9.]/g, '');
  let pseudo = name;
  for (let count = 2; findAccount(db, 'pseudo', pseudo); count++) pseudo = name + count;
  return pseudo;
}

export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32).toString('hex')}`;
}

export const isPassword = (account: Account | null, password: unknown): boolean =>
  isHashOf(account?.password, password);

/** Whether `hashPassword` has made the hash of this text. */
export function isHashOf(stored: string | null | undefined, text: unknown): boolean {
  const [salt, hash] = stored?.split(':') ?? [];
  if (!salt || !hash || typeof text !== 'string') return false;
  return timingSafeEqual(scryptSync(text, Buffer.from(salt, 'hex'), 32), Buffer.from(hash, 'hex'));
}

const hashToken = (token: string): string => createHash('sha256').update(token).digest('hex');

export function createToken(db: ServiceDatabase, { userId, byCode, phone }: Token): string {
  const token = randomBytes(32).toString('base64url');
  db.prepare('INSERT INTO tokens VALUES (?, ?, ?)').run(
    hashToken(token),
    userId,
    byCode ? Date.now() + CHOICE_MS : 0,
  );
  if (phone) db.prepare('INSERT INTO phone_sign_ins VALUES (?, ?, ?)').run(hashToken(token), userId, phone);
  return token;
}

/** Signs somebody out everywhere but here. */
export function endOtherSessions(db: ServiceDatabase, { userId, session }: SignedInPerson): void {
  const others = 'FROM tokens WHERE user_id = ? AND hash <> ?';
  db.prepare(`INSERT INTO ended_sessions SELECT hash ${others}`).run(userId, session);
  db.prepare(`DELETE ${others}`).run(userId, session);
}

/** Whether the person has signed out this phone from another one. */
export const wasEnded = (db: ServiceDatabase, token: string): boolean =>
  db.prepare('SELECT 1 FROM ended_sessions WHERE hash = ?').get(hashToken(token)) !== undefined;

export function findToken(db: ServiceDatabase, token: string): SignedInPerson | null {
  const session = hashToken(token);
  const found = db
    .prepare<string[], { user_id: string; by_code: number; phone: string | null }>(
      `SELECT t.user_id, by_code, phone FROM tokens t LEFT JOIN phone_sign_ins USING (hash) WHERE hash = ?`,
    )
    .get(session);
  return found
    ? { session, userId: found.user_id, byCode: found.by_code > Date.now(), phone: found.phone }
    : null;
}

/** Everybody who has ever signed in on a phone. */
export const listPeopleOn = (db: ServiceDatabase, phone: string): string[] =>
  db
    .prepare<string[], string>('SELECT DISTINCT user_id FROM phone_sign_ins WHERE phone = ?')
    .pluck()
    .all(phone) as string[];

/** Keeps the code to be sent to a phone number and gives how many seconds it holds. */
export function keepCode(db: ServiceDatabase, phoneNumber: string, code: string): number {
  db.prepare('INSERT OR REPLACE INTO codes VALUES (?, ?, ?, ?)').run(
    phoneNumber,
    code,
    Date.now() + CODE_MS,
    CODE_ATTEMPTS,
  );
  return CODE_MS / 1000;
}

/** Whether this is the code sent last. It serves once, and not after too many guesses. */
export function redeemCode(db: ServiceDatabase, phoneNumber: string, code: string): boolean {
  const sent = db
    .prepare<unknown[], { code: string }>(
      `UPDATE codes SET attempts_left = attempts_left - 1
       WHERE phone_number = ? AND attempts_left > 0 AND expires_at > ? RETURNING code`,
    )
    .get(phoneNumber, Date.now());
  if (!sent || sent.code !== code) return false;
  db.prepare('DELETE FROM codes WHERE phone_number = ?').run(phoneNumber);
  return true;
}
