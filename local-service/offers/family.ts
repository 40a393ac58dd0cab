import type { CertificationReply } from '@/api/certification';
import type { getMyEconomicOpportunities } from '@/api/economy';
import type { Family } from '../family';
import { findRecord } from '../records';

/** What people and businesses offer, and the matches that come of it. */
export const offers: Family = {
  addPaths({ anyone, signedIn }, db) {
    signedIn.get<typeof getMyEconomicOpportunities>('/network/opportunities', () => []);

    anyone.get<CertificationReply>('/certification/:id/status', ({ param }) => {
      const business = findRecord(db, 'BUSINESS', param('id'))?.row;
      return {
        certificationStatus: (business?.certification_status ?? 'NONE') as 'NONE',
        certificationReviewedAt: business?.certification_reviewed_at ?? null,
      };
    });
  },
};
