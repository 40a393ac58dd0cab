import { randomUUID } from 'node:crypto';
import type { Database, SqlValue, Tx } from '@/db/connection';
import type { FullShop } from './fullShop';

interface Statement {
  sql: string;
  params: readonly SqlValue[];
}

/** Does the work once and returns the same SQL to be run bare, with new ids for the rows that it adds. */
export async function recordBare(
  { db, bare }: Pick<FullShop, 'db' | 'bare'>,
  work: () => Promise<unknown>,
): Promise<() => void> {
  const statements = await recordStatements(db, work);
  const written = statements
    .filter(({ sql }) => /^INSERT[^(]*\(id\b/.test(sql))
    .map(({ params }) => params[0]);
  return bare.transaction(() => {
    const newIds = new Map(written.map((id) => [id, randomUUID()]));
    for (const { sql, params } of statements) {
      const statement = bare.prepare(sql);
      const values = params.map((value) => newIds.get(value) ?? value);
      if (statement.reader) statement.all(values);
      else statement.run(values);
    }
  });
}

/** What the work runs in its transaction. */
async function recordStatements(db: Database, work: () => Promise<unknown>): Promise<Statement[]> {
  const statements: Statement[] = [];
  const recorded =
    <Result>(run: (sql: string, params?: readonly SqlValue[]) => Result) =>
    (sql: string, params: readonly SqlValue[] = []) => {
      statements.push({ sql, params });
      return run(sql, params);
    };
  const { transaction, transactionWithoutForeignKeys } = db;
  const recording =
    (run: Database['transaction']): Database['transaction'] =>
    (block) =>
      run((tx) =>
        block({
          exec: tx.exec,
          run: recorded(tx.run),
          first: recorded(tx.first) as Tx['first'],
          all: recorded(tx.all) as Tx['all'],
        }),
      );
  db.transaction = recording(transaction);
  db.transactionWithoutForeignKeys = recording(transactionWithoutForeignKeys);
  await work();
  Object.assign(db, { transaction, transactionWithoutForeignKeys });
  return statements;
}

/** The same for work that only reads, without a transaction. */
export async function recordReads(
  { db, bare }: Pick<FullShop, 'db' | 'bare'>,
  work: () => Promise<unknown>,
  /** Told how long each statement took. */
  onStatement: (ms: number) => void = () => {},
): Promise<() => void> {
  const statements: Statement[] = [];
  const { first, all } = db;
  const recorded =
    (read: typeof all | typeof first) =>
    (sql: string, params: readonly SqlValue[] = []) => {
      statements.push({ sql, params });
      return read(sql, params);
    };
  Object.assign(db, { first: recorded(first), all: recorded(all) });
  await work();
  Object.assign(db, { first, all });
  return () => {
    for (const { sql, params } of statements) {
      const start = performance.now();
      bare.prepare(sql).all(params);
      onStatement(performance.now() - start);
    }
  };
}
