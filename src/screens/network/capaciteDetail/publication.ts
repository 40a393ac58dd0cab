import type { EconomicPublication } from '@/api/capacities';

/** The one that counts: what everybody sees, else what can still be published. */
export const chooseHeldPublication = (
  publications: readonly EconomicPublication[],
): EconomicPublication | null =>
  publications.find(({ status }) => status === 'PUBLISHED') ??
  publications.find(({ status }) => status !== 'WITHDRAWN') ??
  publications[0] ??
  null;
