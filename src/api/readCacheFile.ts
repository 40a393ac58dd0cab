import { openSqlite } from '@/platform/sqlite';
import type { SqliteConnection } from '@/platform/sqliteTypes';

let opening: Promise<SqliteConnection> | null = null;

/** The database file of the last known replies. An opening that failed stays failed until the app restarts. */
export function readCacheFile(): Promise<SqliteConnection> {
  opening ??= open();
  return opening;
}

async function open(): Promise<SqliteConnection> {
  const file = await openSqlite('sorimo_cache.db');
  await file.exec(`CREATE TABLE IF NOT EXISTS read_cache (
    k TEXT PRIMARY KEY NOT NULL,
    body TEXT NOT NULL,
    saved_at TEXT NOT NULL
  )`);
  return file;
}

/** Forgets every stored reply. Never fails. */
export async function clearReadCache(): Promise<void> {
  try {
    await (await readCacheFile()).run('DELETE FROM read_cache', []);
  } catch {
    // Without its file, the app works as if nothing had been stored.
  }
}
