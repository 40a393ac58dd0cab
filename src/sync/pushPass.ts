import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { SyncQueueRow } from '@/db/rows';
import { IS_UNSENT } from '@/db/syncQueue';
import { noteSent } from './justSent';
import { checkEmployment } from './myBusinesses';
import { checkAgainst, hasGrownOld, hearNews } from './news';
import { beginNextPassBehind, PushLine, parentsFirst } from './pushLine';
import { findSender, IS_LEFT_BEHIND, MAY_LEAVE, WITH_SENDER } from './sender';
import { BLOCKED_RETRIES, IS_WAITING, noteSession, refreshSyncStatus, updateSyncStatus } from './status';

export interface SyncPushResult {
  success: boolean;
  /** Nothing had to be sent: that tells nothing about the service. */
  unasked?: true;
  /** Begins with "Connexion impossible" when the server was not reached. */
  errorMessage?: string;
  /** The server refuses the entry for good. */
  permanent?: boolean;
  /**
   * What may have failed in place of the entry: the service or the way to it, a session that has expired, or there is
   * no token and nothing can be sent.
   */
  cause?: 'service' | 'expired' | 'signedOut';
}

/** Sends one queue entry; it leaves the queue itself alone. */
export interface SyncTransport {
  push(entry: SyncQueueRow): Promise<SyncPushResult>;
}

export interface SyncCycleResult {
  attempted: number;
  succeeded: number;
  failed: number;
}

let passRunning = false;
let isAnotherWanted = false;
let lastPassEndedAt = Number.NEGATIVE_INFINITY;

/** None while a pass runs. */
export const millisecondsSincePass = (): number => (passRunning ? 0 : performance.now() - lastPassEndedAt);

/**
 * Sends what waits, beside whatever the caller does next. What was written while a pass runs, that one may have missed:
 * another follows it. What fails is sent again later.
 */
export function startPass(transport: SyncTransport): void {
  if (passRunning) isAnotherWanted = true;
  else runSyncCycle(transport).catch(() => {});
}

/** Sends what waits in the queue, one entry after another. While a pass runs, another call does nothing. */
export async function runSyncCycle(transport: SyncTransport): Promise<SyncCycleResult> {
  if (passRunning) return { attempted: 0, succeeded: 0, failed: 0 };
  passRunning = true;
  isAnotherWanted = false;
  const sendMore = () => startPass(transport);
  let hasMore = false;
  try {
    const db = await getDatabase();
    await db.run(`UPDATE sync_queue SET sync_status = 'FAILED' WHERE sync_status = 'PROCESSING'`);
    const news = await hearNews(db, sendMore);
    const entries = await getWaitingEntries(db);
    const mayLeave = await checkAgainst(news, db);
    const { held, ...result } = await sendAll(db, entries, { transport, mayLeave });
    // Thousands of changed articles take longer than news stay fresh. Whatever was refused waits for the next minute.
    hasMore = held > 0 && held === result.failed && result.succeeded > 0 && hasGrownOld(news);
    return result;
  } finally {
    passRunning = false;
    lastPassEndedAt = performance.now();
    void refreshSyncStatus();
    if (hasMore || isAnotherWanted) sendMore();
  }
}

/** What the signed-in person may send. Parents first; among equals, in the order in which they were written. */
export async function getWaitingEntries(db: Tx): Promise<SyncQueueRow[]> {
  return parentsFirst(
    await db.all<SyncQueueRow>(
      `${WITH_SENDER} SELECT * FROM sync_queue WHERE ${IS_WAITING} AND ${MAY_LEAVE} ORDER BY created_at, rowid`,
      [await findSender()],
    ),
  );
}

/** After so many failures in a row for which the entries may not be to blame, a pass ends. */
const ENOUGH_FAILURES = 3;

interface Way {
  transport: SyncTransport;
  mayLeave: (entry: SyncQueueRow) => boolean;
}

async function sendAll(
  db: Tx,
  entries: SyncQueueRow[],
  { transport, mayLeave }: Way,
): Promise<SyncCycleResult & { held: number }> {
  const result = { attempted: entries.length, succeeded: 0, failed: 0, held: 0 };
  const line = new PushLine(db, entries);
  const excused: SyncQueueRow[] = [];
  const refusing = new Set<string>();
  const added: string[] = [];
  let failuresInARow = 0;
  let hasGotThrough = false;
  let isLost = false;

  for await (const entry of line) {
    if (!mayLeave(entry)) {
      line.lacks(entry);
      result.failed++;
      result.held++;
      continue;
    }
    await db.run(`UPDATE sync_queue SET sync_status = 'PROCESSING' WHERE id = ?`, [entry.id]);
    const reply = await transport.push(entry);
    if (reply.success) {
      await markCompleted(db, entry);
      line.has(entry);
      if (entry.operation_type === 'CREATE') added.push(entry.entity_id);
      result.succeeded++;
      if (reply.unasked) continue;
      failuresInARow = 0;
      hasGotThrough = true;
      isLost = false;
      await noteSession('accepted');
      continue;
    }

    const unreachable = reply.errorMessage?.startsWith('Connexion impossible') ?? false;
    await markFailed(db, entry, reply, unreachable);
    if (reply.permanent) refusing.add(entry.business_id);
    line.lacks(entry);
    result.failed++;
    isLost = unreachable;
    if (reply.cause === 'expired') await noteSession('expired');
    if (reply.cause === 'expired' || reply.cause === 'service') {
      excused.push(entry);
      if (++failuresInARow < ENOUGH_FAILURES) continue;
      await beginNextPassBehind(db, entry);
    }
    if (unreachable || reply.cause) break;
  }
  if (added.length > 0) await completeLateChanges(db, added);
  checkEmployment(refusing).catch(() => {});
  // The service was well, after all.
  if (hasGotThrough) await blame(db, excused);
  if (isLost) updateSyncStatus({ offline: true });
  else if (hasGotThrough || result.failed === 0) updateSyncStatus({ offline: false });
  return result;
}

async function markCompleted(db: Tx, entry: SyncQueueRow): Promise<void> {
  noteSent(entry.id);
  const now = nowISO();
  await db.run(
    `UPDATE sync_queue SET sync_status = 'COMPLETED', last_attempt_at = ?, updated_at = ? WHERE id = ?`,
    [now, now, entry.id],
  );
}

/** Where somebody was removed, nothing changes any more: a new record took all of its changes along. */
async function completeLateChanges(db: Tx, added: string[]): Promise<void> {
  await db.run(
    `${WITH_SENDER} UPDATE sync_queue SET sync_status = 'COMPLETED', updated_at = ?
     WHERE ${IS_UNSENT} AND ${IS_LEFT_BEHIND} AND entity_id IN (SELECT value FROM json_each(?))`,
    [await findSender(), nowISO(), JSON.stringify(added)],
  );
}

async function markFailed(
  db: Tx,
  entry: SyncQueueRow,
  reply: SyncPushResult,
  unreachable: boolean,
): Promise<void> {
  const now = nowISO();
  await db.run(
    `UPDATE sync_queue SET sync_status = 'FAILED', retry_count = ?, last_attempt_at = ?, error_message = ?,
       updated_at = ? WHERE id = ?`,
    [retriesAfter(entry, reply, unreachable), now, reply.errorMessage ?? null, now, entry.id],
  );
}

/** A lost connection blocks nothing, whatever else the reply says. */
function retriesAfter(entry: SyncQueueRow, reply: SyncPushResult, unreachable: boolean): number {
  if (unreachable || reply.cause) return entry.retry_count;
  return reply.permanent ? Math.max(entry.retry_count, BLOCKED_RETRIES) : entry.retry_count + 1;
}

const blame = (db: Tx, entries: SyncQueueRow[]) =>
  db.run('UPDATE sync_queue SET retry_count = retry_count + 1 WHERE id IN (SELECT value FROM json_each(?))', [
    JSON.stringify(entries.map(({ id }) => id)),
  ]);
