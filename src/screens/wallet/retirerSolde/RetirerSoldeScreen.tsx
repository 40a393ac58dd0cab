import { useEffect, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { type BusinessWithdrawInfo, businessWithdraw, getBusinessWithdrawInfo } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { AmountField } from '@/ui/AmountField';
import { OutlineButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { useAube } from '@/ui/theme';
import { formatFrancs, readFrancs } from '../labels';
import { Missing } from '../Missing';
import { isWholeNumber, type MobileMoney, MobileMoneyFields } from '../MobileMoneyFields';
import { useAnswer } from '../useAnswer';
import { WalletError } from '../WalletError';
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
import { balanceWithdrawal } from './limits';

/** Money out of what the service keeps for a business, to mobile money. */
export function RetirerSoldeScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { businessId } = useParams<'RetirerSolde'>();
  const { data: info, error, ask } = useAnswer(() => getBusinessWithdrawInfo(businessId));
  useEffect(() => ask(), [businessId]);
  if (info) return <Steps key={businessId} businessId={businessId} info={info} readFigures={ask} />;
  return (
    <AubeScreen>
      <AubeHeader title={t('balanceWithdrawal.title')} screen="RetirerSolde" />
      {error ? (
        <>
          <WalletError>{error}</WalletError>
          <OutlineButton label={t('common.retry')} onPress={ask} style={{ margin: 20 }} />
        </>
      ) : (
        <ActivityIndicator size="large" color={palette.brand} style={{ marginTop: 80 }} />
      )}
    </AubeScreen>
  );
}

interface StepsProps {
  businessId: string;
  info: BusinessWithdrawInfo;
  readFigures: () => void;
}

function Steps({ businessId, info, readFigures }: StepsProps) {
  const { t } = useTranslation();
  const frenchOnly = useFrenchOnly();
  const { userId } = useSession();
  const [typed, setTyped] = useState('');
  const [account, setAccount] = useState<MobileMoney>({
    phone: info.destination?.phone ?? '',
    network: info.destination?.network ?? 'MTN',
  });
  const amount = readFrancs(typed);
  const withdrawal = useWithdrawal(
    `${userId}-${businessId}`,
    (pin, key) => businessWithdraw(businessId, amount, account.phone.trim(), account.network, pin, key),
    readFigures,
  );
  const { costs, isBelowMinimum, isOverBalance, isOverDaily, isFrozen, isPossible } = balanceWithdrawal(
    amount,
    info,
  );

  return (
    <WithdrawalSteps
      withdrawal={withdrawal}
      title={t('balanceWithdrawal.title')}
      screen="RetirerSolde"
      back={t('balanceWithdrawal.back')}
      doneText={(result) => {
        const confirming =
          ' Le transfert est en cours de confirmation par votre opérateur ; il apparaît dans le journal de votre solde.';
        const debited = t('balanceWithdrawal.sentText', { amount: formatFrancs(result.totalDebited) });
        return hasArrived(result) ? debited : debited + frenchOnly(confirming);
      }}
      summary={<Summary costs={costs} to={account} totalLabel={t('balanceWithdrawal.debited')} />}
      form={
        <WithdrawalForm
          withdrawal={withdrawal}
          amount={amount}
          canWithdraw={isPossible && isWholeNumber(account.phone)}
        >
          <AvailableCard
            label={t('balanceWithdrawal.available')}
            amount={info.balance}
            remainingToday={info.remainingToday}
            isFrozen={isFrozen}
          >
            {t('balanceWithdrawal.kept')}
          </AvailableCard>
          <GlassCard pad={[8, 18, 18]}>
            <AmountField
              label={t('withdrawal.amount')}
              placeholder="10000"
              value={typed}
              onChangeText={setTyped}
            />
            <MobileMoneyFields
              networks={['MTN', 'MOOV']}
              account={account}
              onChange={(part) => setAccount((shown) => ({ ...shown, ...part }))}
            />
            <Missing of={[withdrawal.pinStatus]} />
          </GlassCard>
          {amount > 0 && <CostsCard costs={costs} totalLabel={t('balanceWithdrawal.debited')} />}
          {isBelowMinimum && (
            <Reason>{t('balanceWithdrawal.belowMinimum', { amount: formatFrancs(info.min) })}</Reason>
          )}
          {isOverBalance && <Reason>{t('balanceWithdrawal.overBalance')}</Reason>}
          {isOverDaily && !isOverBalance && amount > 0 && (
            <DailyLimitReason remainingToday={info.remainingToday} />
          )}
        </WithdrawalForm>
      }
    />
  );
}
