// Runs every check and ends with one line that counts them. `--quick` leaves out the browser journeys.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { installMissing, root } from './install.mjs';

const quick = process.argv.includes('--quick');
const failures = [];
let passed = 0;

installMissing();
check('formatting and lint', 'biome', ['ci', '.', '--diagnostic-level=warn', '--error-on-warnings']);
check('types', 'tsc', ['--noEmit']);
jest('unit');
if (!quick) {
  jest('journeys');
  jest('speed', '--runInBand');
}

for (const failure of failures) console.log(`FAILED ${failure}`);
console.log(`${passed} passed, ${failures.length} failed`);
process.exit(failures.length ? 1 : 0);

function check(name, command, args) {
  console.log(`\n— ${name}`);
  if (run(command, args) === 0) passed++;
  else fail(name);
}

function jest(project, ...options) {
  console.log(`\n— ${project} tests`);
  const report = join(root, '.local', `jest-${project}.json`);
  mkdirSync(join(root, '.local'), { recursive: true });
  rmSync(report, { force: true });
  const status = run('jest', ['--selectProjects', project, '--json', `--outputFile=${report}`, ...options]);
  if (!existsSync(report)) return fail(`${project} tests did not run`);
  const { testResults, numPassedTests } = JSON.parse(readFileSync(report, 'utf8'));
  passed += numPassedTests;
  const before = failures.length;
  for (const file of testResults) {
    const name = file.name.slice(root.length + 1);
    const broken = file.assertionResults.filter((test) => test.status === 'failed');
    for (const test of broken) fail(`${name}: ${test.fullName}`);
    if (file.status === 'failed' && broken.length === 0) fail(`${name} did not run`);
  }
  if (status !== 0 && failures.length === before) fail(`${project} tests ended with status ${status}`);
}

function fail(name) {
  failures.push(name);
}

function run(command, args) {
  const env = { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };
  // Jest's machine-readable report goes to its file; what people read comes on the error stream.
  const stdio = ['ignore', command === 'jest' ? 'ignore' : 'inherit', 'inherit'];
  return spawnSync(join(root, 'node_modules/.bin', command), args, { cwd: root, env, stdio }).status;
}
