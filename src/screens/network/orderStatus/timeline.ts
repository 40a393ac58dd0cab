/*
 * Turns an order and its events into the rows of its timeline, keeping no state and loading
 * nothing. `buildStages` works out what was paid and when, puts that payment last for a service
 * and first for goods, and appends the rows of a cancellation. Texts and amounts are written by
 * the functions in `Writing`, so their language and currency are the caller's choice.
 */
import type { NetworkOrder, OrderEventType } from '@/api/orders';
import type { Translate } from '@/i18n/translate';
import { formatDayAndMonth, formatTime, isMoment } from '@/services/dates';
import { getCost, isCancelled } from '@/services/shop/orderState';

/** One row of what an order has gone through. It is reached with a time, or when it is about a cancellation. */
export interface OrderTimelineStage {
  label: string;
  timestamp?: string | null;
  /** Paid, but only the deposit. */
  partial?: boolean;
  /** Stands in place of the date. */
  subLabel?: string;
  cancelled?: boolean;
}

/** "5 mars à 14:07", in French whatever the language; nothing for what is no time. */
export const stageDate = (time?: string | null): string =>
  isMoment(time) ? `${formatDayAndMonth(time, 'fr')} à ${formatTime(time, 'fr')}` : '';

interface Writing {
  t: Translate;
  money: (amount: number) => string;
}

export type OrderEvent = { event_type: string; occurred_at: string };

export function buildStages(
  order: NetworkOrder,
  events: readonly OrderEvent[],
  { t, money }: Writing,
): OrderTimelineStage[] {
  // Takes the first match in the order given, without sorting, so a repeated event does not move
  // the stage. No match gives undefined, which leaves the stage open.
  const timeOf = (type: OrderEventType) => events.find(({ event_type }) => event_type === type)?.occurred_at;
  const hasDeposit = order.is_reservation && order.payment_status === 'RESERVATION_PAYEE';
  // Used when `paid_amount` is missing or the order is cancelled, and only if the deposit was
  // paid. A `paid_amount` of 0 is kept as it is.
  const deposit = order.reservation_price ?? 0;
  // What was given back of a deposit had been paid all the same.
  const paidSoFar = (isCancelled(order) ? null : order.paid_amount) ?? (hasDeposit ? deposit : 0);
  // Partly paid means a reservation with its deposit paid, or an order that is not `PAYEE` but has
  // received some money. An order that is `PAYEE` is never partial, whatever its `paid_amount`.
  const partial = hasDeposit || (order.payment_status !== 'PAYEE' && paidSoFar > 0);
  const isPaid = partial || order.payment_status === 'PAYEE';
  // The first payment of a booking was its deposit.
  const restPaidAt = order.is_reservation && !partial ? order.paid_at : null;
  // The closest time known wins: `paid_at` for a reservation paid in full, then the payment event,
  // then the creation of the order, so that a paid stage does not look open for want of an event.
  const paidAt = isPaid ? (restPaidAt ?? timeOf('PAIEMENT_CONFIRME') ?? order.created_at) : null;
  // With a cost of 120 and 50 paid, 70 remain; a payment above the cost leaves 0 and not a
  // negative rest.
  const amounts = { reserved: money(paidSoFar), remaining: money(Math.max(0, getCost(order) - paidSoFar)) };
  // Of what was paid at the till so far, nobody tells when.
  const day = hasDeposit ? `${stageDate(paidAt)} — ` : '';
  // `subLabel` hides the date, so a deposit carries its day within that text. A full payment has
  // no `subLabel` and shows its time.
  const paid: OrderTimelineStage = {
    label: t('orderTimeline.paid'),
    timestamp: paidAt,
    partial,
    subLabel: partial ? `${day}${t('orderTimeline.partiallyPaid', amounts)}` : undefined,
  };

  // Receipt of goods needs no event: it is dated by the creation of the order.
  const stages: OrderTimelineStage[] =
    order.order_type === 'SERVICE'
      ? [
          {
            label: t(
              order.is_reservation
                ? 'orderTimeline.reservationConfirmedAuto'
                : 'orderTimeline.requestAccepted',
            ),
            timestamp: timeOf('DEMANDE_ACCEPTEE'),
          },
          { label: t('orderTimeline.serviceInProgress'), timestamp: timeOf('SERVICE_DEMARRE') },
          { label: t('orderTimeline.serviceDone'), timestamp: timeOf('SERVICE_RENDU') },
          paid,
        ]
      : [
          paid,
          { label: t('orderTimeline.orderReceived'), timestamp: order.created_at },
          { label: t('orderTimeline.inDelivery'), timestamp: timeOf('LIVRAISON_DEMARREE') },
          { label: t('orderTimeline.delivered'), timestamp: timeOf('LIVRAISON_EFFECTUEE') },
        ];

  return order.cancelled_at ? [...stages, ...buildCancellation(order, { t, money })] : stages;
}

function buildCancellation(order: NetworkOrder, { t, money }: Writing): OrderTimelineStage[] {
  // Anyone but `CLIENT`, also a missing value, is told as the professional.
  const cancellation = {
    label: t(
      order.cancelled_by === 'CLIENT'
        ? 'orderTimeline.cancelledByClient'
        : 'orderTimeline.cancelledByProfessional',
    ),
    timestamp: order.cancelled_at,
    cancelled: true,
  };
  const { refund } = order;
  if (refund) {
    // A gross amount of 0 counts as 100 percent, which avoids dividing by it. The next step keeps
    // two decimals: 25 of 75 gives 33.333…, then 3333 / 100 = 33.33. The choice of text comes
    // after rounding, so 99.996 is told as a full refund.
    const share = refund.grossAmount > 0 ? (refund.amount / refund.grossAmount) * 100 : 100;
    const percentage = Math.round(share * 100) / 100;
    const said = { date: stageDate(refund.date), amount: money(refund.amount) };
    const subLabel =
      percentage < 100
        ? t('orderTimeline.refundDonePartialSubLabel', {
            ...said,
            percentage: String(percentage).replace('.', ','),
          })
        : t('orderTimeline.refundDoneSubLabel', said);
    return [cancellation, { label: t('orderTimeline.refundDone'), timestamp: refund.date, subLabel }];
  }
  // Reached only without a `refund`: one that was made goes before whatever `refund_status` says.
  if (order.refund_status !== 'PENDING') return [cancellation];
  const subLabel = t('orderTimeline.refundDueSubLabel', { amount: money(order.reservation_price ?? 0) });
  // Nothing has been given back yet, so there is no time; `cancelled` makes the row count as
  // reached.
  return [cancellation, { label: t('orderTimeline.refundDue'), subLabel, cancelled: true }];
}
