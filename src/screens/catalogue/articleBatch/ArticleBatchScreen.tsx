import { StyleSheet, View } from 'react-native';
import type { Margin } from '@/engine/costing/fairPrice';
import { useTranslation } from '@/i18n/I18nProvider';
import { shortLabelOf } from '@/services/catalogue/reapproExpenses';
import { formatDateShort } from '@/services/dates';
import { AccentButton, HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { Field } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow } from '@/ui/notices';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { type ArticleBatch, useArticleBatch } from './useArticleBatch';

/** What an article really costs, and the lowest price worth selling at. */
export function ArticleBatchScreen() {
  const { t } = useTranslation();
  const batch = useArticleBatch();
  return (
    <AubeScreen>
      <AubeHeader title={t('articleRecipe.title')} screen="ArticleBatch" />
      {batch.shown ? (
        <FormFrame
          error={batch.error}
          bar={
            <HeroButton
              label={t('articleBatch.saveButton')}
              disabled={!batch.canSave}
              loading={batch.saving}
              onPress={batch.save}
            />
          }
        >
          <Article batch={batch} />
          <Purchases batch={batch} />
          <Result batch={batch} />
        </FormFrame>
      ) : (
        <LoadingBars count={3} height={110} />
      )}
    </AubeScreen>
  );
}

function Article({ batch: { shown } }: { batch: ArticleBatch }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <View style={styles.article}>
      <AText w={700} size="heading" numberOfLines={2}>
        {shown!.name}
      </AText>
      <AText size="message" style={{ color: palette.muted }}>
        {`${t('articleBatch.currentPriceLabel')} ${format(shown!.price)}`}
      </AText>
    </View>
  );
}

function Purchases({ batch }: { batch: ArticleBatch }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { expenses, name } = batch.shown!;
  return (
    <>
      <SectionLabel>{t('articleBatch.expensesFromReapproLabel')}</SectionLabel>
      <AText size="message" style={[styles.explanation, { color: palette.muted }]}>
        {t('articleBatch.expensesFromReapproText')}
      </AText>
      {expenses.length === 0 ? (
        <EmptyList>{t('articleBatch.noExpensesYet')}</EmptyList>
      ) : (
        <>
          <ListCard>
            {expenses.map((expense) => (
              <ListRow
                key={expense.id}
                title={shortLabelOf(expense)}
                subtitle={formatDateShort(expense.expenseDate, language)}
                amount={format(expense.amount)}
                amountStyle={{ color: palette.red.accent }}
                onPress={() => batch.openOrder(expense)}
              />
            ))}
          </ListCard>
          <View style={styles.total}>
            <AmountRow big label={t('articleRecipe3.totalSpentLabel')} value={format(batch.totalSpent)} />
          </View>
        </>
      )}
      <GlassCard>
        <Field
          label={t('articleBatch.quantityObtainedFromReapproLabel', { name })}
          value={batch.quantity}
          onChangeText={batch.setQuantity}
          selectTextOnFocus
          keyboardType="decimal-pad"
        />
      </GlassCard>
    </>
  );
}

function Result({ batch }: { batch: ArticleBatch }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { figures, shown } = batch;
  if (!figures) return null;
  const { fairPrice, fullMargin } = figures;
  const canApply = fairPrice !== null && !fullMargin.isSufficient;
  const note = fullMargin.isSufficient ? ` — ${t('articleBatch.alreadyAboveMinNote')}` : '';
  return (
    <GlassCard>
      <AText size="message" style={{ color: palette.muted }}>
        {t('articleRecipe.resultCaption')}
      </AText>
      <AText w={700} style={{ fontSize: 32, marginBottom: 8 }}>
        {format(figures.fullCost)}
      </AText>
      <AmountRow label={t('articleBatch.minMarginRowLabel')} value={percent(shown!.minimumRate)} />
      <MarginRow label={t('articleBatch.simpleMarginRowLabel')} margin={figures.simpleMargin} />
      <MarginRow label={t('articleBatch.fullMarginRowLabel')} margin={fullMargin} />
      <View style={[styles.fair, { backgroundColor: palette.brandSoft }]}>
        <AText w={600} size="detail" style={{ color: palette.brand }}>
          {t('articleRecipe4.fairPriceCaption')}
        </AText>
        <AText w={700} style={{ fontSize: 28, color: palette.brand }}>
          {fairPrice === null ? '—' : format(fairPrice)}
        </AText>
        <AText size="detail" style={{ color: palette.ink2 }}>
          {t('articleRecipe4.fairPriceCurrent', { current: format(shown!.price) }) + note}
        </AText>
        {canApply && (
          <AccentButton
            label={t('articleRecipe4.applyFairPriceButton')}
            loading={batch.applying}
            onPress={batch.applyFairPrice}
            style={{ marginTop: 12 }}
          />
        )}
      </View>
    </GlassCard>
  );
}

const percent = (rate: number): string => `${Math.round(rate * 100)} %`;

function MarginRow({ label, margin }: { label: string; margin: Margin }) {
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <AmountRow
      label={`${margin.isSufficient ? '✓' : '!'} ${label}`}
      value={`${percent(margin.rate)} · ${format(margin.amount)}`}
      color={margin.isSufficient ? palette.brand : palette.red.accent}
    />
  );
}

const styles = StyleSheet.create({
  article: { paddingHorizontal: 24, marginTop: 8, gap: 2 },
  explanation: { paddingHorizontal: 24, marginTop: 2 },
  total: { paddingHorizontal: 32, marginTop: 10 },
  fair: { borderRadius: 20, padding: 16, marginTop: 12, gap: 2 },
});
