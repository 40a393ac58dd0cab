/*
 * Shows the booking contract as a folded card: service, appointment, amounts, refund rules,
 * parties and the date of acceptance. The contract may come without its terms; the card then keeps
 * the service, the deposit, the refund rules and the acceptance line, and leaves out what only the
 * terms can tell. Amounts pass through the caller's formatter, and deposit and rules come from the
 * shared refund helpers.
 */
import { StyleSheet, View } from 'react-native';
import type { NetworkOrder, ReservationContract, StartupBudgetSpends } from '@/api/orders';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateFull, formatDateLong, formatTime, isMoment } from '@/services/dates';
import { formatServiceDuration } from '@/ui/format';
import { icons } from '@/ui/icons';
import { RefundRule } from '@/ui/RefundRule';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { depositOf, refundRules } from '../refundRules';
import { Detail, FoldedCard } from './FoldedCard';

interface ContractCardProps {
  contract: ReservationContract;
  order: NetworkOrder;
  /** Of a deposit that is held as a startup budget; null for any other one. */
  budget: StartupBudgetSpends | null;
  /**
   * Turns an amount into the text to show; the refund rules are worded with it too.
   */
  money: (amount: number) => string;
}

/** What the customer accepted when booking. */
export function ContractCard({ contract, order, budget, money }: ContractCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { terms, acceptedAt, reference } = contract;
  // A quantity is written only above one: 2 of "Massage" gives "2 x Massage", 1 gives "Massage".
  // Without terms this is undefined, which the fallback below relies on.
  const services = terms?.services.map(({ quantity, name }) =>
    quantity > 1 ? `${quantity} x ${name}` : name,
  );
  // Dates on this card are written in French whatever the language of the app. A moment that can't
  // be read leaves the date in the sentence empty.
  const acceptedOn = isMoment(acceptedAt)
    ? `${formatDateLong(acceptedAt, 'fr')}, ${formatTime(acceptedAt, 'fr')}`
    : '';
  // The service falls back on the order's first article when there are no terms, and on an empty
  // text when there is no article either. Rules are keyed by title, so two rules of one contract
  // must not share a title.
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
      <Detail label={t('orderStatus.contractDepositLabel')} value={money(depositOf({ contract, order }))} />
      {terms && (
        <Detail label={t('orderStatus.contractRemainingLabel')} value={money(terms.economics.remaining)} />
      )}
      {refundRules({ contract, order, budget }, { t, money }).map((rule) => (
        <RefundRule key={rule.title} {...rule} />
      ))}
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

/**
 * The type and the component below can share a name because TypeScript keeps types and values
 * apart. The props are thus exactly the fields of the contract's appointment, which lets the card
 * spread it.
 */
type Appointment = NonNullable<ReservationContract['terms']>['appointment'];

function Appointment({ date, time, duration_minutes }: Appointment) {
  const { t } = useTranslation();
  // Midnight would be the day before in some time zones.
  const noon = `${date}T12:00:00`;
  // A date that doesn't make a readable moment is shown as it came: "2026-03-04" is written out in
  // full, while a free text stays as it is. Time and duration are optional, and a duration of 0 is
  // left out like a missing one.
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

/**
 * The colour of the line above the parties is added at render, since it depends on the current
 * palette and these styles are made only once.
 */
const styles = StyleSheet.create({
  parties: { marginTop: 14, paddingTop: 8, borderTopWidth: 1 },
  accepted: { marginTop: 12, textAlign: 'center', fontStyle: 'italic' },
});
