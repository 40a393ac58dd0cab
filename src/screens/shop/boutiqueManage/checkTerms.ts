import type { Article } from '@/services/catalogue/articles';
import { readAmount } from '@/ui/typedAmounts';

// On what terms a service is booked. Only what was touched is written: another phone may have set the rest meanwhile.

/** What isn't there wasn't touched. */
export interface TypedTerms {
  price?: string;
  refund?: number;
  delay?: number;
  minutes?: number;
}

export interface TermChanges {
  price: number | undefined;
  refund: number | undefined;
  delay: number | undefined;
  minutes: number | undefined;
}

const MINUTES_A_DAY = 1440;
const USUAL_MINUTES = 30;

/** Whole days, as a service that needs a start is counted. */
export const daysOf = (minutes: number): number => Math.max(1, Math.round(minutes / MINUTES_A_DAY));

export const minutesOfDays = (days: number): number => days * MINUTES_A_DAY;

/** What is to be stored, or the key of the text that says why not. */
export function checkTerms(
  typed: TypedTerms,
  article: Article,
):
  | TermChanges
  | 'article.reservationPriceRequired'
  | 'article.reservationPriceInvalid'
  | 'article.cancellationRulesRequired' {
  const isSet = (value: unknown, stored: number | null) => value !== undefined || stored !== null;
  if (typed.price?.trim() === '' || !isSet(typed.price, article.reservation_price)) {
    return 'article.reservationPriceRequired';
  }
  const price = typed.price === undefined ? undefined : readAmount(typed.price);
  if (price === null || (price ?? 0) < 0) return 'article.reservationPriceInvalid';

  if (article.deposit_startup_enabled !== 0) {
    const minutes = typed.minutes ?? (article.service_duration_minutes || MINUTES_A_DAY);
    return { price, refund: 100, delay: 24, minutes: minutesOfDays(daysOf(minutes)) };
  }
  if (
    !isSet(typed.refund, article.cancellation_refund_percentage) ||
    !isSet(typed.delay, article.cancellation_delay_hours)
  ) {
    return 'article.cancellationRulesRequired';
  }
  return {
    price,
    refund: typed.refund,
    delay: typed.delay,
    minutes: typed.minutes ?? (article.service_duration_minutes ? undefined : USUAL_MINUTES),
  };
}
