import { sendInteractionMessage, startConversationWithBusiness } from '@/api/conversations';
import { HOUR_MS } from '@/api/once';
import { getPublicQuote, type PublicBoutiqueArticle, type PublicBoutiqueBusiness } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmission } from '@/ui/useSubmission';
import { publicQuotePaper } from './publicQuotePaper';

/** What a buyer can do with the quote of a service: read it, or ask the business for it. */
export function useLinkedQuote(
  business: PublicBoutiqueBusiness,
  article: PublicBoutiqueArticle,
  close: () => void,
) {
  const { t } = useTranslation();
  const format = useAmountFormat();
  const navigation = useNavigation();
  const { businessId, userId } = useSession();
  const { busy, error, submit } = useSubmission();
  const askOnce = useAskOnce();
  const { linkedQuoteId: quoteId, linkedQuoteNumber: number } = article;

  const view = () =>
    submit(async () => {
      if (!quoteId) return;
      const { data, errorMessage } = await getPublicQuote(quoteId);
      if (!data) throw new Error(errorMessage ?? t('common.error'));
      if (!navigation.isFocused()) return;
      close();
      navigation.navigate('QuotePdfViewer', { quotePdfData: publicQuotePaper(data, t, format) });
    });

  const request = () =>
    submit(async () => {
      if (!number) return;
      const { data: conversation, errorMessage } = await startConversationWithBusiness(business.id);
      if (!conversation) throw new Error(errorMessage ?? t('common.error'));
      // People write for themselves here, whichever of their businesses is active.
      const message = { content: t('boutique.requestQuoteMessage', { number }), actingIdentityId: userId };
      const wish = { purpose: 'quote-request', subject: conversation.id, content: number, lastsMs: HOUR_MS };
      const sent = await askOnce(wish, (key) => sendInteractionMessage(conversation.id, message, key));
      if (!sent.success) throw new Error(sent.errorMessage ?? t('common.error'));
      if (!navigation.isFocused()) return;
      close();
      navigation.push('InteractionDetail', { businessId, userId, interactionId: conversation.id });
    });

  return { busy, error, view, request };
}
