import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { getQuotesByBusiness } from '@/services/quotes/quotes';
import { httpTransport } from '@/sync/httpTransport';
import { runSyncCycle } from '@/sync/pushPass';
import { BottomBar } from '@/ui/BottomBar';
import { Avatar } from '@/ui/badges';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { LongList } from '@/ui/LongList';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { FilterChip, FilterRow } from '@/ui/tags';
import { usePulls } from '@/ui/useAfterPull';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { QUOTE_STATUS } from '../quoteStatus';

const FILTERS = {
  ALL: 'quotes.filterAll',
  OPEN: 'quotes.statusOpen',
  LOCKED: 'quotes.statusLocked',
} as const;

type Filter = keyof typeof FILTERS;

/** The quotes of the business, the newest first. */
export function QuotesScreen() {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { businessId, userId } = useSession();
  const [filter, setFilter] = useState<Filter>('ALL');
  const { quotes, loading } = useQuotes(businessId, filter);
  return (
    <AubeScreen>
      <AubeHeader title={t('quotes.title')} screen="Quotes" />
      <AboveKeyboard>
        <LongList
          data={quotes}
          keyExtractor={(quote) => quote.id}
          ListHeaderComponent={
            <FilterRow>
              {(Object.keys(FILTERS) as Filter[]).map((name) => (
                <FilterChip
                  key={name}
                  label={t(FILTERS[name])}
                  selected={name === filter}
                  onPress={() => setFilter(name)}
                />
              ))}
            </FilterRow>
          }
          renderItem={({ item }) => {
            const { text, tone } = QUOTE_STATUS[item.lifecycle_status];
            return (
              <ListRow
                card
                picture={<Avatar name={item.customer_name ?? '?'} />}
                title={item.customer_name ?? item.quote_number}
                subtitle={item.customer_name && item.quote_number}
                tags={[{ label: t(text), tone }]}
                amount={format(item.total_amount)}
                onPress={() => navigation.navigate('QuoteDetail', { businessId, userId, quoteId: item.id })}
              />
            );
          }}
          ListEmptyComponent={
            loading ? <LoadingBars count={3} /> : <EmptyList>{t('quotes.empty')}</EmptyList>
          }
          contentContainerStyle={{ paddingBottom: 24 }}
        />
        <BottomBar>
          <HeroButton
            label={t('quoteForm.title')}
            onPress={() => navigation.navigate('QuoteForm', { businessId, userId })}
          />
        </BottomBar>
      </AboveKeyboard>
    </AubeScreen>
  );
}

type Quotes = Awaited<ReturnType<typeof getQuotesByBusiness>>;

/** Reads them at once, when records have come, and when what waited has been sent: the service may have frozen one. */
function useQuotes(businessId: string, filter: Filter) {
  const [quotes, setQuotes] = useState<Quotes | null>(null);
  const pulls = usePulls();
  const read = useCallback(
    () => getQuotesByBusiness(businessId, filter === 'ALL' ? null : filter),
    [businessId, filter],
  );
  useFocusEffect(useCallback(() => showAnswer(read(), setQuotes), [read, pulls]));
  useFocusEffect(
    useCallback(() => {
      const sent = runSyncCycle(httpTransport).catch(() => {});
      return showAnswer(sent.then(read), setQuotes);
    }, [read]),
  );
  return { quotes: quotes ?? [], loading: quotes === null };
}
