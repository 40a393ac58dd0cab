import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { insertRow } from '@/db/writeRow';

/** One time that the business made an article: what it cost in all, and how many units it gave. */
export interface BatchProduction {
  id: string;
  articleId: string;
  totalCost: number;
  quantityProduced: number;
  producedAt: string;
}

export async function recordBatchProduction(
  batch: Pick<BatchProduction, 'articleId' | 'totalCost' | 'quantityProduced'> & { businessId: string },
): Promise<void> {
  await insertRow(await getDatabase(), 'article_batch_productions', {
    id: generateId(),
    article_id: batch.articleId,
    business_id: batch.businessId,
    total_cost: batch.totalCost,
    quantity_produced: batch.quantityProduced,
    produced_at: nowISO(),
  });
}

/** The newest first. */
export async function getRecentBatchProductions(articleId: string, limit = 5): Promise<BatchProduction[]> {
  return (await getDatabase()).all<BatchProduction>(
    `SELECT id, article_id AS articleId, total_cost AS totalCost, quantity_produced AS quantityProduced,
       produced_at AS producedAt
     FROM article_batch_productions WHERE article_id = ? ORDER BY produced_at DESC, rowid DESC LIMIT ?`,
    [articleId, limit],
  );
}

export async function countBatchProductions(articleId: string): Promise<number> {
  const db = await getDatabase();
  const { count } = (await db.first<{ count: number }>(
    'SELECT count(*) AS count FROM article_batch_productions WHERE article_id = ?',
    [articleId],
  ))!;
  return count;
}

/** Of one unit, over the latest batches that gave any. */
export async function computeAverageBatchUnitCost(articleId: string): Promise<number | null> {
  const batches = (await getRecentBatchProductions(articleId)).filter((batch) => batch.quantityProduced > 0);
  if (batches.length === 0) return null;
  const sum = (key: 'totalCost' | 'quantityProduced') =>
    batches.reduce((total, batch) => total + batch[key], 0);
  return sum('totalCost') / sum('quantityProduced');
}
