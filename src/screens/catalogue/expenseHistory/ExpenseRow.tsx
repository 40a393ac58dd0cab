import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { categoryDisplayName } from '@/services/catalogue/expenseCategories';
import type { ExpenseListEntry } from '@/services/catalogue/expenses';
import { shortLabelOf } from '@/services/catalogue/reapproExpenses';
import { formatTwoDigitDay } from '@/services/dates';
import { IconBadge } from '@/ui/badges';
import { ListRow } from '@/ui/ListRow';
import { Press } from '@/ui/press';
import { RenamableChipRow } from '@/ui/RenamableChipRow';
import { Tag } from '@/ui/tags';
import { AText, getTextScale } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { iconForCategory, toneForCategory } from './categoryLook';
import type { ExpenseHistory } from './useExpenseHistory';

interface ExpenseRowProps {
  expense: ExpenseListEntry;
  history: ExpenseHistory;
  onPress: () => void;
}

/** One expense; its category is chosen on the spot. */
export function ExpenseRow({ expense, history, onPress }: ExpenseRowProps) {
  const { t } = useTranslation();
  const format = useAmountFormat('books');
  const { palette } = useAube();
  const { category_id: categoryId, categoryName } = expense;
  const tone = toneForCategory(categoryId);
  const isNarrow = useWindowDimensions().width / getTextScale() < 350;
  const isOpen = history.filing === expense.id;
  const name = categoryName
    ? categoryDisplayName({ name: categoryName, default_code: expense.categoryDefaultCode }, t)
    : t('expenseHistory.chooseCategory');
  return (
    <View style={styles.row}>
      <ListRow
        picture={<IconBadge d={iconForCategory(categoryId)} tone={tone} size={42} />}
        title={shortLabelOf(expense)}
        amount={format(expense.amount)}
        amountStyle={{ color: palette.red.accent }}
        onPress={onPress}
      />
      <View style={[styles.category, isNarrow && styles.narrow]}>
        <Press
          label={name}
          aria-expanded={isOpen}
          onPress={() => history.toggleFiling(expense.id)}
          hitSlop={10}
        >
          <Tag
            label={`${name} ${isOpen ? '▲' : '▾'}`}
            tone={tone}
            style={tone === 'amber' && [styles.dashed, { borderColor: palette.amber.accent }]}
          />
        </Press>
        <AText size="caption" style={{ color: palette.muted }}>
          · {formatTwoDigitDay(expense.expense_date)}
        </AText>
      </View>
      {isOpen && (
        <View style={styles.choices}>
          <RenamableChipRow
            items={[...new Set(history.categories.map(history.nameOf))]}
            selectedItems={categoryName ? [name] : []}
            onToggle={(chosen) => history.choose(expense, chosen)}
            onRename={history.rename}
            onAdd={(added) => history.add(expense, added)}
            addPlaceholder={t('expenseHistory.newCategoryPlaceholder')}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingBottom: 12 },
  // Under the label, beside the picture; where the day would go below it, under the picture.
  category: {
    flexDirection: 'row',
    alignItems: 'center',
    flexWrap: 'wrap',
    gap: 6,
    marginLeft: 54,
    marginTop: -8,
  },
  narrow: { marginLeft: 0, marginTop: 0 },
  dashed: { borderWidth: 1, borderStyle: 'dashed' },
  choices: { marginTop: 12 },
});
