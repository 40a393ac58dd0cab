/*
 * Pairs each status with its text key and badge colour; the record type makes the compiler demand
 * an entry for every status, so a new one can't go without.
 */
import type { OpportunityStatus } from '@/api/economy';
import type { TextKey } from '@/i18n/texts';
import type { Badge } from './PlainPage';

export const opportunityStatuses: Record<OpportunityStatus, Badge<TextKey>> = {
  DETECTED: ['reseau.opportuniteStatusDetected', 'textMuted'],
  REVEALED: ['reseau.opportuniteStatusRevealed', 'primary'],
  EXPLORED: ['reseau.opportuniteStatusExplored', 'primary'],
  IN_PROGRESS: ['reseau.opportuniteStatusInProgress', 'success'],
  FULFILLED: ['reseau.opportuniteStatusFulfilled', 'success'],
  CLOSED: ['reseau.opportuniteStatusClosed', 'textMuted'],
};
