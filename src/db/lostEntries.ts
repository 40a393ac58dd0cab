import { getDatabase, type Tx } from './connection';
import { nowISO } from './ids';
import { deleteNote, readNote, writeNote } from './notes';
import { ENTITY_TABLE_MAP, type EntityType, enqueueInOrder, IS_UNSENT } from './syncQueue';

// A rescue may lose records that waited to be sent, or only the entries of the queue that said so. The first can't be
// helped: the person is told how many. For the others the records themselves tell when they were written.

const LOSS = 'lost_unsent';

/** How many records waited to be sent and could not be read, as far as that is known. */
export type Loss = number | 'unknown';

/** What the last rescue has lost and nobody has read of yet. */
export async function findLoss(): Promise<Loss | null> {
  const note = await readNote(await getDatabase(), LOSS);
  if (note === null || note === 'unknown') return note;
  return Number(note);
}

export const noteLoss = (db: Tx, loss: Loss) => writeNote(db, LOSS, String(loss));

/** Call it when the person has read of it. */
export const forgetLoss = async () => deleteNote(await getDatabase(), LOSS);

/** For a rescue that has copied all it can: queues what would never be sent, and notes how much is gone. */
export async function settleWaiting(db: Tx): Promise<void> {
  const missing = await listMissingEntries(db);
  const lost = await dropEntriesWithoutRecord(db);
  if (!missing) {
    await queueWritten(db, [[daysAgo(DAYS_SENT_AGAIN), LATEST]]);
    await noteLoss(db, 'unknown');
    return;
  }
  const spans = missing.map((at) => [shift(at, -WRITTEN_BEFORE_MS), at] as const);
  const found = missing.length > 0 ? await queueWritten(db, spans) : 0;
  const loss = lost + Math.max(0, missing.length - found);
  if (loss > 0) await noteLoss(db, loss);
}

/**
 * For an account that was begun on this phone and that the service doesn't know yet: it has none of the records, and only
 * the entry of its creation tells whose they are once the person signs in. Another person's shop on this phone may be
 * large, and was sent long ago.
 */
export async function queueFromBeginning(db: Tx, userId: string): Promise<void> {
  const shops = await db.all<{ id: string }>('SELECT id FROM main.businesses WHERE owner_user_id = ?', [
    userId,
  ]);
  await queueWritten(db, [['', LATEST]], [userId, ...shops.map(({ id }) => id)]);
  await db.run(
    `UPDATE main.sync_queue SET operation_type = 'CREATE' WHERE entity_type = 'USER' AND entity_id = ? AND ${IS_UNSENT}`,
    [userId],
  );
}

/** Such an entry would count as sent. */
async function dropEntriesWithoutRecord(db: Tx): Promise<number> {
  const lost = new Set<string>();
  for (const [type, table] of Object.entries(ENTITY_TABLE_MAP)) {
    const which = `${IS_UNSENT} AND entity_type = ? AND entity_id NOT IN (SELECT id FROM main.${table})`;
    const entries = await db.all<{ entity_id: string }>(
      `SELECT entity_id FROM main.sync_queue WHERE ${which}`,
      [type],
    );
    if (entries.length === 0) continue;
    for (const { entity_id } of entries) lost.add(entity_id);
    await db.run(`DELETE FROM main.sync_queue WHERE ${which}`, [type]);
  }
  return lost.size;
}

/** When the entries were written that are not in the new file; null when nobody knows. */
async function listMissingEntries(db: Tx): Promise<string[] | null> {
  try {
    // The index lies on pages of its own.
    const times = await db.all<{ at: string; missing: number }>(
      `SELECT at, waiting - coalesce(known, 0) AS missing
       FROM (SELECT created_at AS at, count(*) AS waiting FROM damaged.sync_queue INDEXED BY idx_sync_queue_status
             WHERE ${IS_UNSENT} GROUP BY created_at)
       LEFT JOIN (SELECT created_at AS at, count(*) AS known FROM main.sync_queue
                  WHERE ${IS_UNSENT} GROUP BY created_at) USING (at)
       WHERE waiting > coalesce(known, 0)`,
    );
    return times.flatMap(({ at, missing }) => Array<string>(missing).fill(at));
  } catch {
    return null;
  }
}

/** A record is written a moment before its entry, in the same transaction. */
const WRITTEN_BEFORE_MS = 10_000;
/** Where even the times are lost. The service takes a record that it has for what it is. */
const DAYS_SENT_AGAIN = 30;
const LATEST = '9';

const shift = (time: string, byMs: number): string => new Date(Date.parse(time) + byMs).toISOString();
const daysAgo = (days: number): string => shift(nowISO(), -days * 86_400_000);

/** Where a record says whose it is, when it isn't in `business_id`. */
const OWNERS: Partial<Record<EntityType, string>> = {
  USER: 'id',
  BUSINESS: 'id',
  USER_DEVICE: 'user_id',
  FAVORITE: 'owner_id',
  SALE_ITEM: '(SELECT business_id FROM main.sales WHERE id = sale_id)',
  QUOTE_ITEM: '(SELECT business_id FROM main.quotes WHERE id = quote_id)',
  OPPORTUNITY_ITEM: '(SELECT business_id FROM main.opportunities WHERE id = opportunity_id)',
};

const TIMES = ['updated_at', 'created_at', 'generated_at', 'last_confirmed_at', 'computed_at'];

const wasWritten = (time: string | undefined): string =>
  `EXISTS (SELECT 1 FROM json_each(?) WHERE record.${time} BETWEEN value ->> 0 AND value ->> 1)`;

/** Queues what was written in these spans of time, of all owners or only of these, and gives how much was. */
async function queueWritten(
  db: Tx,
  spans: (readonly [from: string, to: string])[],
  owners?: readonly string[],
): Promise<number> {
  const byOwner = new Map<string, [EntityType, string][]>();
  let written = 0;
  for (const [type, table] of Object.entries(ENTITY_TABLE_MAP) as [EntityType, string][]) {
    const columns = await db.all<{ name: string }>(`PRAGMA main.table_info(${table})`);
    const time = TIMES.find((one) => columns.some(({ name }) => name === one));
    const rows = await db.all<{ id: string; owner: string | null }>(
      `SELECT id, ${OWNERS[type] ?? 'business_id'} AS owner FROM main.${table} record
       WHERE ${wasWritten(time)}
         AND id NOT IN (SELECT entity_id FROM main.sync_queue WHERE ${IS_UNSENT})`,
      [JSON.stringify(spans)],
    );
    for (const { id, owner } of rows) {
      if (!owner || (owners && !owners.includes(owner))) continue;
      written++;
      // The service gives people their places, and an owner has theirs without.
      if (type === 'BUSINESS_USER') continue;
      if (!byOwner.has(owner)) byOwner.set(owner, []);
      byOwner.get(owner)!.push([type, id]);
    }
  }
  // As changes: a pass asks first what others have written meanwhile.
  for (const [businessId, records] of byOwner) {
    await enqueueInOrder(db, { businessId, operationType: 'UPDATE' }, records);
  }
  // The service may never have heard of a new business, and takes nothing that belongs to an unknown one.
  await db.run(
    `UPDATE main.sync_queue SET operation_type = 'CREATE' WHERE entity_type = 'BUSINESS' AND ${IS_UNSENT}
       AND entity_id IN (SELECT id FROM main.businesses record WHERE ${wasWritten('created_at')})
       ${owners ? 'AND entity_id IN (SELECT value FROM json_each(?))' : ''}`,
    [JSON.stringify(spans), ...(owners ? [JSON.stringify(owners)] : [])],
  );
  return written;
}
