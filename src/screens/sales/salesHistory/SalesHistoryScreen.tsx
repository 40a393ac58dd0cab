/*
 * Draws the sales history as one long list, with search and period in its header and a button for
 * further sales in its footer. The rows, the filters and the number remaining come from
 * useSalesHistory, and what is typed or pressed goes back to it. Pressing a row opens that sale's
 * detail with the ids the other screen reads from its params.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { formatDateTime } from '@/services/dates';
import type { SaleHistoryRow } from '@/services/sales/salesHistory';
import { OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { PeriodFilter } from '@/ui/PeriodFilter';
import { AboveKeyboard, AubeScreen, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useSalesHistory } from './useSalesHistory';

/** Every sale of the business, the newest first. */
export function SalesHistoryScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const history = useSalesHistory();
  // setFilters takes just the part that changed; the hook merges it with the rest, so search and
  // period do not reset each other.
  const { filters, setFilters } = history;
  // useScrollEnd is a hook called within this JSX, so no early return may come before it, or the
  // order of hooks would change between renders. The empty component shows loading bars until the
  // first answer, so that an unread history is not taken for an empty one.
  return (
    <AubeScreen>
      <AubeHeader title={t('salesHistory.title')} screen="SalesHistory" />
      <AboveKeyboard>
        <LongListCard
          data={history.sales}
          keyExtractor={(sale) => sale.id}
          renderItem={({ item }) => (
            <SaleRow
              sale={item}
              onPress={() => navigation.navigate('SaleDetail', { businessId, userId, saleId: item.id })}
            />
          )}
          contentContainerStyle={{ paddingBottom: useScrollEnd() }}
          ListHeaderComponent={
            <>
              <SearchBar
                placeholder={t('salesHistory.searchPlaceholder')}
                value={filters.search}
                onChangeText={(search) => setFilters({ search })}
              />
              <PeriodFilter period={filters.period} onChange={(period) => setFilters({ period })} />
            </>
          }
          ListEmptyComponent={
            history.loading ? <LoadingBars /> : <EmptyList>{t('salesHistory.empty')}</EmptyList>
          }
          ListFooterComponent={
            history.remaining > 0 ? (
              <OutlineButton
                label={t('salesHistory.loadMore', { count: history.remaining })}
                onPress={history.showMore}
                style={{ marginHorizontal: 20, marginTop: 14 }}
              />
            ) : null
          }
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

/**
 * Shows a sale with its amount, struck through and tagged when it was cancelled. The title,
 * subtitle and amount are computed once and used both for the row and for its spoken label, so the
 * two cannot differ.
 */
function SaleRow({ sale, onPress }: { sale: SaleHistoryRow; onPress: () => void }) {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const isCancelled = sale.sale_status === 'CANCELLED';
  // `||` and not `??`, so that an empty summary gives way to the sale number too.
  const title = sale.articlesSummary || sale.sale_number;
  // A sale without a customer shows its date alone, without a leading dot.
  const subtitle = [sale.customerName, formatDateTime(sale.sale_date, language)].filter(Boolean).join(' · ');
  const amount = format(sale.total_amount);
  // Parts that are missing, and the `false` of a sale that is not cancelled, are filtered out
  // before joining. The title stays first: the screen's test finds a row by a label that begins
  // with the article.
  const label = [title, subtitle, sale.foundNumber, isCancelled && t('salesHistory.cancelled'), amount];
  return (
    <ListRow
      label={label.filter(Boolean).join(', ')}
      title={title}
      subtitle={subtitle}
      end={isCancelled && <Tag label={t('salesHistory.cancelled')} tone="red" />}
      amount={amount}
      amountStyle={isCancelled && { color: palette.muted, textDecorationLine: 'line-through' }}
      onPress={onPress}
    >
      {/* Two sales can end in the same digits, one by its own number and one by its receipt's. */}
      {sale.foundNumber && <AText size="detail">{sale.foundNumber}</AText>}
    </ListRow>
  );
}
