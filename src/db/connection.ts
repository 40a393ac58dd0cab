import { openSqlite } from '@/platform/sqlite';
import type { SqliteConnection, SqlValue } from '@/platform/sqliteTypes';
import { findCurrentFile } from './files';
import { type Database, queueStatements } from './statementQueue';

export type { Database, Tx } from './statementQueue';
export type { SqlValue };

const OPEN_ATTEMPTS = 3;
const OPEN_RETRY_MS = 300;
/** With SQLite's usual 2 MB, a first sign-in reads and writes the pages of the same indexes again and again. */
export const LARGE_CACHE = 'PRAGMA cache_size = -16000';

let shared: Database | null = null;
let pendingOpen: Promise<Database> | null = null;

/** The one connection to the business records, opened by the first caller. */
export async function getDatabase(): Promise<Database> {
  if (shared) return shared;
  pendingOpen ??= openAgain();
  return pendingOpen;
}

const SETTINGS = `PRAGMA foreign_keys = ON; PRAGMA journal_mode = WAL; ${LARGE_CACHE}`;
/**
 * SQLite keeps a small file by which connections share their log, and a full phone has no room for it. There is only this
 * connection: without the file, all that is there can at least be read.
 */
const ALONE = `PRAGMA locking_mode = EXCLUSIVE; ${SETTINGS}`;

async function open(): Promise<Database> {
  const name = await findCurrentFile();
  const connection = await openWith(SETTINGS, name).catch((error) => {
    if (!isWithoutAccess(error)) throw error;
    return openWith(ALONE, name);
  });
  const database: Database = queueStatements(connection, (error) => {
    if (shared === database && isDamage(error)) tellDamage?.();
    if (shared !== database || !isBrokenConnection(error)) return;
    console.warn('[DB] vraie connexion corrompue detectee, vraie reinitialisation au prochain vrai appel.');
    shared = null;
  });
  shared = database;
  return database;
}

/**
 * Does something with the file while nobody else has it open. Whoever asks for the records meanwhile gets them
 * afterwards, from the file that is current then.
 */
export async function whileClosed(work: () => Promise<void>): Promise<void> {
  await pendingOpen?.catch(() => {});
  const open = shared;
  shared = null;
  const worked = (async () => {
    await open?.close().catch((error) => console.warn('[DB] not closed', error));
    await work();
  })();
  const opening = worked.then(openAgain, openAgain);
  pendingOpen = opening;
  // Only who waits for the records needs to know.
  opening.catch(() => {});
  await worked;
}

const openAgain = (): Promise<Database> =>
  open().finally(() => {
    pendingOpen = null;
  });

let tellDamage: (() => void) | null = null;

/** Who hears of it when a statement finds the file damaged. */
export function onDamage(listener: (() => void) | null): void {
  tellDamage = listener;
}

/** Whether SQLite can't read the file, as opposed to "malformed JSON" in a value. */
export const isDamage = (error: unknown): boolean =>
  /disk image is malformed|malformed database schema|not a database/i.test(messageOf(error));

/** SQLite says the same of a full phone and of worn storage. */
const isWithoutAccess = (error: unknown): boolean => /disk i\/o error/i.test(messageOf(error));

async function openWith(settings: string, name: string): Promise<SqliteConnection> {
  const connection = await openWithRetry(name);
  try {
    await connection.exec(settings);
    return connection;
  } catch (error) {
    await connection.close().catch(() => {});
    throw error;
  }
}

async function openWithRetry(name: string): Promise<SqliteConnection> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await openSqlite(name);
    } catch (error) {
      if (attempt === OPEN_ATTEMPTS) throw error;
      await new Promise((resolve) => setTimeout(resolve, OPEN_RETRY_MS * attempt));
    }
  }
}

const isBrokenConnection = (error: unknown): boolean =>
  messageOf(error).toLowerCase().includes('nullpointerexception');

const messageOf = (error: unknown): string => String(error instanceof Error ? error.message : error);
