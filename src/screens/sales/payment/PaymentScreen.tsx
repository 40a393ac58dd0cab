import { useRef, useState } from 'react';
import { Keyboard, type ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAmountInput } from '@/ui/AmountField';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { AInput } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { AmountRow, Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { outfit, textSize } from '@/ui/tokens';
import { useAmountFormat, useCurrencySign } from '@/ui/useAmountFormat';
import { useNextKey } from '@/ui/useNextKey';
import { ChangeStep } from './ChangeStep';
import { DebtAndCustomer } from './DebtAndCustomer';
import { MethodPills } from './MethodPills';
import { methodLabel } from './payments';
import { type Payment, usePayment } from './usePayment';

/** The second step of a sale: the money that the customer hands over. */
export function PaymentScreen() {
  const { t } = useTranslation();
  const payment = usePayment();
  return (
    <AubeScreen>
      <AubeHeader title={t('payment.title')} screen="Payment" onBack={payment.goBack} />
      {payment.isChangeStep ? <ChangeStep payment={payment} /> : <EntryStep payment={payment} />}
    </AubeScreen>
  );
}

function EntryStep({ payment }: { payment: Payment }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { money } = payment;
  const scroll = useRef<ScrollView>(null);
  const [calendarOpen, setCalendarOpen] = useState(false);
  const openCalendar = () => {
    setCalendarOpen(true);
    Keyboard.dismiss();
    showEnd(scroll);
  };
  const onMissing = payment.asksDate && !payment.dueDate ? openCalendar : payment.askForPart;
  return (
    <FormFrame
      ref={scroll}
      error={payment.error}
      missing={payment.lacksPart ? t('payment.partNow') : null}
      bar={
        <HeroButton
          label={t('payment.encaisser')}
          onPress={payment.charge}
          disabled={!payment.canCharge}
          onMissing={onMissing}
          loading={payment.busy}
        />
      }
    >
      <AText style={[styles.subtitle, { color: palette.ink2 }]}>{t('payment.subtitle')}</AText>
      <GlassCard pad={[10, 18]}>
        <AText size="message" style={{ color: palette.muted }}>
          {t('payment.saleTotal')}
        </AText>
        <AText
          w={700}
          numberOfLines={1}
          adjustsFontSizeToFit
          style={{ fontSize: 40, lineHeight: 46, color: palette.brand }}
        >
          {format(payment.totalAmount)}
        </AText>
        {payment.paidOnline > 0 && (
          <>
            <AmountRow label={t('payment.methodSorimoOnline')} value={format(payment.paidOnline)} />
            <AmountRow big label={t('payment.leftToCollect')} value={format(payment.leftToCollect)} />
          </>
        )}
      </GlassCard>
      {payment.excessDeposit > 0 && (
        <Notice>{t('payment.excessDeposit', { amount: format(payment.excessDeposit) })}</Notice>
      )}
      {money.added.length > 0 && <AddedPayments payment={payment} />}
      <View style={styles.methods}>
        <MethodPills chosen={money.method} onChoose={payment.setMethod} />
      </View>
      <AmountReceived payment={payment} onMissing={onMissing} />
      {payment.asksDate && (
        <Notice>{t('payment.debtWarning', { amount: format(-payment.difference) })}</Notice>
      )}
      <DebtAndCustomer
        payment={payment}
        calendarOpen={calendarOpen}
        onToggleCalendar={() => (calendarOpen ? setCalendarOpen(false) : openCalendar())}
      />
      {payment.canAdd && (
        <View style={styles.another}>
          <LinkText label={t('payment.addAnother')} onPress={payment.addTyped} color={palette.brand} />
        </View>
      )}
    </FormFrame>
  );
}

function AddedPayments({ payment }: { payment: Payment }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <GlassCard>
      <AText w={600} style={[styles.capitals, { color: palette.muted }]}>
        {t('payment.alreadyAdded').toUpperCase()}
      </AText>
      {payment.money.added.map(({ method, amount }, position) => {
        const name = methodLabel(method, t);
        return (
          <View key={position} style={styles.added}>
            <AText size="body" style={{ flex: 1 }}>
              {name}
            </AText>
            <AText w={600} size="body">
              {format(amount)}
            </AText>
            <Press
              label={`${t('payment.remove')} : ${name}, ${format(amount)}`}
              onPress={() => payment.remove(position)}
              hitSlop={{ top: 4, bottom: 4, right: 14 }}
              style={styles.remove}
            >
              <AText w={500} size="detail" style={{ color: palette.red.accent }}>
                {t('payment.remove')}
              </AText>
            </Press>
          </View>
        );
      })}
    </GlassCard>
  );
}

function AmountReceived({ payment, onMissing }: { payment: Payment; onMissing?: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const label = t('payment.amountReceived');
  const { typed } = payment.money;
  const next = useNextKey(['amount'], payment.canCharge ? payment.charge : onMissing);
  return (
    <GlassCard pad={[12, 18]} style={{ borderWidth: 1.5, borderColor: palette.border }}>
      <AText size="detail" style={{ color: palette.muted }}>
        {label}
      </AText>
      <View style={styles.amount}>
        <AInput
          {...next('amount')}
          autoFocus
          aria-label={label}
          placeholder="0"
          {...useAmountInput({ value: typed, onChangeText: payment.setTyped })}
          style={[styles.amountInput, typed.length > 13 && styles.longAmount]}
        />
        <AText w={600} size="amount" style={{ color: palette.muted }}>
          {useCurrencySign()}
        </AText>
      </View>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  subtitle: { fontSize: textSize.body, marginHorizontal: 24, marginTop: 10 },
  methods: { marginHorizontal: 20, marginTop: 14 },
  capitals: { fontSize: textSize.caption, letterSpacing: 1.2 },
  added: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 36 },
  remove: { minHeight: 36, justifyContent: 'center' },
  amount: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  amountInput: {
    flex: 1,
    minWidth: 0,
    height: 52,
    paddingVertical: 0,
    fontFamily: outfit(700),
    fontSize: 32,
  },
  longAmount: { fontSize: textSize.amount },
  another: { marginTop: 20, marginHorizontal: 20 },
});
