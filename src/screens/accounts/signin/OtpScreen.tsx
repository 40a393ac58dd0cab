import { useEffect, useState } from 'react';
import { verifyOtp } from '@/api/auth';
import { useTranslation } from '@/i18n/I18nProvider';
import type { NumberSignIn } from '@/navigation/params/accounts';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSessionOptional } from '@/services/accounts/session';
import { isOnlyHere } from '@/services/accounts/signedInAccount';
import { getUserById } from '@/services/accounts/users';
import { spellingsOf } from '@/services/phoneNumbers';
import { IconBadge } from '@/ui/badges';
import { LinkText } from '@/ui/buttons';
import { icons } from '@/ui/icons';
import { GlassCard } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useNextKey } from '@/ui/useNextKey';
import { completeLocalLogin } from './completeLogin';
import { CodeInput, ResendCode } from './OneTimeCode';
import { SignInFrame } from './SignInFrame';
import { useSignIn } from './useSignIn';

/** Signs in with the code that the server has sent to the phone. Whoever opens this screen has asked for one. */
export function OtpScreen() {
  const { t } = useTranslation();
  const { phoneNumber, leadsTo } = useParams<'Otp'>();
  const { busy, error, showError, submit, askServer, enter } = useSignIn();
  const [typed, setTyped] = useState('');
  const code = typed.trim();
  const correctNumber = useCorrection({ phoneNumber, leadsTo });

  const signIn = () =>
    submit(async () => {
      if (code.length !== 6) throw new Error(t('otp.enterSixDigits'));
      const account = await askServer({
        inputs: [code],
        ask: (key) => verifyOtp(phoneNumber, code, key),
        needs: ['token'],
        refusal: t('otp.incorrectCode'),
      });
      await enter(await completeLocalLogin(phoneNumber, account), leadsTo);
    });

  const next = useNextKey(['code'], signIn);
  return (
    <SignInFrame
      head={
        <>
          <IconBadge d={icons.message} size={64} />
          <AText w={700} accessibilityRole="header" size="amount" style={{ marginTop: 8 }}>
            {phoneNumber}
          </AText>
        </>
      }
      line={t('otp.smsCodePlaceholder')}
      error={error}
      links={
        <>
          <ResendCode phoneNumber={phoneNumber} showError={showError} />
          {correctNumber && <LinkText label={t('phone.correctNumber')} onPress={correctNumber} />}
        </>
      }
      button={{ label: t('otp.continue'), onPress: signIn, busy }}
    >
      <GlassCard pad={[18, 16]}>
        <CodeInput {...next('code')} value={typed} onChangeText={setTyped} />
      </GlassCard>
    </SignInFrame>
  );
}

/**
 * The way to another number, for an account that only this phone knows. With a wrong digit, the code goes to a stranger, and
 * the shop could never be saved.
 */
function useCorrection({ phoneNumber, leadsTo }: NumberSignIn): (() => void) | null {
  const navigation = useNavigation();
  const session = useSessionOptional();
  const [isCorrectable, setCorrectable] = useState(false);
  useEffect(() => {
    const check = async () => {
      const user = session && (await getUserById(session.userId));
      return user !== null && spellingsOf(user.phone_number).includes(phoneNumber) && isOnlyHere(user);
    };
    return showAnswer(check(), setCorrectable);
  }, [session, phoneNumber]);
  if (!session || !isCorrectable) return null;
  const { businessId, userId } = session;
  // Whoever has come for a page goes on from where its link is.
  const leadsBack = leadsTo !== undefined;
  return () => navigation.popTo('Settings', { businessId, userId, edit: 'phone', leadsBack });
}
