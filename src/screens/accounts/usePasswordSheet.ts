import { useState } from 'react';
import { setPassword } from '@/api/auth';
import { askOnce, forget, isRefused, listAsked, UNTIL_ANSWERED } from '@/api/once';
import { clearPendingPassword, loadSession, savePendingPassword } from '@/api/sessionStorage';
import { generateId } from '@/db/ids';
import { useTranslation } from '@/i18n/I18nProvider';
import { registerForPushNotifications } from '@/navigation/pushNotifications';
import { useNavigation } from '@/navigation/useNavigation';
import { isPasswordStrongEnough } from '@/services/accounts/password';
import { markPasswordSet } from '@/services/accounts/users';
import { useSubmission } from '@/ui/useSubmission';
import { beginSignIn } from './signInFirst';

const PURPOSE = 'password';

interface PasswordSheetOptions {
  userId: string;
  hasPassword: boolean;
  onClose: () => void;
  onSaved: () => void;
}

/** The choice of a password. What was typed stays until it is saved. */
export function usePasswordSheet({ userId, hasPassword, onClose, onSaved }: PasswordSheetOptions) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { busy, error, submit } = useSubmission();
  const [current, setCurrent] = useState('');
  const [typed, setTyped] = useState('');
  /** Stands for the password in what the phone notes: that itself is never written down. */
  const [choice, setChoice] = useState(generateId);
  const [repeated, setRepeated] = useState('');
  const password = typed.trim();
  const matches = repeated.trim() === password;

  const saveWithToken = async (token: string) => {
    const wish = { purpose: PURPOSE, subject: `${userId}:${choice}`, lastsMs: UNTIL_ANSWERED };
    const ask = (known?: string) => askOnce(wish, (key) => setPassword(token, password, known, key));
    const unanswered = await listAsked(PURPOSE, `${userId}:`);
    const reply = await ask(hasPassword ? current.trim() : undefined);
    // An earlier choice that got no answer may count since. Typed again, it is the present one, not the one before.
    const isChosenAlready = isRefused(reply) && unanswered.length > 0 && (await ask(password)).success;
    if (!reply.success && !isChosenAlready) {
      throw new Error(reply.errorMessage ?? t('accueil.passwordSaveFailed'));
    }
    for (const asked of unanswered) await forget(asked);
    await markPasswordSet(userId);
    await clearPendingPassword();
    // The service no longer sends them to any phone that was signed in until now.
    registerForPushNotifications().catch(() => {});
    setCurrent('');
    setTyped('');
    setRepeated('');
    onSaved();
  };

  /** The server does not know this account yet, or no longer: it signs in first. */
  const signInFirst = async () => {
    const { route, phoneNumber } = await beginSignIn(userId, t);
    if (route === 'Otp') await savePendingPassword(phoneNumber, password);
    onClose();
    navigation.navigate(route, { phoneNumber });
  };

  const save = () =>
    submit(async () => {
      if (hasPassword && !current.trim()) throw new Error(t('settings.passwordCurrentRequired'));
      if (!isPasswordStrongEnough(password)) throw new Error(t('accueil.passwordTooShort'));
      if (!repeated.trim()) throw new Error(t('accueil.passwordMismatch'));
      // Once the second one is typed, the line under it says already whether they match.
      if (!matches) return;
      const token = (await loadSession())?.token;
      await (token ? saveWithToken(token) : signInFirst());
    });

  const choose = (text: string) => {
    setTyped(text);
    setChoice(generateId());
  };
  return { current, setCurrent, typed, setTyped: choose, repeated, setRepeated, matches, busy, error, save };
}
