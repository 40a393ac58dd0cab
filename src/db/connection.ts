import { openSqlite } from '@/platform/sqlite';
import type { SqliteConnection, SqlValue } from '@/platform/sqliteTypes';
import { type Database, queueStatements } from './statementQueue';

export type { Database, Tx } from './statementQueue';
export type { SqlValue };

const FILE_NAME = 'sorimo.db';
const OPEN_ATTEMPTS = 3;
const OPEN_RETRY_MS = 300;

let shared: Database | null = null;
let pendingOpen: Promise<Database> | null = null;

/** The one connection to the business records, opened by the first caller. */
export async function getDatabase(): Promise<Database> {
  if (shared) return shared;
  pendingOpen ??= open().finally(() => {
    pendingOpen = null;
  });
  return pendingOpen;
}

async function open(): Promise<Database> {
  const connection = await openWithRetry();
  await connection.exec('PRAGMA foreign_keys = ON; PRAGMA journal_mode = WAL');
  const database: Database = queueStatements(connection, (error) => {
    if (shared !== database || !isBrokenConnection(error)) return;
    console.warn('[DB] vraie connexion corrompue detectee, vraie reinitialisation au prochain vrai appel.');
    shared = null;
  });
  shared = database;
  return database;
}

async function openWithRetry(): Promise<SqliteConnection> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await openSqlite(FILE_NAME);
    } catch (error) {
      if (attempt === OPEN_ATTEMPTS) throw error;
      await new Promise((resolve) => setTimeout(resolve, OPEN_RETRY_MS * attempt));
    }
  }
}

const isBrokenConnection = (error: unknown): boolean =>
  String(error instanceof Error ? error.message : error)
    .toLowerCase()
    .includes('nullpointerexception');
