import type { getMyEconomicOpportunities } from '@/api/economy';
import type { Family } from '../family';

/** What people and businesses offer, and the matches that come of it. */
export const offers: Family = {
  addPaths({ signedIn }) {
    signedIn.get<typeof getMyEconomicOpportunities>('/network/opportunities', () => []);
  },
};
