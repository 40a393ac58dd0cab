import { type ReactNode, useEffect, useRef } from 'react';
import { ActivityIndicator, type ScrollView, StyleSheet, View } from 'react-native';
import type { WalletWithdrawal } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { LinkText } from '@/ui/buttons';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { formatFrancs } from '../labels';
import { Outcome } from '../Outcome';
import { PinPad } from '../PinPad';
import { WalletError } from '../WalletError';
import type { Withdrawal } from './useWithdrawal';

interface WithdrawalStepsProps {
  withdrawal: Withdrawal;
  title: string;
  /** The name of the help guide. */
  screen: string;
  form: ReactNode;
  /** What is about to leave, as rows, over the pad. */
  summary: ReactNode;
  /** Under "sent" or "on the way". */
  doneText: (result: WalletWithdrawal) => string;
  back: string;
}

export const hasArrived = ({ status }: WalletWithdrawal): boolean => status === 'SUCCESSFUL';

/** The form, the secret code, then what has left: the same for a wallet and the balance of a business. */
export function WithdrawalSteps({ withdrawal, title, screen, ...steps }: WithdrawalStepsProps) {
  const { t } = useTranslation();
  const { step, goBack } = withdrawal;
  const isPin = step.name === 'pin';
  return (
    <AubeScreen>
      <AubeHeader
        title={isPin ? t('withdrawal.pinTitle') : title}
        screen={isPin ? 'CodeRetrait' : screen}
        onBack={goBack}
      />
      {step.name === 'form' && steps.form}
      {isPin && <PinStep withdrawal={withdrawal} step={step} summary={steps.summary} />}
      {step.name === 'done' && (
        <Outcome
          state="done"
          title={t(hasArrived(step.result) ? 'withdrawal.sent' : 'withdrawal.onItsWay', {
            amount: formatFrancs(step.result.amount),
          })}
          back={steps.back}
        >
          {[steps.doneText(step.result), step.earlier].filter(Boolean).join(' ')}
        </Outcome>
      )}
    </AubeScreen>
  );
}

interface PinStepProps {
  withdrawal: Withdrawal;
  step: Extract<Withdrawal['step'], { name: 'pin' }>;
  summary: ReactNode;
}

function PinStep({ withdrawal, step, summary }: PinStepProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const form = useRef<ScrollView>(null);
  // On a short phone it stands below the edge, and who doesn't read that money has left already sends it again.
  useEffect(() => {
    if (step.error) showEnd(form);
  }, [step.error]);
  return (
    <FormFrame ref={form}>
      <GlassCard>{summary}</GlassCard>
      <AText w={600} size="body" style={styles.prompt}>
        {t('withdrawal.typePin')}
      </AText>
      {step.busy ? (
        <ActivityIndicator size="large" color={palette.brand} style={styles.spinner} />
      ) : (
        <PinPad value={step.pin} onChange={withdrawal.typePin} />
      )}
      <WalletError>{step.error}</WalletError>
      {!step.busy && (
        <View style={styles.forgotten}>
          <LinkText label={t('withdrawal.forgotten')} onPress={withdrawal.forgetPin} />
        </View>
      )}
    </FormFrame>
  );
}

const styles = StyleSheet.create({
  prompt: { textAlign: 'center', marginTop: 20, marginHorizontal: 28 },
  spinner: { marginTop: 80 },
  forgotten: { marginTop: 24 },
});
