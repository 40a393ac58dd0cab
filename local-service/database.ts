import Sqlite from 'better-sqlite3';

/** The service's own store. Each family of paths makes the tables that it needs. */
export type ServiceDatabase = Sqlite.Database;

/** Opens the store in a file, or in memory when none is named. */
export function openServiceDatabase(file = ':memory:'): ServiceDatabase {
  const db = new Sqlite(file);
  db.pragma('journal_mode = WAL');
  db.pragma('synchronous = NORMAL');
  return db;
}
