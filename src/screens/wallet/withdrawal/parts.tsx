import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { FieldError } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { formatFrancs, networkLabel } from '../labels';
import type { MobileMoney } from '../MobileMoneyFields';
import { SumLine, SumRow } from '../SumRow';
import type { Withdrawal } from './useWithdrawal';

/** What arrives, what the service takes, and what both together take out of the purse. */
export interface Costs {
  amount: number;
  fee: number;
  total: number;
}

/** Gives a text back in French, and nothing in English: some sentences go on in French only. */
export function useFrenchOnly(): (text: string) => string {
  const { language } = useTranslation();
  return (text) => (language === 'en' ? '' : text);
}

interface WithdrawalFormProps {
  withdrawal: Withdrawal;
  /** On the button, once there is one. */
  amount?: number;
  canWithdraw: boolean;
  children: ReactNode;
}

export function WithdrawalForm({ withdrawal, amount, canWithdraw, children }: WithdrawalFormProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { hasPin, start } = withdrawal;
  return (
    <FormFrame
      bar={
        <>
          <HeroButton
            label={[t('withdrawal.withdraw'), amount ? formatFrancs(amount) : null].filter(Boolean).join(' ')}
            disabled={!canWithdraw || hasPin === undefined}
            onPress={start}
          />
          {hasPin === false && (
            <AText size="detail" style={[styles.noPin, { color: palette.muted }]}>
              {t('withdrawal.noPin')}
            </AText>
          )}
        </>
      }
    >
      {children}
    </FormFrame>
  );
}

interface AvailableCardProps {
  label: string;
  amount: number;
  remainingToday: number;
  isFrozen: boolean;
  /** What kind of money it is. */
  children: string;
}

/** What can be withdrawn now. */
export function AvailableCard({ label, amount, remainingToday, isFrozen, children }: AvailableCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const frenchOnly = useFrenchOnly();
  const left = formatFrancs(Math.min(amount, remainingToday));
  return (
    <>
      <GlassCard>
        <SumRow strong tone="green" label={label} value={formatFrancs(amount)} />
        <AText size="detail" style={[styles.explained, { color: palette.muted }]}>
          {children + frenchOnly(` Reste retirable aujourd'hui : ${left}.`)}
        </AText>
      </GlassCard>
      {isFrozen && <Notice tone="amber">{t('withdrawal.frozen')}</Notice>}
    </>
  );
}

interface CostsCardProps {
  costs: Costs;
  totalLabel: string;
  children?: ReactNode;
}

export function CostsCard({ costs, totalLabel, children }: CostsCardProps) {
  const { t } = useTranslation();
  return (
    <GlassCard>
      <SumRow label={t('withdrawal.received')} value={formatFrancs(costs.amount)} />
      <SumRow label={t('withdrawal.fee')} value={formatFrancs(costs.fee)} />
      <SumLine />
      <SumRow strong label={totalLabel} value={formatFrancs(costs.total)} />
      {children}
    </GlassCard>
  );
}

/** The same with its destination, over the pad for the secret code. */
export function Summary({ costs, to, totalLabel }: { costs: Costs; to: MobileMoney; totalLabel: string }) {
  const { t } = useTranslation();
  return (
    <>
      <SumRow strong tone="green" label={t('withdrawal.received')} value={formatFrancs(costs.amount)} />
      <SumRow label={t('withdrawal.to')} value={`${networkLabel(to.network)} · ${to.phone.trim()}`} />
      <SumRow label={t('withdrawal.feeShort')} value={formatFrancs(costs.fee)} />
      <SumRow strong label={totalLabel} value={formatFrancs(costs.total)} />
    </>
  );
}

/** Why the amount can't leave. */
export const Reason = ({ children }: { children: string }) => (
  <View style={styles.reason}>
    <FieldError>{children}</FieldError>
  </View>
);

export function DailyLimitReason({ remainingToday }: { remainingToday: number }) {
  const { t } = useTranslation();
  const frenchOnly = useFrenchOnly();
  const left = frenchOnly(` : encore ${formatFrancs(remainingToday)} possibles aujourd'hui`);
  const reason = `${t('withdrawal.overDaily')}${left}.`;
  return <Reason>{reason}</Reason>;
}

const styles = StyleSheet.create({
  noPin: { textAlign: 'center', lineHeight: 19, marginTop: 10 },
  explained: { lineHeight: 20, marginVertical: 4 },
  reason: { marginTop: 8, marginHorizontal: 26 },
});
