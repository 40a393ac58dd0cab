import type { Tx } from './connection';
import type { Columns } from './writeRow';

// The service takes whole rows, and the newer one wins: a phone that corrects a title would take back the price that
// another has just changed. So each change notes which columns it was about and what they held. The pull lays these
// columns over what others have written.

const KEY = 'changed ';

/** The notes lie side by side in their index, each under the id of its queue entry. */
export const IS_CHANGE_NOTE = `schema_meta.key > '${KEY}' AND schema_meta.key < 'changed!'`;
export const NOTED_ENTRY = `substr(schema_meta.key, ${KEY.length + 1})`;

/** What a change was before a pull brought news and it was made anew. */
export interface Remade {
  /** When somebody changed each column. */
  changedAt: Record<string, string>;
  /** The service had it, and another phone took it back unknowingly. Once sent again, it is left alone. */
  wasSent: boolean;
}

export interface ChangeNote {
  /** The time that the change gave to its record. */
  at: string;
  /** What the changed columns held, and the record's time before. */
  before: Columns;
  remade: Remade | null;
}

interface Change {
  entryId: string;
  id: string;
  before: Columns;
  remade?: Remade;
}

/** Call it after the change, in the same transaction. */
export async function noteChanges(tx: Tx, table: string, changes: readonly Change[]): Promise<void> {
  const noted = changes.map((change) => ({ ...change, before: shorten(change.before) }));
  await tx.run(
    `INSERT OR REPLACE INTO schema_meta (key, value)
     SELECT '${KEY}' || (one.value ->> 'entryId'),
       json_object('at', t.updated_at, 'before', one.value -> 'before', 'remade', one.value -> 'remade')
     FROM json_each(?) one JOIN ${table} t ON t.id = one.value ->> 'id'`,
    [JSON.stringify(noted)],
  );
}

/** Pictures are compared by their length: a note is no place for them. */
export const shorten = (row: Columns): Columns =>
  Object.fromEntries(
    Object.entries(row).map(([column, value]) => [
      column,
      typeof value === 'string' && value.length > 5_000 ? value.length : value,
    ]),
  );

export async function forgetChanges(tx: Tx, entryIds: readonly string[]): Promise<void> {
  // A pull brings back by the thousand what this phone has sent itself.
  if (entryIds.length === 0) return;
  await tx.run(`DELETE FROM schema_meta WHERE key IN (SELECT '${KEY}' || value FROM json_each(?))`, [
    JSON.stringify(entryIds),
  ]);
}
