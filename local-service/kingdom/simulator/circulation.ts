import type { ReferralSimulationOutcome } from '@/api/admin';
import { roundToCents } from '@/services/sales/saleMoney';
import { formatNumber } from '@/ui/format';
import type { ServiceDatabase } from '../../database';
import { refuse } from '../../refusals';
import { accounts, balanceOf, post } from '../../wallet/ledger';

// How a founder's own money goes round between made-up businesses. It comes back whole: the commission is a share of it
// and no addition.

const MOST_PASSES = 10_000_000;
const MOST_BUSINESSES = 1_000_000;
const NOTHING_THERE = "Rien à faire circuler : déposez d'abord de l'argent.";

export interface Round {
  businessCount: number;
  /** The founder's share of each purchase, a fraction. */
  commissionRate: number;
  hopCount: number;
}

function readCount(value: unknown, what: string, most: number): number {
  if (typeof value === 'number' && Number.isInteger(value) && value >= 1 && value <= most) return value;
  throw refuse(400, `Le nombre de ${what} va de 1 à ${formatNumber(most, 0, 'fr')}.`);
}

const readPasses = (value: unknown) => readCount(value, 'passages', MOST_PASSES);

/** What was sent, checked. */
export function readRound({ businessCount, commissionRate, hopCount }: Record<string, unknown>): Round {
  if (typeof commissionRate !== 'number' || !(commissionRate >= 0 && commissionRate <= 1)) {
    throw refuse(400, 'Le taux va de 0 à 100 %.');
  }
  return {
    businessCount: readCount(businessCount, 'commerces', MOST_BUSINESSES),
    commissionRate,
    hopCount: readPasses(hopCount),
  };
}

/**
 * With each pass a business spends all that it has at the next one, and the founder gets a share of the purchase. What
 * that comes to is worked out at once: ten million passes take no longer than ten.
 */
export function workOut(amount: number, { commissionRate, hopCount }: Round) {
  const paidAway = -Math.expm1(hopCount * Math.log1p(-commissionRate));
  return {
    volume: roundToCents(commissionRate > 0 ? (amount * paidAway) / commissionRate : amount * hopCount),
    commission: roundToCents(amount * paidAway),
  };
}

/** Sends all that the founder has in the simulation on its way, and back. */
export function circulate(db: ServiceDatabase, founderId: string, round: Round): ReferralSimulationOutcome {
  const founder = accounts.simulation(founderId);
  const amount = balanceOf(db, founder);
  if (amount === 0) throw refuse(409, NOTHING_THERE);
  const { volume, commission } = workOut(amount, round);
  const first = accounts.simulatedBusiness(founderId, 1);
  const last = accounts.simulatedBusiness(founderId, 1 + (round.hopCount % round.businessCount));
  const rest = amount - commission;
  post(db, {
    entries: [
      [founder, -amount],
      [first, amount],
      // All passes in one.
      [first, -amount],
      [founder, commission],
      [last, rest],
      // And back.
      [last, -rest],
      [founder, rest],
    ],
  });
  return {
    businessCount: round.businessCount,
    totalCycles: round.hopCount,
    totalVolume: volume,
    totalCommission: commission,
  };
}

// The circulation that goes on by itself: one for the whole service. Only its beginning is noted; what has come of it
// is worked out when somebody asks.

const PASSES_PER_SECOND = 250;
const KINGDOM = { businessCount: 1000, commissionRate: 0.001 };

interface Circulation {
  founder_id: string;
  max_hops: number;
  started_at: number;
}

export function createCirculationTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS circulation (
      founder_id TEXT NOT NULL,
      max_hops INTEGER NOT NULL,
      started_at INTEGER NOT NULL
    );
  `);
}

const findCirculation = (db: ServiceDatabase): Circulation | undefined =>
  db.prepare<[], Circulation>('SELECT * FROM circulation').get();

export function getContinuous(db: ServiceDatabase) {
  const running = findCirculation(db);
  if (!running) return { active: false, totalHopsRun: 0 };
  const passes = Math.floor(((Date.now() - running.started_at) / 1000) * PASSES_PER_SECOND);
  const totalHopsRun = Math.min(running.max_hops, Math.max(0, passes));
  return { active: totalHopsRun < running.max_hops, totalHopsRun };
}

export function startContinuous(db: ServiceDatabase, founderId: string, maxHops: unknown): void {
  const passes = readPasses(maxHops);
  if (getContinuous(db).active) throw refuse(409, 'Une circulation continue est déjà en cours.');
  stopContinuous(db);
  if (balanceOf(db, accounts.simulation(founderId)) === 0) throw refuse(409, NOTHING_THERE);
  db.prepare('INSERT INTO circulation VALUES (?, ?, ?)').run(founderId, passes, Date.now());
}

/** Gives how many passes there were. With a founder's id it leaves those of others alone. */
export function stopContinuous(db: ServiceDatabase, founderId?: string): number {
  const running = findCirculation(db);
  if (!running || (founderId && founderId !== running.founder_id)) return 0;
  const { totalHopsRun: hopCount } = getContinuous(db);
  db.prepare('DELETE FROM circulation').run();
  // The founder may have taken everything out meanwhile.
  const isLeft = balanceOf(db, accounts.simulation(running.founder_id)) > 0;
  if (hopCount > 0 && isLeft) circulate(db, running.founder_id, { ...KINGDOM, hopCount });
  return hopCount;
}
