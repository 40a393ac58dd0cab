import type { ServiceDatabase } from '../database';
import { changeRecord } from '../records';

const REVIEW_MS = 8_000;
const REASON = 'Votre logo ne se lit pas bien. Remplacez-le, puis refaites une demande.';

/** Answers whoever has asked to be verified some seconds ago: the first time with no, the next with yes. */
export function reviewRequests(db: ServiceDatabase): void {
  const waiting = db
    .prepare<string[], { id: string; is_first: number }>(
      `SELECT id, body ->> 'certification_reviewed_at' IS NULL AS is_first FROM records
       WHERE type = 'BUSINESS' AND body ->> 'certification_status' = 'PENDING'
         AND body ->> 'certification_requested_at' < ?`,
    )
    .all(new Date(Date.now() - REVIEW_MS).toISOString());
  for (const { id, is_first: isFirst } of waiting) {
    changeRecord(db, 'BUSINESS', id, {
      certification_status: isFirst ? 'REJECTED' : 'CERTIFIED',
      certification_rejection_reason: isFirst ? REASON : null,
      certification_reviewed_at: new Date().toISOString(),
    });
  }
}
