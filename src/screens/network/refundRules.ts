/*
 * Puts into words what a cancellation does to the deposit of a booking, for the client and for the
 * professional. With a startup budget the rules turn on what has been spent, without one on a
 * delay in hours. Both sets are only texts with amounts filled in; no refund is started here.
 */
import type { NetworkOrder, ReservationContract, StartupBudgetSpends } from '@/api/orders';
import type { Translate } from '@/i18n/translate';
import type { RefundRuleTexts } from '@/ui/RefundRule';

interface Booking {
  contract: ReservationContract;
  order: Pick<NetworkOrder, 'reservation_price'>;
  /** Of a deposit that is held as a startup budget; null for any other one. */
  budget: StartupBudgetSpends | null;
}

interface Speech {
  t: Translate;
  money: (amount: number) => string;
}

interface Rule extends RefundRuleTexts {
  /** Who cancels. */
  by: 'CLIENT' | 'PROFESSIONAL';
}

/**
 * The deposit in the contract's terms goes before the order's own price, even when it is 0, since
 * `??` passes over only null and undefined. With neither, the deposit is 0.
 */
export const depositOf = ({ contract: { terms }, order }: Omit<Booking, 'budget'>): number =>
  terms?.economics.deposit ?? order.reservation_price ?? 0;

/** What becomes of the deposit when a booking is cancelled. Which rule holds now, only the service knows. */
export const refundRules = (booking: Booking, speech: Speech): Rule[] =>
  booking.budget ? startupRules(booking, booking.budget, speech) : usualRules(booking, speech);

function usualRules(booking: Booking, { t, money }: Speech): Rule[] {
  const { refundPercentage, delayHours: hours } = booking.contract;
  const deposit = depositOf(booking);
  // The percentage is out of 100. Rounding before the division keeps two decimals: a deposit of 50
  // at 33 percent gives 1650 / 100 = 16.5.
  const lateRefund = Math.round(deposit * refundPercentage) / 100;
  return [
    {
      by: 'CLIENT',
      title: t('orderStatus.contractBeforeDelayTitle', { hours }),
      text: t('orderStatus.contractYouGetBack', { amount: money(deposit), percentage: 100 }),
    },
    {
      by: 'CLIENT',
      isBad: true,
      title: t('orderStatus.contractAfterDelayTitle', { hours }),
      text: t('orderStatus.contractYouGetBack', { amount: money(lateRefund), percentage: refundPercentage }),
    },
    {
      by: 'PROFESSIONAL',
      title: t('orderStatus.contractBusinessCancelTitle'),
      text: t('orderStatus.contractAlwaysGetBack', { amount: money(deposit) }),
    },
  ];
}

function startupRules(
  booking: Booking,
  { spentAmount, availableAmount }: StartupBudgetSpends,
  { t, money }: Speech,
): Rule[] {
  // Any amount spent is enough to lock the budget, which changes the professional's rule; a
  // missing amount counts as nothing spent. The client's two rules are listed in either case, the
  // later one with what is still available.
  const isLocked = (spentAmount ?? 0) > 0;
  return [
    {
      by: 'CLIENT',
      title: t('orderStatus.startupContractBeforeSpendTitle'),
      text: t('orderStatus.startupContractFullRefund', { amount: money(depositOf(booking)) }),
    },
    {
      by: 'CLIENT',
      isBad: true,
      title: t('orderStatus.startupContractAfterSpendTitle'),
      text: t('orderStatus.startupContractPartialRefund', { amount: money(availableAmount ?? 0) }),
    },
    {
      by: 'PROFESSIONAL',
      isBad: isLocked,
      title: t('orderStatus.startupContractBusinessCancelTitle'),
      text: t(
        isLocked
          ? 'orderStatus.startupContractBusinessCancelLocked'
          : 'orderStatus.startupContractBusinessCancelPossible',
      ),
    },
  ];
}
