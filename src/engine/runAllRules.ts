import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { enqueueSyncOfAll } from '@/db/syncQueue';
import { shareRun } from '@/services/sharedRun';
import type { EconomicObservation } from './observation';
import { getRegisteredRules } from './registry';

/** A shop can have thousands of alerts, and a sale must not wait until all are written. */
const OBSERVATIONS_PER_TURN = 300;

/** Looks at the business with every rule and brings its observations in line with what they find. */
export const runAllRules = (businessId: string): Promise<void> =>
  shareRun(`rules ${businessId}`, async () => {
    const at = nowISO();
    const found = await evaluateRules(businessId);
    const db = await getDatabase();
    await db.transaction((tx) => resolveOthers(tx, businessId, found, at));
    for (let from = 0; from < found.length; from += OBSERVATIONS_PER_TURN) {
      const some = found.slice(from, from + OBSERVATIONS_PER_TURN);
      await db.transaction((tx) => confirm(tx, businessId, some, at));
    }
  });

async function evaluateRules(businessId: string): Promise<EconomicObservation[]> {
  const found: EconomicObservation[] = [];
  for (const rule of getRegisteredRules()) {
    try {
      found.push(...[(await rule.evaluate({ businessId })) ?? []].flat());
    } catch (error) {
      console.error(`[economicEngine] regle ${rule.id} en echec`, error);
    }
  }
  return found;
}

/** What a rule of this phone no longer finds is over; the service's own observations are left to it. */
async function resolveOthers(
  tx: Tx,
  businessId: string,
  found: EconomicObservation[],
  at: string,
): Promise<void> {
  await tx.run(
    `UPDATE economic_observations SET status = 'RESOLVED', resolved_at = ?
     WHERE business_id = ? AND status = 'ACTIVE'
       AND rule_id IN (SELECT value FROM json_each(?)) AND id NOT IN (SELECT value FROM json_each(?))`,
    [
      at,
      businessId,
      JSON.stringify(getRegisteredRules().map((rule) => rule.id)),
      JSON.stringify(found.map((observation) => observation.deterministicKey)),
    ],
  );
}

/** Adds the observations that are new and refreshes the others; one that comes back is new again. */
async function confirm(
  tx: Tx,
  businessId: string,
  observations: EconomicObservation[],
  at: string,
): Promise<void> {
  const ids = observations.map((observation) => observation.deterministicKey);
  const stored = await tx.all<{ id: string }>(
    'SELECT id FROM economic_observations WHERE id IN (SELECT value FROM json_each(?))',
    [JSON.stringify(ids)],
  );
  const known = new Set(stored.map((row) => row.id));
  await tx.run(
    `INSERT INTO economic_observations (id, business_id, source_engine, rule_id, rule_version, observation_type,
       severity, confidence, target, payload, explanation_chain, status, first_observed_at, last_confirmed_at, is_new)
     SELECT value ->> 'deterministicKey', ?, value ->> 'sourceEngine', value ->> 'ruleId', value ->> 'ruleVersion',
       value ->> 'observationType', value ->> 'severity', value ->> 'confidence', value ->> 'target',
       value ->> 'payload', value ->> 'explanationChain', 'ACTIVE', ?, ?, 1
     FROM json_each(?) WHERE true
     ON CONFLICT (id) DO UPDATE SET
       severity = excluded.severity, confidence = excluded.confidence, target = excluded.target,
       payload = excluded.payload, explanation_chain = excluded.explanation_chain,
       last_confirmed_at = excluded.last_confirmed_at, resolved_at = NULL,
       is_new = iif(status = 'RESOLVED', 1, is_new), status = 'ACTIVE'`,
    [businessId, at, at, JSON.stringify(observations)],
  );
  const queue = (operationType: 'CREATE' | 'UPDATE', entityIds: string[]) =>
    enqueueSyncOfAll(tx, { businessId, entityType: 'ECONOMIC_OBSERVATION', operationType }, entityIds);
  await queue(
    'CREATE',
    ids.filter((id) => !known.has(id)),
  );
  // What still waits takes the row along as it is then. An entry that is just being sent may have left without it.
  const waiting = await tx.all<{ id: string }>(
    `SELECT entity_id AS id FROM sync_queue WHERE sync_status IN ('PENDING', 'FAILED')
       AND entity_type = 'ECONOMIC_OBSERVATION' AND entity_id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(ids)],
  );
  const queued = new Set(waiting.map((entry) => entry.id));
  await queue(
    'UPDATE',
    ids.filter((id) => known.has(id) && !queued.has(id)),
  );
}
