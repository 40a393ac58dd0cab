import {
  type ChangeNote,
  forgetChanges,
  IS_CHANGE_NOTE,
  isJustSent,
  NOTED_ENTRY,
  shorten,
} from '@/db/changedColumns';
import type { Tx } from '@/db/connection';
import { changeRecord } from '@/db/syncedRecords';
import { ENTITY_TABLE_MAP, type EntityType, getEntityRow } from '@/db/syncQueue';
import { type Columns, setColumns } from '@/db/writeRow';
import { isFinal } from './finalStates';
import type { PulledRow } from './references';
import { IS_WAITING } from './status';

/** A record that was changed here, of which the service doesn't have all changes. */
interface ChangedRecord {
  id: string;
  businessId: string;
  entryIds: string[];
  /** What the service last had in the changed columns, and the record's time then. */
  before: Columns;
  /** When each column was changed. */
  changedAt: Record<string, string>;
}

/**
 * Stores pulled rows and makes the changes of this phone anew in them, which queues them again. Where another phone has
 * changed the same column, the later change counts.
 */
export async function underOwnChanges<Result>(
  tx: Tx,
  { type, rows }: { type: EntityType; rows: PulledRow[] },
  store: () => Promise<Result>,
): Promise<Result> {
  const changed: [ChangedRecord, Columns][] = [];
  for (const record of await findChangedRecords(tx, type, rows)) {
    const row = (await getEntityRow(tx, type, record.id)) as Columns | null;
    if (!row) continue;
    changed.push([record, row]);
    // Whatever is newer than what the service last had is news.
    await setColumns(tx, ENTITY_TABLE_MAP[type], record.id, { updated_at: record.before.updated_at! });
  }
  const result = await store();
  for (const [record, row] of changed) await changeAnew(tx, type, record, row);
  return result;
}

/** Columns that follow from one another: half of one phone's and half of another's would be true for neither. */
const TOGETHER: Partial<Record<EntityType, readonly string[]>> = {
  CUSTOMER_DEBT: ['remaining_amount', 'debt_status'],
  CHANGE_DUE: ['amount_due', 'remaining_due', 'amount_returned', 'status'],
};

async function changeAnew(tx: Tx, type: EntityType, record: ChangedRecord, row: Columns): Promise<void> {
  const { id, businessId, entryIds, before, changedAt } = record;
  const stored = (await getEntityRow(tx, type, id)) as Columns;
  const isNews = stored.updated_at !== before.updated_at;
  if (isNews) await forgetChanges(tx, entryIds);
  else await setColumns(tx, ENTITY_TABLE_MAP[type], id, { updated_at: row.updated_at! });

  const there = shorten(stored);
  const stands = (column: string): boolean =>
    !isFinal(type, stored, column) &&
    (there[column] === before[column] || changedAt[column]! > String(stored.updated_at));
  const group = TOGETHER[type] ?? [];
  const noted = group.filter((column) => column in before);
  const isOwnGroup =
    noted.length > 0 && noted.every(stands) && !group.some((column) => isFinal(type, stored, column));
  const others = Object.keys(before).filter((column) => !group.includes(column) && stands(column));
  const own = isOwnGroup ? [...others, ...group] : others;
  const changes = Object.fromEntries([...own, 'updated_at'].map((column) => [column, row[column]]));
  await changeRecord(tx, businessId, type, id, changes);
}

async function findChangedRecords(tx: Tx, type: EntityType, pulled: PulledRow[]): Promise<ChangedRecord[]> {
  // Asked for every 200 rows, and nearly always there are none.
  if (!(await tx.first(`SELECT 1 FROM schema_meta WHERE ${IS_CHANGE_NOTE} LIMIT 1`))) return [];
  const changes = await tx.all<{ entryId: string; id: string; businessId: string; note: string }>(
    `SELECT q.id AS entryId, q.entity_id AS id, q.business_id AS businessId, schema_meta.value AS note
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND (${IS_WAITING} OR ${isJustSent()}) AND q.entity_type = ?
       AND q.entity_id IN (SELECT value FROM json_each(?)) ORDER BY q.created_at, q.rowid`,
    [type, JSON.stringify(pulled.map((row) => row?.id))],
  );
  const records = new Map<string, ChangedRecord>();
  for (const { entryId, id, businessId, note } of changes) {
    const { at, before } = JSON.parse(note) as ChangeNote;
    const record = records.get(id) ?? { id, businessId, entryIds: [], before: {}, changedAt: {} };
    records.set(id, record);
    record.entryIds.push(entryId);
    record.before = { ...before, ...record.before };
    for (const column of Object.keys(before)) record.changedAt[column] = at;
  }
  return [...records.values()];
}
