import { useEffect, useState } from 'react';
import { isOnlyBuying } from '@/api/sessionStorage';
import type { BusinessRow } from '@/db/rows';
import { getBusinessById } from '@/services/accounts/businesses';
import { useSession } from '@/services/accounts/session';
import { showAnswer } from '@/ui/showAnswer';
import type { PageWithoutShop } from './params/accounts';

/** The page over the main tabs where the app begins: the network, for whoever has said that they only buy. */
export const findFirstPage = async (
  userId: string,
  business: BusinessRow | null,
): Promise<PageWithoutShop | null> =>
  !business?.business_name.trim() && (await isOnlyBuying(userId).catch(() => false)) ? 'ReseauTabs' : null;

/** The whole stack where the app begins. Behind the page stands the question for the shop's name. */
export function homeWith(page?: PageWithoutShop | null) {
  const routes = [{ name: 'MainTabs' as const }, ...(page ? [{ name: page }] : [])];
  return { index: routes.length - 1, routes };
}

/** The page to which the signed-in person comes back; null for the main tabs. */
export function useFirstPage(): PageWithoutShop | null {
  const { businessId, userId } = useSession();
  const [page, setPage] = useState<PageWithoutShop | null>(null);
  useEffect(() => {
    const find = async () => findFirstPage(userId, await getBusinessById(businessId));
    return showAnswer(find(), setPage);
  }, [businessId, userId]);
  return page;
}
