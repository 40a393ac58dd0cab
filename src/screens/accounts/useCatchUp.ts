import type { BusinessRow } from '@/db/rows';
import { navigationRef } from '@/navigation/navigationRef';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { findBusinessToOpen } from '@/services/accounts/businesses';
import { catchUpOnLogin } from './signin/completeLogin';

/**
 * Brings what a sign-in has left out, behind the open shop. The employer's may be among it, after a bad line or when the
 * person was hired on another phone: whoever is being asked for a name would give it to a shop of their own.
 */
export function useCatchUp(): (userId: string, opened: BusinessRow) => Promise<void> {
  const openBusiness = useOpenBusiness();
  return async (userId, opened) => {
    await catchUpOnLogin(userId);
    if (opened.business_name.trim()) return;
    const next = await findBusinessToOpen(userId);
    const isBeingAsked = navigationRef.isReady() && navigationRef.getCurrentRoute()?.name === 'Accueil';
    if (next && next.id !== opened.id && isBeingAsked) await openBusiness(userId, next);
  };
}
