/*
 * Checks that the running totals a phone keeps for stock and sales equal a fresh sum over its
 * rows. Deeds during the day ask for the totals, and the closing deed adds everything up again in
 * SQL and throws at the first article that differs.
 */
import type { Area, Deed } from '../area';

/**
 * The results are dropped: asking is the point, since it leaves the phone with totals that later
 * sales and movements must keep right.
 */
const lookAtTotals: Deed = async ({ app }) => {
  await app.getStockTotals();
  await app.getSalesTotals();
};

/** The totals that a phone has kept all day are those of its rows. */
const addUpAgain: Deed = async ({ app }) => {
  const db = await app.getDatabase();
  // Movements that are not active are left out. 10 in and 3 out give 7.
  const moved = await db.all<{ id: string; balance: number }>(
    `SELECT article_id AS id, sum(CASE direction WHEN 'IN' THEN quantity ELSE -quantity END) AS balance
     FROM stock_movements WHERE movement_status = 'ACTIVE' GROUP BY article_id`,
  );
  const stock = await app.getStockTotals();
  for (const { id, balance } of moved) {
    // An article without a kept total counts as 0.
    const kept = stock.get(id)?.balance ?? 0;
    // Quantities can be fractions, whose sums differ in the last digits depending on the order of
    // adding.
    if (Math.abs(kept - balance) > 1e-6)
      throw new Error(`the stock of ${id} is ${balance}, and kept as ${kept}`);
  }

  const sold = await db.all<{ id: string; lines: number; lastSaleDate: string }>(
    `SELECT article_id AS id, count(*) AS lines, max(sale_date) AS lastSaleDate
     FROM sale_items JOIN sales ON sales.id = sale_id WHERE sale_status = 'ACTIVE' GROUP BY article_id`,
  );
  const sales = await app.getSalesTotals();
  for (const { id, ...total } of sold) {
    // Count and last date are compared as one text. A missing total reads "undefined until
    // undefined" and so counts as a difference.
    const [there, kept] = [total, sales.get(id)].map((one) => `${one?.lines} until ${one?.lastSaleDate}`);
    if (there !== kept) throw new Error(`the sales of ${id} are ${there}, and kept as ${kept}`);
  }
};

/** What a phone adds up once and then goes on from. */
export const articleTotals: Area = {
  deeds: { 'look at the totals': [3, lookAtTotals] },
  lastDeed: addUpAgain,
};
