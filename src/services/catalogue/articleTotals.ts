import { type Database, getDatabase } from '@/db/connection';
import { SIGNED_QUANTITY, STARTS_TRACKING } from './stockLedger';

// Adding up a year of sales keeps a cheap phone busy for many seconds, and no sale can be recorded while a statement
// runs. So the lines are added up in short statements, the totals are kept, and later reads go on from the last row.

const ROWS_PER_STATEMENT = 4096;
const ARTICLES_PER_STATEMENT = 500;

export interface SalesTotal {
  /** Lines in sales that count. */
  lines: number;
  lastSaleDate: string;
}

export interface StockTotal {
  balance: number;
  tracked: number;
}

/** What was sold of each article that was ever sold, by article id. */
export const getSalesTotals = keepTotals<SalesTotal>({
  table: 'sale_items',
  // The lines lead, whatever the planner thinks: through the sales, each statement would read all of them.
  sum: `SELECT i.article_id, COUNT(*) AS lines, MAX(s.sale_date) AS lastSaleDate
        FROM sale_items i CROSS JOIN sales s ON s.id = i.sale_id
        WHERE i.rowid > ? AND i.rowid <= ? AND s.sale_status = 'ACTIVE' GROUP BY +i.article_id`,
  add: (total, more) => ({
    ...(more.lastSaleDate > total.lastSaleDate ? more : total),
    lines: total.lines + more.lines,
  }),
});

/** The stock of each article with movements, by article id. */
export const getStockTotals = keepTotals<StockTotal>({
  table: 'stock_movements',
  sum: `SELECT article_id, SUM(${SIGNED_QUANTITY}) AS balance, MAX(${STARTS_TRACKING}) AS tracked
        FROM stock_movements
        WHERE rowid > ? AND rowid <= ? AND movement_status = 'ACTIVE' GROUP BY +article_id`,
  // An index holds all that this reads, so that the first count of hundreds of thousands of rows takes a moment.
  sumByArticle: `SELECT article_id, SUM(${SIGNED_QUANTITY}) AS balance, MAX(${STARTS_TRACKING}) AS tracked
        FROM stock_movements
        WHERE article_id > ? AND rowid <= ? AND movement_status = 'ACTIVE'
        GROUP BY article_id ORDER BY article_id LIMIT ${ARTICLES_PER_STATEMENT}`,
  add: (total, more) => ({
    balance: total.balance + more.balance,
    tracked: Math.max(total.tracked, more.tracked),
  }),
});

/** The last sale dates that the newest lines tell, latest first: known at once, when the totals are not yet. */
export async function getLatestSaleDates(): Promise<Map<string, string>> {
  const db = await getDatabase();
  const rows = await db.all<{ article_id: string; lastSaleDate: string }>(
    `SELECT i.article_id, MAX(s.sale_date) AS lastSaleDate
     FROM (SELECT article_id, sale_id FROM sale_items ORDER BY rowid DESC LIMIT ${ROWS_PER_STATEMENT}) i
     CROSS JOIN sales s ON s.id = i.sale_id
     WHERE s.sale_status = 'ACTIVE' GROUP BY i.article_id ORDER BY lastSaleDate DESC`,
  );
  return new Map(rows.map((row) => [row.article_id, row.lastSaleDate]));
}

interface Ledger<Total> {
  table: 'sale_items' | 'stock_movements';
  /** The totals by article of the rows after one rowid, up to another. */
  sum: string;
  /** The same for the first count: the totals of the articles after a given one, of the rows up to a rowid. */
  sumByArticle?: string;
  add(total: Total, more: Total): Total;
}

interface Counted<Total> {
  /** How often rows counted earlier had changed when the count began. */
  rewrites: number;
  lastRow: number;
  totals: Map<string, Total>;
}

/** New rows are only added. What changes rows that may be counted already is noted here: then all are counted anew. */
const NOTE_REWRITES = `
  CREATE TEMP TABLE IF NOT EXISTS rewrites (ledger TEXT PRIMARY KEY, times INTEGER NOT NULL);
  INSERT OR IGNORE INTO rewrites VALUES ('sale_items', 0), ('stock_movements', 0);
  CREATE TEMP TRIGGER IF NOT EXISTS sale_rewritten AFTER UPDATE OF sale_status, sale_date ON main.sales
    WHEN NEW.sale_status <> OLD.sale_status OR NEW.sale_date <> OLD.sale_date
    BEGIN UPDATE rewrites SET times = times + 1 WHERE ledger = 'sale_items'; END;
  CREATE TEMP TRIGGER IF NOT EXISTS sale_after_its_lines AFTER INSERT ON main.sales
    WHEN EXISTS (SELECT 1 FROM sale_items WHERE sale_id = NEW.id)
    BEGIN UPDATE rewrites SET times = times + 1 WHERE ledger = 'sale_items'; END;
  CREATE TEMP TRIGGER IF NOT EXISTS sale_line_removed AFTER DELETE ON main.sale_items
    BEGIN UPDATE rewrites SET times = times + 1 WHERE ledger = 'sale_items'; END;
  CREATE TEMP TRIGGER IF NOT EXISTS movement_removed AFTER DELETE ON main.stock_movements
    BEGIN UPDATE rewrites SET times = times + 1 WHERE ledger = 'stock_movements'; END;`;

function keepTotals<Total>(ledger: Ledger<Total>): () => Promise<ReadonlyMap<string, Total>> {
  const kept = new WeakMap<Database, Promise<Counted<Total> | null>>();
  return async () => {
    const db = await getDatabase();
    // One after the other: who asks after a write finds it counted, also when a count is under way.
    const counted = (kept.get(db) ?? Promise.resolve(null)).then((before) => countOn(db, ledger, before));
    kept.set(
      db,
      counted.catch(() => null),
    );
    return (await counted).totals;
  };
}

async function countOn<Total>(
  db: Database,
  { table, sum, sumByArticle, add }: Ledger<Total>,
  before: Counted<Total> | null,
): Promise<Counted<Total>> {
  if (!before) await db.exec(NOTE_REWRITES);
  const { rewrites, last } = (await db.first<{ rewrites: number; last: number | null }>(
    `SELECT (SELECT times FROM rewrites WHERE ledger = ?) AS rewrites, (SELECT MAX(rowid) FROM ${table}) AS last`,
    [table],
  ))!;
  const counted = before?.rewrites === rewrites ? before : { rewrites, lastRow: 0, totals: new Map() };
  if (counted.lastRow === 0 && last && sumByArticle) {
    for (let article: string | undefined = ''; article !== undefined; ) {
      const rows: (Total & { article_id: string })[] = await db.all(sumByArticle, [article, last]);
      for (const { article_id, ...total } of rows) counted.totals.set(article_id, total as Total);
      article = rows.at(-1)?.article_id;
    }
    counted.lastRow = last;
  }
  while (counted.lastRow < (last ?? 0)) {
    const upTo = Math.min(counted.lastRow + ROWS_PER_STATEMENT, last!);
    const rows = await db.all<Total & { article_id: string }>(sum, [counted.lastRow, upTo]);
    for (const { article_id, ...more } of rows) {
      const total = counted.totals.get(article_id);
      counted.totals.set(article_id, total ? add(total, more as Total) : (more as Total));
    }
    counted.lastRow = upTo;
  }
  return counted;
}
