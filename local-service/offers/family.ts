/*
 * Connects the offers to the service: signed-in users get the feed, anyone can ask for the
 * certification status of a business, and the demo gets its sample offers and its reviewer.
 */
import type { CertificationReply, CertificationStatus } from '@/api/certification';
import type { discoverOpportunities } from '@/api/discovery';
import type { Family } from '../family';
import { findRecord } from '../records';
import { addNeighbourOffers } from './demo';
import { offerFeed } from './feed';
import { reviewRequests } from './reviewRequests';

/** What businesses offer to buyers nearby, and which of them are verified. */
export const offers: Family = {
  addPaths({ anyone, signedIn }, db) {
    signedIn.get<typeof discoverOpportunities>('/opportunities/discover', ({ query, origin }) => {
      // A missing or unreadable coordinate becomes NaN, and then the feed isn't limited to a
      // place.
      const [latitude, longitude] = [query('lat'), query('lng')].map(Number.parseFloat) as [number, number];
      const position =
        Number.isFinite(latitude) && Number.isFinite(longitude) ? { latitude, longitude } : null;
      return { opportunities: offerFeed(db, origin, position) };
    });

    anyone.get<CertificationReply>('/certification/:id/status', ({ param }) => {
      // An unknown id is no error: it reads as NONE, like a business that never asked.
      const business = findRecord(db, 'BUSINESS', param('id'))?.row;
      return {
        certificationStatus: (business?.certification_status ?? 'NONE') as CertificationStatus,
        certificationReviewedAt: business?.certification_reviewed_at ?? null,
      };
    });
  },

  addDemo: addNeighbourOffers,
  playDemo: reviewRequests,
};
