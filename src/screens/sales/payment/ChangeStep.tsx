import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AccentButton, HeroButton, LinkText } from '@/ui/buttons';
import { AmountRow, Notice } from '@/ui/notices';
import { GlassCard, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useAmountFormat } from '@/ui/useAmountFormat';
import type { Payment } from './usePayment';

/** More was received than the sale costs: was the change given back? */
export function ChangeStep({ payment }: { payment: Payment }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: useScrollEnd() }}>
      <GlassCard pad={[10, 18]}>
        <AmountRow label={t('payment.saleTotal')} value={format(payment.totalAmount)} />
        {payment.paidOnline > 0 && (
          <AmountRow label={t('payment.methodSorimoOnline')} value={format(payment.paidOnline)} />
        )}
        <AmountRow label={t('payment.amountReceived')} value={format(payment.received)} />
      </GlassCard>
      <View style={[styles.change, { backgroundColor: palette.amber.bg, borderColor: palette.amber.bd }]}>
        <AText w={700} size="figure" style={{ textAlign: 'center', color: palette.amber.tx }}>
          {t('payment.changeDue', { amount: format(payment.difference) })}
        </AText>
      </View>
      <AText w={600} style={styles.question}>
        {t('payment.changeQuestion')}
      </AText>
      <View style={styles.answers}>
        <HeroButton
          label={t('payment.changeReturned')}
          onPress={payment.changeReturned}
          loading={payment.busy}
        />
        <AccentButton
          label={t('payment.changeToReturnTitle')}
          caption={t('payment.changeToReturnHint')}
          onPress={payment.changeToReturn}
          disabled={payment.busy}
        />
        <LinkText label={t('payment.associateShort')} onPress={payment.associateOverpaid} />
      </View>
      {payment.error && <Notice>{payment.error}</Notice>}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  change: { marginHorizontal: 20, marginTop: 14, borderWidth: 1.5, borderRadius: 22, padding: 20 },
  question: {
    fontSize: textSize.lead,
    lineHeight: 25,
    textAlign: 'center',
    marginHorizontal: 32,
    marginTop: 24,
  },
  answers: { marginHorizontal: 20, marginTop: 18, gap: 14 },
});
