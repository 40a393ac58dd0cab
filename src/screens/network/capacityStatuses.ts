import type { CapabilityStatus } from '@/api/capacities';
import type { TextKey } from '@/i18n/texts';
import type { Badge } from './PlainPage';

export const capacityStatuses: Record<CapabilityStatus, Badge<TextKey>> = {
  DECLARED: ['reseau.capacityStatusDeclared', 'textMuted'],
  IN_PREPARATION: ['reseau.capacityStatusInPreparation', 'textMuted'],
  AVAILABLE: ['reseau.capacityStatusAvailable', 'success'],
  TEMPORARILY_UNAVAILABLE: ['reseau.capacityStatusTemporarilyUnavailable', 'danger'],
  SUSPENDED: ['reseau.capacityStatusSuspended', 'danger'],
  ARCHIVED: ['reseau.capacityStatusArchived', 'textMuted'],
};
