import { randomUUID } from 'node:crypto';
import type { BalanceJournalEntry, WalletEntry } from '@/api/wallet';
import type { ServiceDatabase } from '../database';
import { refuse } from '../refusals';

// The books of the service. Money only ever moves from account to account, so all entries together are always 0, and a
// balance is nothing but the sum of its entries. None is changed or deleted: a mistake gets a movement that reverses it.

/** Marks the accounts of the referral simulation, and so each of its entries. */
const SIMULATED = 'simulated:';

/** Whose money it is. Only the world outside (mobile money, cards) may fall below zero. */
export const accounts = {
  wallet: (userId: string): Account => `wallet:${userId}`,
  /** Spent like the wallet, never withdrawn. */
  cashback: (userId: string): Account => `cashback:${userId}`,
  business: (businessId: string): Account => `business:${businessId}`,
  /** The deposit of one reservation, until it is settled; startup budgets are paid out of it. */
  escrow: (orderId: string): Account => `escrow:${orderId}`,
  /** What the service earns. */
  service: 'service' as Account,
  /** Withdrawn, but not confirmed by the operator yet. */
  onItsWay: 'on its way' as Account,
  outside: 'outside' as Account,
  /** What the founder of a referral simulation has put in, and not taken out again. */
  simulation: (founderId: string): Account => `${SIMULATED}${founderId}`,
  /** One of the businesses that only this simulation knows. */
  simulatedBusiness: (founderId: string, number: number): Account => `${SIMULATED}${founderId}:${number}`,
};

export type Account = string & { readonly account?: true };

const isSimulated = (account: Account): boolean => account.startsWith(SIMULATED);

const simulationRoad: Pick<typeof accounts, 'outside' | 'onItsWay'> = {
  outside: `${SIMULATED}outside`,
  onItsWay: `${SIMULATED}on its way`,
};

/** Where an account's money comes from and goes to. That of the simulation is in nobody's totals, so it has its own. */
export const roadOf = (account: Account): typeof simulationRoad =>
  isSimulated(account) ? simulationRoad : accounts;

/** What the owner of a wallet is shown of a movement. */
export type WalletShown = Pick<WalletEntry, 'title'> &
  Partial<Pick<WalletEntry, 'counterpartyName' | 'note' | 'trace'>> & {
    /** Of refunds and tips, which are also listed by themselves. */
    vault?: {
      qualifiedSide: 'refund' | 'tip';
      articleName?: string;
      businessName?: string;
      cancelledBy?: 'CLIENT' | 'PROFESSIONAL';
    };
    /** Of a commission, which is all that such a movement brings this wallet. */
    earned?: EarnedBy;
  };

/** What somebody else bought, and why it earns something. */
export interface EarnedBy {
  /** The buyer's sponsor has a part of the cashback; a program pays who recommended, and their sponsor. */
  source: 'PURCHASE' | 'PROGRAM';
  buyerId: string;
  sellerId: string;
  /** The whole purchase. */
  purchase: number;
}

/** The same in the journal of a business. */
export type JournalShown = Omit<BalanceJournalEntry, 'id' | 'amount' | 'at'>;

export interface Movement {
  /** Francs by account: what each one gains or, below zero, gives. Together they are 0. */
  entries: readonly (readonly [account: Account, amount: number])[];
  /** For each wallet and business that takes part; without it the movement is not listed there. */
  shown?: Partial<Record<Account, WalletShown | JournalShown>>;
}

export function createLedgerTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS movements (
      number INTEGER PRIMARY KEY,
      id TEXT NOT NULL UNIQUE,
      moved_at TEXT NOT NULL,
      shown TEXT NOT NULL
    );
    CREATE TABLE IF NOT EXISTS entries (
      movement INTEGER NOT NULL REFERENCES movements (number),
      account TEXT NOT NULL,
      hundredths INTEGER NOT NULL
    );
    CREATE INDEX IF NOT EXISTS entries_by_account ON entries (account, movement);
  `);
}

const hundredthsOf = (francs: number): number => Math.round(francs * 100);

/**
 * Moves money, within the caller's transaction: an order is paid and its money moved, or neither. Gives the movement's
 * id. Refuses with the code `BALANCE_TOO_LOW` what an account doesn't have; nothing is written then, whatever the caller
 * does next.
 */
export const post = (db: ServiceDatabase, movement: Movement, id: string = randomUUID()): string =>
  db.transaction(() => write(db, movement, id))();

function write(db: ServiceDatabase, { entries, shown = {} }: Movement, id: string): string {
  const rows = entries
    .map(([account, francs]) => ({ account, hundredths: hundredthsOf(francs) }))
    .filter(({ hundredths }) => hundredths !== 0);
  const sum = rows.reduce((total, { hundredths }) => total + hundredths, 0);
  if (sum !== 0) throw new Error(`The entries of a movement don't add up: ${JSON.stringify(rows)}`);
  if (rows.some(({ account }) => isSimulated(account) !== isSimulated(rows[0]!.account))) {
    throw new Error(`Simulated money never meets other money: ${JSON.stringify(rows)}`);
  }

  const { lastInsertRowid: movement } = db
    .prepare('INSERT INTO movements (id, moved_at, shown) VALUES (?, ?, ?)')
    .run(id, new Date().toISOString(), JSON.stringify(shown));
  const add = db.prepare('INSERT INTO entries VALUES (?, ?, ?)');
  for (const { account, hundredths } of rows) add.run(movement, account, hundredths);
  for (const { account } of rows) {
    if (account !== roadOf(account).outside && balanceOf(db, account) < 0) {
      throw refuse(409, 'Solde insuffisant.', { code: 'BALANCE_TOO_LOW' });
    }
  }
  return id;
}

/** In francs. */
export const balanceOf = (db: ServiceDatabase, account: Account): number =>
  db
    .prepare<[string], { sum: number }>(
      'SELECT coalesce(sum(hundredths), 0) AS sum FROM entries WHERE account = ?',
    )
    .get(account)!.sum / 100;

/** What a person can spend. */
export const spendable = (db: ServiceDatabase, userId: string): number =>
  balanceOf(db, accounts.wallet(userId)) + balanceOf(db, accounts.cashback(userId));

/** The entries by which a person pays: first the cashback, which can't be withdrawn. */
export function paidBy(db: ServiceDatabase, userId: string, amount: number): Movement['entries'] {
  const cashback = Math.min(amount, balanceOf(db, accounts.cashback(userId)));
  return [
    [accounts.cashback(userId), -cashback],
    [accounts.wallet(userId), cashback - amount],
  ];
}

/** The entries by which a person gets a part of a deposit back: what came out of the cashback never gets into the wallet. */
export function paidBackTo(
  db: ServiceDatabase,
  userId: string,
  { deposit, amount }: { deposit: Account; amount: number },
): Movement['entries'] {
  const ofCashback =
    db
      .prepare<[string, string], number>(
        `SELECT coalesce(-sum(hundredths), 0) FROM entries
         WHERE account = ? AND movement IN (SELECT movement FROM entries WHERE account = ?)`,
      )
      .pluck()
      .get(accounts.cashback(userId), deposit)! / 100;
  const ofWallet = Math.max(0, balanceOf(db, deposit) - ofCashback);
  const cashback = Math.min(ofCashback, Math.max(0, amount - ofWallet));
  return [
    [deposit, -amount],
    [accounts.cashback(userId), cashback],
    [accounts.wallet(userId), amount - cashback],
  ];
}

/** An amount in parts of whole hundredths; what rounding leaves goes to the last. */
export function split(amount: number, shares: readonly number[]): number[] {
  let left = hundredthsOf(amount);
  return shares.map((share, index) => {
    const part = index === shares.length - 1 ? left : Math.min(left, hundredthsOf(amount * share));
    left -= part;
    return part / 100;
  });
}

/**
 * Undoes a movement that has turned out wrong, such as a withdrawal that the operator refuses: once, then it fails. People
 * are shown what has become of the first one, and no second.
 */
export function reverse(db: ServiceDatabase, movementId: string): string {
  const entries = db
    .prepare<[string], { account: Account; hundredths: number }>(
      'SELECT account, hundredths FROM entries WHERE movement = (SELECT number FROM movements WHERE id = ?)',
    )
    .all(movementId);
  if (entries.length === 0) throw new Error(`No money has moved by ${movementId}`);
  const back = entries.map(({ account, hundredths }) => [account, -hundredths / 100] as const);
  // Ids are unique, so the same money never comes back twice.
  return post(db, { entries: back }, `${movementId}-back`);
}

/** Money that comes from outside, as if somebody had just brought it: for tests and the demo. */
export const giveMoney = (db: ServiceDatabase, account: Account, amount: number, shown?: Movement['shown']) =>
  post(db, {
    entries: [
      [accounts.outside, -amount],
      [account, amount],
    ],
    shown,
  });
