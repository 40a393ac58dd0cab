export type SqlValue = string | number | null;

/** One open database file, as each platform's driver offers it. */
export interface SqliteConnection {
  /** Runs a script of one or more statements. */
  exec(sql: string): Promise<void>;
  run(sql: string, params: SqlValue[]): Promise<{ changes: number }>;
  all<Row>(sql: string, params: SqlValue[]): Promise<Row[]>;
  /** The first row of a query, or null: it costs half of what `all` does. */
  first<Row>(sql: string, params: SqlValue[]): Promise<Row | null>;
  /** Makes a statement ready that will run soon. */
  prepare(sql: string): Promise<void>;
  /** Lets go of the file. What is asked of the connection afterwards fails. */
  close(): Promise<void>;
}
