import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import {
  type DiscoveredOpportunity,
  discoverOpportunities,
  keepNearbyOffers,
  loadNearbyOffers,
} from '@/api/discovery';
import { findPosition } from '@/platform/position';
import { showAnswer } from '@/ui/showAnswer';

/** What is offered around the phone, asked for whenever the screen comes into view; null until anything is known. */
export function useNearbyOffers(): DiscoveredOpportunity[] | null {
  const [offers, setOffers] = useState<DiscoveredOpportunity[] | null>(null);
  useFocusEffect(
    useCallback(() => {
      // A phone may look for its position for a while: until then the last offers do.
      const kept = loadNearbyOffers().then((feed) => feed?.opportunities ?? null);
      const dropKept = showAnswer(kept, (last) => setOffers((shown) => last ?? shown));
      const dropFresh = showAnswer(Promise.all([fetchOffers(), kept]), ([fresh, last]) =>
        setOffers((shown) => fresh ?? last ?? shown ?? []),
      );
      return () => {
        dropKept();
        dropFresh();
      };
    }, []),
  );
  return offers;
}

/** Null when the service can't be asked. */
async function fetchOffers(): Promise<DiscoveredOpportunity[] | null> {
  const fix = await findPosition();
  const { data, offline } = await discoverOpportunities(fix.outcome === 'found' ? fix.point : undefined);
  // Offline that is what was seen from this very place, however long ago.
  if (!data?.opportunities || offline) return null;
  await keepNearbyOffers(data);
  return data.opportunities;
}
