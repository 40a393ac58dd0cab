import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { Notice } from '@/ui/notices';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import type { SaleDetail } from './useSaleDetail';

/** What a cancellation will do, before it is done. */
export function CancelSale({ sale }: { sale: SaleDetail }) {
  const { t } = useTranslation();
  const format = useAmountFormat('books');
  const { palette } = useAube();
  const { moneyToGiveBack, paidOnline, debtId, changeDueId } = sale.detail!;
  const points = [
    `• ${t('saleDetail.confirmCancelLine1')}`,
    moneyToGiveBack > 0 && t('saleDetail.confirmCancelLine2', { amount: format(moneyToGiveBack) }),
    paidOnline > 0 && t('saleDetail.confirmCancelOnline', { amount: format(paidOnline) }),
    debtId && t('saleDetail.confirmCancelDebt'),
    changeDueId && t('saleDetail.confirmCancelChange'),
  ].filter((point) => typeof point === 'string');
  return (
    <>
      <GlassCard pad={[18, 18]} style={{ backgroundColor: palette.red.bg }}>
        <AText w={700} accessibilityRole="header" size="heading" style={{ color: palette.red.accent }}>
          {t('saleDetail.confirmCancelTitle')}
        </AText>
        {points.map((point) => (
          <AText key={point} size="message" style={[styles.point, { color: palette.red.tx }]}>
            {point}
          </AText>
        ))}
        <AText size="detail" style={[styles.hint, { color: palette.red.tx }]}>
          {t('saleDetail.confirmCancelHint')}
        </AText>
      </GlassCard>
      {sale.cancelError && <Notice>{sale.cancelError}</Notice>}
      <View style={styles.buttons}>
        <OutlineButton
          danger
          label={sale.busy ? '…' : t('saleDetail.confirmCancelButton')}
          disabled={sale.busy}
          onPress={sale.cancel}
        />
        <HeroButton label={t('saleDetail.goBack')} disabled={sale.busy} onPress={sale.keep} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  point: { lineHeight: 21, marginTop: 10 },
  hint: { lineHeight: 20, marginTop: 14 },
  buttons: { marginHorizontal: 20, marginTop: 18, gap: 12 },
});
