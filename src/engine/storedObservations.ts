import { parseJson } from '@/api/replies';
import { getDatabase } from '@/db/connection';
import type { EconomicObservationRow } from '@/db/rows';

/** An observation as screens show it. */
export interface StoredObservation {
  id: string;
  sourceEngine: string;
  ruleId: string;
  observationType: EconomicObservationRow['observation_type'];
  severity: number;
  confidence: EconomicObservationRow['confidence'];
  target: Record<string, unknown> | null;
  payload: Record<string, unknown> | null;
  explanationChain: string[] | null;
}

/** What nobody has seen yet, the most urgent of it first; then what is most urgent. */
export async function selectTopObservation(businessId: string): Promise<StoredObservation | null> {
  const db = await getDatabase();
  const row = await db.first<EconomicObservationRow>(
    `SELECT * FROM economic_observations WHERE business_id = ? AND status = 'ACTIVE'
     ORDER BY is_new DESC, severity DESC, CASE confidence WHEN 'HIGH' THEN 3 WHEN 'MEDIUM' THEN 2 WHEN 'LOW' THEN 1 ELSE 0 END DESC
     LIMIT 1`,
    [businessId],
  );
  return (
    row && {
      id: row.id,
      sourceEngine: row.source_engine,
      ruleId: row.rule_id,
      observationType: row.observation_type,
      severity: row.severity,
      confidence: row.confidence,
      target: parseRecord(row.target),
      payload: parseRecord(row.payload),
      explanationChain: parseTexts(row.explanation_chain),
    }
  );
}

/** How many active ones the advice centre has not shown yet. */
export async function countNewObservations(businessId: string): Promise<number> {
  const db = await getDatabase();
  const row = await db.first<{ count: number }>(
    `SELECT count(*) AS count FROM economic_observations
     WHERE business_id = ? AND status = 'ACTIVE' AND is_new = 1`,
    [businessId],
  );
  return row?.count ?? 0;
}

export async function markObservationSeen(observationId: string): Promise<void> {
  const db = await getDatabase();
  await db.run('UPDATE economic_observations SET is_new = 0 WHERE id = ?', [observationId]);
}

// The service writes observations too. One column that can't be read must not hide the rest.

function parseRecord(text: string | null): Record<string, unknown> | null {
  const value = parseJson(text ?? '');
  return value && typeof value === 'object' && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : null;
}

function parseTexts(text: string | null): string[] | null {
  const value = parseJson(text ?? '');
  return Array.isArray(value) && value.every((part) => typeof part === 'string') ? value : null;
}
