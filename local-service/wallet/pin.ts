/*
 * Keeps a six-digit secret code per person, stored as a hash, and decides when withdrawals have to
 * wait. Two separate brakes exist: a lock of an hour after too many wrong codes, kept beside the
 * hash, and a freeze of a day after a code or payout number changes, kept in tables of its own.
 * Checking a code writes to the database even when it fails, which is why callers have to treat
 * its result with care.
 */
import { hashPassword, isHashOf, type SignedInPerson } from '../accounts/accounts';
import { checkOwnPassword } from '../accounts/passwordTries';
import type { ServiceDatabase } from '../database';
import { type Refusal, refuse } from '../refusals';

const HOUR_MS = 60 * 60_000;
const WRONG_CODES = 5;

/**
 * Can run at each start, as existing tables are left alone. Times are milliseconds since 1970, and
 * a locked_until of 0 means not locked.
 */
export function createPinTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS wallet_pins (
      user_id TEXT PRIMARY KEY,
      hash TEXT NOT NULL,
      wrong_codes INTEGER NOT NULL DEFAULT 0,
      locked_until INTEGER NOT NULL DEFAULT 0
    );
    CREATE TABLE IF NOT EXISTS wallet_freezes (user_id TEXT PRIMARY KEY, until INTEGER NOT NULL);
    CREATE TABLE IF NOT EXISTS payout_freezes (user_id TEXT PRIMARY KEY, until INTEGER NOT NULL);
  `);
}

interface Pin {
  hash: string;
  wrong_codes: number;
  locked_until: number;
}

const findPin = (db: ServiceDatabase, userId: string): Pin | undefined =>
  db.prepare<[string], Pin>('SELECT * FROM wallet_pins WHERE user_id = ?').get(userId);

export const hasPin = (db: ServiceDatabase, userId: string): boolean => findPin(db, userId) !== undefined;

/**
 * Null for the right code. A wrong one counts, wherever it is typed: the refusal has to be returned, as one that is
 * thrown would undo that.
 */
export function refuseWrongPin(db: ServiceDatabase, userId: string, code: unknown): Refusal | null {
  const pin = findPin(db, userId);
  if (!pin) return refuse(409, "Créez d'abord votre code secret.", { code: 'PIN_MISSING' });
  // Comes before the comparison, so during the lock even the right code is refused, and further
  // tries neither count nor prolong it.
  if (pin.locked_until > Date.now()) return locked();
  if (isHashOf(pin.hash, code)) {
    if (pin.wrong_codes > 0)
      db.prepare('UPDATE wallet_pins SET wrong_codes = 0 WHERE user_id = ?').run(userId);
    return null;
  }
  // With 4 wrong codes stored, this one makes 5: the count goes back to 0 and the lock starts, so
  // five new tries are open after the hour. With 1 stored it makes 2, and the message says 3 are
  // left.
  const wrongCodes = pin.wrong_codes + 1;
  const isLast = wrongCodes >= WRONG_CODES;
  db.prepare('UPDATE wallet_pins SET wrong_codes = ?, locked_until = ? WHERE user_id = ?').run(
    isLast ? 0 : wrongCodes,
    isLast ? Date.now() + HOUR_MS : 0,
    userId,
  );
  if (isLast) return locked();
  const left = WRONG_CODES - wrongCodes;
  return refuse(403, `Code secret incorrect. Encore ${left} essai${left > 1 ? 's' : ''}.`, {
    code: 'PIN_INVALID',
  });
}

const locked = (): Refusal =>
  refuse(403, 'Trop de codes incorrects. Réessayez dans une heure.', { code: 'PIN_LOCKED' });

/**
 * The digits run on past 9 to 0, so "567890" and "098765" are found as well as "123456".
 */
const RUNS = ['01234567890', '09876543210'];

function storePin(db: ServiceDatabase, userId: string, code: unknown): void {
  const text = String(code);
  if (!/^\d{6}$/.test(text)) throw refuse(400, 'Le code secret a 6 chiffres.');
  if (/^(\d)\1*$/.test(text) || RUNS.some((run) => run.includes(text))) {
    throw refuse(400, 'Ce code est trop facile à deviner : évitez les suites et les chiffres répétés.', {
      code: 'PIN_WEAK',
    });
  }
  // REPLACE writes a whole new row: wrong_codes and locked_until fall back to 0, so storing a new
  // code also ends a lock.
  db.prepare('INSERT OR REPLACE INTO wallet_pins (user_id, hash) VALUES (?, ?)').run(
    userId,
    hashPassword(text),
  );
}

export function setFirstPin(db: ServiceDatabase, userId: string, code: unknown): void {
  // Without this, storePin would overwrite an existing code without asking for the old one or
  // freezing anything.
  if (hasPin(db, userId)) throw refuse(409, 'Vous avez déjà un code secret.', { code: 'PIN_EXISTS' });
  storePin(db, userId, code);
}

export function changePin(db: ServiceDatabase, userId: string, codes: { old: unknown; new: unknown }) {
  // Returned rather than thrown, to keep the count of wrong codes. A weak new code throws in
  // storePin, before the freeze is set.
  const refused = refuseWrongPin(db, userId, codes.old);
  if (refused) return refused;
  storePin(db, userId, codes.new);
  freezeWithdrawals(db, userId);
  return {};
}

export function resetPin(
  db: ServiceDatabase,
  person: SignedInPerson,
  { password, newPin }: { password?: unknown; newPin?: unknown },
): void {
  const { userId } = person;
  checkOwnPassword(
    db,
    person,
    password,
    refuse(403, 'Mot de passe incorrect.', { code: 'PASSWORD_INVALID' }),
  );
  storePin(db, userId, newPin);
  freezeWithdrawals(db, userId);
}

/** All withdrawals, or only those that go to the confirmed number without asking for the secret code. */
type Frozen = 'wallet_freezes' | 'payout_freezes';

/** For a day: whoever has taken over an account can't empty it before its owner notices. */
export function freezeWithdrawals(db: ServiceDatabase, userId: string, what: Frozen = 'wallet_freezes') {
  // A table name can't be bound as a parameter, so it is put into the text; the Frozen type limits
  // it to two names. A second freeze replaces the first and starts the 24 hours again.
  db.prepare(`INSERT OR REPLACE INTO ${what} VALUES (?, ?)`).run(userId, Date.now() + 24 * HOUR_MS);
}

/** Until when withdrawals are paused, or null. */
export function frozenUntil(
  db: ServiceDatabase,
  userId: string,
  what: Frozen = 'wallet_freezes',
): string | null {
  const until = db
    .prepare<[string], number>(`SELECT until FROM ${what} WHERE user_id = ?`)
    .pluck()
    .get(userId);
  // Rows that have run out stay in the table and count as no freeze, as does a missing row.
  return until && until > Date.now() ? new Date(until).toISOString() : null;
}
