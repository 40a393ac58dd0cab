import { randomUUID } from 'node:crypto';
import type { Database, SqlValue, Tx } from '@/db/connection';
import type { ArticleRow } from '@/db/rows';
import { createSale } from '@/services/sales';
import type { MakeMeasure } from '../run';

const LINES = 5;

const measure: MakeMeasure = async ({ db, bare, businessId, userId }) => {
  const articles = bare.prepare(`SELECT * FROM articles LIMIT ${LINES}`).all() as ArticleRow[];
  const total = articles.reduce((sum, article) => sum + article.selling_price, 0);
  const sell = () =>
    createSale({
      businessId,
      createdByUserId: userId,
      items: articles.map((article) => ({ article, quantity: 1 })),
      encaissements: [{ amount: total, method: 'CASH' }],
    });
  // Only the first sale counts all receipts.
  await sell();
  const statements = await recordStatements(db, sell);
  const written = statements.filter(({ sql }) => sql.startsWith('INSERT')).map(({ params }) => params[0]);

  return {
    name: `Record a sale of ${LINES} lines`,
    app: sell,
    bare: bare.transaction(() => {
      const newIds = new Map(written.map((id) => [id, randomUUID()]));
      for (const { sql, params } of statements) {
        const statement = bare.prepare(sql);
        const values = params.map((value) => newIds.get(value) ?? value);
        if (statement.reader) statement.all(values);
        else statement.run(values);
      }
    }),
  };
};

interface Statement {
  sql: string;
  params: readonly SqlValue[];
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
  const { transaction } = db;
  db.transaction = (block) =>
    transaction((tx) =>
      block({
        exec: tx.exec,
        run: recorded(tx.run),
        first: recorded(tx.first) as Tx['first'],
        all: recorded(tx.all) as Tx['all'],
      }),
    );
  await work();
  db.transaction = transaction;
  return statements;
}

export default measure;
