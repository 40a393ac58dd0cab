// Starts the local service and the app in a browser, and stops both on Ctrl-C.
// `--demo` begins with a shop that has articles, customers and a month of sales; `--members 10000` adds as many people
// to the kingdom of its owner.
import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { connect } from 'node:net';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { installMissing, root } from './install.mjs';

const port = Number(process.env.PORT ?? 8081);
const servicePort = Number(process.env.SERVICE_PORT ?? port + 1);
const demo = process.argv.includes('--demo');
const members = process.argv.indexOf('--members');

for (const wanted of [port, servicePort]) {
  if (!(await isInUse(wanted))) continue;
  console.error(`Port ${wanted} is in use by another program. Start on others: PORT=${port + 9} npm start`);
  process.exit(1);
}
installMissing();
mkdirSync(join(root, '.local'), { recursive: true });

const env = {
  EXPO_PUBLIC_API_URL: `http://127.0.0.1:${servicePort}`,
  ...process.env,
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  BROWSER: 'none',
};
const data = join('.local', demo ? 'demo.sqlite' : 'service.sqlite');
const running = [
  start('tsx', [
    '--tsconfig',
    'tsconfig.node.json',
    'local-service/main.ts',
    '--port',
    servicePort,
    '--data',
    data,
    ...(demo ? ['--demo'] : []),
    ...(members > 0 ? process.argv.slice(members, members + 2) : []),
  ]),
  start('expo', ['start', '--web', '--port', port]),
];

for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => stop(0));

const address = `http://localhost:${port}`;
await buildFirstBundle();
if (process.exitCode === undefined) {
  console.log(`\nSORIMO: ${address}   (Ctrl-C stops it)`);
  if (demo) console.log(`Sign in as ${await describeOwner()}`);
  console.log();
}

/** Whether somebody answers there, as a browser would find out. */
function isInUse(wanted) {
  return new Promise((resolve) => {
    const socket = connect({ port: wanted, host: 'localhost' });
    socket.on('error', () => resolve(false));
    socket.on('connect', () => {
      socket.destroy();
      resolve(true);
    });
  });
}

async function describeOwner() {
  const { tsImport } = await import('tsx/esm/api');
  const { DEMO_OWNER } = await tsImport('../local-service/demo/people.ts', import.meta.url);
  return `${DEMO_OWNER.pseudo}, password ${DEMO_OWNER.password}`;
}

/** Asks for the page's code as a browser would: on a fresh machine it takes most of a minute. */
async function buildFirstBundle() {
  console.log('Building the app …');
  while (process.exitCode === undefined) {
    try {
      const page = await (await fetch(address)).text();
      const [, script] = page.match(/<script src="([^"]+)"/) ?? [];
      await (await fetch(new URL(script, address))).arrayBuffer();
      return;
    } catch {
      await setTimeout(500);
    }
  }
}

function start(command, args) {
  const child = spawn(join(root, 'node_modules/.bin', command), args.map(String), {
    cwd: root,
    env,
    stdio: 'inherit',
  });
  child.on('exit', (code) => stop(code ?? 0));
  return child;
}

function stop(code) {
  for (const child of running) child.kill('SIGTERM');
  process.exitCode = code;
}
