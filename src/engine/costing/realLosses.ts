import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ArticleRealLossObservationRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';

/** How much of what was obtained was really sold or used, and what became of the rest. */
export interface RealLossObservation {
  id: string;
  articleId: string;
  quantityObtained: number;
  quantityReallyUsed: number;
  lossCategory: ArticleRealLossObservationRow['loss_category'];
  observedAt: string;
}

export interface NewRealLossObservation
  extends Pick<RealLossObservation, 'articleId' | 'quantityObtained' | 'quantityReallyUsed'> {
  businessId: string;
  lossCategory?: RealLossObservation['lossCategory'];
}

export async function recordRealLossObservation(observation: NewRealLossObservation): Promise<void> {
  await insertRow(await getDatabase(), 'article_real_loss_observations', {
    id: generateId(),
    article_id: observation.articleId,
    business_id: observation.businessId,
    quantity_obtained: observation.quantityObtained,
    quantity_really_used: observation.quantityReallyUsed,
    loss_category: observation.lossCategory ?? null,
    observed_at: nowISO(),
  });
}

export async function getLatestRealLossObservation(articleId: string): Promise<RealLossObservation | null> {
  return (await getDatabase()).first<RealLossObservation>(
    `SELECT id, article_id AS articleId, quantity_obtained AS quantityObtained,
       quantity_really_used AS quantityReallyUsed, loss_category AS lossCategory, observed_at AS observedAt
     FROM article_real_loss_observations WHERE article_id = ? ORDER BY observed_at DESC, rowid DESC LIMIT 1`,
    [articleId],
  );
}
