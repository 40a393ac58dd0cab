import { nowISO } from '@/db/ids';
import type { SqliteConnection } from '@/platform/sqliteTypes';
import { readCacheFile } from './readCacheFile';
import { loadSession, type StoredSession } from './sessionStorage';

export { clearReadCache } from './readCacheFile';

export interface CachedRead {
  data: unknown;
  cachedAt: string;
}

/** Always asked afresh: a stale answer here would mislead about money or access. */
const NEVER_CACHED = ['/wallet/quote', '/wallet/status/', '/wallet/pin', '/withdraw-info', '/otp', '/auth/'];
const isNeverCached = (path: string) => NEVER_CACHED.some((part) => path.includes(part));

/** Asked about another place each time, so that the copies would fill the phone and tell where it has been. */
const ABOUT_PLACES = ['/opportunities/discover?', '/businesses/discover?', '/geocode/search?'];
const PLACES_KEPT = 10;

const keyFor = (session: StoredSession, path: string) => `${session.phoneNumber}|${path}`;

/** Keeps data under a path, as if a read had brought them. */
export const saveRead = (path: string, data: unknown): Promise<void> => saveReply(path, JSON.stringify(data));

/** Stores the reply to a read. A reply to a question asked by someone who is no longer signed in is dropped. */
export async function saveReply(path: string, json: string, askedBy?: StoredSession): Promise<void> {
  if (isNeverCached(path)) return;
  try {
    const session = await loadSession();
    if (!session || (askedBy && askedBy.token !== session.token)) return;
    const file = await readCacheFile();
    await file.run('INSERT OR REPLACE INTO read_cache (k, body, saved_at) VALUES (?, ?, ?)', [
      keyFor(session, path),
      json,
      nowISO(),
    ]);
    const question = ABOUT_PLACES.find((start) => path.startsWith(start));
    if (question) await forgetOldPlaces(file, keyFor(session, question));
  } catch {
    // The cache is a convenience: the fresh reply is there.
  }
}

async function forgetOldPlaces(file: SqliteConnection, keyStart: string): Promise<void> {
  const ofQuestion = 'FROM read_cache WHERE substr(k, 1, length(?)) = ?';
  await file.run(
    `DELETE ${ofQuestion} AND k NOT IN (SELECT k ${ofQuestion} ORDER BY saved_at DESC, rowid DESC LIMIT ${PLACES_KEPT})`,
    [keyStart, keyStart, keyStart, keyStart],
  );
}

/** Says that the stored reply is still what the service answers. False when none is stored. */
export async function renewRead(path: string, askedBy: StoredSession): Promise<boolean> {
  try {
    const file = await readCacheFile();
    const { changes } = await file.run('UPDATE read_cache SET saved_at = ? WHERE k = ?', [
      nowISO(),
      keyFor(askedBy, path),
    ]);
    return changes > 0;
  } catch {
    return false;
  }
}

/** The last known reply to a read, or null. */
export async function loadRead(path: string): Promise<CachedRead | null> {
  if (isNeverCached(path)) return null;
  try {
    const session = await loadSession();
    if (!session) return null;
    const file = await readCacheFile();
    const [row] = await file.all<{ body: string; saved_at: string }>(
      'SELECT body, saved_at FROM read_cache WHERE k = ?',
      [keyFor(session, path)],
    );
    return row ? { data: JSON.parse(row.body), cachedAt: row.saved_at } : null;
  } catch {
    return null;
  }
}

let doubtedAt = '';

/** A screen couldn't be drawn, and a copy may be why: none that is there now is shown before the service was asked. */
export function doubtCopies(): void {
  doubtedAt = nowISO();
}

/** What a screen shows until the service has answered, or null. */
export async function loadEarlyRead(path: string): Promise<CachedRead | null> {
  const copy = await loadRead(path);
  return copy && copy.cachedAt > doubtedAt ? copy : null;
}
