import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import {
  type Article,
  getArticleById,
  setArticleDepositStartupEnabled,
  setArticleReservationPrice,
  setArticleServiceDuration,
} from '@/services/catalogue/articles';
import { useAmountInput } from '@/ui/AmountField';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldError, FieldInput, FormLabel } from '@/ui/fields';
import { formatServiceDuration } from '@/ui/format';
import { NumericSlider } from '@/ui/NumericSlider';
import { Toggle } from '@/ui/Toggle';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { amountText } from '@/ui/typedAmounts';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';
import { checkTerms, daysOf, minutesOfDays, type TypedTerms } from './checkTerms';

interface BookingTermsProps {
  article: Article;
  certified: boolean;
  onSaved: () => Promise<void>;
}

/** What booking the service costs, and what happens when the booking is cancelled. */
export function BookingTerms({ article, certified, onSaved }: BookingTermsProps) {
  const { t } = useTranslation();
  const amount = useAmountFormat();
  const { palette } = useAube();
  const startup = useSubmission();
  const hasPrice = article.reservation_price !== null;
  const [editing, setEditing] = useState(!hasPrice);
  /** Where the startup switch was put, while that is being stored. */
  const [wanted, setWanted] = useState<boolean | null>(null);
  const done = async () => {
    await onSaved();
    setEditing(false);
  };

  const toggleStartup = (on: boolean) =>
    startup.submit(async () => {
      setWanted(on);
      try {
        await setArticleDepositStartupEnabled(article.id, article.business_id, on);
        await done();
      } finally {
        setWanted(null);
      }
    });

  return (
    <View>
      <View style={styles.line}>
        <FormLabel>{t('article.reservationPriceLabel')}</FormLabel>
        {certified && <Tag label={t('article.certifiedBadge')} />}
      </View>
      {editing ? (
        <Editor article={article} onSaved={done} />
      ) : (
        <View style={styles.line}>
          <AText w={700} size="item" style={styles.fill}>
            {amount(article.reservation_price ?? 0)}
          </AText>
          <LinkText label={t('common.edit')} color={palette.brand} onPress={() => setEditing(true)} />
        </View>
      )}
      {hasPrice && (
        <View style={[styles.line, styles.startup, { borderTopColor: palette.hairline }]}>
          <View style={styles.fill}>
            <AText w={600}>{t('article.depositStartupLabel')}</AText>
            <AText size="detail" style={{ color: palette.muted }}>
              {t('article.depositStartupHelp')}
            </AText>
          </View>
          <Toggle
            label={t('article.depositStartupLabel')}
            value={wanted ?? article.deposit_startup_enabled !== 0}
            disabled={startup.busy}
            onValueChange={toggleStartup}
          />
        </View>
      )}
      <FieldError>{startup.error}</FieldError>
    </View>
  );
}

interface EditorProps {
  article: Article;
  onSaved: () => Promise<void>;
}

function Editor({ article, onSaved }: EditorProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { submit, busy, error, showError } = useSubmission();
  const startup = article.deposit_startup_enabled !== 0;
  const [typed, setTyped] = useState<TypedTerms>({});
  const change = (part: Partial<TypedTerms>) => {
    setTyped((earlier) => ({ ...earlier, ...part }));
    showError(null);
  };
  const stored = article.reservation_price;
  const price = typed.price ?? (stored === null ? '' : amountText(stored, language));
  const priceInput = useAmountInput({ value: price, onChangeText: (text) => change({ price: text }) });

  const save = async () => {
    const { id, business_id: businessId } = article;
    // As it is now: another phone may have changed what wasn't touched here.
    const terms = checkTerms(typed, (await getArticleById(id)) ?? article);
    if (typeof terms === 'string') throw new Error(t(terms));
    await setArticleReservationPrice(id, businessId, terms.price, terms.refund, terms.delay);
    if (terms.minutes !== undefined) await setArticleServiceDuration(id, businessId, terms.minutes);
    await onSaved();
  };

  const minutes = typed.minutes ?? (article.service_duration_minutes || undefined);
  return (
    <View>
      <FieldInput
        {...priceInput}
        autoFocus={article.reservation_price !== null}
        aria-label={t('article.reservationPriceLabel')}
        placeholder={t('article.reservationPricePlaceholder')}
      />
      {startup ? (
        <>
          <AText size="detail" style={[styles.note, { color: palette.muted }]}>
            {t('article.depositStartupFixedRulesNote')}
          </AText>
          <FormLabel>{t('article.serviceDurationDaysLabel')}</FormLabel>
          <NumericSlider
            name={t('article.serviceDurationDaysLabel')}
            value={daysOf(minutes ?? minutesOfDays(1))}
            min={1}
            max={90}
            suffix="j"
            onChange={(days) => change({ minutes: minutesOfDays(days) })}
          />
        </>
      ) : (
        <>
          <FormLabel>{t('article.cancellationRefundLabel')}</FormLabel>
          <NumericSlider
            name={t('article.cancellationRefundLabel')}
            value={typed.refund ?? article.cancellation_refund_percentage ?? 0}
            min={0}
            max={100}
            suffix="%"
            onChange={(refund) => change({ refund })}
          />
          <FormLabel>{t('article.cancellationDelayLabel')}</FormLabel>
          <NumericSlider
            name={t('article.cancellationDelayLabel')}
            value={typed.delay ?? (article.cancellation_delay_hours || 1)}
            min={1}
            max={72}
            suffix="h"
            onChange={(delay) => change({ delay })}
          />
          <FormLabel>{t('article.serviceDurationLabel')}</FormLabel>
          <NumericSlider
            name={t('article.serviceDurationLabel')}
            value={minutes ?? 30}
            min={15}
            max={240}
            step={15}
            formatValue={(value) => formatServiceDuration(value, t)}
            onChange={(value) => change({ minutes: value })}
          />
        </>
      )}
      <FieldError>{error}</FieldError>
      <HeroButton label={t('common.save')} loading={busy} onPress={() => submit(save)} style={styles.save} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  startup: { marginTop: 16, paddingTop: 14, borderTopWidth: 1 },
  note: { marginTop: 12 },
  save: { marginTop: 14 },
});
