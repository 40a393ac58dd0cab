import { StyleSheet, View } from 'react-native';
import { DEPOSIT_COUNTRIES, type WalletQuote } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { AmountField } from '@/ui/AmountField';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { amountText } from '@/ui/typedAmounts';
import { ApproxAmount } from '../ApproxAmount';
import { formatFrancs } from '../labels';
import { Missing } from '../Missing';
import { MobileMoneyFields, Pills } from '../MobileMoneyFields';
import { Outcome } from '../Outcome';
import { SumLine, SumRow } from '../SumRow';
import { type Deposit, useDeposit } from './useDeposit';

const QUICK_AMOUNTS = [2000, 5000, 10_000, 20_000];

/** Money into the wallet, from mobile money or a card. */
export function AjouterArgentScreen() {
  const { t } = useTranslation();
  const deposit = useDeposit();
  return (
    <AubeScreen>
      <AubeHeader title={t('deposit.title')} screen="AjouterArgent" />
      {deposit.step === 'form' ? <DepositForm deposit={deposit} /> : <Result deposit={deposit} />}
    </AubeScreen>
  );
}

function Result({ deposit: { step, earlier, quote, amount } }: { deposit: Deposit }) {
  const { t } = useTranslation();
  if (step === 'waiting') {
    return (
      <Outcome state="waiting" title={t('deposit.waiting')}>
        {t('deposit.waitingText')}
      </Outcome>
    );
  }
  if (step === 'failed') {
    return (
      <Outcome state="failed" title={t('deposit.failed')} back={t('wallet.back')}>
        {t('deposit.failedText')}
      </Outcome>
    );
  }
  return (
    <Outcome
      state="done"
      title={t('deposit.done', { amount: formatFrancs(quote?.amount ?? amount) })}
      back={t('wallet.back')}
    >
      {earlier ?? t('deposit.doneText')}
    </Outcome>
  );
}

function DepositForm({ deposit }: { deposit: Deposit }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { amount, method, setMethod, quote } = deposit;
  return (
    <FormFrame
      error={deposit.error}
      bar={
        <HeroButton
          label={[t('deposit.pay'), quote && formatFrancs(quote.total)].filter(Boolean).join(' ')}
          disabled={!deposit.canPay}
          loading={deposit.busy}
          onPress={deposit.pay}
        />
      }
    >
      <GlassCard pad={[8, 18, 18]}>
        <AmountField
          label={t('deposit.amount')}
          placeholder="10000"
          value={deposit.typed}
          onChangeText={deposit.setTyped}
        />
        <View style={styles.quick}>
          <Pills>
            {QUICK_AMOUNTS.map((quick) => (
              <Pill
                key={quick}
                label={formatFrancs(quick)}
                selected={quick === amount}
                onPress={() => deposit.setTyped(amountText(quick, language))}
              />
            ))}
          </Pills>
        </View>
        <FormLabel>{t('deposit.method')}</FormLabel>
        <Pills>
          <Pill
            label={t('deposit.mobileMoney')}
            selected={method === 'MOBILE_MONEY'}
            onPress={() => setMethod('MOBILE_MONEY')}
          />
          <Pill label={t('deposit.card')} selected={method === 'CARD'} onPress={() => setMethod('CARD')} />
        </Pills>
        {method === 'CARD' ? (
          <AText size="message" style={[styles.card, { color: palette.muted }]}>
            {t('deposit.cardText')}
          </AText>
        ) : (
          <MobileMoneyPart deposit={deposit} />
        )}
        <Missing of={[deposit.costs]} />
      </GlassCard>
      {quote && <Costs quote={quote} />}
    </FormFrame>
  );
}

function MobileMoneyPart({ deposit }: { deposit: Deposit }) {
  const { t } = useTranslation();
  return (
    <>
      <FormLabel>{t('deposit.country')}</FormLabel>
      <Pills>
        {DEPOSIT_COUNTRIES.map(({ code, label }) => (
          <Pill
            key={code}
            label={label}
            selected={code === deposit.country}
            onPress={() => deposit.chooseCountry(code)}
          />
        ))}
      </Pills>
      <MobileMoneyFields
        networks={deposit.networks}
        account={deposit.account}
        onChange={deposit.changeAccount}
      />
    </>
  );
}

function Costs({ quote }: { quote: WalletQuote }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <GlassCard>
      <SumRow label={t('deposit.deposited')} value={formatFrancs(quote.amount)} />
      <SumRow label={t('deposit.fee')} value={formatFrancs(quote.fee)} />
      <SumLine />
      <SumRow strong label={t('deposit.total')} value={formatFrancs(quote.total)} />
      <ApproxAmount amountF={quote.total} color={palette.muted} align="right" />
      <AText size="caption" style={[styles.note, { color: palette.muted }]}>
        {t('deposit.indicative')}
      </AText>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  quick: { marginTop: 12 },
  card: { lineHeight: 22, marginTop: 14 },
  note: { textAlign: 'right', lineHeight: 18, marginTop: 4 },
});
