import type { SqlValue, Tx } from './connection';

/** Values by column name. The names are written in the code; they never come from input or from the server. */
export type Columns = Record<string, SqlValue>;

export async function insertRow(tx: Tx, table: string, row: Columns): Promise<void> {
  const names = Object.keys(row);
  await tx.run(
    `INSERT INTO ${table} (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`,
    Object.values(row),
  );
}

/** Sets the given columns of the row with that id and leaves the others alone. */
export async function updateRow(tx: Tx, table: string, id: string, changes: Columns): Promise<void> {
  const assignments = Object.keys(changes).map((name) => `${name} = ?`);
  await tx.run(`UPDATE ${table} SET ${assignments.join(', ')} WHERE id = ?`, [...Object.values(changes), id]);
}
