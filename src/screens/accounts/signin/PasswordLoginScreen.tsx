import { useState } from 'react';
import { loginWithPassword } from '@/api/auth';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { SorimoWord } from '@/ui/brand';
import { GlassCard } from '@/ui/screen';
import { useNextKey } from '@/ui/useNextKey';
import { completeLocalLogin } from './completeLogin';
import { LoneInput } from './pieces';
import { RequestCodeLink } from './RequestCodeLink';
import { SignInFrame } from './SignInFrame';
import { useSignIn } from './useSignIn';

/** Signs in with a phone number whose account has a password. */
export function PasswordLoginScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = useParams<'PasswordLogin'>();
  const { phoneNumber, leadsTo } = params;
  const { busy, error, showError, submit, askServer, enter } = useSignIn();
  const [typed, setTyped] = useState('');
  const password = typed.trim();

  const signIn = () =>
    submit(async () => {
      const account = await askServer({
        inputs: [password],
        ask: () => loginWithPassword(phoneNumber, password),
        needs: ['token'],
        refusal: t('passwordLogin.incorrectPassword'),
      });
      await enter(await completeLocalLogin(phoneNumber, account, true), leadsTo);
    });

  const next = useNextKey(['password'], password !== '' && signIn);
  return (
    <SignInFrame
      head={<SorimoWord size={34} spacing={6} />}
      line={phoneNumber}
      error={error}
      links={
        <RequestCodeLink
          phoneNumber={phoneNumber}
          label={t('passwordLogin.forgotPassword')}
          refusal={t('phone.sendFailed')}
          showError={showError}
          // The person may have signed in meanwhile, or gone elsewhere.
          onSent={() => navigation.isFocused() && navigation.navigate('Otp', params)}
        />
      }
      button={{ label: t('otp.continue'), onPress: signIn, disabled: !password, busy }}
    >
      <GlassCard pad={[18, 16]}>
        <LoneInput
          {...next('password')}
          placeholder={t('passwordLogin.passwordPlaceholder')}
          value={typed}
          onChangeText={setTyped}
          autoFocus
          secureTextEntry
          autoComplete="current-password"
          style={{ textAlign: 'center' }}
        />
      </GlassCard>
    </SignInFrame>
  );
}
