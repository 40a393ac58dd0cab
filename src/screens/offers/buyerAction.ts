import type { OpportunityListingAction } from '@/services/offers/offers';

/** What the button under an offer says to buyers. */
export function buyerAction(action: OpportunityListingAction) {
  if (action === 'COMMANDER') return 'decouvrir.actionCommander';
  return action === 'DEMANDER' ? 'decouvrir.actionDemander' : 'decouvrir.actionContacter';
}
