import { useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { RootParams } from '@/navigation/params';
import { useNavigation } from '@/navigation/useNavigation';
import { categoryDisplayName } from '@/services/catalogue/expenseCategories';
import { getExpenseById, getNetworkSourceForExpense } from '@/services/catalogue/expenses';
import { formatDateTime } from '@/services/dates';
import { OutlineButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow } from '@/ui/notices';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useRecords } from '@/ui/useRecords';

/** One expense, and the way to the order that it paid for. */
export function ExpenseDetailScreen() {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { businessId, userId, expenseId } = useRoute().params as RootParams['ExpenseDetail'];
  const { data } = useRecords(`expense:${expenseId}`, async () => ({
    expense: await getExpenseById(expenseId),
    source: await getNetworkSourceForExpense(expenseId),
  }));
  const expense = data?.expense;
  if (!expense) {
    return (
      <AubeScreen>
        <AubeHeader title={t('expenseDetail.title')} screen="ExpenseDetail" />
        <LoadingBars count={1} height={180} />
      </AubeScreen>
    );
  }
  const { categoryName, categoryDefaultCode: default_code } = expense;
  return (
    <AubeScreen>
      <AubeHeader title={t('expenseDetail.title')} screen="ExpenseDetail" />
      <FormFrame>
        <GlassCard>
          <AText w={600} size="heading">
            {expense.description}
          </AText>
          <AText w={700} style={{ fontSize: 30, marginTop: 6, color: palette.red.accent }}>
            {format(expense.amount)}
          </AText>
          <View style={[styles.rule, { backgroundColor: palette.hairline }]} />
          <AmountRow
            label={t('expenseDetail.expenseDateLabel')}
            value={formatDateTime(expense.expense_date, language)}
          />
          <AmountRow
            label={t('expenseDetail.categoryLabel')}
            value={
              categoryName
                ? categoryDisplayName({ name: categoryName, default_code }, t)
                : t('expenseHistory.chooseCategory')
            }
          />
          {expense.notes ? (
            <AmountRow label={t('expenseDetail.descriptionLabel')} value={expense.notes} />
          ) : null}
        </GlassCard>
        {data.source && (
          <OutlineButton
            label={t('expenseDetail.viewSourceOrder')}
            onPress={() =>
              navigation.push('InteractionDetail', {
                businessId,
                userId,
                interactionId: data.source!.interactionId,
                sourceOrderId: data.source!.orderId,
              })
            }
            style={{ marginHorizontal: 20, marginTop: 16 }}
          />
        )}
      </FormFrame>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({ rule: { height: 1, marginVertical: 14 } });
