import { randomUUID } from 'node:crypto';
import type { EconomicObservationRow } from '@/db/rows';
import type { ServiceDatabase } from '../database';
import { saveRecord } from '../records';

/** The service looks at the referral network, and tells its owner through the same records as the phones' rules. */
export function addObservation(
  db: ServiceDatabase,
  businessId: string,
  observation: Partial<EconomicObservationRow> & Pick<EconomicObservationRow, 'rule_id'>,
): string {
  const at = new Date().toISOString();
  const row = {
    id: randomUUID(),
    business_id: businessId,
    source_engine: 'ROYAUME',
    rule_version: 1,
    observation_type: 'RISK',
    severity: 50,
    confidence: 'MEDIUM',
    target: JSON.stringify({ screen: 'MonReseau' }),
    payload: null,
    explanation_chain: null,
    status: 'ACTIVE',
    first_observed_at: at,
    last_confirmed_at: at,
    resolved_at: null,
    is_new: 1,
    ...observation,
  };
  saveRecord(db, 'ECONOMIC_OBSERVATION', { ownerId: businessId, row });
  return row.id;
}
