import { View } from 'react-native';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { CodeInput, ResendCode } from '@/screens/accounts/signin/OneTimeCode';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldError, FormLabel } from '@/ui/fields';
import { PasswordField } from '@/ui/PasswordField';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { usePhoneChange } from './usePhoneChange';

interface PhoneChangeProps {
  user: UserRow;
  onChanged: () => Promise<void>;
  onClose: () => void;
}

/** The card in which somebody changes their phone number. */
export function PhoneChange({ user, onChanged, onClose }: PhoneChangeProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const change = usePhoneChange({ user, onChanged });

  return (
    <GlassCard pad={[14, 16, 18]}>
      {change.step === 'password' && (
        <>
          <AText size="detail" style={{ color: palette.muted, marginBottom: 10 }}>
            {t(user.phone_number ? 'settings.v2.phonePasswordHint' : 'settings.v2.firstPhonePasswordHint')}
          </AText>
          <PasswordField
            placeholder={t('settings.passwordCurrentPlaceholder')}
            value={change.password}
            onChangeText={change.setPassword}
            onSubmitEditing={change.confirmPassword}
            autoFocus
          />
        </>
      )}
      {change.step === 'number' && (
        <>
          <FormLabel>{t('phone.newPhoneLabel')}</FormLabel>
          <PhoneNumberInput value={change.typed} onChangeValue={change.setTyped} autoFocus />
        </>
      )}
      {change.step === 'code' && (
        <>
          <FormLabel>{t('settings.phoneCode', { phoneNumber: change.phoneNumber })}</FormLabel>
          <CodeInput value={change.code} onChangeText={change.setCode} onSubmitEditing={change.save} />
        </>
      )}
      <FieldError>{change.error}</FieldError>
      <View style={{ marginTop: 16, gap: 14 }}>
        {change.step === 'password' ? (
          <HeroButton
            label={t('common.confirm')}
            disabled={!change.password.trim()}
            onPress={change.confirmPassword}
          />
        ) : (
          <HeroButton
            label={t('common.save')}
            disabled={!change.isWhole}
            loading={change.busy}
            onPress={change.save}
          />
        )}
        {change.step === 'code' && (
          <>
            <ResendCode phoneNumber={change.phoneNumber} showError={change.showError} />
            <LinkText label={t('phone.correctNumber')} onPress={change.correctNumber} />
          </>
        )}
        <LinkText label={t('common.cancel')} onPress={onClose} />
      </View>
    </GlassCard>
  );
}
