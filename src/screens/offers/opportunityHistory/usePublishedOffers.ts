/*
 * Reads the offers of a business together with their articles and offers the actions that change
 * them. Withdrawals ask for confirmation first, while corrections run directly; all of them then
 * go through one shared function that clears the old error, does the work and reads the records
 * again. Callers see a single error, whether a change or the reading has failed.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import {
  cancelOpportunity,
  cancelOpportunityItem,
  getOpportunitiesForBusiness,
  getOpportunityItems,
  type Offer,
  type OfferItem,
  updateOpportunity,
} from '@/services/offers/offers';
import { useSorimoConfirm } from '@/ui/confirm';
import { friendlyError } from '@/ui/friendlyError';
import { useRecords } from '@/ui/useRecords';

export type PublishedOffer = Offer & { items: OfferItem[] };

/**
 * These two types carry their prices on articles instead of on the offer itself.
 */
export const isGrouped = ({ type }: Offer): boolean => type === 'PROMOTION' || type === 'SPECIAL_SALE';

export function usePublishedOffers(businessId: string) {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const { data, reload, ...reading } = useRecords(`offers:${businessId}`, () => readOffers(businessId));
  /** Why the last correction or withdrawal has failed. */
  const [error, setError] = useState<string | null>(null);

  /** Whether it was done; if not, the notice says why. */
  const change = async (work: () => Promise<void>): Promise<boolean> => {
    setError(null);
    try {
      await work();
    } catch (failure) {
      setError(friendlyError(failure));
      return false;
    }
    // Awaited before true is returned, so the edit form does not close before the new reading is
    // over. After a failure nothing is read again.
    await reload();
    return true;
  };

  const askedToDelete = (title: string) =>
    confirm({
      icon: 'trash-outline',
      tone: 'danger',
      title: t('opportunityHistory.deleteConfirmTitle'),
      message: t('opportunityHistory.deleteConfirmText', { title }),
      confirmLabel: t('opportunityHistory.delete'),
      cancelLabel: t('opportunityHistory.cancel'),
    });

  return {
    all: data ?? [],
    loading: reading.loading,
    error: error ?? reading.error,
    // Clears the error of a change; an error from reading stays visible.
    forgetError: () => setError(null),
    withdraw: async (offer: Offer) => {
      if (await askedToDelete(offer.title)) await change(() => cancelOpportunity(offer.id));
    },
    withdrawItem: async (item: OfferItem) => {
      if (await askedToDelete(item.article_name)) {
        await change(() => cancelOpportunityItem(item.id, businessId));
      }
    },
    correct: (offerId: string, changes: Parameters<typeof updateOpportunity>[1]) =>
      change(() => updateOpportunity(offerId, changes)),
  };
}

/**
 * Fetches all articles in one call and sorts them by offer in a map, instead of one query per
 * offer. Cancelled grouped offers are left out of that call, so they end up with an empty list,
 * just like offers that are not grouped.
 */
async function readOffers(businessId: string): Promise<PublishedOffer[]> {
  const offers = await getOpportunitiesForBusiness(businessId);
  const items = new Map<string, OfferItem[]>();
  const grouped = offers.filter((offer) => isGrouped(offer) && offer.status !== 'CANCELLED');
  for (const item of await getOpportunityItems(grouped.map(({ id }) => id))) {
    items.set(item.opportunity_id, [...(items.get(item.opportunity_id) ?? []), item]);
  }
  return offers.map((offer) => ({ ...offer, items: items.get(offer.id) ?? [] }));
}
