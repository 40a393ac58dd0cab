import { StyleSheet, View } from 'react-native';
import type { NetworkOrder, ReservationContract, StartupBudgetSpends } from '@/api/orders';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateFull, formatDateLong, formatTime, isMoment } from '@/services/dates';
import { formatServiceDuration } from '@/ui/format';
import { icons } from '@/ui/icons';
import { RefundRule } from '@/ui/RefundRule';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { Detail, FoldedCard } from './FoldedCard';

interface ContractCardProps {
  contract: ReservationContract;
  order: NetworkOrder;
  /** Of a deposit that is held as a startup budget; null for any other one. */
  budget: StartupBudgetSpends | null;
  money: (amount: number) => string;
}

/** What the customer accepted when booking. */
export function ContractCard({ contract, order, budget, money }: ContractCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { terms, acceptedAt, reference } = contract;
  const deposit = terms?.economics.deposit ?? order.reservation_price ?? 0;
  const services = terms?.services.map(({ quantity, name }) =>
    quantity > 1 ? `${quantity} x ${name}` : name,
  );
  const acceptedOn = isMoment(acceptedAt)
    ? `${formatDateLong(acceptedAt, 'fr')}, ${formatTime(acceptedAt, 'fr')}`
    : '';
  return (
    <FoldedCard title={t('orderStatus.contractSectionTitle')} icon={icons.document}>
      <Detail
        label={t('orderStatus.contractServiceLabel')}
        value={services?.join(', ') ?? order.items[0]?.article_name ?? ''}
      />
      {terms && <Appointment {...terms.appointment} />}
      {terms && (
        <Detail label={t('orderStatus.contractPriceLabel')} value={money(terms.economics.total_price)} />
      )}
      <Detail label={t('orderStatus.contractDepositLabel')} value={money(deposit)} />
      {terms && (
        <Detail label={t('orderStatus.contractRemainingLabel')} value={money(terms.economics.remaining)} />
      )}
      {budget ? (
        <StartupRules budget={budget} deposit={money(deposit)} money={money} />
      ) : (
        <UsualRules contract={contract} deposit={deposit} money={money} />
      )}
      {terms && (
        <View style={[styles.parties, { borderTopColor: palette.hairline }]}>
          <Detail label={t('orderStatus.contractClientLabel')} value={terms.parties.client.name} />
          <Detail label={t('orderStatus.contractBusinessLabel')} value={terms.parties.business.name} />
          {reference && <Detail label={t('orderStatus.contractReferenceLabel')} value={reference} />}
        </View>
      )}
      <AText size="detail" style={[styles.accepted, { color: palette.muted }]}>
        {t('orderStatus.contractAcceptedOn', { date: acceptedOn })}
      </AText>
    </FoldedCard>
  );
}

type Appointment = NonNullable<ReservationContract['terms']>['appointment'];

function Appointment({ date, time, duration_minutes }: Appointment) {
  const { t } = useTranslation();
  // Midnight would be the day before in some time zones.
  const noon = `${date}T12:00:00`;
  return (
    <>
      <Detail
        label={t('orderStatus.contractDateLabel')}
        value={isMoment(noon) ? formatDateFull(noon, 'fr') : date}
      />
      {time ? <Detail label={t('orderStatus.contractTimeLabel')} value={time} /> : null}
      {duration_minutes ? (
        <Detail
          label={t('orderStatus.contractDurationLabel')}
          value={formatServiceDuration(duration_minutes, t)}
        />
      ) : null}
    </>
  );
}

interface UsualRulesProps extends Pick<ContractCardProps, 'contract' | 'money'> {
  deposit: number;
}

function UsualRules({ contract: { refundPercentage, delayHours }, deposit, money }: UsualRulesProps) {
  const { t } = useTranslation();
  const lateRefund = Math.round(deposit * refundPercentage) / 100;
  return (
    <>
      <RefundRule
        title={t('orderStatus.contractBeforeDelayTitle', { hours: delayHours })}
        text={t('orderStatus.contractYouGetBack', { amount: money(deposit), percentage: 100 })}
      />
      <RefundRule
        isBad
        title={t('orderStatus.contractAfterDelayTitle', { hours: delayHours })}
        text={t('orderStatus.contractYouGetBack', {
          amount: money(lateRefund),
          percentage: refundPercentage,
        })}
      />
      <RefundRule
        title={t('orderStatus.contractBusinessCancelTitle')}
        text={t('orderStatus.contractAlwaysGetBack', { amount: money(deposit) })}
      />
    </>
  );
}

interface StartupRulesProps extends Pick<ContractCardProps, 'money'> {
  budget: StartupBudgetSpends;
  deposit: string;
}

function StartupRules({ budget, deposit, money }: StartupRulesProps) {
  const { t } = useTranslation();
  const isLocked = (budget.spentAmount ?? 0) > 0;
  return (
    <>
      <RefundRule
        title={t('orderStatus.startupContractBeforeSpendTitle')}
        text={t('orderStatus.startupContractFullRefund', { amount: deposit })}
      />
      <RefundRule
        isBad
        title={t('orderStatus.startupContractAfterSpendTitle')}
        text={t('orderStatus.startupContractPartialRefund', { amount: money(budget.availableAmount ?? 0) })}
      />
      <RefundRule
        isBad={isLocked}
        title={t('orderStatus.startupContractBusinessCancelTitle')}
        text={t(
          isLocked
            ? 'orderStatus.startupContractBusinessCancelLocked'
            : 'orderStatus.startupContractBusinessCancelPossible',
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({
  parties: { marginTop: 14, paddingTop: 8, borderTopWidth: 1 },
  accepted: { marginTop: 12, textAlign: 'center', fontStyle: 'italic' },
});
