import { useState } from 'react';
import { View } from 'react-native';
import { changePhoneWithPassword } from '@/api/auth';
import { askOnce, isRefused, UNTIL_ANSWERED } from '@/api/once';
import { loadSession, saveSession, saveSignedInUserId } from '@/api/sessionStorage';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { updateUserPhoneNumber } from '@/services/accounts/users';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldError, FormLabel } from '@/ui/fields';
import { PasswordField } from '@/ui/PasswordField';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';

const SHORTEST_NUMBER = 8;

interface PhoneChangeProps {
  user: UserRow;
  reload: () => Promise<void>;
  onClose: () => void;
}

/**
 * First the password, from those who have one, then the new number. Also for the first number: a code sent to it replaces
 * the password, and the phone may be in other hands.
 */
export function PhoneChange({ user, reload, onClose }: PhoneChangeProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { busy, error, submit, showError } = useSubmission();
  const [asksPassword, setAsksPassword] = useState(Boolean(user.password_hash));
  const [step, setStep] = useState<'password' | 'number'>(asksPassword ? 'password' : 'number');
  const [password, setPassword] = useState('');
  const [typed, setTyped] = useState('');
  const phoneNumber = typed.trim();

  const confirmPassword = () => {
    if (!password.trim()) return showError(t('settings.passwordCurrentRequired'));
    showError(null);
    setStep('number');
  };

  const save = () =>
    submit(async () => {
      if (phoneNumber.length < SHORTEST_NUMBER) return;
      const session = await loadSession();
      const token = session?.token;
      if (!token) throw new Error(t('settings.v2.sessionExpired'));
      const place = { purpose: 'phone-number', subject: user.id };
      const wish = { ...place, content: phoneNumber, lastsMs: UNTIL_ANSWERED };
      const current = asksPassword ? password.trim() : undefined;
      const reply = await askOnce(wish, (key) => changePhoneWithPassword(token, phoneNumber, current, key));
      if (isRefused(reply) && [401, 403].includes(reply.status ?? 0)) {
        // A mistyped one, or one that was chosen on another phone.
        setAsksPassword(true);
        setStep('password');
      }
      if (!reply.success) throw new Error(reply.errorMessage);
      await updateUserPhoneNumber(user.id, phoneNumber);
      if (!user.pseudo) {
        await saveSession(token, phoneNumber);
        // The session takes a new number for a new person.
        await saveSignedInUserId(user.id);
      }
      await reload();
      onClose();
    });

  return (
    <GlassCard pad={[14, 16, 18]}>
      {step === 'password' ? (
        <>
          <AText size="detail" style={{ color: palette.muted, marginBottom: 10 }}>
            {t(user.phone_number ? 'settings.v2.phonePasswordHint' : 'settings.v2.firstPhonePasswordHint')}
          </AText>
          <PasswordField
            placeholder={t('settings.passwordCurrentPlaceholder')}
            value={password}
            onChangeText={setPassword}
            onSubmitEditing={confirmPassword}
            autoFocus
          />
        </>
      ) : (
        <>
          <FormLabel>{t('phone.newPhoneLabel')}</FormLabel>
          <PhoneNumberInput value={typed} onChangeValue={setTyped} autoFocus />
        </>
      )}
      <FieldError>{error}</FieldError>
      <View style={{ marginTop: 16, gap: 14 }}>
        {step === 'password' ? (
          <HeroButton label={t('common.confirm')} disabled={!password.trim()} onPress={confirmPassword} />
        ) : (
          <HeroButton
            label={t('common.save')}
            disabled={phoneNumber.length < SHORTEST_NUMBER}
            loading={busy}
            onPress={save}
          />
        )}
        <LinkText label={t('common.cancel')} onPress={onClose} />
      </View>
    </GlassCard>
  );
}
