import { type Favorites, getFavorites } from '@/api/discovery';
import type { ReseauIdentity } from '@/services/accounts/reseauIdentity';
import { useCachedLoad } from '@/ui/useCachedLoad';

const NONE: Favorites = { businesses: [], articles: [] };

/** What the identity has marked in online shops. What can't be read is not shown. */
export function useFavoritesOf(identity: ReseauIdentity | null): Favorites {
  const ownerId = identity?.id;
  const { data } = useCachedLoad(`favorites:${ownerId ?? ''}`, async () => {
    const reply = identity && (await getFavorites(identity.id, identity.isPersonal ? 'USER' : 'BUSINESS'));
    const { businesses = [], articles = [] } = reply?.data ?? NONE;
    return { ownerId, businesses, articles };
  });
  return data && data.ownerId === ownerId ? data : NONE;
}
