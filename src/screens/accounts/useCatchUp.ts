import { loadSession } from '@/api/sessionStorage';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { whenOn } from '@/navigation/whenOn';
import { findBusinessToOpen, getBusinessById } from '@/services/accounts/businesses';
import { catchUpOnLogin } from './signin/completeLogin';

/** Where somebody without a shop to work in is asked for its name, or looks for an employer. */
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
    await whenOn(WITHOUT_SHOP);
    // That can take its time: the shop may have got its name, or somebody else have signed in.
    const session = await loadSession();
    if (session?.userId !== userId || session.businessId !== openBusinessId) return;
    if ((await getBusinessById(openBusinessId))?.business_name.trim()) return;
    await openBusiness(userId, next);
  };
}
