import { useState } from 'react';
import { CODE_NEEDED, changePhoneWithPassword, requestOtp } from '@/api/auth';
import { askOnce, isRefused, UNTIL_ANSWERED } from '@/api/once';
import { loadSession, saveSession, saveSignedInUserId } from '@/api/sessionStorage';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { followAccess } from '@/services/accounts/access';
import {
  correctPhoneNumber,
  isOnlyHere,
  listShopsBegunWith,
  updateUserPhoneNumber,
} from '@/services/accounts/signedInAccount';
import { inTodaysForm, isLongEnough } from '@/services/phoneNumbers';
import { useSorimoConfirm } from '@/ui/confirm';
import { useSubmission } from '@/ui/useSubmission';

interface PhoneChangeOptions {
  user: UserRow;
  /** Comes when the number is changed. */
  onChanged: () => Promise<void>;
}

/**
 * First the password, from those who have one, then the new number, then the code sent there where the service asks for
 * one. Also for the first number: a code sent to it replaces the password, and the phone may be in other hands.
 */
export function usePhoneChange({ user, onChanged }: PhoneChangeOptions) {
  const { t } = useTranslation();
  const { businessId } = useParams<'Settings'>();
  const { busy, error, submit, showError } = useSubmission();
  const confirm = useSorimoConfirm();
  const [asksPassword, setAsksPassword] = useState(Boolean(user.password_hash));
  const [step, setStep] = useState<'password' | 'number' | 'code'>(asksPassword ? 'password' : 'number');
  const [password, setPassword] = useState('');
  const [typed, setTyped] = useState('');
  const [code, setCode] = useState('');
  const phoneNumber = inTodaysForm(typed);
  const isWhole = isLongEnough(typed) && (step !== 'code' || code.trim().length === 6);

  const confirmPassword = () => {
    if (!password.trim()) return showError(t('settings.passwordCurrentRequired'));
    showError(null);
    setStep('number');
  };

  const correctNumber = () => {
    showError(null);
    setStep('number');
  };

  /** False while the code is on its way. */
  const askService = async (token: string): Promise<boolean> => {
    const wish = {
      purpose: 'phone-number',
      subject: user.id,
      content: phoneNumber,
      goesOnAfter: [CODE_NEEDED],
      lastsMs: UNTIL_ANSWERED,
    };
    const change = {
      phoneNumber,
      currentPassword: asksPassword ? password.trim() : undefined,
      code: step === 'code' ? code.trim() : undefined,
    };
    const reply = await askOnce(wish, (key) => changePhoneWithPassword(token, change, key));
    if (reply.errorCode === CODE_NEEDED && step !== 'code') {
      const sent = await requestOtp(phoneNumber);
      if (!sent.success) throw new Error(sent.errorMessage);
      setCode('');
      setStep('code');
      return false;
    }
    if (isRefused(reply) && (reply.status === 403 || (reply.status === 401 && asksPassword))) {
      // A mistyped one, or one that was chosen on another phone. Without any, 401 is the end of the session.
      setAsksPassword(true);
      setStep('password');
    }
    if (!reply.success) throw new Error(reply.errorMessage);
    return true;
  };

  /** Two people may have begun on this phone: a wrong digit must not make one account of theirs. */
  const isTheirs = async (): Promise<boolean> => {
    const shops = await listShopsBegunWith(phoneNumber, user.id);
    if (shops.length === 0) return true;
    return confirm({
      title: t('settings.phoneOfShop', { shops: shops.join(', ') }),
      message: t('settings.phoneOfShopText'),
      confirmLabel: t('settings.phoneOfShopYes'),
      cancelLabel: t('phone.correctNumber'),
    });
  };

  /** Phone fields begin with the country of the new number from now on, unless the business has its own. */
  const keep = (write: typeof updateUserPhoneNumber) =>
    followAccess(businessId, user.id, () => write(user.id, phoneNumber));

  const save = () =>
    submit(async () => {
      if (!isWhole) return;
      if (step === 'number' && !(await isTheirs())) return;
      const token = (await loadSession())?.token ?? null;
      if (token) {
        if (!(await askService(token))) return;
        await keep(updateUserPhoneNumber);
      } else if (await isOnlyHere(user)) {
        await keep(correctPhoneNumber);
      } else throw new Error(t('settings.v2.sessionExpired'));
      if (!user.pseudo) {
        await saveSession(token, phoneNumber);
        // The session takes a new number for a new person.
        await saveSignedInUserId(user.id);
      }
      await onChanged();
    });

  return {
    step,
    password,
    setPassword,
    confirmPassword,
    typed,
    setTyped,
    phoneNumber,
    correctNumber,
    code,
    setCode,
    isWhole,
    save,
    busy,
    error,
    showError,
  };
}
