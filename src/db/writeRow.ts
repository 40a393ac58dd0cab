import type { SqlValue, Tx } from './connection';

/** Values by column name. The names are written in the code; they never come from input or from the server. */
export type Columns = Record<string, SqlValue>;

export async function insertRow(tx: Tx, table: string, row: Columns): Promise<void> {
  await tx.run(insertStatement(table, row), Object.values(row));
}

/** Does nothing when the row is there already: for a row whose id two phones compute alike. */
export async function insertOnce(tx: Tx, table: string, row: Columns): Promise<void> {
  await tx.run(`${insertStatement(table, row)} ON CONFLICT (id) DO NOTHING`, Object.values(row));
}

function insertStatement(table: string, row: Columns): string {
  const names = Object.keys(row);
  return `INSERT INTO ${table} (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`;
}

/** The given time, or just after the stored one: others take only newer rows, and this clock may be behind. */
const LATER = `max(?, coalesce(strftime('%Y-%m-%dT%H:%M:%fZ', updated_at, '+0.001 seconds'), ''))`;

/** Sets the given columns of the row with that id and leaves the others alone. A change makes the row newer. */
export async function updateRow(tx: Tx, table: string, id: string, changes: Columns): Promise<void> {
  const names = Object.keys(changes);
  const assignments = names.map((name) =>
    name === 'updated_at' && names.length > 1 ? `${name} = ${LATER}` : `${name} = ?`,
  );
  await tx.run(`UPDATE ${table} SET ${assignments.join(', ')} WHERE id = ?`, [...Object.values(changes), id]);
}
