import { noteChanges, type Remade } from './changedColumns';
import type { Tx } from './connection';
import { nowISO } from './ids';
import type { Tables } from './rows';
import {
  ENTITY_TABLE_MAP,
  type EntityType,
  enqueueInOrder,
  enqueueSync,
  enqueueSyncOfAll,
} from './syncQueue';
import { type Columns, insertOnce, insertRow, insertRows, SET_NEWER, updateRow } from './writeRow';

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

/** A change that a pull has covered. The entry that still waits with it takes it along. */
interface Again {
  remade: Remade;
  entryId: string | undefined;
}

/** Sets columns of a record of a business and queues it, unless it holds all of the values already. */
export async function changeRecord<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  id: string,
  changes: Partial<RowOf<Type>>,
  again?: Again,
): Promise<void> {
  const table = ENTITY_TABLE_MAP[entityType];
  const { written, before } = await compareWithStored(tx, table, id, changes as Columns);
  if (Object.keys(written).every((column) => column === 'updated_at')) return;
  await updateRow(tx, table, id, written);
  const entryId =
    again?.entryId ??
    (await enqueueSync(tx, { businessId, entityType, entityId: id, operationType: 'UPDATE' }));
  await noteChanges(tx, table, [{ entryId, id, before, remade: again?.remade }]);
}

/**
 * The values that the row doesn't hold yet, and what it holds in their place. Writing a reference again would fail once
 * the row that it names is no longer on the phone. SQLite compares, as only it knows that "5" in a column of numbers
 * is 5.
 */
async function compareWithStored(
  tx: Tx,
  table: string,
  id: string,
  changes: Columns,
): Promise<{ written: Columns; before: Columns }> {
  const columns = Object.keys(changes);
  const values = columns.map((column) => changes[column] ?? null);
  const stored = await tx.first<Columns>(
    `SELECT ${['id', ...columns, ...columns.map((column) => `${column} IS ? AS same_${column}`)].join(', ')}
     FROM ${table} WHERE id = ?`,
    [...values, id],
  );
  const different = columns.flatMap((column, index) =>
    stored && (column === 'updated_at' || !stored[`same_${column}`]) ? [[column, index] as const] : [],
  );
  return {
    written: Object.fromEntries(different.map(([column, index]) => [column, values[index]!])),
    before: Object.fromEntries(different.map(([column]) => [column, stored![column]!])),
  };
}

/**
 * The same for many records at once, each with new values in the same columns: thousands of articles can share a unit.
 * They end newer than they were.
 */
export async function changeRecords<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  rows: readonly NewRow<Type>[],
): Promise<void> {
  if (rows.length === 0) return;
  const table = ENTITY_TABLE_MAP[entityType];
  const columns = Object.keys(rows[0]!).filter((column) => column !== 'id');
  const stored = await tx.all<Columns & { id: string }>(
    `SELECT id, updated_at, ${columns.join(', ')} FROM ${table} WHERE id IN (SELECT value ->> 'id' FROM json_each(?))`,
    [JSON.stringify(rows)],
  );
  await tx.run(
    `UPDATE ${table} SET ${columns.map((column) => `${column} = one.value ->> '${column}'`).join(', ')}, ${SET_NEWER}
     FROM json_each(?) one WHERE ${table}.id = one.value ->> 'id'`,
    [nowISO(), JSON.stringify(rows)],
  );
  const ids = stored.map(({ id }) => id);
  const entryIds = await enqueueSyncOfAll(tx, { businessId, entityType, operationType: 'UPDATE' }, ids);
  const changes = stored.map(({ id, ...before }, index) => ({ entryId: entryIds[index]!, id, before }));
  await noteChanges(tx, table, changes);
}
