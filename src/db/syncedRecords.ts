import type { Tx } from './connection';
import type { Tables } from './rows';
import { ENTITY_TABLE_MAP, type EntityType, enqueueInOrder, enqueueSync } from './syncQueue';
import { type Columns, insertOnce, insertRow, insertRows, updateRow } from './writeRow';

// A record that other phones share is written here, so that it never exists without its queue entry. One that belongs
// to a person and not to a business (an account, a device, a favourite) goes under that person's id.

type RowOf<Type extends EntityType> = Tables[(typeof ENTITY_TABLE_MAP)[Type]];
type NewRow<Type extends EntityType> = Partial<RowOf<Type>> & { id: string };

/** Adds a record of a business and queues it. */
export async function addRecord<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  row: NewRow<Type>,
): Promise<void> {
  await insertRow(tx, ENTITY_TABLE_MAP[entityType], row as Columns);
  await enqueueSync(tx, { businessId, entityType, entityId: row.id, operationType: 'CREATE' });
}

/** A record that is still to be added, with its type. */
export type NewRecord = { [Type in EntityType]: readonly [type: Type, row: NewRow<Type>] }[EntityType];

/**
 * Adds all records of one operation, with one statement for each table, and queues them in the order given: parents
 * before what names them.
 */
export async function addRecords(tx: Tx, businessId: string, records: readonly NewRecord[]): Promise<void> {
  for (const type of new Set(records.map(([type]) => type))) {
    const rows = records.filter((record) => record[0] === type).map(([, row]) => row as Columns);
    await insertRows(tx, ENTITY_TABLE_MAP[type], rows);
  }
  const queued = records.map(([type, row]) => [type, row.id] as const);
  await enqueueInOrder(tx, { businessId, operationType: 'CREATE' }, queued);
}

/** The same for records whose ids two phones compute alike: those that are there already stay. */
export async function addRecordsOnce(
  tx: Tx,
  businessId: string,
  records: readonly NewRecord[],
): Promise<void> {
  const known = new Set<string>();
  for (const type of new Set(records.map(([type]) => type))) {
    const ids = records.filter((record) => record[0] === type).map(([, row]) => row.id);
    const stored = await tx.all<{ id: string }>(
      `SELECT id FROM ${ENTITY_TABLE_MAP[type]} WHERE id IN (SELECT value FROM json_each(?))`,
      [JSON.stringify(ids)],
    );
    for (const { id } of stored) known.add(id);
  }
  const added = records.filter(([, { id }]) => !known.has(id));
  if (added.length > 0) await addRecords(tx, businessId, added);
}

/** `addRecordsOnce` for one record. */
export async function addRecordOnce<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  row: NewRow<Type>,
): Promise<void> {
  const isNew = await insertOnce(tx, ENTITY_TABLE_MAP[entityType], row as Columns);
  if (isNew) await enqueueSync(tx, { businessId, entityType, entityId: row.id, operationType: 'CREATE' });
}

/** Sets columns of a record of a business and queues it, unless it holds all of the values already. */
export async function changeRecord<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  id: string,
  changes: Partial<RowOf<Type>>,
): Promise<void> {
  const table = ENTITY_TABLE_MAP[entityType];
  const written = await withoutStored(tx, table, id, changes as Columns);
  if (Object.keys(written).every((column) => column === 'updated_at')) return;
  await updateRow(tx, table, id, written);
  await enqueueSync(tx, { businessId, entityType, entityId: id, operationType: 'UPDATE' });
}

/**
 * The values that the row doesn't hold yet. Writing a reference again would fail once the row that it names is no
 * longer on the phone. SQLite compares, as only it knows that "5" in a column of numbers is 5.
 */
async function withoutStored(tx: Tx, table: string, id: string, changes: Columns): Promise<Columns> {
  const columns = Object.keys(changes);
  const values = columns.map((column) => changes[column] ?? null);
  const isStored = await tx.first<Columns>(
    `SELECT ${['id', ...columns.map((column) => `${column} IS ? AS ${column}`)].join(', ')} FROM ${table} WHERE id = ?`,
    [...values, id],
  );
  if (!isStored) return {};
  return Object.fromEntries(
    columns.flatMap((column, index) => (isStored[column] ? [] : [[column, values[index]!]])),
  );
}
