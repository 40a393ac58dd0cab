import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '..');

/** Installs the packages when one is missing or has another version than the lock file says. */
export function installMissing() {
  const installed = packagesOf('node_modules/.package-lock.json');
  const isThere = ([path, { version, optional }]) => optional || installed[path]?.version === version;
  // The first is the project itself.
  if (Object.entries(packagesOf('package-lock.json')).slice(1).every(isThere)) return;
  console.log('Installing packages: this takes some minutes …');
  const { status } = spawnSync('npm', ['ci', '--no-fund', '--no-audit'], { cwd: root, stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}

function packagesOf(lockFile) {
  const path = join(root, lockFile);
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')).packages : {};
}
