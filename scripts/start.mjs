// Starts the local service and the app in a browser, and stops both on Ctrl-C.
// `--demo` begins with a shop that has articles, customers and a month of sales.
import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { installMissing, root } from './install.mjs';

const port = Number(process.env.PORT ?? 8081);
const servicePort = Number(process.env.SERVICE_PORT ?? port + 1);
const demo = process.argv.includes('--demo');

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
  ]),
  start('expo', ['start', '--web', '--port', port]),
];

console.log(`\nSORIMO: http://localhost:${port}   (Ctrl-C stops it)\n`);
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => stop(0));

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
