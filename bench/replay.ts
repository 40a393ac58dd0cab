import { randomUUID } from 'node:crypto';
import type { Database, SqlValue, Tx } from '@/db/connection';
import type { FullShop } from './fullShop';

interface Statement {
  sql: string;
  params: readonly SqlValue[];
}

/** More than a measure has rounds: giving the rows new ids is no part of what is measured. */
const REPLAYS = 40;

/** Does the work once and returns the same SQL to be run bare, with new ids for the rows that it adds. */
export async function recordBare(
  { db, bare }: Pick<FullShop, 'db' | 'bare'>,
  work: () => Promise<unknown>,
): Promise<() => void> {
  const statements = await recordStatements(db, work);
  const written = statements.flatMap(idsWritten);
  const replays = Array.from({ length: REPLAYS }, () => withNewIds(statements, written));
  return bare.transaction(() => {
    for (const { sql, params } of replays.pop() ?? withNewIds(statements, written)) {
      const statement = bare.prepare(sql);
      if (statement.reader) statement.all(params);
      else statement.run(params);
    }
  });
}

/** The ids of the rows that a statement adds: of one or several, or of those that it takes from a list. */
function idsWritten({ sql, params }: Statement): SqlValue[] {
  const columns = /^\s*INSERT[^(]*\((id\b[^)]*)\)\s*(VALUES)?/.exec(sql);
  if (!columns) return [];
  if (!columns[2]) {
    const list = String(params.at(-1));
    return list.startsWith('[[') ? JSON.parse(list).map(([id]: [string]) => id) : [];
  }
  const width = columns[1]!.split(',').length;
  return params.filter((_, index) => index % width === 0);
}

const ID = /[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g;

function withNewIds(statements: readonly Statement[], written: readonly SqlValue[]): Statement[] {
  const newIds = new Map(written.map((id) => [id, randomUUID()]));
  return statements.map(({ sql, params }) => ({
    sql,
    params: params.map((value) =>
      typeof value === 'string' ? value.replace(ID, (id) => newIds.get(id) ?? id) : value,
    ),
  }));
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
