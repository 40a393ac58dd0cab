import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { dismissTradeCatalogSuggestion, isTradeCatalogSuggestionDismissed } from '@/api/sessionStorage';
import { getBusinessById } from '@/services/accounts/businesses';
import { useSession } from '@/services/accounts/session';
import { createStarterCatalogue, matchTradeCatalog } from '@/services/catalogue/starterCatalogue';
import type { TradeCatalog } from '@/services/catalogue/tradeCatalogs';
import { countsInF } from '@/services/shop/money';
import { showAnswer } from '@/ui/showAnswer';
import { useSubmission } from '@/ui/useSubmission';

/** The offer to begin with the usual articles of the owner's trade, until it is taken or closed. */
export function useTradeOffer(reloadCatalogue: () => Promise<void>) {
  const { businessId, userId } = useSession();
  const [trade, setTrade] = useState<TradeCatalog | null>(null);
  const { busy, error, submit } = useSubmission();

  useFocusEffect(useCallback(() => showAnswer(findOffer(businessId), setTrade), [businessId]));

  const close = () => {
    setTrade(null);
    dismissTradeCatalogSuggestion(businessId).catch(() => {});
  };

  const accept = () =>
    submit(async () => {
      if (!trade) return;
      try {
        await createStarterCatalogue(trade, businessId, userId);
        close();
      } finally {
        await reloadCatalogue();
      }
    });

  return { trade, busy, error, accept, close };
}

async function findOffer(businessId: string): Promise<TradeCatalog | null> {
  if (await isTradeCatalogSuggestionDismissed(businessId)) return null;
  const business = await getBusinessById(businessId);
  // Its usual prices are in F CFA.
  return countsInF(business?.default_currency) ? matchTradeCatalog(business?.activity_specialty) : null;
}
