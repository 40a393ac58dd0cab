/*
 * Checks how predictions and their outcomes are logged, and what confidence is drawn from them.
 * The first test goes through the recording functions; the second inserts rows directly, because
 * it needs chosen dates and deviations.
 */
import type { Database } from '@/db/connection';
import { insertRow } from '@/db/writeRow';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import {
  computeLearnedConfidence,
  countResolvedObservations,
  recordObservedOutcome,
  recordPrediction,
} from './learning';

let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

// The deviation is relative and without sign: from -3 to 0 is off by 3 / 3 = 1. A prediction of 0
// can't be divided by and counts as 0.
test.each([
  [1000, 1100, 0.1],
  [1000, 900, 0.1],
  [-3, 0, 1],
  [0, 500, 0],
])('foretold %d, came %d: off by %d', async (predicted, observed, deviation) => {
  const id = await recordPrediction(shop.businessId, 'rent', predicted);
  await recordObservedOutcome(id, 77);
  // Replaces the 77 recorded before; the unknown id after it must change nothing.
  await recordObservedOutcome(id, observed);
  await recordObservedOutcome('gone', observed);
  expect(await db.all('SELECT observed_value, deviation FROM estimator_accuracy_log')).toEqual([
    { observed_value: observed, deviation: expect.closeTo(deviation) },
  ]);
});

const outcomes = async (deviations: (number | null)[], days: number) => {
  for (const [index, deviation] of deviations.entries()) {
    // Spreads the rows evenly, first to last, over `days`: five over 2 days lie 12 hours apart. It
    // needs at least two rows.
    const at = Date.parse('2026-12-01') + (index * days * 86_400_000) / (deviations.length - 1);
    await insertRow(db, 'estimator_accuracy_log', {
      id: `${index}`,
      business_id: shop.businessId,
      estimator_id: 'rent',
      predicted_value: 100,
      deviation,
      recorded_at: new Date(at).toISOString(),
    });
  }
};

// The count is 0 for outcomes within three days, but the confidence ignores that span. A mean of 1
// / 3 exceeds 0.3, so it is LOW; the two 9s are older than the latest ten and drop out.
test.each([
  ['too few outcomes', [0.01, 0.01, null], 8, 2, 'MEDIUM'],
  ['all within three days', [0.05, 0.05, 0.05, 0.05, 0.05], 2, 0, 'HIGH'],
  ['spread over more', [0.2, 0.2, 0.2, 0.2, 0.2], 4, 5, 'MEDIUM'],
  ['far off', [0.5, 0.2, 0.3], 4, 3, 'LOW'],
  ['long ago far off', [9, 9, ...Array(10).fill(0.05)], 4, 12, 'HIGH'],
])('%s', async (_, deviations, days, count, confidence) => {
  await outcomes(deviations, days);
  expect(await countResolvedObservations(shop.businessId, 'rent')).toBe(count);
  expect(await computeLearnedConfidence(shop.businessId, 'rent')).toBe(confidence);
});
