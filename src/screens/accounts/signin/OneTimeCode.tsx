import { type ComponentProps, useEffect, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { textSize } from '@/ui/tokens';
import { LoneInput } from './pieces';
import { RequestCodeLink } from './RequestCodeLink';

const RESEND_WAIT_S = 60;

/** The field for the code that came by SMS. */
export function CodeInput(input: ComponentProps<typeof LoneInput>) {
  const { t } = useTranslation();
  return (
    <LoneInput
      {...input}
      aria-label={t('otp.smsCodePlaceholder')}
      placeholder="000000"
      autoFocus
      keyboardType="number-pad"
      autoComplete="sms-otp"
      maxLength={6}
      style={{ textAlign: 'center', letterSpacing: 10, fontSize: textSize.amount }}
    />
  );
}

interface ResendCodeProps {
  phoneNumber: string;
  showError: (error: string | null) => void;
}

/** Has another code sent, a minute after the one before. */
export function ResendCode({ phoneNumber, showError }: ResendCodeProps) {
  const { t } = useTranslation();
  const [secondsLeft, restartWait] = useCountdown(RESEND_WAIT_S);
  return (
    <RequestCodeLink
      phoneNumber={phoneNumber}
      label={secondsLeft > 0 ? t('otp.resendWithCooldown', { seconds: secondsLeft }) : t('otp.resend')}
      disabled={secondsLeft > 0}
      refusal={t('otp.resendFailed')}
      showError={showError}
      onSent={restartWait}
    />
  );
}

/** Counts down to 0, once per second, from the start and from each restart. */
function useCountdown(seconds: number): [secondsLeft: number, restart: () => void] {
  const [left, setLeft] = useState(seconds);
  useEffect(() => {
    if (left === 0) return;
    const timer = setTimeout(() => setLeft(left - 1), 1000);
    return () => clearTimeout(timer);
  }, [left]);
  return [left, () => setLeft(seconds)];
}
