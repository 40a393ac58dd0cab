import { useFocusEffect, useRoute } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { getPublicProfile, lookupIdentityByPhone } from '@/api/network';
import type { ArticleRow, QuoteRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import type { RootParams } from '@/navigation/params';
import { useDocument } from '@/navigation/useDocument';
import { useNavigation } from '@/navigation/useNavigation';
import { getBusinessById } from '@/services/accounts/businesses';
import { getArticleById, getArticlesByBusiness } from '@/services/catalogue/articles';
import { generateAndShareQuotePdf, generateQuotePdf, type QuotePdfData } from '@/services/documents/quotePdf';
import { inTime } from '@/services/inTime';
import { linkQuoteToArticle, setQuoteVisibility, unlinkQuoteArticle } from '@/services/quotes/quoteLinks';
import {
  LONGEST_WAIT_FOR_OFFERS_MS,
  refreshCataloguePrices,
  refreshQuoteLivePrices,
} from '@/services/quotes/quotePrices';
import type { QuoteDetail } from '@/services/quotes/quotes';
import { getCustomerById } from '@/services/sales/customers';
import { showAnswer } from '@/ui/showAnswer';
import { useAfterPull } from '@/ui/useAfterPull';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';
import { quoteDocument } from './quoteDocument';

const QUOTE = { print: generateQuotePdf, share: generateAndShareQuotePdf };

export interface CustomerCard {
  name: string;
  phone: string | null;
  photoUri: string | null;
  isLinked: boolean;
  /** Null when the business doesn't keep this customer. */
  customerId: string | null;
}

/** A quote that the service has frozen for one customer names who that is on the network. */
async function findCustomer({
  customer_id,
  customer_identity_id: identityId,
}: QuoteRow): Promise<CustomerCard | null> {
  if (identityId) {
    const { data } = await getPublicProfile(identityId);
    if (!data) return null;
    const { displayName, phoneNumber: phone, photoUri } = data;
    return { name: displayName ?? '', phone, photoUri, isLinked: true, customerId: customer_id };
  }
  const customer = customer_id ? await getCustomerById(customer_id) : null;
  if (!customer) return null;
  const { phone_number: phone, full_name: name } = customer;
  const identity = phone ? (await lookupIdentityByPhone(phone, name)).data : null;
  return {
    name,
    phone,
    photoUri: identity?.found ? identity.photoUri : null,
    isLinked: identity?.found === true,
    customerId: customer.id,
  };
}

async function load(
  { quoteId, userId, businessId }: RootParams['QuoteDetail'],
  refreshPrices = refreshCataloguePrices,
) {
  const { updated, detail } = await refreshPrices(quoteId, userId);
  const { linked_article_id: articleId } = detail.quote;
  return {
    detail,
    pricesChanged: updated,
    business: await getBusinessById(businessId),
    linkedArticle: articleId ? await getArticleById(articleId) : null,
  };
}

type Loaded = Awaited<ReturnType<typeof load>>;

/** One quote at today's prices, its customer, its place in the shop, and its document. */
export function useQuoteDetail() {
  const { t, language } = useTranslation();
  const format = useAmountFormat();
  const route = useRoute().params as RootParams['QuoteDetail'];
  const { quoteId, userId, businessId } = route;
  const navigation = useNavigation();
  const [shown, setShown] = useState<Loaded | null>(null);
  const [customer, setCustomer] = useState<CustomerCard | null>(null);
  /** The services to choose from, while somebody does. */
  const [services, setServices] = useState<Pick<ArticleRow, 'id' | 'name' | 'selling_price'>[] | null>(null);
  const linking = useSubmission();
  const document = useDocument(QUOTE, (detail) => t('receipt.shareFailed', { detail }));
  const waiting = useSubmission();
  /** The last question to the suppliers, whether they have answered or not. */
  const offers = useRef<Promise<unknown>>(Promise.resolve());

  useFocusEffect(
    useCallback(() => {
      const opened = { quoteId, userId, businessId };
      const drops = [
        showAnswer(load(opened), (loaded) => {
          setShown(loaded);
          // What only the network knows may take minutes on a bad line: the quote stands meanwhile.
          drops.push(showAnswer(findCustomer(loaded.detail.quote), setCustomer));
          if (!loaded.detail.lines.some((line) => line.article_type === 'RESOURCE')) return;
          const answer = load(opened, refreshQuoteLivePrices);
          offers.current = answer.catch(() => {});
          drops.push(
            showAnswer(answer, (asked) =>
              setShown({ ...asked, pricesChanged: loaded.pricesChanged || asked.pricesChanged }),
            ),
          );
        }),
      ];
      return () => {
        for (const drop of drops) drop();
      };
    }, [quoteId, userId, businessId]),
  );

  useAfterPull(async () => {
    const loaded = await load(route);
    setShown((before) => ({ ...loaded, pricesChanged: loaded.pricesChanged || !!before?.pricesChanged }));
  });

  const change = (work: () => Promise<void>) =>
    linking.submit(async () => {
      await work();
      setServices(null);
      setShown(await load(route));
    });

  /** A customer would be held to an old price: what leaves the phone waits for the suppliers. */
  const withTodaysPrices = (work: (detail: QuoteDetail, paper: QuotePdfData) => Promise<void>) =>
    waiting.submit(async () => {
      await inTime(offers.current, LONGEST_WAIT_FOR_OFFERS_MS);
      const now = await load(route);
      setShown((before) => ({ ...now, pricesChanged: now.pricesChanged || !!before?.pricesChanged }));
      if (!navigation.isFocused()) return;
      await work(now.detail, quoteDocument(now.detail, now.business, { t, format, language }));
    });

  return {
    shown,
    customer,
    services,
    linkBusy: linking.busy,
    error: linking.error ?? waiting.error ?? document.error,
    documentBusy: waiting.busy,
    openServices: () =>
      linking.submit(async () => {
        const articles = await getArticlesByBusiness(businessId);
        setServices(articles.filter((article) => article.article_type === 'SERVICE'));
      }),
    closeServices: () => setServices(null),
    link: (articleId: string) => change(() => linkQuoteToArticle(quoteId, articleId, userId)),
    unlink: () => change(() => unlinkQuoteArticle(quoteId, userId)),
    setVisibility: (visibility: 'PRIVATE' | 'PUBLISHED') =>
      change(() => setQuoteVisibility(quoteId, userId, visibility)),
    send: () =>
      withTodaysPrices(({ quote: { quote_number: number, updated_at } }, paper) =>
        document.send(paper, {
          content: t('quoteDetail.sendMessageContent', { number }),
          attachmentFileName: `${number}.pdf`,
          attachmentState: updated_at,
        }),
      ),
    share: () => withTodaysPrices((_, paper) => document.share(paper)),
    edit: () => navigation.push('QuoteForm', { businessId, userId, quoteId }),
    openCustomer: (customerId: string) =>
      navigation.navigate('ClientDetail', { businessId, userId, customerId }),
  };
}

export type QuoteDetailState = ReturnType<typeof useQuoteDetail>;
