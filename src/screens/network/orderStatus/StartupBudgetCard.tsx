/*
 * Shows a startup budget as a folded card: what is available, what is spent, then an entry for
 * each purchase, or a sentence when there are none. Missing amounts count as 0 and a missing list
 * as empty, so a sparse reply can still be drawn. The caller supplies `money`, which already knows
 * the order's currency.
 */
import { View } from 'react-native';
import type { StartupBudgetSpends } from '@/api/orders';
import { useTranslation } from '@/i18n/I18nProvider';
import { icons } from '@/ui/icons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { Detail, FoldedCard } from './FoldedCard';
import { stageDate } from './timeline';

interface StartupBudgetCardProps {
  budget: StartupBudgetSpends;
  money: (amount: number) => string;
}

/** What the business has bought for the service out of its deposit. */
export function StartupBudgetCard({ budget, money }: StartupBudgetCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const muted = { color: palette.muted };
  // The two totals are read from the reply and not summed from this list, so the sentence for an
  // empty list can stand below a spent amount above 0.
  const spends = budget.spends ?? [];
  return (
    <FoldedCard title={t('orderStatus.startupBudgetSectionTitle')} icon={icons.cash} tone="amber">
      <Detail
        label={t('orderStatus.startupBudgetAvailableLabel')}
        value={money(budget.availableAmount ?? 0)}
      />
      <Detail label={t('orderStatus.startupBudgetSpentLabel')} value={money(budget.spentAmount ?? 0)} />
      {spends.length === 0 && (
        <AText size="detail" style={[muted, { marginTop: 8, lineHeight: 20 }]}>
          {t('orderStatus.startupBudgetEmpty')}
        </AText>
      )}
      {spends.map(({ id, amount, supplierBusinessName, resourceName, createdAt }) => (
        <View key={id} style={{ marginTop: 12, gap: 2 }}>
          <AText w={500} size="message">
            {t('orderStatus.startupBudgetSpendLine', {
              amount: money(amount),
              supplier: supplierBusinessName,
              resource: resourceName,
            })}
          </AText>
          <AText size="caption" style={muted}>
            {stageDate(createdAt)}
          </AText>
        </View>
      ))}
    </FoldedCard>
  );
}
