/*
 * Draws one step of choosing a secret code at a time; useCodeSecret holds the step, the typed
 * texts and the request. While a request runs, a spinner replaces the input; the password step
 * shows a field with a button, and the other steps share one PinPad bound to the text of the
 * current step. The pad needs no button, because the hook moves on as soon as the code is full. An
 * error stands below whichever of these is shown.
 */
import { ActivityIndicator, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { PasswordField } from '@/ui/PasswordField';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { PinPad } from '../PinPad';
import { WalletError } from '../WalletError';
import { useCodeSecret } from './useCodeSecret';

/**
 * Only gates the button: 3 characters leave it disabled, 4 enable it. Whether the password is
 * right is known later, since it is sent together with the new code.
 */
const SHORTEST_PASSWORD = 4;

/** Creates, changes or replaces the code without which no money leaves. */
export function CodeSecretScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { step, mode, typed, busy, error, type, confirmPassword } = useCodeSecret();
  const title = step === 'new' && mode === 'create' ? t('pin.firstTitle') : t(`pin.${step}Title`);
  return (
    <AubeScreen>
      <AubeHeader title={title} screen="CodeSecret" />
      <FormFrame>
        <AText size="body" style={[styles.text, { color: palette.muted }]}>
          {t(`pin.${step}Text`)}
        </AText>
        {busy ? (
          <ActivityIndicator size="large" color={palette.brand} style={styles.spinner} />
        ) : step === 'password' ? (
          <GlassCard pad={[8, 18, 18]}>
            <PasswordField
              label={t('pin.password')}
              value={typed.password}
              onChangeText={(text) => type('password', text)}
            />
            <HeroButton
              label={t('pin.continue')}
              disabled={typed.password.length < SHORTEST_PASSWORD}
              onPress={confirmPassword}
              style={styles.button}
            />
          </GlassCard>
        ) : (
          <PinPad value={typed[step]} onChange={(pin) => type(step, pin)} />
        )}
        <WalletError>{error}</WalletError>
      </FormFrame>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  text: { textAlign: 'center', lineHeight: 23, marginTop: 20, marginHorizontal: 32 },
  spinner: { marginTop: 80 },
  button: { marginTop: 18 },
});
