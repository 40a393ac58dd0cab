import type { OpportunityListingType } from './offers';

/** What stands for each kind of offer wherever one is listed. */
export const OFFER_MARKS: Record<OpportunityListingType, string> = {
  EVENT: '🎉',
  PROMOTION: '🏷️',
  SPECIAL_SALE: '🛍️',
  APPOINTMENT: '📅',
  OPPORTUNITY: '💼',
  OTHER: '✨',
};
