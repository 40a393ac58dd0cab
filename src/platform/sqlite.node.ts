import BetterSqlite from 'better-sqlite3';
import type { SqliteConnection, SqlValue } from './sqliteTypes';

const places = new Map<string, string>();

/** Keeps a database in a file instead of in memory, for tests that start the app again. */
export function keepSqliteIn(name: string, path: string): void {
  places.set(name, path);
}

export async function openSqlite(name: string): Promise<SqliteConnection> {
  const file = new BetterSqlite(places.get(name) ?? ':memory:');
  const all = async <Row>(sql: string, params: SqlValue[]) =>
    withOwnErrors(() => {
      const statement = file.prepare(sql);
      if (statement.reader) return statement.all(...params) as Row[];
      statement.run(...params);
      return [];
    });
  return {
    exec: async (sql) => {
      withOwnErrors(() => file.exec(sql));
    },
    run: async (sql, params) => withOwnErrors(() => ({ changes: file.prepare(sql).run(...params).changes })),
    all,
    first: async <Row>(sql: string, params: SqlValue[]) => (await all<Row>(sql, params))[0] ?? null,
    prepare: async (sql) => {
      withOwnErrors(() => file.prepare(sql));
    },
    close: async () => {
      file.close();
    },
  };
}

/** The driver loads once per test process: for all test files but the first, its errors are no `Error`. */
function withOwnErrors<T>(work: () => T): T {
  try {
    return work();
  } catch (error) {
    throw new Error((error as Error).message, { cause: error });
  }
}
