import type { Tx } from '../connection';

/** One statement, or work that one statement can't do. A step may run again on a file where it already ran. */
export type Step = string | ((tx: Tx) => Promise<void>);

export interface Migration {
  version: number;
  steps: Step[];
}

export const addColumns = (table: string, ...definitions: string[]): Step[] =>
  definitions.map((definition) => `ALTER TABLE ${table} ADD COLUMN ${definition}`);

/** The table and the column, for a step of `addColumns`. */
export const addedColumn = (step: Step): string[] | undefined =>
  /^ALTER TABLE (\w+) ADD COLUMN (\w+)/.exec(String(step))?.slice(1);

export const dropColumn =
  (table: string, column: string): Step =>
  async (tx) => {
    const columns = await columnsOf(tx, table);
    if (columns.includes(column)) await tx.exec(`ALTER TABLE ${table} DROP COLUMN ${column}`);
  };

/**
 * Gives a table a new layout and keeps its rows. Its indexes go with the old table.
 *
 * Older versions of the app did this without a transaction. A start that was cut short may have left a
 * `_new` table that holds the only copy of some rows: it is kept, and gets what it lacks.
 */
export const rebuild =
  (table: string, layout: string): Step =>
  async (tx) => {
    const next = `${table}_new`;
    await finishRebuild(table)(tx);
    await tx.exec(`CREATE TABLE IF NOT EXISTS ${next} (${layout})`);
    const oldColumns = await columnsOf(tx, table);
    const kept = (await columnsOf(tx, next)).filter((column) => oldColumns.includes(column)).join(', ');
    await tx.exec(
      `INSERT INTO ${next} (${kept}) SELECT ${kept} FROM ${table} WHERE id NOT IN (SELECT id FROM ${next})`,
    );
    await tx.exec(`DROP TABLE ${table}`);
    await tx.exec(`ALTER TABLE ${next} RENAME TO ${table}`);
  };

/** Gives a table its name back where a start was cut short after the old one was dropped. */
export const finishRebuild =
  (table: string) =>
  async (tx: Tx): Promise<void> => {
    const isGone = (await columnsOf(tx, table)).length === 0;
    if (isGone) await tx.exec(`ALTER TABLE ${table}_new RENAME TO ${table}`);
  };

async function columnsOf(tx: Tx, table: string): Promise<string[]> {
  const columns = await tx.all<{ name: string }>(`PRAGMA table_info(${table})`);
  return columns.map((column) => column.name);
}
