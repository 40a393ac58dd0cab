import type { Language, Translate } from '@/i18n/translate';
import { formatWeekdayAndDate } from '@/services/dates';
import type { CartLine } from '@/services/shop/cart';
import { wishLines } from '@/services/shop/wishes';
import { orderedLines } from '../checkout/orderedLines';
import { type Answered, answersOf } from '../checkout/useQuestions';
import { NOW } from './slots';

interface Wish extends Answered {
  day: Date | null;
  /** A slot, `NOW`, or null. */
  time: string | null;
  comment: string;
}

/** When the buyer wants the service, and what else the seller should know; also beside a booking that is paid. */
export const appointmentLines = (
  { day, time, comment, ...answered }: Wish,
  t: Translate,
  language: Language,
): string[] =>
  wishLines([
    [t('catalogue.paramDate'), day && formatWeekdayAndDate(day.getTime(), language)],
    [t('catalogue.paramTime'), time === NOW ? `${t('demanderCheckout.timeNow')} ⚠️` : time],
    [t('catalogue.paramComment'), comment],
    ...answersOf(answered),
  ]);

interface Words {
  t: Translate;
  language: Language;
  money: (amount: number) => string;
}

/** The request as the seller reads it in the conversation. */
export const requestText = (
  businessName: string,
  lines: readonly CartLine[],
  wish: Wish,
  { t, language, money }: Words,
): string =>
  [
    t('demanderCheckout.messageTitle', { businessName }),
    '',
    ...orderedLines(lines, money),
    '',
    ...appointmentLines(wish, t, language),
  ].join('\n');
