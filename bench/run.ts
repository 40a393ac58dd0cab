import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import '../tests/support/serviceAddress';
import { getDatabase } from '@/db/connection';
import { median } from '../tests/support/median';
import { type FullShop, openFullShop } from './fullShop';

/** One thing that a trader waits for, and the same SQL without the app around it. */
export interface Measure {
  name: string;
  /** Runs before each of the two and is not measured. */
  prepare?(): unknown;
  app(): Promise<unknown>;
  bare(): unknown;
  /** Fewer than usual, for what takes seconds. */
  rounds?: number;
  /** Runs after the last round. Returns what else there is to say. */
  finish?(): Promise<string>;
}

/** What each file of `measures/` exports as default. */
export type MakeMeasure = (shop: FullShop) => Measure | Promise<Measure>;

const ROUNDS = 25;
const MEASURES = join(__dirname, 'measures');

async function main(): Promise<void> {
  const [wanted] = process.argv.slice(2);
  const shop = await openFullShop();
  if (wanted === 'phone') {
    await (await import('./firstSignIn')).measureFirstSignIn(shop);
    await (await import('./sellersPhone')).measureSellersPhone(shop);
    return (await import('./phone')).measurePhone();
  }
  console.log(row('', 'app', 'bare SQL', 'ratio'));
  for (const file of readdirSync(MEASURES).sort()) {
    if (wanted && !file.includes(wanted)) continue;
    const makeMeasure: MakeMeasure = require(join(MEASURES, file)).default;
    // The one before may have opened the file anew.
    await report(await makeMeasure({ ...shop, db: await getDatabase() }), shop.bare);
  }
}

async function report(measure: Measure, log: FullShop['bare']): Promise<void> {
  const app: number[] = [];
  const bare: number[] = [];
  // In turns, so that a busy moment of the machine meets both.
  const { rounds = ROUNDS } = measure;
  const warmUp = Math.ceil(rounds / 10);
  /** The database clears up its log after every so many writes: that would meet the one or the other. */
  const prepare = async () => {
    await measure.prepare?.();
    log.pragma('wal_checkpoint(TRUNCATE)');
  };
  for (let round = 0; round < warmUp + rounds; round++) {
    await prepare();
    app.push(await time(measure.app));
    await prepare();
    bare.push(await time(measure.bare));
  }
  const [ours, theirs] = [median(app.slice(warmUp)), median(bare.slice(warmUp))];
  console.log(
    row(measure.name, `${ours.toFixed(2)} ms`, `${theirs.toFixed(2)} ms`, (ours / theirs).toFixed(2)),
    (await measure.finish?.()) ?? '',
  );
}

async function time(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

const row = (name: string, ...numbers: string[]): string =>
  name.padEnd(48) + numbers.map((text) => text.padStart(12)).join('');

void main().then(() => process.exit());
