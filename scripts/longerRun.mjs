// Three phones live through 50 hard lives of 500 steps each, and as many weeks, side by side: `npm run longer`. STEPS, SEED
// and SEEDS choose others; PROCESSES says how many run at once.
import { spawn } from 'node:child_process';

const { STEPS = '500', SEED = '1', SEEDS = '50', PROCESSES = '4' } = process.env;
const first = Number(SEED);
const seeds = Number(SEEDS);
const processes = Math.min(Number(PROCESSES), seeds);
const share = Math.ceil(seeds / processes);

const live = (from, count) =>
  new Promise((resolve) => {
    const env = { ...process.env, STEPS, SEED: String(from), SEEDS: String(count) };
    const args = [
      'jest',
      '--selectProjects',
      'unit',
      '--runInBand',
      'tests/twoPhones.test.ts',
      '-t',
      'three phones',
    ];
    spawn('npx', args, { env, stdio: 'inherit' }).on('exit', resolve);
  });

const runs = [];
for (let from = first; from < first + seeds; from += share) {
  runs.push(live(from, Math.min(share, first + seeds - from)));
}
process.exitCode = (await Promise.all(runs)).some((code) => code !== 0) ? 1 : 0;
