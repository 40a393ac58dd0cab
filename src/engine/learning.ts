import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { EstimatorAccuracyLogRow } from '@/db/rows';
import { insertRow, setColumns } from '@/db/writeRow';

// What estimates foretold and what then came, by business and estimator: any computation that predicts a number and
// has an id. It stays on the phone.

const DAY_MS = 86_400_000;
/** Outcomes of one busy afternoon say little about an estimator. */
const LEARNT_AFTER_DAYS = 3;
const RECENT = 10;
const ENOUGH = 3;

/** Returns the prediction's id, for its outcome. */
export async function recordPrediction(
  businessId: string,
  estimatorId: string,
  predictedValue: number,
): Promise<string> {
  return savePrediction(await getDatabase(), businessId, estimatorId, predictedValue);
}

export async function savePrediction(
  tx: Tx,
  businessId: string,
  estimatorId: string,
  predictedValue: number,
): Promise<string> {
  const id = generateId();
  await insertRow(tx, 'estimator_accuracy_log', {
    id,
    business_id: businessId,
    estimator_id: estimatorId,
    predicted_value: predictedValue,
    recorded_at: nowISO(),
  });
  return id;
}

export async function recordObservedOutcome(predictionId: string, observedValue: number): Promise<void> {
  await saveOutcome(await getDatabase(), predictionId, observedValue);
}

export async function saveOutcome(tx: Tx, predictionId: string, observedValue: number): Promise<void> {
  const prediction = await tx.first<{ value: number }>(
    'SELECT predicted_value AS value FROM estimator_accuracy_log WHERE id = ?',
    [predictionId],
  );
  if (!prediction) return;
  const { value } = prediction;
  await setColumns(tx, 'estimator_accuracy_log', predictionId, {
    observed_value: observedValue,
    deviation: value === 0 ? 0 : Math.abs((observedValue - value) / value),
  });
}

/** 0 while all outcomes lie within three days. */
export async function countResolvedObservations(businessId: string, estimatorId: string): Promise<number> {
  const db = await getDatabase();
  const { count, first, last } = (await db.first<{ count: number; first: string; last: string }>(
    `SELECT count(*) AS count, min(recorded_at) AS first, max(recorded_at) AS last FROM estimator_accuracy_log
     WHERE business_id = ? AND estimator_id = ? AND deviation IS NOT NULL`,
    [businessId, estimatorId],
  ))!;
  if (count === 0) return 0;
  return Date.parse(last) - Date.parse(first) < LEARNT_AFTER_DAYS * DAY_MS ? 0 : count;
}

/** How far the estimator can be trusted, by its latest outcomes. */
export async function computeLearnedConfidence(
  businessId: string,
  estimatorId: string,
): Promise<'LOW' | 'MEDIUM' | 'HIGH'> {
  const db = await getDatabase();
  const latest = await db.all<{ deviation: NonNullable<EstimatorAccuracyLogRow['deviation']> }>(
    `SELECT deviation FROM estimator_accuracy_log
     WHERE business_id = ? AND estimator_id = ? AND deviation IS NOT NULL
     ORDER BY recorded_at DESC, rowid DESC LIMIT ${RECENT}`,
    [businessId, estimatorId],
  );
  if (latest.length < ENOUGH) return 'MEDIUM';
  const mean = latest.reduce((sum, { deviation }) => sum + deviation, 0) / latest.length;
  if (mean <= 0.1) return 'HIGH';
  return mean <= 0.3 ? 'MEDIUM' : 'LOW';
}
