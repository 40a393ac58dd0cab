import { Directory, File } from 'expo-file-system';
import { defaultDatabaseDirectory } from 'expo-sqlite';
import { openSqlite } from './sqlite';
import type { SqliteConnection } from './sqliteTypes';

const FOLDER = `file://${defaultDatabaseDirectory}`;
const fileOf = (name: string): File => new File(FOLDER, name);

/** What SQLite keeps beside a database. Left behind, it would be taken for part of the next one of that name. */
const COMPANIONS = ['-wal', '-shm', '-journal'];

/** How a statement names a database of the app, to read it beside another. */
export const sqlitePath = (name: string): string => `${defaultDatabaseDirectory}/${name}`;

/** The names of all files there. */
export const listSqlite = (): string[] => new Directory(FOLDER).list().map(({ name }) => name);

/** Deletes a database that nobody has open, if it is there. */
export async function deleteSqlite(name: string): Promise<void> {
  for (const ending of ['', ...COMPANIONS]) {
    const file = fileOf(name + ending);
    if (file.exists) file.delete();
  }
}

// A few words beside the databases, which say how these are used. They live as long as the databases do: the secure
// storage can lose its key. SQLite keeps them, as a text file may be empty after a power cut, and without the words the app
// would open the wrong records. For the same reason there are two copies: the first that can be read counts.

const COPIES = ['sorimo-files.db', 'sorimo-files-2.db'] as const;

/** Reading also mends: beside a writing it would bring the words of before back. */
let busy: Promise<unknown> = Promise.resolve();

function inTurn<T>(work: () => Promise<T>): Promise<T> {
  const done = busy.then(work);
  busy = done.catch(() => {});
  return done;
}

/**
 * The latest text, or null. Only a phone that has needed a rescue has one: no other start opens further files. Fails when
 * no copy can be read.
 */
export const readFilesNote = (): Promise<string | null> =>
  inTurn(async () => {
    const copies = await Promise.allSettled(COPIES.map(readCopy));
    const texts = copies.map((copy) => (copy.status === 'fulfilled' ? copy.value : null));
    const text = texts.find((text) => text !== null);
    if (text !== undefined) {
      if (texts.some((other) => other !== text)) await writeCopies(text).catch(warn);
      return text;
    }
    for (const copy of copies) if (copy.status === 'rejected') throw copy.reason;
    return null;
  });

export const writeFilesNote = (text: string): Promise<void> => inTurn(() => writeCopies(text));

/** Once the first copy is written the text counts: the next reading makes up for a second that fails. */
async function writeCopies(text: string): Promise<void> {
  const [first, second] = COPIES;
  await writeCopy(first, text);
  await writeCopy(second, text).catch(warn);
}

const warn = (error: unknown): void => console.warn('[files] one copy only', error);

async function writeCopy(copy: string, text: string): Promise<void> {
  // What is damaged may take a text and not give it back.
  if ((await readCopy(copy).catch(() => null)) === null) await deleteSqlite(copy);
  await withCopy(copy, (file) => file.run('INSERT OR REPLACE INTO note VALUES (1, ?)', [text]));
}

async function readCopy(copy: string): Promise<string | null> {
  if (!fileOf(copy).exists) return null;
  const note = await withCopy(copy, (file) =>
    file.first<{ text: string; isWhole: number }>('SELECT text, json_valid(text) AS isWhole FROM note', []),
  );
  // SQLite doesn't notice damage inside a text: this says it in its words, by which the way back is found.
  if (note && !note.isWhole) throw new Error(`${copy}: database disk image is malformed`);
  return note?.text ?? null;
}

async function withCopy<T>(copy: string, work: (file: SqliteConnection) => Promise<T>): Promise<T> {
  const file = await openSqlite(copy);
  try {
    await file.exec('CREATE TABLE IF NOT EXISTS note (place INTEGER PRIMARY KEY, text TEXT NOT NULL)');
    return await work(file);
  } finally {
    await file.close();
  }
}
