import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { MethodPills } from '@/screens/sales/payment/MethodPills';
import { AmountField } from '@/ui/AmountField';
import { HeroButton, LinkText } from '@/ui/buttons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat, useCurrencySign } from '@/ui/useAmountFormat';
import { useNextKey } from '@/ui/useNextKey';
import { STATUS } from './repayment';
import type { DebtDetail } from './useDebtDetail';

type Entry = DebtDetail['entry'];

/** Takes a payment in two steps: what the customer gives, then whether that is right. */
export function CollectionBar({ entry }: { entry: Entry }) {
  const sign = useCurrencySign();
  const { t } = useTranslation();
  const canCollect = entry.preview.amount > 0;
  const next = useNextKey(['amount'], canCollect && entry.askToConfirm);
  if (entry.step === 'confirm') {
    return (
      <View style={styles.confirm}>
        <HeroButton label={t('debtDetail.confirmButton')} loading={entry.busy} onPress={entry.collect} />
        <LinkText label={t('common.cancel')} onPress={entry.backToAmount} />
      </View>
    );
  }
  return (
    <>
      <AText w={600} size="body">
        {t('debtDetail.collectTitle')}
      </AText>
      <View style={styles.methods}>
        <MethodPills inOneRow chosen={entry.method} onChoose={entry.setMethod} />
      </View>
      <View style={styles.line}>
        <View style={{ flex: 1 }}>
          <AmountField
            {...next('amount')}
            label={`${t('payment.amountReceived')} (${sign})`}
            placeholder="0"
            value={entry.typed}
            onChangeText={entry.setTyped}
          />
        </View>
        <HeroButton
          label={t('debtDetail.collectButton')}
          disabled={!canCollect}
          onPress={entry.askToConfirm}
          style={styles.collect}
        />
      </View>
    </>
  );
}

/** What the payment will change, before it is booked. */
export function ConfirmationCard({ preview }: Pick<Entry, 'preview'>) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { palette } = useAube();
  const { collected, left, excess, status } = preview;
  return (
    <GlassCard style={{ backgroundColor: palette.brandSoft }}>
      <AText w={600} size="body" style={styles.text}>
        {t('debtDetail.confirmCollected', { amount: format(collected) })}
      </AText>
      <AText w={600} size="body" style={styles.text}>
        {t('debtDetail.confirmNewRemaining', { amount: format(left) })}
      </AText>
      <AText size="body" style={[styles.text, { color: palette.muted }]}>
        {t(STATUS[status].text)}
      </AText>
      {excess > 0 && (
        <AText w={600} size="body" style={[styles.text, { color: palette.amber.accent }]}>
          {t('debtDetail.confirmChangeCreated', { amount: format(excess) })}
        </AText>
      )}
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  confirm: { gap: 14 },
  methods: { marginTop: 10 },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: 12 },
  collect: { height: 52, paddingHorizontal: 24 },
  text: { lineHeight: 24 },
});
