import { useEffect, useSyncExternalStore } from 'react';
import { loadSession, loadToken } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { newListeners } from '@/db/listeners';
import type { SyncQueueRow } from '@/db/rows';
import { IS_UNSENT } from '@/db/syncQueue';
import { whenCalm } from '@/services/calm';
import { findSender, IS_LEFT_BEHIND, MAY_LEAVE, WITH_SENDER } from './sender';

/** An entry that failed this often is not sent again until the user asks for it. */
export const BLOCKED_RETRIES = 20;

/** Which queue entries still wait for the server. */
export const IS_WAITING = `(sync_status IN ('PENDING', 'PROCESSING')
  OR (sync_status = 'FAILED' AND retry_count < ${BLOCKED_RETRIES}))`;
const IS_BLOCKED = `(sync_status = 'FAILED' AND retry_count >= ${BLOCKED_RETRIES})`;

/**
 * What stays in a business that the sender was removed from: changes, and once the service has refused something there, what
 * may be waiting for just that.
 */
const IS_GIVEN_UP = `(${IS_LEFT_BEHIND} AND (NOT ${MAY_LEAVE}
  OR +business_id IN (SELECT business_id FROM sync_queue WHERE ${IS_BLOCKED})))`;

/** What stays on the phone unless somebody does something about it. */
const NEEDS_CARE = `((${IS_BLOCKED} AND ${MAY_LEAVE}) OR ${IS_GIVEN_UP})`;

export interface SyncStatus {
  pending: number;
  blocked: number;
  /** The last push pass did not reach the server. */
  offline: boolean;
  /** Why nothing can be sent before the next sign-in: there is no token, or the service no longer takes it. */
  needsSignIn?: 'signedOut' | 'expired';
  /** What failed, in short. */
  diag?: string;
}

export interface BlockedOperation
  extends Pick<SyncQueueRow, 'id' | 'entity_type' | 'operation_type' | 'error_message' | 'created_at'> {
  /** The name of its business, when the user was removed from it: then no other try helps. */
  left_business: string | null;
}

let status: SyncStatus = { pending: 0, blocked: 0, offline: false };
const listeners = newListeners();

export const getSyncStatus = (): SyncStatus => status;

export function updateSyncStatus(changes: Partial<SyncStatus>): void {
  const next = { ...status, ...changes };
  const names = Object.keys(next) as (keyof SyncStatus)[];
  if (names.every((name) => next[name] === status[name])) return;
  status = next;
  listeners.tell();
}

/** The sync status for a screen, which is drawn again when it changes. */
export function useSyncStatus(): SyncStatus {
  useEffect(() => {
    void whenCalm().then(refreshSyncStatus);
  }, []);
  return useSyncExternalStore(listeners.add, getSyncStatus);
}

/** Counts what the signed-in person has to send. Never fails: without an answer the status stays as it was. */
export async function refreshSyncStatus(): Promise<void> {
  try {
    const db = await getDatabase();
    const sender = await findSender();
    const counts = await db.first<{ pending: number; blocked: number }>(
      `${WITH_SENDER} SELECT COUNT(CASE WHEN ${IS_WAITING} AND ${MAY_LEAVE} AND NOT ${IS_GIVEN_UP} THEN 1 END) AS pending,
         COUNT(CASE WHEN ${NEEDS_CARE} THEN 1 END) AS blocked
       FROM sync_queue WHERE ${IS_UNSENT}`,
      [sender],
    );
    const failed = await db.all<SyncQueueRow>(
      `${WITH_SENDER} SELECT * FROM sync_queue WHERE sync_status = 'FAILED' AND ${MAY_LEAVE}
       ORDER BY retry_count DESC LIMIT 20`,
      [sender],
    );
    updateSyncStatus({ ...counts, needsSignIn: await findNeed(), diag: describeFailures(failed) });
  } catch {}
}

let refusedToken: string | null = null;

/** What the service thinks of the session; another one is not concerned. */
export async function noteSession(is: 'accepted' | 'expired'): Promise<void> {
  refusedToken = is === 'expired' ? await loadToken() : null;
}

async function findNeed(): Promise<SyncStatus['needsSignIn']> {
  const session = await loadSession();
  if (!session) return undefined;
  if (!session.token) return 'signedOut';
  return session.token === refusedToken ? 'expired' : undefined;
}

function describeFailures(failed: SyncQueueRow[]): string | undefined {
  const texts = failed.map(
    (entry) =>
      `${entry.entity_type}/${entry.operation_type} x${entry.retry_count}: ${(entry.error_message ?? '').slice(0, 60)}`,
  );
  return [...new Set(texts)].slice(0, 4).join(' | ') || undefined;
}

/** The first 50, beginning with those that another try may help. */
export async function listBlockedOperations(): Promise<BlockedOperation[]> {
  const db = await getDatabase();
  return db.all<BlockedOperation>(
    `${WITH_SENDER} SELECT id, entity_type, operation_type, error_message, created_at,
       CASE WHEN ${IS_LEFT_BEHIND} THEN
         COALESCE((SELECT business_name FROM businesses WHERE id = sync_queue.business_id), '') END AS left_business
     FROM sync_queue WHERE ${IS_UNSENT} AND ${NEEDS_CARE} ORDER BY left_business IS NOT NULL, created_at LIMIT 50`,
    [await findSender()],
  );
}

/**
 * At each start a blocked entry gets one more try: what stood in its way may be gone. A removal stays, and the refused work
 * of months would each time hold up the sales of another shop.
 */
export async function tryBlockedOperationsOnce(): Promise<void> {
  const db = await getDatabase();
  await db.run(
    `${WITH_SENDER} UPDATE sync_queue SET retry_count = ${BLOCKED_RETRIES - 1} WHERE ${IS_BLOCKED} AND NOT ${IS_LEFT_BEHIND}`,
    [await findSender()],
  );
}

/** Lets the next push pass send blocked entries again. */
export async function retryBlockedOperations(): Promise<void> {
  const db = await getDatabase();
  await db.run(
    `UPDATE sync_queue SET sync_status = 'PENDING', retry_count = 0, updated_at = ? WHERE ${IS_BLOCKED}`,
    [nowISO()],
  );
  await refreshSyncStatus();
}
