import BetterSqlite from 'better-sqlite3';
import type { SqliteConnection } from './sqliteTypes';

const places = new Map<string, string>();

/** Keeps a database in a file instead of in memory, for tests that start the app again. */
export function keepSqliteIn(name: string, path: string): void {
  places.set(name, path);
}

export async function openSqlite(name: string): Promise<SqliteConnection> {
  const file = new BetterSqlite(places.get(name) ?? ':memory:');
  return {
    exec: async (sql) => {
      file.exec(sql);
    },
    run: async (sql, params) => ({ changes: file.prepare(sql).run(...params).changes }),
    all: async <Row>(sql: string, params: (string | number | null)[]) => {
      const statement = file.prepare(sql);
      if (statement.reader) return statement.all(...params) as Row[];
      statement.run(...params);
      return [];
    },
  };
}
