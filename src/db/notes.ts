import type { Tx } from './statementQueue';

// What this phone notes for itself alone, such as how far it has come with something. Notes are never sent.

export const readNote = async (db: Tx, key: string): Promise<string | null> =>
  (await db.first<{ value: string }>('SELECT value FROM schema_meta WHERE key = ?', [key]))?.value ?? null;

/** Notes whose key begins like this, the oldest first. Others can be many: each picture that was sent has one. */
export const listNotes = (db: Tx, beginning: string): Promise<{ key: string; value: string }[]> =>
  db.all(`SELECT key, value FROM schema_meta WHERE ${BEGINS_SO} ORDER BY rowid`, rangeOf(beginning));

const BEGINS_SO = 'key >= ? AND key < ?';
const rangeOf = (beginning: string): string[] => [beginning, `${beginning}\u{10ffff}`];

export const writeNote = (db: Tx, key: string, value: string) =>
  db.run('INSERT OR REPLACE INTO schema_meta (key, value) VALUES (?, ?)', [key, value]);

export const deleteNote = (db: Tx, key: string) => db.run('DELETE FROM schema_meta WHERE key = ?', [key]);

/** All whose key begins like this. */
export const deleteNotes = async (db: Tx, beginning: string): Promise<void> => {
  await db.run(`DELETE FROM schema_meta WHERE ${BEGINS_SO}`, rangeOf(beginning));
};

/**
 * Begins the key of each note that says up to when a pull has brought records: `sync/lastPull.ts`. The business follows, a
 * blank, and whose pull it was, or this.
 */
export const PULL_TIMES = 'last_pull:';
export const OF_NOBODY = 'nobody';

/** Leaves of each business the latest time alone, as nobody's. */
export async function forgetWhosePulls(tx: Tx): Promise<void> {
  const times = rangeOf(PULL_TIMES);
  await tx.run(
    `INSERT OR REPLACE INTO schema_meta (key, value)
     SELECT substr(key, 1, instr(key, ' ')) || '${OF_NOBODY}' AS latest, max(value) FROM schema_meta WHERE ${BEGINS_SO} GROUP BY latest`,
    times,
  );
  await tx.run(`DELETE FROM schema_meta WHERE ${BEGINS_SO} AND key NOT LIKE '% ${OF_NOBODY}'`, times);
}
