import { useEffect, useState } from 'react';
import { getWalletOverview, startWithdrawal } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSession } from '@/services/accounts/session';
import { AmountField } from '@/ui/AmountField';
import { GlassCard } from '@/ui/screen';
import { useAube } from '@/ui/theme';
import { ApproxAmount } from '../ApproxAmount';
import { formatFrancs, readFrancs } from '../labels';
import { Missing } from '../Missing';
import { isWholeNumber, MobileMoneyFields, useMobileMoney } from '../MobileMoneyFields';
import { useAnswer } from '../useAnswer';
import { useWalletQuote } from '../useWalletQuote';
import {
  AvailableCard,
  CostsCard,
  DailyLimitReason,
  Reason,
  Summary,
  useFrenchOnly,
  WithdrawalForm,
} from '../withdrawal/parts';
import { useWithdrawal } from '../withdrawal/useWithdrawal';
import { hasArrived, WithdrawalSteps } from '../withdrawal/WithdrawalSteps';
import { limitsOf } from './limits';

/** Money out of a person's wallet, to mobile money. */
export function RetirerArgentScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const frenchOnly = useFrenchOnly();
  const { userId } = useSession();
  const figures = useAnswer(getWalletOverview);
  const overview = figures.data;
  const [typed, setTyped] = useState('');
  const { account, change } = useMobileMoney();
  const amount = readFrancs(typed);
  const { quote, ...costs } = useWalletQuote('withdrawal', amount);
  const withdrawal = useWithdrawal(
    userId,
    (pin, key) => startWithdrawal(amount, account.phone.trim(), account.network, pin, key),
    figures.ask,
  );
  useEffect(() => figures.ask(), []);
  const { isOverTotal, isOverDaily, isFrozen } = limitsOf(amount, quote, overview);
  const canWithdraw =
    quote !== null && !isOverTotal && !isOverDaily && !isFrozen && isWholeNumber(account.phone);

  return (
    <WithdrawalSteps
      withdrawal={withdrawal}
      title={t('withdrawal.title')}
      screen="RetirerArgent"
      back={t('wallet.back')}
      doneText={(result) => {
        const confirming =
          ' Le transfert est en cours de confirmation par votre opérateur ; suivez-le dans l’historique.';
        const debited = t('withdrawal.sentText', { amount: formatFrancs(result.totalDebited) });
        return hasArrived(result) ? debited : debited + frenchOnly(confirming);
      }}
      summary={quote && <Summary costs={quote} to={account} totalLabel={t('withdrawal.debitedShort')} />}
      form={
        <WithdrawalForm withdrawal={withdrawal} amount={quote?.amount} canWithdraw={canWithdraw}>
          {overview && (
            <AvailableCard
              label={t('withdrawal.available')}
              amount={overview.withdrawable}
              remainingToday={overview.withdrawal.remainingToday}
              isFrozen={isFrozen}
            >
              {t('withdrawal.cashback')}
            </AvailableCard>
          )}
          <GlassCard pad={[8, 18, 18]}>
            <AmountField
              label={t('withdrawal.amount')}
              placeholder="10000"
              value={typed}
              onChangeText={setTyped}
            />
            <MobileMoneyFields networks={['MTN', 'MOOV']} account={account} onChange={change} />
            <Missing of={[costs, withdrawal.pinStatus, figures]} />
          </GlassCard>
          {quote && (
            <CostsCard costs={quote} totalLabel={t('withdrawal.debited')}>
              <ApproxAmount amountF={quote.amount} color={palette.muted} align="right" />
            </CostsCard>
          )}
          {isOverTotal && <Reason>{t('withdrawal.overTotal')}</Reason>}
          {overview && isOverDaily && !isOverTotal && amount > 0 && (
            <DailyLimitReason remainingToday={overview.withdrawal.remainingToday} />
          )}
        </WithdrawalForm>
      }
    />
  );
}
