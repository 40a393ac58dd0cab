import { openDatabaseAsync, type SQLiteExecuteAsyncResult } from 'expo-sqlite';
import type { SqliteConnection, SqlValue } from './sqliteTypes';

/** Opens a file of the app's private database folder. */
export async function openSqlite(name: string): Promise<SqliteConnection> {
  // Without a new connection, a broken one would be handed out again from the library's cache.
  const file = await openDatabaseAsync(name, { useNewConnection: true });

  async function execute<Row, Result>(
    sql: string,
    params: SqlValue[],
    read: (reply: SQLiteExecuteAsyncResult<Row>) => Result | Promise<Result>,
  ): Promise<Result> {
    const statement = await file.prepareAsync(sql);
    try {
      return await read(await statement.executeAsync<Row>(params));
    } finally {
      // Ending a statement that failed fails too. The library's own shortcuts report that instead of the cause.
      await statement.finalizeAsync().catch(() => {});
    }
  }

  return {
    exec: (sql) => file.execAsync(sql),
    run: (sql, params) => execute(sql, params, ({ changes }) => ({ changes })),
    all: <Row>(sql: string, params: SqlValue[]) =>
      execute<Row, Row[]>(sql, params, (rows) => rows.getAllAsync()),
  };
}
