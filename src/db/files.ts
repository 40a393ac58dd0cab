import { deleteSqlite, listSqlite, readFilesNote, writeFilesNote } from '@/platform/sqliteFiles';

/** The database files that hold the records, or held them. Each rescue from a damaged one makes a new one. */
interface Files {
  current: string;
  /** The damaged one from which the last rescue has read. */
  kept?: string;
  /** What a rescue has begun to write and not finished. */
  begun?: string;
}

export const FIRST_FILE = 'sorimo.db';
/** The moment at which a rescue began a file stands in its name. */
const LATER_FILE = /^sorimo-[0-9a-z]{8}\.db$/;

/** Fails when the note can't be read at the moment: the first file may be an old one, or gone. */
async function readFiles(): Promise<Files> {
  const note = await readFilesNote();
  return note === null ? { current: FIRST_FILE } : JSON.parse(note);
}

export const findCurrentFile = async (): Promise<string> => (await readFiles()).current;

/** Whether the app was closed in the middle of a rescue. */
export const isRescueUnfinished = async (): Promise<boolean> => Boolean((await readFiles()).begun);

/** Makes room for a new file, which stays without effect until `finishFile`. Returns its name. */
export async function beginFile(): Promise<string> {
  const { current, ...others } = await readFiles();
  // Never the name of one that is there: SQLite would take what lies beside that one for its own.
  const begun = `sorimo-${Date.now().toString(36)}.db`;
  for (const old of [others.kept, others.begun]) if (old) await deleteSqlite(old);
  await writeFilesNote(JSON.stringify({ current, begun }));
  return begun;
}

/** From now on the records are in the new file; the damaged one stays aside. */
export async function finishFile(): Promise<void> {
  const { current, begun } = await readFiles();
  if (begun) await writeFilesNote(JSON.stringify({ current: begun, kept: current }));
}

/** For a rescue when the note itself is lost: the newest file counts. */
export async function takeNewestFile(): Promise<void> {
  const later = listSqlite().filter((name) => LATER_FILE.test(name));
  await writeFilesNote(JSON.stringify({ current: later.sort().at(-1) ?? FIRST_FILE }));
}

/** The new file could not be written: everything stays as it was. */
export async function giveUpFile(): Promise<void> {
  const { current, begun } = await readFiles();
  if (begun) await deleteSqlite(begun);
  await writeFilesNote(JSON.stringify({ current }));
}
