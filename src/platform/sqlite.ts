import { openDatabaseAsync } from 'expo-sqlite';
import type { SqliteConnection } from './sqliteTypes';

/** Opens a file of the app's private database folder. */
export async function openSqlite(name: string): Promise<SqliteConnection> {
  // Without a new connection, a broken one would be handed out again from the library's cache.
  const file = await openDatabaseAsync(name, { useNewConnection: true });
  return {
    exec: (sql) => file.execAsync(sql),
    run: async (sql, params) => ({ changes: (await file.runAsync(sql, params)).changes }),
    all: (sql, params) => file.getAllAsync(sql, params),
  };
}
