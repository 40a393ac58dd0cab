import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { provideChromium } from '../../../scripts/chromium';

const root = join(__dirname, '../../..');

export const appFolder = join(root, '.local/web-app');

/** Stands in the built app for the service's address, which differs from run to run. */
export const SERVICE_PLACEHOLDER = 'http://service.placeholder.invalid';

/** Where the phones of the journeys are, and so the tests themselves: both have the same day. */
export const TIME_ZONE = 'Africa/Porto-Novo';

/** Runs once, before the test files share the work: a browser, and the app built for it. */
export default function prepareJourneys(): void {
  process.env.TZ = TIME_ZONE;
  provideChromium();
  buildWebApp();
}

/** Does nothing when the last build is newer than everything it is made of. */
function buildWebApp(): void {
  const builtAt = existsSync(join(appFolder, 'index.html'))
    ? statSync(join(appFolder, 'index.html')).mtimeMs
    : 0;
  const sources = [
    'src',
    'assets',
    'public',
    'app.json',
    'index.ts',
    'package-lock.json',
    'metro.config.js',
    'babel.config.js',
  ];
  if (sources.every((source) => newestChange(join(root, source)) < builtAt)) return;
  execFileSync(
    join(root, 'node_modules/.bin/expo'),
    ['export', '--platform', 'web', '--output-dir', appFolder],
    {
      cwd: root,
      env: {
        ...process.env,
        EXPO_OFFLINE: '1',
        EXPO_NO_TELEMETRY: '1',
        EXPO_PUBLIC_API_URL: SERVICE_PLACEHOLDER,
        // A journey that looks at a map answers there itself; for the others it can't be reached.
        EXPO_PUBLIC_MAP_URL: `${SERVICE_PLACEHOLDER}/maps`,
        EXPO_PUBLIC_JOURNEYS: '1',
      },
      stdio: ['ignore', 'ignore', 'inherit'],
    },
  );
}

function newestChange(path: string): number {
  if (!existsSync(path)) return 0;
  const stats = statSync(path);
  if (!stats.isDirectory()) return stats.mtimeMs;
  return Math.max(stats.mtimeMs, ...readdirSync(path).map((name) => newestChange(join(path, name))));
}
