import type { SqlValue, Tx } from './connection';

/** Values by column name. The names are written in the code; they never come from input or from the server. */
export type Columns = Record<string, SqlValue>;

export async function insertRow(tx: Tx, table: string, row: Columns): Promise<void> {
  await tx.run(insertStatement(table, row), Object.values(row));
}

/** Adds the row unless there is one with its id. Returns whether it did. */
export async function insertOnce(tx: Tx, table: string, row: Columns): Promise<boolean> {
  const { changes } = await tx.run(
    `${insertStatement(table, row)} ON CONFLICT (id) DO NOTHING`,
    Object.values(row),
  );
  return changes > 0;
}

/** Far below the number of values that one statement can carry. */
const ROWS_PER_STATEMENT = 200;

/** Adds many rows with few statements: each one is a trip to another thread. */
export async function insertRows(tx: Tx, table: string, rows: readonly Columns[]): Promise<void> {
  for (const alike of groupByColumns(rows)) {
    for (let start = 0; start < alike.length; start += ROWS_PER_STATEMENT) {
      const part = alike.slice(start, start + ROWS_PER_STATEMENT);
      await tx.run(insertStatement(table, part[0]!, part.length), part.flatMap(Object.values<SqlValue>));
    }
  }
}

/** The rows that one statement can write together, in their order. */
export function groupByColumns<Row extends Columns>(rows: readonly Row[]): Row[][] {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const columns = Object.keys(row).join();
    const group = groups.get(columns);
    if (group) group.push(row);
    else groups.set(columns, [row]);
  }
  return [...groups.values()];
}

export function insertStatement(table: string, row: Columns, rows = 1): string {
  const names = Object.keys(row);
  const values = `(${names.map(() => '?').join(', ')})`;
  return `INSERT INTO ${table} (${names.join(', ')}) VALUES ${Array(rows).fill(values).join(', ')}`;
}

/** Sets the given columns of the row with that id and leaves the others alone. */
export async function setColumns(tx: Tx, table: string, id: string, columns: Columns): Promise<void> {
  const values = Object.values(columns);
  await tx.run(`UPDATE ${table} SET ${assignmentsOf(columns).join(', ')} WHERE id = ?`, [...values, id]);
}

const assignmentsOf = (columns: Columns): string[] => Object.keys(columns).map((name) => `${name} = ?`);

/**
 * No phone's clock shows this, nor what sorts after it, such as a word: from there on a time tells nothing. The service
 * refuses times from 2100 on: a record just before that could else never be given a newer one.
 */
export const NO_CLOCK_FROM = '2099-12';

/**
 * Sets `updated_at` to a given time, or to just after the stored one when this phone's clock is behind the one that
 * wrote it: everyone else takes only newer rows. How long after is left to chance: two phones that both changed the
 * row would otherwise give it the same time, and each keep its own content for good.
 */
export const SET_NEWER = `updated_at = (
  SELECT coalesce(
    nullif(max(given, stored), stored),
    strftime('%Y-%m-%dT%H:%M:%fZ', stored, printf('+%.3f seconds', (1 + abs(random() % 999)) / 1000.0)),
    given)
  FROM (SELECT ? AS given, iif(updated_at < '${NO_CLOCK_FROM}', updated_at, '') AS stored))`;

/** Changes a record, which ends newer than it was. */
export async function updateRow(tx: Tx, table: string, id: string, changes: Columns): Promise<void> {
  const { updated_at, ...others } = changes;
  if (!updated_at) return setColumns(tx, table, id, others);
  await tx.run(`UPDATE ${table} SET ${[...assignmentsOf(others), SET_NEWER].join(', ')} WHERE id = ?`, [
    ...Object.values(others),
    updated_at,
    id,
  ]);
}
