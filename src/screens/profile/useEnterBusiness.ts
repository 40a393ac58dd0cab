import type { BusinessRow } from '@/db/rows';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { setActiveReseauIdentity } from '@/services/accounts/users';
import { bringOpenedUpToDate } from '@/sync/myBusinesses';

/** The way into another of the user's businesses, as which they then also act on the network. */
export function useEnterBusiness(): (userId: string, business: BusinessRow) => Promise<void> {
  const openBusiness = useOpenBusiness();
  return async (userId, business) => {
    await setActiveReseauIdentity(userId, business.id).catch(() => {});
    await openBusiness(userId, business);
    bringOpenedUpToDate(business, userId).catch(() => {});
  };
}
