import { useEffect, useState } from 'react';
import { sendInteractionMessage, startConversationWithBusiness } from '@/api/conversations';
import {
  type DiscoveredItem,
  type DiscoveredOpportunity,
  discoverOpportunities,
  hasEnded,
  loadNearbyOffers,
} from '@/api/discovery';
import { HOUR_MS } from '@/api/once';
import { CONNECTION_FAILED } from '@/api/replies';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

export interface DiscoveredOffer {
  offer: DiscoveredOpportunity | null;
  /** Without an offer: it is being looked for, it is gone, or why nobody knows. */
  state: 'loading' | 'gone' | { failure: string };
}

/** Shows the offer as the list had it, then asks. Only the service can say that it is gone, or its last day. */
export function useDiscoveredOffer(opportunityId: string): DiscoveredOffer {
  const [shown, setShown] = useState<DiscoveredOffer>({ offer: null, state: 'loading' });
  useEffect(() => {
    let wanted = true;
    const find = (offers: DiscoveredOpportunity[] = []) => {
      const found = offers.find(({ id }) => id === opportunityId);
      // The service may leave out what is empty.
      return found ? { ...found, items: found.items ?? [] } : null;
    };
    const show = (next: DiscoveredOffer) => wanted && setShown(next);
    const look = async () => {
      const stored = find((await loadNearbyOffers())?.opportunities);
      if (stored) show({ offer: stored, state: 'loading' });
      const { data, offline, errorMessage } = await discoverOpportunities();
      const found = find(data?.opportunities);
      // What the service lists now runs, whatever the phone's clock says.
      if (found && !(offline && hasEnded(found))) show({ offer: found, state: 'loading' });
      else if (found || (data && !offline)) show({ offer: null, state: 'gone' });
      else if (!stored) show({ offer: null, state: { failure: errorMessage ?? CONNECTION_FAILED } });
    };
    void look();
    return () => {
      wanted = false;
    };
  }, [opportunityId]);
  return shown;
}

/** What buyers do with an offer: order from it, ask for an appointment, or write. */
export function useOfferAnswer(offer: DiscoveredOpportunity) {
  const { userId } = useParams<'OpportunityDetail'>();
  const { businessId } = useSession();
  const { t } = useTranslation();
  const amount = useAmountFormat();
  const navigation = useNavigation();
  const { tellFailure } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const askOnce = useAskOnce();
  const [busy, setBusy] = useState(false);

  const write = async (message: string | null) => {
    setBusy(true);
    const failure = await reach(message);
    setBusy(false);
    if (failure !== null) await tellFailure(failure);
  };

  /** Opens the conversation, or says why it can't. */
  const reach = async (message: string | null): Promise<string | null> => {
    const conversation = await startConversationWithBusiness(offer.business_id);
    const interactionId = conversation.data?.id;
    if (!conversation.success || !interactionId) return conversation.errorMessage ?? '';
    if (message) {
      const request = {
        purpose: 'offer-request',
        subject: interactionId,
        content: message,
        lastsMs: HOUR_MS,
      };
      const sent = await askOnce(request, (key) =>
        // The person asks, whatever business is active.
        sendInteractionMessage(interactionId, { content: message, actingIdentityId: userId }, key),
      );
      if (!sent.success) return sent.errorMessage ?? '';
    }
    if (navigation.isFocused()) navigation.push('InteractionDetail', { businessId, userId, interactionId });
    return null;
  };

  const price = offer.price_type === 'PAID' && offer.price_amount ? amount(Number(offer.price_amount)) : null;
  const request = [
    `${t('opportunityDetail.appointmentRequestTitle')} : ${offer.title}`,
    offer.description,
    price && `${t('opportunityDetail.priceLabel')} : ${price}`,
  ]
    .filter(Boolean)
    .join('\n');

  const slug = offer.boutique_slug;
  return {
    busy,
    price,
    askForAppointment: () => guard(() => write(request)),
    contact: () => guard(() => write(null)),
    /** Missing while the seller has no open shop. */
    shop: slug && {
      look: (item: DiscoveredItem) =>
        navigation.push('Boutique', { slug, openDetailArticleId: item.article_id }),
      order: (item: DiscoveredItem) =>
        navigation.push('Boutique', {
          slug,
          promoArticleId: item.article_id,
          promoPrice: Number(item.price_amount),
        }),
    },
  };
}
