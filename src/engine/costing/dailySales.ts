import { getDatabase } from '@/db/connection';

const WINDOW_MS = 30 * 86_400_000;

/** How many of the article a day with sales of it sells, by the last 30 days; null without any. */
export async function computeAverageDailySales(articleId: string): Promise<number | null> {
  const db = await getDatabase();
  const { total, days } = (await db.first<{ total: number; days: number }>(
    `SELECT total(i.quantity) AS total, count(DISTINCT substr(s.sale_date, 1, 10)) AS days
     FROM sale_items i JOIN sales s ON s.id = i.sale_id
     WHERE i.article_id = ? AND s.sale_status = 'ACTIVE' AND s.sale_date >= ?`,
    [articleId, new Date(Date.now() - WINDOW_MS).toISOString()],
  ))!;
  return total === 0 || days === 0 ? null : total / days;
}
