import { File } from 'expo-file-system';
import { defaultDatabaseDirectory } from 'expo-sqlite';
import { openSqlite } from './sqlite';
import type { SqliteConnection } from './sqliteTypes';

const fileOf = (name: string): File => new File(`file://${defaultDatabaseDirectory}`, name);

/** What SQLite keeps beside a database. Left behind, it would be taken for part of the next one of that name. */
const COMPANIONS = ['-wal', '-shm', '-journal'];

/** How a statement names a database of the app, to read it beside another. */
export const sqlitePath = (name: string): string => `${defaultDatabaseDirectory}/${name}`;

/** Deletes a database that nobody has open, if it is there. */
export async function deleteSqlite(name: string): Promise<void> {
  for (const ending of ['', ...COMPANIONS]) {
    const file = fileOf(name + ending);
    if (file.exists) file.delete();
  }
}

// A few words beside the databases, which say how these are used. They live as long as the databases do: the secure
// storage can lose its key. SQLite keeps them, as a text file may be empty after a power cut, and without the words the app
// would open the wrong records.

const NOTE = 'sorimo-files.db';

/** The latest text, or null. Only a phone that has needed a rescue has one: no other start opens a second file. */
export async function readFilesNote(): Promise<string | null> {
  if (!fileOf(NOTE).exists) return null;
  return withNote(async (file) => {
    const [note] = await file.all<{ text: string }>('SELECT text FROM note', []);
    return note?.text ?? null;
  });
}

export const writeFilesNote = (text: string): Promise<void> =>
  withNote(async (file) => {
    await file.run('INSERT OR REPLACE INTO note VALUES (1, ?)', [text]);
  });

async function withNote<T>(work: (file: SqliteConnection) => Promise<T>): Promise<T> {
  const file = await openSqlite(NOTE);
  try {
    await file.exec('CREATE TABLE IF NOT EXISTS note (place INTEGER PRIMARY KEY, text TEXT NOT NULL)');
    return await work(file);
  } finally {
    await file.close();
  }
}
