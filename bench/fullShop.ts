import { copyFileSync, existsSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import BetterSqlite from 'better-sqlite3';
import { type Database, getDatabase } from '@/db/connection';
import { createFurtherIndexes } from '@/db/furtherIndexes';
import { SCHEMA_VERSION } from '@/db/migrations';
import { initDatabase } from '@/db/start';
import { keepSqliteIn } from '@/platform/sqlite.node';
import { openTradingShop } from '../tests/support/shop';
import { FILLED_WITH, fillShop } from './fillShop';

const FOLDER = join(__dirname, '../.local/bench');
const KEPT = join(FOLDER, `full-shop-${SCHEMA_VERSION}-${FILLED_WITH}.db`);
const IN_USE = join(FOLDER, 'in-use.db');

export interface FullShop {
  userId: string;
  businessId: string;
  db: Database;
  /** The same file on a connection of its own, with nothing of ours in between. */
  bare: BetterSqlite.Database;
}

/** A shop after a busy year, opened as the app opens it. It is filled once; each call gets a fresh copy. */
export async function openFullShop(): Promise<FullShop> {
  mkdirSync(FOLDER, { recursive: true });
  for (const suffix of ['', '-wal', '-shm']) rmSync(IN_USE + suffix, { force: true });
  const isKept = existsSync(KEPT);
  if (isKept) copyFileSync(KEPT, IN_USE);
  keepSqliteIn('sorimo.db', IN_USE);
  await initDatabase();
  const bare = new BetterSqlite(IN_USE);
  bare.pragma('foreign_keys = ON');
  if (!isKept) {
    await initDatabase(); // A new file has all of its indexes from the second start on.
    await createFurtherIndexes();
    fillShop(bare, await openTradingShop());
    for (const old of readdirSync(FOLDER).filter((name) => name.startsWith('full-shop')))
      rmSync(join(FOLDER, old));
    bare.prepare('VACUUM INTO ?').run(`${KEPT}.part`);
    renameSync(`${KEPT}.part`, KEPT);
  }
  await createFurtherIndexes();
  const shop = bare.prepare('SELECT id AS businessId, owner_user_id AS userId FROM businesses').get();
  return { ...(shop as { businessId: string; userId: string }), db: await getDatabase(), bare };
}

/** Makes the app go on with another file; a new one is a new phone. */
export async function switchToFile(path: string): Promise<void> {
  keepSqliteIn('sorimo.db', path);
  await breakConnection();
  await initDatabase();
  await createFurtherIndexes();
}

/** The app opens its file anew only after an error that names a broken connection. */
export async function breakConnection(): Promise<void> {
  const { warn } = console;
  console.warn = () => {};
  await (await getDatabase()).exec('SELECT NullPointerException').catch(() => {});
  console.warn = warn;
}
