import { randomUUID } from 'node:crypto';
import type { getPayoutInfo, MobileMoneyNetwork, WalletQuote } from '@/api/wallet';
import { formatDateTime } from '@/services/dates';
import { formatAmount } from '@/ui/format';
import { getUserRow } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import type { ReplyTo } from '../paths';
import { type Refusal, refuse } from '../refusals';
import { type Account, accounts, type Movement, post, reverse, roadOf } from './ledger';
import { frozenUntil } from './pin';

// Mobile money and cards: what the service asks an operator to collect or to pay, and how that ends.

export const FEE_RATE = 0.015;
export const LEAST = 500;
const DAILY_LIMIT = 500_000;
const HOUR_MS = 60 * 60_000;

type Outcome = 'SUCCESSFUL' | 'FAILED';

export interface Payment {
  reference: string;
  user_id: string;
  /** The wallet or the business balance. */
  account: Account;
  kind: 'DEPOSIT' | 'WITHDRAWAL' | 'TRANSFER';
  amount: number;
  fee: number;
  /** A number with its network, or a business. */
  destination: string;
  /** Of the request; null again once nothing has come of it. */
  key: string | null;
  created_at: number;
  /** The movement by which it began. */
  movement: string;
  status: 'PENDING' | Outcome;
  /** What the operator is going to say, and when; null when it never answers. */
  answer: Outcome | null;
  answers_at: number;
}

export function createPaymentTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS wallet_payments (
      reference TEXT PRIMARY KEY,
      user_id TEXT NOT NULL,
      account TEXT NOT NULL,
      kind TEXT NOT NULL,
      amount REAL NOT NULL,
      fee REAL NOT NULL,
      destination TEXT NOT NULL,
      key TEXT,
      created_at INTEGER NOT NULL,
      movement TEXT NOT NULL,
      status TEXT NOT NULL,
      answer TEXT,
      answers_at INTEGER NOT NULL
    );
    CREATE INDEX IF NOT EXISTS payments_by_movement ON wallet_payments (movement);
    CREATE TABLE IF NOT EXISTS operator (answer TEXT, delay_ms INTEGER NOT NULL);
  `);
}

/** How the played operators answer from now on: at once with yes, unless a test or the demo says otherwise. */
export function setOperator(db: ServiceDatabase, answer: Outcome | null, delayMs = 0): void {
  db.prepare('DELETE FROM operator').run();
  db.prepare('INSERT INTO operator VALUES (?, ?)').run(answer, delayMs);
}

export const quote = (amount: number): WalletQuote => {
  const fee = feeOf(amount);
  return { amount, fee, total: amount + fee };
};

/** As the app works it out: a little more than a whole franc is no further franc. */
const feeOf = (amount: number): number => Math.ceil(amount * FEE_RATE - 1e-9);

type Begun = Pick<Payment, 'user_id' | 'account' | 'kind' | 'amount' | 'fee' | 'destination' | 'key'>;

/**
 * Notes what an operator is asked for, with the money that is on its way from now on. A refusal is heard later only: a
 * reply that says "on its way" is then forgotten, so that the same request may be made again.
 */
export function beginPayment(db: ServiceDatabase, begun: Begun, shown?: Movement['shown']): Payment {
  const { account, kind, amount, fee } = begun;
  const { outside, onItsWay } = roadOf(account);
  const operator = db
    .prepare<[], { answer: Outcome | null; delay_ms: number }>('SELECT * FROM operator')
    .get() ?? { answer: 'SUCCESSFUL', delay_ms: 0 };
  const now = Date.now();
  const payment: Payment = {
    ...begun,
    reference: randomUUID(),
    created_at: now,
    movement: post(db, {
      entries: [
        [kind === 'DEPOSIT' ? outside : account, -(amount + fee)],
        [onItsWay, amount + fee],
      ],
      shown,
    }),
    status: 'PENDING',
    answer: operator.answer,
    answers_at: now + operator.delay_ms,
  };
  const columns = Object.keys(payment);
  db.prepare(
    `INSERT INTO wallet_payments (${columns.join(', ')}) VALUES (${columns.map((name) => `@${name}`).join(', ')})`,
  ).run(payment);
  if (payment.answer !== 'FAILED') hearOperators(db);
  return findPayment(db, payment.reference)!;
}

export const findPayment = (db: ServiceDatabase, reference: string): Payment | undefined =>
  db.prepare<[string], Payment>('SELECT * FROM wallet_payments WHERE reference = ?').get(reference);

/** Takes in what the operators have answered meanwhile. */
export function hearOperators(db: ServiceDatabase): void {
  const answered = db
    .prepare<[number], Payment>(
      `SELECT * FROM wallet_payments WHERE status = 'PENDING' AND answer IS NOT NULL AND answers_at <= ?`,
    )
    .all(Date.now());
  if (answered.length > 0)
    db.transaction(() => {
      for (const payment of answered) settle(db, payment);
    })();
}

function settle(db: ServiceDatabase, payment: Payment): void {
  const { reference, account, kind, amount, fee, answer, movement } = payment;
  const total = amount + fee;
  if (answer === 'FAILED') {
    reverse(db, movement);
    // Nothing has come of it: the same request may be made again.
    db.prepare('DELETE FROM replies WHERE user_id = ? AND key = ?').run(payment.user_id, payment.key);
  } else {
    const { outside, onItsWay } = roadOf(account);
    const to = kind === 'DEPOSIT' ? account : outside;
    post(db, {
      entries: [
        [onItsWay, -total],
        [to, amount],
        [accounts.service, fee],
      ],
    });
  }
  db.prepare('UPDATE wallet_payments SET status = ?, key = ? WHERE reference = ?').run(
    answer,
    answer === 'FAILED' ? null : payment.key,
    reference,
  );
}

interface Asked {
  userId: string;
  account: Account;
  amount: unknown;
  phoneNumber: unknown;
  network: unknown;
  key: string | null;
}

/** Far above what any operator moves at once, and far below where sums are no longer exact. */
const MOST = 1_000_000_000;

export const readAmount = (amount: unknown): number => {
  if (typeof amount !== 'number' || !Number.isInteger(amount) || amount <= 0 || amount > MOST) {
    throw refuse(400, 'Montant illisible.');
  }
  return amount;
};

const destinationOf = ({ network, phoneNumber }: Pick<Asked, 'network' | 'phoneNumber'>): string =>
  `${network} ${String(phoneNumber).replace(/[^\d+]/g, '')}`;

export function startDeposit(db: ServiceDatabase, asked: Asked & { isCard: boolean }): Payment {
  const { amount, fee } = quote(readAmount(asked.amount));
  const destination = asked.isCard ? 'Carte bancaire' : destinationOf(asked);
  if (!asked.isCard && !/\d{8}/.test(destination)) throw refuse(400, 'Numéro Mobile Money invalide.');
  return beginPayment(
    db,
    {
      user_id: asked.userId,
      account: asked.account,
      kind: 'DEPOSIT',
      amount,
      fee,
      destination,
      key: asked.key,
    },
    { [asked.account]: { title: 'Dépôt', trace: traceOf(destination, fee) } },
  );
}

const traceOf = (headline: string, fee: number) => ({
  headline,
  lines: [{ label: 'Frais', value: formatAmount(fee, 'XOF') }],
});

export function startWithdrawal(db: ServiceDatabase, asked: Asked): Payment {
  const amount = readAmount(asked.amount);
  const fee = feeOf(amount);
  const { account, userId } = asked;
  if (frozenUntil(db, userId)) throw frozen();
  const destination = destinationOf(asked);
  if (!/\d{8}/.test(destination))
    throw refuse(400, 'Numéro Mobile Money invalide.', { code: 'NUMBER_INVALID' });
  if (amount > remainingToday(db, account)) {
    throw refuse(409, 'Plafond du jour atteint.', { code: 'DAILY_LIMIT' });
  }
  const isWallet = account === accounts.wallet(userId);
  return beginPayment(
    db,
    { user_id: userId, account, kind: 'WITHDRAWAL', amount, fee, destination, key: asked.key },
    {
      [account]: isWallet
        ? { title: 'Retrait', trace: traceOf(destination, fee) }
        : { kind: 'PAYOUT', filter: 'out' },
    },
  );
}

export const frozen = (): Refusal =>
  refuse(409, 'Les retraits sont suspendus par précaution après un changement récent.', { code: 'FROZEN' });

/** What may still leave an account within a day. */
export function remainingToday(db: ServiceDatabase, account: Account): number {
  const left = db
    .prepare<[string, number], number>(
      `SELECT coalesce(sum(amount), 0) FROM wallet_payments
       WHERE account = ? AND kind = 'WITHDRAWAL' AND status <> 'FAILED' AND created_at > ?`,
    )
    .pluck()
    .get(account, Date.now() - 24 * HOUR_MS)!;
  return Math.max(0, DAILY_LIMIT - left);
}

/** From a wallet, without the cashback, into the balance of a business. */
export function transfer(
  db: ServiceDatabase,
  { userId, amount: given, key }: Pick<Asked, 'userId' | 'amount' | 'key'>,
  business: { id: string; name: string },
): void {
  const amount = readAmount(given);
  const from = accounts.wallet(userId);
  const to = accounts.business(business.id);
  const movement = post(db, {
    entries: [
      [from, -amount],
      [to, amount],
    ],
    shown: {
      [from]: { title: 'Virement vers mon commerce', counterpartyName: business.name },
      [to]: { kind: 'WALLET_TRANSFER_IN', filter: 'in' },
    },
  });
  db.prepare(
    `INSERT INTO wallet_payments VALUES (?, ?, ?, 'TRANSFER', ?, 0, ?, ?, ?, ?, 'SUCCESSFUL', NULL, 0)`,
  ).run(randomUUID(), userId, from, amount, business.id, key, Date.now(), movement);
}

/** The number that a person has confirmed for payments, with the account's password. */
export function payoutOf(db: ServiceDatabase, userId: string): ReplyTo<typeof getPayoutInfo> {
  const user = getUserRow(db, userId, userId);
  return {
    phoneNumber: user?.payout_phone_number ?? null,
    network: (user?.payout_network ?? null) as MobileMoneyNetwork | null,
  };
}

interface Repeated {
  userId: string;
  key: string | null;
  /** Everything when absent. */
  amount?: unknown;
  /** As it was noted the first time. */
  destination: string;
  /** For people. */
  name: string;
}

/**
 * A key that has already moved money comes again, because a reply was lost. Over an hour later, or for another amount or
 * number, somebody may mean a new payment: they are told of the first one, and the next attempt pays.
 */
export function refuseIfMeantAnew(db: ServiceDatabase, asked: Repeated): Refusal | null {
  const first = db
    .prepare<[string, string | null], Payment>('SELECT * FROM wallet_payments WHERE user_id = ? AND key = ?')
    .get(asked.userId, asked.key);
  if (!first) return null;
  const isSame = first.amount === (asked.amount ?? first.amount) && first.destination === asked.destination;
  if (isSame && Date.now() - first.created_at < HOUR_MS) return null;
  const what = first.kind === 'TRANSFER' ? 'virés' : 'retirés';
  const to = isSame ? asked.name : first.kind === 'TRANSFER' ? 'votre commerce' : first.destination;
  const said = `${formatAmount(first.amount, 'XOF')} ont déjà été ${what} vers ${to}, le ${formatDateTime(first.created_at, 'fr')}.`;
  return refuse(409, `${said} Recommencez si vous voulez payer encore.`, { code: 'ALREADY_PAID' });
}

export const destinationText = destinationOf;
