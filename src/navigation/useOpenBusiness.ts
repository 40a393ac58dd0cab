import { loadSession, noteOnlyBuying, saveActiveBusinessId, saveSignedInUserId } from '@/api/sessionStorage';
import type { BusinessRow } from '@/db/rows';
import { readArticlesAhead } from '@/screens/sales/vente/firstArticles';
import { getAccess } from '@/services/accounts/access';
import { useSetSession } from '@/services/accounts/session';
import { findFirstPage, homeWith } from './firstPage';
import { navigationRef } from './navigationRef';
import type { PageWithoutShop } from './params/accounts';
import { registerForPushNotifications } from './pushNotifications';

/**
 * Every way into a business ends here: its session is filled and the main tabs take the place of the whole stack. Over them
 * opens the page that the person wanted, unless another business with a name turns out to be theirs.
 */
export function useOpenBusiness(): (
  userId: string,
  business: BusinessRow,
  wanted?: PageWithoutShop,
) => Promise<void> {
  const setSession = useSetSession();
  return async (userId, business, wanted) => {
    const access = await getAccess(business.id, userId);
    readArticlesAhead(business.id);
    const before = (await loadSession())?.businessId;
    // A full phone can't note who has opened what. The shop opens all the same, and the next start finds it without.
    await Promise.all([saveSignedInUserId(userId), saveActiveBusinessId(business.id)]).catch((error) =>
      console.warn('[session]', error),
    );
    const isNamed = business.business_name.trim() !== '';
    if (wanted === 'ReseauTabs' && !isNamed) await noteOnlyBuying(userId).catch(() => {});
    const isStillWanted = !isNamed || before === business.id;
    const page = (isStillWanted && wanted) || (await findFirstPage(userId, business));
    setSession({
      businessId: business.id,
      userId,
      ...access,
      currency: business.default_currency,
    });
    registerForPushNotifications().catch(() => {});
    if (navigationRef.isReady()) navigationRef.reset(homeWith(page));
  };
}
