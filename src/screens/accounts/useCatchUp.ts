import { loadSession } from '@/api/sessionStorage';
import { navigationRef } from '@/navigation/navigationRef';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { findBusinessToOpen, getBusinessById } from '@/services/accounts/businesses';
import { catchUpOnLogin } from './signin/completeLogin';

/** Where somebody stands who has no shop with a name to work in. */
const WITHOUT_SHOP = ['Accueil', 'PendingInvitations'];

/**
 * Brings what a sign-in has left out, behind the open shop. The employer's may be among it, after a bad line or when the
 * person was hired on another phone: whoever is being asked for a name would give it to a shop of their own.
 */
export function useCatchUp(): (userId: string, openBusinessId: string) => Promise<void> {
  const openBusiness = useOpenBusiness();
  return async (userId, openBusinessId) => {
    const before = await findBusinessToOpen(userId);
    await catchUpOnLogin(userId);
    const next = await findBusinessToOpen(userId);
    if (!next || next.id === before?.id) return;
    // On a bad line that took its time: the shop may have got its name, or somebody else have signed in.
    const session = await loadSession();
    if (session?.userId !== userId || session.businessId !== openBusinessId) return;
    if ((await getBusinessById(openBusinessId))?.business_name.trim()) return;
    const route = navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined;
    if (route && WITHOUT_SHOP.includes(route)) await openBusiness(userId, next);
  };
}
