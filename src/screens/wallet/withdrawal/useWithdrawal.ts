import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { UNTIL_ANSWERED } from '@/api/once';
import { getPinStatus, PIN_REFUSALS, type WalletWithdrawal } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation } from '@/navigation/useNavigation';
import { friendlyError } from '@/ui/friendlyError';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { PIN_LENGTH } from '../PinPad';
import { useAnswer } from '../useAnswer';
import { type MoneyMoved, useMoneyMove } from '../useMoneyMove';

type Step =
  | { name: 'form' }
  /** The code lives here only, and is gone with the step. */
  | { name: 'pin'; pin: string; busy: boolean; error: string | null }
  | ({ name: 'done' } & MoneyMoved<WalletWithdrawal>);

/**
 * What both withdrawals share: the secret code, and one `Idempotency-Key` for each `purse` until the service has
 * answered. Whatever is typed next carries the same one: whether it means the lost request or a new one is for the
 * service to say. `readFigures`: an attempt without an answer may have emptied the purse.
 */
export function useWithdrawal(
  purse: string,
  send: (pin: string, key: string) => Promise<ApiResult<WalletWithdrawal>>,
  readFigures: () => void,
) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const guard = useSubmitGuard();
  const moveOnce = useMoneyMove();
  const pinStatus = useAnswer(getPinStatus);
  const hasPin = pinStatus.data?.hasPin;
  const [step, setStep] = useState<Step>({ name: 'form' });

  useFocusEffect(useCallback(() => pinStatus.ask(), []));

  const askForPin = (error: string | null = null) => setStep({ name: 'pin', pin: '', busy: false, error });

  const submit = async (pin: string) => {
    setStep({ name: 'pin', pin, busy: true, error: null });
    try {
      const wish = {
        purpose: 'withdrawal',
        subject: purse,
        goesOnAfter: PIN_REFUSALS,
        lastsMs: UNTIL_ANSWERED,
      };
      const moved = await moveOnce(wish, (key) => send(pin, key), t('withdrawal.impossible'));
      setStep({ name: 'done', ...moved });
    } catch (failure) {
      askForPin(friendlyError(failure));
      readFigures();
    }
  };

  const backToForm = () => {
    // While money is on its way out, its outcome has to be seen.
    if (step.name === 'pin' && !step.busy) setStep({ name: 'form' });
  };
  const goBack = step.name === 'pin' ? backToForm : null;
  useBackKey(goBack);

  return {
    step,
    // Whoever comes back from creating a code isn't sent to create it again, however slow the line.
    hasPin: pinStatus.isAsking && !hasPin ? undefined : hasPin,
    pinStatus,
    goBack: goBack ?? (() => navigation.goBack()),
    /** The way on from the form. */
    start: () => (hasPin ? askForPin() : navigation.navigate('CodeSecret', { mode: 'create' })),
    typePin: (pin: string) => {
      if (pin.length === PIN_LENGTH) void guard(() => submit(pin));
      else if (step.name === 'pin') setStep({ ...step, pin });
    },
    forgetPin: () => navigation.navigate('CodeSecret', { mode: 'reset' }),
  };
}

export type Withdrawal = ReturnType<typeof useWithdrawal>;
