import { useEffect, useRef } from 'react';
import type { FavoriteRow } from '@/db/rows';
import { useSession } from '@/services/accounts/session';
import { getFavoriteIds, toggleFavorite } from '@/services/shop/favorites';
import { useRecords } from '@/ui/useRecords';

const NONE: ReadonlySet<string> = new Set();

/** What the user has marked, as a person: never in the name of a business. */
export function useFavorites() {
  const { userId } = useSession();
  const { data: ids = NONE, reload } = useRecords('favorites', () => getFavoriteIds(userId, 'USER'));
  const latestReload = useRef(reload);
  useEffect(() => {
    latestReload.current = reload;
  }, [reload]);
  /** Stays the same function: all tiles of a shop hold it, and would be drawn again with a new one. */
  const toggle = async (type: FavoriteRow['entity_type'], id: string) => {
    // A heart that could not be changed stays as it is.
    const changed = await toggleFavorite(userId, 'USER', type, id).catch(() => null);
    if (changed === null) return;
    await latestReload.current();
  };
  return { ids, toggle };
}
