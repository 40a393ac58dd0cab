import { File } from 'expo-file-system';
import { defaultDatabaseDirectory } from 'expo-sqlite';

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
// storage can lose its key.

const NOTE = 'sorimo-files.json';
const NEXT_NOTE = `${NOTE}.next`;

/** The latest text, or null. */
export async function readFilesNote(): Promise<string | null> {
  const file = [NOTE, NEXT_NOTE].map(fileOf).find(({ exists }) => exists);
  return file ? file.text() : null;
}

/** Whenever the app is closed, one of the two texts is there whole. */
export async function writeFilesNote(text: string): Promise<void> {
  const next = fileOf(NEXT_NOTE);
  next.create({ overwrite: true });
  next.write(text);
  await next.move(fileOf(NOTE), { overwrite: true });
}
