import type { Tx } from './statementQueue';

// What this phone notes for itself alone, such as how far it has come with something. Notes are never sent.

export const readNote = async (db: Tx, key: string): Promise<string | null> =>
  (await db.first<{ value: string }>('SELECT value FROM schema_meta WHERE key = ?', [key]))?.value ?? null;

/** Notes whose key begins like this, the oldest first. Others can be many: each picture that was sent has one. */
export const listNotes = (db: Tx, beginning: string): Promise<{ key: string; value: string }[]> =>
  db.all(`SELECT key, value FROM schema_meta WHERE ${BEGINS_SO} ORDER BY rowid`, rangeOf(beginning));

/** For a statement about all notes whose key begins alike; `rangeOf` gives its values. */
export const BEGINS_SO = 'key >= ? AND key < ?';
export const rangeOf = (beginning: string): string[] => [beginning, `${beginning}\u{10ffff}`];

export const writeNote = (db: Tx, key: string, value: string) =>
  db.run('INSERT OR REPLACE INTO schema_meta (key, value) VALUES (?, ?)', [key, value]);

export const deleteNote = (db: Tx, key: string) => db.run('DELETE FROM schema_meta WHERE key = ?', [key]);

/** All whose key begins like this. */
export const deleteNotes = async (db: Tx, beginning: string): Promise<void> => {
  await db.run(`DELETE FROM schema_meta WHERE ${BEGINS_SO}`, rangeOf(beginning));
};
