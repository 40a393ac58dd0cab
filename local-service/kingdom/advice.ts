import { idFor } from '@/db/ids';
import { serviceTime } from '../clock';
import type { ServiceDatabase } from '../database';
import { addObservation } from '../home/observations';
import { findRecord } from '../records';
import { getMembers } from './members';

/** So many of each kind at once: more would only push the shop's own news aside. */
const MOST = 3;

/**
 * Tells the owner of a business, among its other advice, which businesses of their kingdom slow down and which branches
 * have stopped selling: once a month each.
 */
export function adviseOwner(db: ServiceDatabase, businessId: string): void {
  const owner = findRecord(db, 'BUSINESS', businessId)?.row.owner_user_id;
  const hasKingdom = db.prepare(
    'SELECT 1 FROM sponsorships WHERE sponsor_id = ? AND ended_at IS NULL LIMIT 1',
  );
  if (!owner || !hasKingdom.get(owner)) return;

  const { businesses, branches } = getMembers(db, owner);
  const month = serviceTime().slice(0, 7);
  const tell = (rule_id: string, about: string, message: string) => {
    const id = idFor('kingdom advice', businessId, rule_id, about, month);
    if (findRecord(db, 'ECONOMIC_OBSERVATION', id)) return;
    addObservation(db, businessId, { id, rule_id, payload: JSON.stringify({ message }) });
  };
  for (const one of businesses.filter(({ state }) => state === 'SLOWING').slice(0, MOST)) {
    const message = `Les ventes de ${one.businessName} ont nettement baissé ce mois-ci.`;
    tell('ROYAUME_BUSINESS_SLOWING', one.businessId, message);
  }
  for (const one of branches.filter(({ trend }) => trend === 'INACTIVE').slice(0, MOST)) {
    const message = `La branche de ${one.name} n'a rien vendu depuis 30 jours.`;
    tell('ROYAUME_BRANCH_INACTIVE', one.rootIdentityId, message);
  }
}
