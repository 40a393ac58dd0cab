/*
 * Keeps one referral code per person and the running sponsorships of people and businesses, and
 * answers the requests about both. Typed codes go through readCode before they are looked up or
 * stored, so case and outer spaces don't matter. Here a person names a sponsor while taking a
 * code, and a business through apply-referral; both end in addSponsorship, and sponsorOf reads the
 * row that has not ended. createCodeTables has to run before the rest.
 */
import type {
  applyReferralCode,
  checkReferralCodeAvailable,
  createReferralCode,
  getReferralCode,
} from '@/api/kingdom';
import { openBusiness } from '../access';
import { serviceTime } from '../clock';
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { changeRecord } from '../records';
import { refuse } from '../refusals';

/**
 * The keys hold the rules underneath the checks: one code a person, one holder a code and, by the
 * partial index one_sponsor, at most one running sponsorship for an identity. Ended rows stay
 * beside it as history.
 */
export function createCodeTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS referral_codes (
      user_id TEXT PRIMARY KEY,
      code TEXT NOT NULL UNIQUE
    );
    CREATE TABLE IF NOT EXISTS sponsorships (
      identity_id TEXT NOT NULL,
      source_type TEXT NOT NULL,
      sponsor_id TEXT NOT NULL,
      began_at TEXT NOT NULL,
      ended_at TEXT
    );
    CREATE UNIQUE INDEX IF NOT EXISTS one_sponsor ON sponsorships (identity_id) WHERE ended_at IS NULL;
    CREATE INDEX IF NOT EXISTS sponsored_by ON sponsorships (sponsor_id, source_type) WHERE ended_at IS NULL;
  `);
}

/** Whoever brought a person or a business to the service and earns by it: a user, or null for the service itself. */
export const sponsorOf = (db: ServiceDatabase, identityId: string): string | null =>
  db
    .prepare<[string], string>(
      'SELECT sponsor_id FROM sponsorships WHERE identity_id = ? AND ended_at IS NULL',
    )
    .pluck()
    .get(identityId) ?? null;

export interface Sponsored {
  id: string;
  sourceType: 'USER' | 'BUSINESS';
  sponsorId: string;
  /** When it joined; now when absent. */
  beganAt?: string;
}

/**
 * A second running sponsorship for the same id breaks the one_sponsor index and throws, so the
 * first has to be ended before.
 */
export function addSponsorship(
  db: ServiceDatabase,
  { id, sourceType, sponsorId, beganAt = serviceTime() }: Sponsored,
): void {
  db.prepare('INSERT INTO sponsorships VALUES (?, ?, ?, ?, NULL)').run(id, sourceType, sponsorId, beganAt);
  // The business record gets the sponsor's user id, not their code. For a person no record is
  // changed.
  if (sourceType === 'BUSINESS') changeRecord(db, 'BUSINESS', id, { referred_by_code_id: sponsorId });
}

/** What was earned stays. The business may name somebody else from now on. */
export function endSponsorship(db: ServiceDatabase, businessId: string): void {
  db.prepare('UPDATE sponsorships SET ended_at = ? WHERE identity_id = ? AND ended_at IS NULL').run(
    serviceTime(),
    businessId,
  );
  changeRecord(db, 'BUSINESS', businessId, { referred_by_code_id: null });
}

const LONGEST_CODE = 12;

const readCode = (typed: unknown): string =>
  String(typed ?? '')
    .trim()
    .toUpperCase();

const codeOf = (db: ServiceDatabase, userId: string): string | null =>
  db.prepare<[string], string>('SELECT code FROM referral_codes WHERE user_id = ?').pluck().get(userId) ??
  null;

const holderOf = (db: ServiceDatabase, code: string): string | null =>
  db.prepare<[string], string>('SELECT user_id FROM referral_codes WHERE code = ?').pluck().get(code) ?? null;

/** Gives a person the code that is theirs for good, and the sponsor whom they name. */
export function takeCode(db: ServiceDatabase, userId: string, wanted: unknown, sponsorCode?: unknown): void {
  const code = readCode(wanted);
  // Checked after trimming: ' awa25 ' passes as AWA25, while 'AWA 25' is refused.
  if (!code || code.length > LONGEST_CODE || /\s/.test(code)) {
    throw refuse(400, `Un code a au plus ${LONGEST_CODE} signes, sans espace.`);
  }
  if (holderOf(db, code)) throw refuse(409, 'Ce code est deja utilise.');
  if (codeOf(db, userId)) throw refuse(409, 'Vous avez déjà un code de parrainage.');
  // Only undefined means that nobody was named. A code without a holder is refused before the
  // INSERT, so the person can ask again for the same code.
  const sponsorId = sponsorCode === undefined ? null : holderOf(db, readCode(sponsorCode));
  if (sponsorCode !== undefined && !sponsorId) throw refuse(404, 'Code de parrain introuvable.');
  db.prepare('INSERT INTO referral_codes VALUES (?, ?)').run(userId, code);
  if (sponsorId) addSponsorship(db, { id: userId, sourceType: 'USER', sponsorId });
}

export function addCodePaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof getReferralCode>('/me/referral-code', ({ userId }) => {
    const code = codeOf(db, userId);
    return { hasCode: code !== null, code };
  });

  signedIn.get<typeof checkReferralCodeAvailable>('/referral-code/:code/check', ({ param }) => ({
    available: holderOf(db, readCode(param('code'))) === null,
  }));

  signedIn.post<typeof createReferralCode>('/me/referral-code', ({ userId, body }) => {
    takeCode(db, userId, body.code, body.sponsorCode);
  });

  signedIn.post<typeof applyReferralCode>('/businesses/:businessId/apply-referral', (call) => {
    const { business } = openBusiness(db, call.userId, call.param('businessId'), 'OWNER');
    const sponsorId = holderOf(db, readCode(call.body.code));
    const known = sponsorOf(db, business.id);
    // The reply to the first time was lost.
    if (known && known === sponsorId) return;
    // With a sponsor already running, even an unknown code ends here, with 409 and not 404.
    if (known) throw refuse(409, 'Ce commerce a déjà un parrain.');
    if (!sponsorId) throw refuse(404, 'Code de parrainage inconnu.');
    if (sponsorId === call.userId) throw refuse(409, 'Ce code est le vôtre.');
    addSponsorship(db, { id: business.id, sourceType: 'BUSINESS', sponsorId });
  });
}
