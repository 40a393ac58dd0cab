import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { ReceiptRow, SyncQueueRow } from '@/db/rows';
import { SYNC_DEPENDENCY_ORDER } from '@/db/syncQueue';
import { BLOCKED_RETRIES, IS_WAITING, refreshSyncStatus, updateSyncStatus } from './status';
import { PARTLY_UNSENT_SALES } from './unsentSales';

export interface SyncPushResult {
  success: boolean;
  /** Begins with "Connexion impossible" when the server was not reached. */
  errorMessage?: string;
  /** The server refuses the entry for good. */
  permanent?: boolean;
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

/** Sends what waits in the queue, one entry after another. While a pass runs, another call does nothing. */
export async function runSyncCycle(transport: SyncTransport): Promise<SyncCycleResult> {
  if (passRunning) return { attempted: 0, succeeded: 0, failed: 0 };
  passRunning = true;
  try {
    const db = await getDatabase();
    await db.run(`UPDATE sync_queue SET sync_status = 'FAILED' WHERE sync_status = 'PROCESSING'`);
    return await sendAll(db, await getWaitingEntries(db), transport);
  } finally {
    passRunning = false;
    refreshSyncStatus();
  }
}

/** Parents first; among equals, in the order in which they were written. */
export async function getWaitingEntries(db: Tx): Promise<SyncQueueRow[]> {
  const entries = await db.all<SyncQueueRow>(
    `SELECT * FROM sync_queue WHERE ${IS_WAITING} ORDER BY created_at, rowid`,
  );
  return entries.sort((a, b) => rankOf(a.entity_type) - rankOf(b.entity_type));
}

const ranks = new Map<string, number>(SYNC_DEPENDENCY_ORDER.map((type, index) => [type, index]));
const rankOf = (entityType: string): number => ranks.get(entityType) ?? ranks.size;

async function sendAll(db: Tx, entries: SyncQueueRow[], transport: SyncTransport): Promise<SyncCycleResult> {
  const result = { attempted: entries.length, succeeded: 0, failed: 0 };
  let unsentSales: Set<string> | undefined;
  for (const entry of entries) {
    if (entry.entity_type === 'RECEIPT') {
      // Other phones take a sale for whole once they have its receipt: it waits until the rest of the sale went.
      unsentSales ??= new Set(
        (await db.all<{ saleId: string }>(PARTLY_UNSENT_SALES)).map((row) => row.saleId),
      );
      if (unsentSales.size > 0 && unsentSales.has(await getReceiptSource(db, entry.entity_id))) continue;
    }
    await db.run(`UPDATE sync_queue SET sync_status = 'PROCESSING' WHERE id = ?`, [entry.id]);
    const reply = await transport.push(entry);
    if (reply.success) {
      await markCompleted(db, entry);
      result.succeeded++;
      continue;
    }
    const unreachable = reply.errorMessage?.startsWith('Connexion impossible') ?? false;
    await markFailed(db, entry, reply, unreachable);
    result.failed++;
    if (unreachable) {
      updateSyncStatus({ offline: true });
      break;
    }
  }
  if (result.failed === 0) updateSyncStatus({ offline: false });
  return result;
}

async function getReceiptSource(db: Tx, receiptId: string): Promise<string> {
  const receipt = await db.first<Pick<ReceiptRow, 'source_entity_id'>>(
    'SELECT source_entity_id FROM receipts WHERE id = ?',
    [receiptId],
  );
  return receipt?.source_entity_id ?? '';
}

async function markCompleted(db: Tx, entry: SyncQueueRow): Promise<void> {
  const now = nowISO();
  await db.run(
    `UPDATE sync_queue SET sync_status = 'COMPLETED', last_attempt_at = ?, updated_at = ? WHERE id = ?`,
    [now, now, entry.id],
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
  if (unreachable) return entry.retry_count;
  return reply.permanent ? Math.max(entry.retry_count, BLOCKED_RETRIES) : entry.retry_count + 1;
}
