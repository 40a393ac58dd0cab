import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { type FullShop, openFullShop } from './fullShop';

/** One thing that a trader waits for, and the same SQL without the app around it. */
export interface Measure {
  name: string;
  /** Runs before each of the two and is not measured. */
  prepare?(): unknown;
  /** Fewer for what takes seconds. */
  rounds?: number;
  app(): Promise<unknown>;
  bare(): unknown;
  end?(): unknown;
}

/** What each file of `measures/` exports as default. */
export type MakeMeasure = (shop: FullShop) => Measure | Promise<Measure>;

const WARM_UP_ROUNDS = 3;
const ROUNDS = 25;
const MEASURES = join(__dirname, 'measures');

/** Not the port of a service that somebody works with meanwhile. */
process.env.EXPO_PUBLIC_API_URL = 'http://127.0.0.1:8083';

async function main(): Promise<void> {
  const [wanted] = process.argv.slice(2);
  const shop = await openFullShop();
  console.log(row('', 'app', 'bare SQL', 'ratio'));
  for (const file of readdirSync(MEASURES).sort()) {
    if (wanted && !file.includes(wanted)) continue;
    const makeMeasure: MakeMeasure = require(join(MEASURES, file)).default;
    await report(await makeMeasure(shop));
  }
}

async function report(measure: Measure): Promise<void> {
  const app: number[] = [];
  const bare: number[] = [];
  // In turns, so that a busy moment of the machine meets both.
  for (let round = 0; round < WARM_UP_ROUNDS + (measure.rounds ?? ROUNDS); round++) {
    await measure.prepare?.();
    app.push(await time(measure.app));
    await measure.prepare?.();
    bare.push(await time(measure.bare));
  }
  await measure.end?.();
  const [ours, theirs] = [median(app.slice(WARM_UP_ROUNDS)), median(bare.slice(WARM_UP_ROUNDS))];
  console.log(
    row(measure.name, `${ours.toFixed(2)} ms`, `${theirs.toFixed(2)} ms`, (ours / theirs).toFixed(2)),
  );
}

async function time(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

const median = (times: number[]): number => times.sort((a, b) => a - b)[Math.floor(times.length / 2)]!;

const row = (name: string, ...numbers: string[]): string =>
  name.padEnd(48) + numbers.map((text) => text.padStart(12)).join('');

main();
