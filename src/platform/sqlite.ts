import { openDatabaseAsync } from 'expo-sqlite';
import type { SqliteConnection, SqlValue } from './sqliteTypes';

/** How many statements stay prepared: more than the app asks for again and again. */
const MOST_KEPT = 100;
/** What writes hundreds of rows at once takes much memory while it is kept. */
const LONGEST_KEPT = 4_000;
const CAN_BE_KEPT = /^\s*(select|with|insert|update|delete)\b/i;
const CHANGES_TABLES = /\b(create|alter|drop)\b/i;

/**
 * The library takes a text that begins with this for a reference of its own, finds none, and ends the app of whoever
 * reads it. Such texts come from anybody, as names do.
 */
const REFERENCE_MARK = '__expo_dynamic_extension__#';
const HARMLESS = '__expo_dynamic_extension__-';

/** Anywhere in a text: a query may read a part of it. Nothing is taken out, so that no other mark can come together. */
const harmless = (value: SqlValue): SqlValue =>
  typeof value === 'string' && value.includes(REFERENCE_MARK)
    ? value.replaceAll(REFERENCE_MARK, HARMLESS)
    : value;

/** What the library's own statement works with, without its detours. */
interface NativeStatement {
  runAsync(database: object, values: object, blobs: object, byPlace: boolean): Promise<Reply>;
  getColumnNamesAsync(): Promise<string[]>;
  getAllAsync(database: object): Promise<SqlValue[][]>;
  resetAsync(database: object): Promise<void>;
  finalizeAsync(database: object): Promise<void>;
}

interface Reply {
  changes: number;
  /** Empty when there is no row. */
  firstRowValues: SqlValue[];
}

interface Prepared {
  native: NativeStatement;
  /** Known once there was a row. */
  columns: string[] | null;
}

/**
 * Opens a file of the app's private database folder.
 *
 * Each call of the library is a trip to another thread, and on a cheap phone that takes longer than most statements. Its
 * own functions make five trips for a query and three for a change; with statements that stay prepared it is two and one,
 * and a query for a single row waits for one.
 */
export async function openSqlite(name: string): Promise<SqliteConnection> {
  // Without a new connection, a broken one would be handed out again from the library's cache.
  const file = await openDatabaseAsync(name, { useNewConnection: true });
  const database = file.nativeDatabase;
  /** The statements that nobody uses at the moment, the latest last. */
  const kept = new Map<string, Prepared>();

  async function take(sql: string): Promise<Prepared> {
    const known = kept.get(sql);
    kept.delete(sql);
    if (known) return known;
    const statement = (await file.prepareAsync(sql)) as unknown as { nativeStatement: NativeStatement };
    return { native: statement.nativeStatement, columns: null };
  }

  function keep(sql: string, statement: Prepared): void {
    if (!CAN_BE_KEPT.test(sql) || sql.length > LONGEST_KEPT || kept.has(sql)) {
      discard(statement);
      return;
    }
    kept.set(sql, statement);
    if (kept.size <= MOST_KEPT) return;
    const [oldest, unused] = kept.entries().next().value!;
    kept.delete(oldest);
    discard(unused);
  }

  /** What ends while others are already asked. Scripts wait for it: a row that is still held would lock its table. */
  const ending = new Set<Promise<void>>();

  function end(work: Promise<void>): void {
    const ended = work.catch(() => {}).finally(() => ending.delete(ended));
    ending.add(ended);
  }

  async function allEnded(): Promise<void> {
    // A statement that has let go of its row may then be ended itself.
    while (ending.size > 0) await Promise.all(ending);
  }

  /** At closing, the library would end the statement a second time. Ending one that failed fails too. */
  const discard = ({ native }: Prepared): void => end(native.finalizeAsync(database));

  async function execute<Result>(
    sql: string,
    params: SqlValue[],
    read: (reply: Reply, statement: Prepared) => Result | Promise<Result>,
    afterwards = keep,
  ): Promise<Result> {
    const statement = await take(sql);
    try {
      const result = await read(
        await statement.native.runAsync(database, { ...params.map(harmless) }, {}, true),
        statement,
      );
      afterwards(sql, statement);
      return result;
    } catch (error) {
      discard(statement);
      throw error;
    }
  }

  /**
   * For a statement that may have more rows: nobody else gets it before it has let go of them. Without a timer: behind
   * another app these stand still, and a sale would wait there to be written.
   */
  const release = (sql: string, statement: Prepared): void =>
    end(
      statement.native.resetAsync(database).then(
        () => keep(sql, statement),
        () => discard(statement),
      ),
    );

  async function readRows<Row>(
    { firstRowValues: first }: Reply,
    statement: Prepared,
    readOthers = () => statement.native.getAllAsync(database),
  ): Promise<Row[]> {
    if (first.length === 0) return [];
    const columns = statement.columns ?? (await statement.native.getColumnNamesAsync());
    statement.columns = columns;
    const rows = [first, ...(await readOthers())];
    return rows.map((values) => {
      const row: Record<string, SqlValue> = {};
      for (let place = 0; place < columns.length; place++) row[columns[place]!] = values[place]!;
      return row as Row;
    });
  }

  return {
    async exec(sql) {
      await allEnded();
      if (CHANGES_TABLES.test(sql)) {
        // A query of all columns will have others.
        for (const statement of kept.values()) discard(statement);
        kept.clear();
      }
      await file.execAsync(sql);
    },
    run: (sql, params) =>
      execute(sql, params, async (reply, statement) => {
        // Rows that nobody reads would hold the file.
        await readRows(reply, statement);
        return { changes: reply.changes };
      }),
    all: <Row>(sql: string, params: SqlValue[]) =>
      execute<Row[]>(sql, params, (reply, statement) => readRows(reply, statement)),
    first: async <Row>(sql: string, params: SqlValue[]) => {
      const read = (reply: Reply, statement: Prepared) => readRows<Row>(reply, statement, async () => []);
      return (await execute(sql, params, read, release))[0] ?? null;
    },
    async prepare(sql) {
      if (!kept.has(sql)) keep(sql, await take(sql));
    },
    async close() {
      await allEnded();
      kept.clear();
      await file.closeAsync();
    },
  };
}
