import { useState } from 'react';
import { Keyboard } from 'react-native';
import { HOUR_MS } from '@/api/once';
import {
  DEPOSIT_NETWORKS_BY_COUNTRY,
  type DepositCountry,
  type StartedDeposit,
  startDeposit,
} from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { useSubmission } from '@/ui/useSubmission';
import { readFrancs } from '../labels';
import { isWholeNumber, type MobileMoney, useMobileMoney } from '../MobileMoneyFields';
import { type MoneyMoved, useMoneyMove } from '../useMoneyMove';
import { useWalletQuote } from '../useWalletQuote';
import { countryOf, numberToSend, withoutCountry } from './deposit';
import { useDepositStatus } from './useDepositStatus';

export type PaymentMethod = 'MOBILE_MONEY' | 'CARD';

/** Money on its way into the wallet: the form, the payment, and what has become of it. */
export function useDeposit() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { userId, phoneNumber } = useSession();
  const [typed, setTyped] = useState('');
  const [method, setMethod] = useState<PaymentMethod>('MOBILE_MONEY');
  const [chosen, setChosen] = useState<DepositCountry>();
  const { account: typedAccount, change } = useMobileMoney();
  const { phone } = typedAccount;
  // The payout number, which stands there by itself, names its country too, or is one of Benin.
  const country = countryOf(phone, chosen ?? (phone ? 'BJ' : countryOf(phoneNumber ?? '', 'BJ')));
  const networks = DEPOSIT_NETWORKS_BY_COUNTRY[country];
  const network = networks.includes(typedAccount.network) ? typedAccount.network : networks[0]!;
  const amount = readFrancs(typed);
  const { quote, ...costs } = useWalletQuote('deposit', amount);
  const { busy, error, submit } = useSubmission();
  const [started, setStarted] = useState<MoneyMoved<StartedDeposit>>();
  const status = useDepositStatus(started?.result.reference);
  const moveOnce = useMoneyMove();

  const pay = () => {
    Keyboard.dismiss();
    return submit(async () => {
      const number = method === 'CARD' ? '' : numberToSend(phone, country);
      // Another amount or number is another deposit, and who comes back to the first one means that one.
      const paidFrom = method === 'CARD' ? 'card' : `${network}-${number.replaceAll('+', '00')}`;
      const deposit = { purpose: 'deposit', subject: `${userId}-${amount}-${paidFrom}`, lastsMs: HOUR_MS };
      const moved = await moveOnce(
        deposit,
        (key) => startDeposit(amount, number, network, key, { country, paymentMethod: method }),
        t('deposit.impossible'),
      );
      setStarted(moved);
      const { paymentUrl } = moved.result;
      if (paymentUrl && navigation.isFocused()) {
        navigation.navigate('ExternalContentBrowser', {
          url: paymentUrl,
          provider: 'card',
          payment: true,
        });
      }
    });
  };

  return {
    step: started ? status : ('form' as const),
    earlier: started?.earlier,
    typed,
    setTyped,
    amount,
    method,
    setMethod,
    country,
    chooseCountry: (other: DepositCountry) => {
      setChosen(other);
      change({ network: DEPOSIT_NETWORKS_BY_COUNTRY[other][0]!, phone: withoutCountry(phone, country) });
    },
    networks,
    account: { phone, network },
    changeAccount: (part: Partial<MobileMoney>) => {
      // A country that was named stays chosen while the number is typed anew.
      setChosen(country);
      change(part);
    },
    quote,
    costs,
    canPay: quote !== null && (method === 'CARD' || isWholeNumber(phone)),
    pay,
    busy,
    error,
  };
}

export type Deposit = ReturnType<typeof useDeposit>;
