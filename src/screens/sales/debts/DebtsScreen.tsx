import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { formatDueDay } from '@/services/dates';
import { getOpenDebts, type OpenDebtRow } from '@/services/sales/debts';
import { Avatar } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AboveKeyboard, AubeScreen, useScrollEnd } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';
import { ageInDays, type DebtsFilters, type DebtsPeriod, filterDebts } from './debts';

const everything: DebtsFilters = { search: '', period: 'ALL' };

/** What customers owe the business, the oldest debt first. */
export function DebtsScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const { data, loading } = useRecords(`debts:${businessId}`, () => getOpenDebts(businessId));
  const debts = useFilteredPages(everything, (filters) => filterDebts(data ?? [], filters));
  const chip = (period: DebtsPeriod, label: string) => (
    <FilterChip
      label={label}
      selected={debts.filters.period === period}
      onPress={() => debts.setFilters({ period })}
    />
  );
  return (
    <AubeScreen>
      <AubeHeader title={t('debts.title')} screen="Debts" />
      <AboveKeyboard>
        <LongListCard
          data={debts.entries}
          keyExtractor={(debt) => debt.id}
          renderItem={({ item, index }) => (
            <DebtRow
              debt={item}
              index={index}
              onPress={() => navigation.navigate('DebtDetail', { businessId, userId, debtId: item.id })}
            />
          )}
          contentContainerStyle={{ paddingBottom: useScrollEnd() }}
          ListHeaderComponent={
            <>
              <SearchBar
                placeholder={t('debts.searchPlaceholder')}
                value={debts.filters.search}
                onChangeText={(search) => debts.setFilters({ search })}
              />
              <FilterRow>
                {chip('ALL', t('debts.filterAll'))}
                {chip('TODAY', t('debts.filterToday'))}
                {chip('WEEK', t('debts.filterWeek'))}
              </FilterRow>
            </>
          }
          ListEmptyComponent={loading ? <LoadingBars /> : <EmptyList>{t('debts.empty')}</EmptyList>}
          ListFooterComponent={
            debts.remaining > 0 ? (
              <OutlineButton
                label={t('debts.loadMore', { count: debts.remaining })}
                onPress={debts.showMore}
                style={{ marginHorizontal: 20, marginTop: 14 }}
              />
            ) : null
          }
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

function DebtRow({ debt, index, onPress }: { debt: OpenDebtRow; index: number; onPress: () => void }) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { palette } = useAube();
  const days = Math.floor(ageInDays(debt, Date.now()));
  const age =
    days <= 0 ? t('debts.ageToday') : days === 1 ? t('debts.ageYesterday') : t('debts.ageDays', { days });
  const isOverdue = debt.due_date !== null && Date.parse(debt.due_date) < Date.now();
  const due =
    debt.due_date &&
    t(isOverdue ? 'debts.dueDateOverdue' : 'debts.dueDateExpected', { date: formatDueDay(debt.due_date) });
  const amount = format(debt.remaining_amount);
  return (
    <ListRow
      picture={<Avatar name={debt.customer_name} index={index} />}
      label={[debt.customer_name, debt.articles_summary, due, amount, age].filter(Boolean).join(', ')}
      title={debt.customer_name}
      subtitle={debt.articles_summary}
      amount={amount}
      amountStyle={{ color: palette.red.accent }}
      note={age}
      onPress={onPress}
    >
      {due && (
        <AText w={500} size="detail" style={{ color: palette[isOverdue ? 'red' : 'amber'].accent }}>
          {due}
        </AText>
      )}
    </ListRow>
  );
}
