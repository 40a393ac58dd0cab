import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { PeriodFilter } from '@/ui/PeriodFilter';
import { Press } from '@/ui/press';
import { AboveKeyboard, AubeScreen, useScrollEnd } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { ExpenseRow } from './ExpenseRow';
import { type ExpenseHistory, useExpenseHistory } from './useExpenseHistory';

/** The money that went out, each time under a category. */
export function ExpenseHistoryScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const history = useExpenseHistory();
  const { expenses, filters, setFilters } = history;
  return (
    <AubeScreen>
      <AubeHeader title={t('expenseHistory.title')} screen="ExpenseHistory" />
      <AboveKeyboard>
        {history.error && <Notice>{history.error}</Notice>}
        <LongListCard
          data={expenses}
          keyExtractor={(expense) => expense.id}
          renderItem={({ item }) => (
            <ExpenseRow
              expense={item}
              history={history}
              onPress={() => navigation.navigate('ExpenseDetail', { businessId, userId, expenseId: item.id })}
            />
          )}
          contentContainerStyle={{ paddingBottom: useScrollEnd() }}
          ListHeaderComponent={
            <>
              <SearchBar
                placeholder={t('expenseHistory.searchPlaceholder')}
                value={filters.search ?? ''}
                onChangeText={(search) => setFilters({ search })}
              />
              <PeriodFilter period={filters.period} onChange={(period) => setFilters({ period })} />
              <CategoryFilter history={history} />
            </>
          }
          ListEmptyComponent={
            history.loading ? (
              <LoadingBars count={3} />
            ) : (
              <EmptyList>
                {filters.search?.trim()
                  ? t('common.noResults', { query: filters.search.trim() })
                  : t('expenseHistory.empty')}
              </EmptyList>
            )
          }
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

/** Narrows the list to one category; beside it, the sum of what is listed. */
function CategoryFilter({ history }: { history: ExpenseHistory }) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { palette } = useAube();
  const [open, setOpen] = useState(false);
  const { categories, expenses, filters, setFilters } = history;
  const chosen = categories.find((category) => category.id === filters.categoryId);
  const total = expenses.reduce((sum, expense) => sum + expense.amount, 0);
  return (
    <View style={styles.filter}>
      <View style={styles.line}>
        <Press
          label={chosen?.name ?? t('expenseHistory.allCategories')}
          aria-expanded={open}
          disabled={categories.length === 0}
          onPress={() => setOpen(!open)}
          style={styles.button}
        >
          <AText w={600} size="message" style={{ color: palette.brand }}>
            {`${chosen?.name ?? t('expenseHistory.allCategories')}  ${open ? '▲' : '▼'}`}
          </AText>
        </Press>
        {expenses.length > 0 && (
          <View style={styles.total}>
            <AText size="caption" style={{ color: palette.muted }}>
              {t('expenseHistory.totalDisplayed')}
            </AText>
            <AText w={700} size="lead" style={{ color: palette.red.accent }}>
              {format(total)}
            </AText>
          </View>
        )}
      </View>
      {open && (
        <View style={styles.pills}>
          <Pill
            label={t('expenseHistory.allCategories')}
            selected={!filters.categoryId}
            onPress={() => setFilters({ categoryId: undefined })}
          />
          {categories.map((category) => (
            <Pill
              key={category.id}
              label={history.nameOf(category)}
              selected={category.id === filters.categoryId}
              onPress={() => setFilters({ categoryId: category.id })}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  filter: { paddingHorizontal: 20, marginTop: 10 },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 44,
  },
  button: { flexShrink: 1, minHeight: 44, justifyContent: 'center' },
  total: { alignItems: 'flex-end' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 8 },
});
