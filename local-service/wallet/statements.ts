/*
 * Turns ledger movements into the wallet history, a business's journal and a person's list of
 * refunds and tips. All three start from listLines, which picks the movements that carry a text
 * for the account and adds up what they changed, and then shape the lines in their own way.
 * Amounts are stored in hundredths and leave here in whole units. Payment states are joined in at
 * reading time, so an entry follows its payment without being rewritten.
 */
import type { BalanceJournalEntry, CoffreEntry, WalletEntry, WalletFilter } from '@/api/wallet';
import type { ServiceDatabase } from '../database';
import type { ReplyTo } from '../paths';
import { type Account, accounts, type JournalShown, type WalletShown } from './ledger';
import type { Payment } from './operators';

// What people are shown of the books: the movements themselves, in their own words.

interface Line {
  number: number;
  id: string;
  at: string;
  shown: string;
  /** What it has changed of the account, in hundredths; null for a deposit, which arrives with a later movement. */
  moved: number | null;
  kind: Payment['kind'] | null;
  asked: number | null;
  status: Payment['status'] | null;
}

/** The movements that an account is shown, latest first. */
function listLines(db: ServiceDatabase, account: Account, own: readonly Account[], before = 2 ** 53): Line[] {
  return db
    .prepare<unknown[], Line>(
      `SELECT m.number, m.id, m.moved_at AS at, json_extract(m.shown, @place) AS shown,
         (SELECT sum(hundredths) FROM entries
          WHERE movement = m.number AND account IN (SELECT value FROM json_each(@own))) AS moved,
         p.kind, p.amount AS asked, p.status
       FROM movements m LEFT JOIN wallet_payments p ON p.movement = m.id
       WHERE json_extract(m.shown, @place) IS NOT NULL AND m.number < @before ORDER BY m.number DESC`,
    )
    .all({ place: `$."${account}"`, own: JSON.stringify(own), before });
}

const PAGE = 30;

/** `before`: the number of a movement, as several can fall into one millisecond. */
export function walletPage(
  db: ServiceDatabase,
  userId: string,
  { filter, before }: { filter: string; before: string },
): { entries: ReplyTo<WalletEntry>[]; nextBefore: string | null } {
  const own = [accounts.wallet(userId), accounts.cashback(userId)];
  // An empty or unreadable `before` becomes undefined and so takes the default, which starts at
  // the latest movement. Filtering precedes the cut, so a filtered page is still full.
  const lines = listLines(db, own[0]!, own, Number(before) || undefined).filter(isIn(filter as WalletFilter));
  const page = lines.slice(0, PAGE);
  return {
    entries: page.map((line) => toEntry(db, line, own)),
    nextBefore: lines.length > PAGE ? String(page.at(-1)!.number) : null,
  };
}

const amountOf = ({ moved, asked }: Line): number => (moved === null ? (asked ?? 0) : moved / 100);

/**
 * Zero counts as incoming, and so does a waiting deposit, which has its asked amount. Any filter
 * other than the three named lets everything through.
 */
const isIn = (filter: WalletFilter) => (line: Line) => {
  if (filter === 'pending') return line.status === 'PENDING';
  if (filter === 'in') return amountOf(line) >= 0;
  return filter !== 'out' || amountOf(line) < 0;
};

function toEntry(db: ServiceDatabase, line: Line, own: readonly Account[]): ReplyTo<WalletEntry> {
  const { counterpartyName = null, note = null, trace = null, title } = JSON.parse(line.shown) as WalletShown;
  const amount = amountOf(line);
  return {
    id: line.id,
    direction: amount < 0 ? 'OUT' : 'IN',
    title,
    amount: Math.abs(amount),
    status: line.status === 'PENDING' ? 'PENDING' : line.status === 'FAILED' ? 'REFUSED' : 'CONFIRMED',
    date: line.at,
    counterpartyName,
    balanceAfter: line.moved === null || line.status === 'FAILED' ? null : balanceAt(db, line.number, own),
    reference: line.id.slice(0, 8).toUpperCase(),
    note,
    trace,
  };
}

const balanceAt = (db: ServiceDatabase, movement: number, own: readonly Account[]): number =>
  db
    .prepare<[string, number], number>(
      `SELECT sum(hundredths) / 100.0 FROM entries
       WHERE account IN (SELECT value FROM json_each(?)) AND movement <= ?`,
    )
    .pluck()
    .get(JSON.stringify(own), movement) ?? 0;

/** What has become of a withdrawal. */
function payoutOf({ status }: Line): BalanceJournalEntry['kind'] {
  if (status === 'PENDING') return 'PAYOUT_PENDING';
  return status === 'FAILED' ? 'PAYOUT_FAILED' : 'PAYOUT';
}

export function listJournal(db: ServiceDatabase, businessId: string): BalanceJournalEntry[] {
  const account = accounts.business(businessId);
  return listLines(db, account, [account]).map((line) => {
    const shown = JSON.parse(line.shown) as JournalShown;
    return {
      ...shown,
      kind: shown.kind === 'PAYOUT' ? payoutOf(line) : shown.kind,
      id: line.id,
      amount: Math.abs(amountOf(line)),
      at: line.at,
    };
  });
}

/** The refunds and tips among a person's movements. */
export function listVault(db: ServiceDatabase, userId: string): ReplyTo<CoffreEntry>[] {
  const own = [accounts.wallet(userId), accounts.cashback(userId)];
  return listLines(db, own[0]!, own).flatMap((line) => {
    const { vault } = JSON.parse(line.shown) as WalletShown;
    if (!vault) return [];
    const { qualifiedSide, articleName = null, businessName = null, cancelledBy = null } = vault;
    // Keeps its sign, unlike the amounts in the history and the journal.
    const amount = amountOf(line);
    return [
      { id: line.id, amount, qualifiedSide, articleName, businessName, cancelledBy, createdAt: line.at },
    ];
  });
}
