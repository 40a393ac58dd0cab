import type { RoyaumeMemberState } from '@/api/kingdom';
import { serviceTime } from '../clock';
import type { ServiceDatabase } from '../database';
import { inFrancs } from '../home/rates';
import { accounts, type EarnedBy } from '../wallet/ledger';
import { listVault } from '../wallet/statements';

const DAY_MS = 86_400_000;

const daysAgo = (days: number): string => new Date(Date.parse(serviceTime()) - days * DAY_MS).toISOString();

export const isThisMonth = (time: string): boolean => time.slice(0, 7) === serviceTime().slice(0, 7);

/** In francs. */
export interface Sales {
  total: number;
  count: number;
  last30Days: number;
  previous30Days: number;
}

export const NO_SALES: Sales = { total: 0, count: 0, last30Days: 0, previous30Days: 0 };

/** What businesses have sold, by the records that their phones sent. One that isn't in the map has sold nothing. */
export function salesOf(db: ServiceDatabase, businessIds: readonly string[]): Map<string, Sales> {
  const rows = db
    .prepare<object, Sales & { id: string; currency: string | null }>(
      `SELECT sale.owner_id AS id, business.body ->> 'default_currency' AS currency, count(*) AS count,
         sum(sale.body ->> 'total_amount') AS total,
         sum(iif(sale.body ->> 'sale_date' > @last, sale.body ->> 'total_amount', 0)) AS last30Days,
         sum(iif(sale.body ->> 'sale_date' BETWEEN @previous AND @last, sale.body ->> 'total_amount', 0)) AS previous30Days
       FROM records AS sale JOIN records AS business ON business.type = 'BUSINESS' AND business.id = sale.owner_id
       WHERE sale.type = 'SALE' AND sale.owner_id IN (SELECT value FROM json_each(@ids))
         AND sale.body ->> 'sale_status' IS NOT 'CANCELLED'
       GROUP BY sale.owner_id`,
    )
    .all({ ids: JSON.stringify(businessIds), last: daysAgo(30), previous: daysAgo(60) });
  return new Map(
    rows.map(({ id, currency, count, ...amounts }) => {
      const francs = (amount: number) => Math.round(inFrancs(amount, currency ?? 'XOF') * 100) / 100;
      return [
        id,
        {
          count,
          total: francs(amounts.total),
          last30Days: francs(amounts.last30Days),
          previous30Days: francs(amounts.previous30Days),
        },
      ];
    }),
  );
}

/** The sheet of a business says "slowing" by the same rule. */
export const isSlowing = ({ last30Days, previous30Days }: Sales): boolean =>
  last30Days < 0.7 * previous30Days;

export function stateOf(joinedAt: string, sales: Sales = NO_SALES): RoyaumeMemberState {
  if (isThisMonth(joinedAt)) return 'NEW';
  if (sales.last30Days === 0) return 'INACTIVE';
  return isSlowing(sales) ? 'SLOWING' : 'ACTIVE';
}

/** The people from whose phones, or the phones of whose businesses, something came within 30 days. */
export function activePeople(db: ServiceDatabase): Set<string> {
  const ids = db
    .prepare<object, string>(
      `SELECT owner_id FROM records WHERE type = 'USER' AND received_at > @since
       UNION
       SELECT body ->> 'owner_user_id' FROM records AS business
       WHERE type = 'BUSINESS'
         AND EXISTS (SELECT 1 FROM records WHERE owner_id = business.id AND received_at > @since)`,
    )
    .pluck()
    .all({ since: daysAgo(30) });
  return new Set(ids);
}

export interface Earned extends EarnedBy {
  id: string;
  at: string;
  /** The part of the purchase that came into the wallet. */
  amount: number;
}

/** Whatever a person has earned by what others bought, the latest first. */
export function listEarned(db: ServiceDatabase, userId: string): Earned[] {
  const account = accounts.wallet(userId);
  return db
    .prepare<object, { id: string; at: string; amount: number; earned: string }>(
      `SELECT id, moved_at AS at, hundredths / 100.0 AS amount, shown -> @path AS earned
       FROM entries JOIN movements ON number = movement
       WHERE account = @account AND shown -> @path IS NOT NULL
       ORDER BY number DESC`,
    )
    .all({ account, path: `$."${account}".earned` })
    .map(({ earned, ...movement }) => ({ ...(JSON.parse(earned) as EarnedBy), ...movement }));
}

/** What came back from cancelled bookings, also where it came back as cashback. */
export const refundedTo = (db: ServiceDatabase, userId: string): number =>
  sum(
    listVault(db, userId)
      .filter(({ qualifiedSide }) => qualifiedSide === 'refund')
      .map(({ amount }) => Number(amount)),
  );

export const sum = (amounts: readonly number[]): number =>
  Math.round(amounts.reduce((total, amount) => total + amount, 0) * 100) / 100;
