import { type Database, getDatabase } from '@/db/connection';
import { SIGNED_QUANTITY, STARTS_TRACKING } from './stockLedger';

// Adding up a year of sales keeps a cheap phone busy for many seconds, and no sale can be recorded while a statement
// runs. So the lines are added up in short statements, the totals are kept, and later reads go on from the last row.

const ROWS_PER_STATEMENT = 4096;
const ARTICLES_PER_STATEMENT = 100;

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
  countAll: countAllSales,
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
  countAll: (db, last) =>
    readByArticle(
      db,
      `SELECT article_id, SUM(${SIGNED_QUANTITY}) AS balance, MAX(${STARTS_TRACKING}) AS tracked
       FROM stock_movements WHERE article_id > ? AND rowid <= ? AND movement_status = 'ACTIVE'`,
      last,
    ),
  add: (total, more) => ({
    balance: total.balance + more.balance,
    tracked: Math.max(total.tracked, more.tracked),
  }),
});

/** What a statement says of the articles after a given one and the rows up to another, some articles at a time. */
async function readByArticle<Total>(db: Database, select: string, last: number): Promise<Map<string, Total>> {
  const totals = new Map<string, Total>();
  for (let article: string | undefined = ''; article !== undefined; ) {
    const rows: (Total & { article_id: string })[] = await db.all(
      `${select} GROUP BY article_id ORDER BY article_id LIMIT ${ARTICLES_PER_STATEMENT}`,
      [article, last],
    );
    for (const { article_id, ...total } of rows) totals.set(article_id, total as Total);
    article = rows.at(-1)?.article_id;
  }
  return totals;
}

/** In how many lines of sales that count each article stands. Dates apart, this is all that `getSalesTotals` counts. */
export async function countSoldLines(
  db: Database,
  last = Number.MAX_SAFE_INTEGER,
): Promise<Map<string, number>> {
  // All lines are counted in their index, and only those of cancelled sales are looked up.
  const counted = await readByArticle<{ lines: number }>(
    db,
    'SELECT article_id, COUNT(*) AS lines FROM sale_items WHERE article_id > ? AND rowid <= ?',
    last,
  );
  const cancelled = await db.all<{ article_id: string; lines: number }>(
    `SELECT i.article_id, COUNT(*) AS lines
     FROM businesses b CROSS JOIN sales s ON s.business_id = b.id CROSS JOIN sale_items i ON i.sale_id = s.id
     WHERE s.sale_status = 'CANCELLED' AND i.rowid <= ? GROUP BY i.article_id`,
    [last],
  );
  const sold = new Map([...counted].map(([article, { lines }]) => [article, lines]));
  for (const { article_id, lines } of cancelled) sold.set(article_id, (sold.get(article_id) ?? 0) - lines);
  return sold;
}

async function countAllSales(db: Database, last: number): Promise<Map<string, SalesTotal>> {
  const lines = await countSoldLines(db, last);
  const dates = await findLastSaleDates(db, [...lines.keys()]);
  return new Map(
    [...dates].map(([article, lastSaleDate]) => [article, { lines: lines.get(article) ?? 0, lastSaleDate }]),
  );
}

const SALES_PER_STATEMENT = 2_000;
const LATEST_SALES = 10_000;

/** Most articles stand in one of the latest sales; only of the others all lines are looked up. */
async function findLastSaleDates(db: Database, articles: string[]): Promise<Map<string, string>> {
  const dates = new Map<string, string>();
  const note = (rows: { article_id: string; date: string }[]) => {
    for (const { article_id, date } of rows) if (!dates.has(article_id)) dates.set(article_id, date);
  };
  for (const { id } of await db.all<{ id: string }>('SELECT id FROM businesses')) {
    for (let place = 0; place < LATEST_SALES && dates.size < articles.length; place += SALES_PER_STATEMENT) {
      const rows = await db.all<{ article_id: string; date: string }>(
        `SELECT i.article_id, MAX(s.sale_date) AS date
         FROM (SELECT id, sale_date FROM sales WHERE business_id = ? AND sale_status = 'ACTIVE'
               ORDER BY sale_date DESC LIMIT ${SALES_PER_STATEMENT} OFFSET ${place}) s
         CROSS JOIN sale_items i ON i.sale_id = s.id GROUP BY i.article_id`,
        [id],
      );
      note(rows);
      if (rows.length === 0) break;
    }
  }
  const others = articles.filter((article) => !dates.has(article));
  for (let start = 0; start < others.length; start += ARTICLES_PER_STATEMENT) {
    note(
      await db.all(
        `SELECT i.article_id, MAX(s.sale_date) AS date
         FROM json_each(?) a CROSS JOIN sale_items i ON i.article_id = a.value CROSS JOIN sales s ON s.id = i.sale_id
         WHERE s.sale_status = 'ACTIVE' GROUP BY i.article_id`,
        [JSON.stringify(others.slice(start, start + ARTICLES_PER_STATEMENT))],
      ),
    );
  }
  return dates;
}

interface Ledger<Total> {
  table: 'sale_items' | 'stock_movements';
  /** The totals by article of the rows after one rowid, up to another. */
  sum: string;
  /** The same for all rows up to a rowid, from indexes: the first count of many years takes a moment. */
  countAll(db: Database, last: number): Promise<Map<string, Total>>;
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
  { table, sum, countAll, add }: Ledger<Total>,
  before: Counted<Total> | null,
): Promise<Counted<Total>> {
  if (!before) await db.exec(NOTE_REWRITES);
  const { rewrites, last } = (await db.first<{ rewrites: number; last: number | null }>(
    `SELECT (SELECT times FROM rewrites WHERE ledger = ?) AS rewrites, (SELECT MAX(rowid) FROM ${table}) AS last`,
    [table],
  ))!;
  const counted = before?.rewrites === rewrites ? before : { rewrites, lastRow: 0, totals: new Map() };
  if (counted.lastRow === 0 && last) {
    counted.totals = await countAll(db, last);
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
