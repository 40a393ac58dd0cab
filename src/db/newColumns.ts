import { IS_CHANGE_NOTE, NOTED_ENTRY } from './changedColumns';
import { MIGRATIONS, SCHEMA_VERSION } from './migrations';
import { addedColumn } from './migrations/steps';
import { readNote } from './notes';
import { forgetWhosePulls } from './pullTimes';
import type { Tx } from './statementQueue';
import { ENTITY_TABLE_MAP, type EntityType } from './syncQueue';
import { type Columns, groupByColumns } from './writeRow';

// What was pulled before an update has nothing in the columns that it brings, though the service may. As rows leave whole,
// the next change to such a record would empty them for everybody. So the phone notes which tables it began with, and a
// pull that brings everything fills the columns in, also where a row is newer here or has no time at all.

const KEY = 'updated_from';

/** For whoever brings the rows of a file into newer tables, in the same transaction: the next pulls bring everything. */
export async function noteUpdate(tx: Tx, fromVersion: number): Promise<void> {
  if (!(fromVersion > 0 && fromVersion < SCHEMA_VERSION)) return;
  await tx.run('INSERT OR IGNORE INTO schema_meta (key, value) VALUES (?, ?)', [KEY, String(fromVersion)]);
  await forgetWhosePulls(tx);
}

export const wasUpdated = async (db: Tx): Promise<boolean> => (await readNote(db, KEY)) !== null;

/** The names of columns, by table. */
export type ColumnNames = Partial<Record<string, string[]>>;

/** What updates have brought to this phone since its first start. */
export async function listNewColumns(db: Tx): Promise<ColumnNames> {
  const first = await readNote(db, KEY);
  const later = MIGRATIONS.filter(({ version }) => first !== null && version > Number(first));
  const names: ColumnNames = {};
  for (const step of later.flatMap(({ steps }) => steps)) {
    const [table, column] = addedColumn(step) ?? [];
    if (table && column) names[table] = [...(names[table] ?? []), column];
  }
  return names;
}

/** Takes new columns from the service's rows, but for what this phone has written there since. */
export async function fillNewColumns(
  tx: Tx,
  type: EntityType,
  { rows, names }: { rows: readonly Columns[]; names: readonly string[] },
): Promise<void> {
  const changes = await tx.all<{ id: string; column: string }>(
    `SELECT q.entity_id AS id, one.key AS column
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}, json_each(schema_meta.value, '$.before') one
     WHERE ${IS_CHANGE_NOTE} AND q.entity_type = ? AND q.entity_id IN (SELECT value FROM json_each(?))`,
    [type, JSON.stringify(rows.map(({ id }) => id))],
  );
  const own = new Set(changes.map(({ id, column }) => `${id} ${column}`));
  const filled = rows.map((row) => {
    const columns = names.filter((name) => row[name] != null && !own.has(`${row.id} ${name}`));
    return Object.fromEntries(['id', ...columns].map((name) => [name, row[name]!]));
  });
  const table = ENTITY_TABLE_MAP[type];
  for (const alike of groupByColumns(filled)) {
    const columns = Object.keys(alike[0]!).filter((name) => name !== 'id');
    if (columns.length === 0) continue;
    const each = (text: (column: string) => string, separator: string) => columns.map(text).join(separator);
    // What the table refuses, the pull names when it stores the row.
    await tx.run(
      `UPDATE OR IGNORE ${table} SET ${each((name) => `${name} = one.value ->> '${name}'`, ', ')}
       FROM json_each(?) one
       WHERE ${table}.id = one.value ->> 'id' AND (${each((name) => `${table}.${name} IS NOT one.value ->> '${name}'`, ' OR ')})`,
      [JSON.stringify(alike)],
    );
  }
}
