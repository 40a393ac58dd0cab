import type { Language, Translate } from '@/i18n/translate';
import { formatWeekdayAndDate } from '@/services/dates';
import type { CartLine } from '@/services/shop/cart';
import { orderedLines } from '../checkout/orderedLines';

export interface Wish {
  day: Date | null;
  /** A slot, `NOW`, or null. */
  time: string | null;
  comment: string;
  /** What the seller asks about these services, with the buyer's answers. */
  questions: readonly string[];
  answers: Readonly<Record<string, string>>;
}

/** Said in words only: the request then names no hour. */
export const NOW = 'MAINTENANT';

interface Words {
  t: Translate;
  language: Language;
  money: (amount: number) => string;
}

/** The request as the seller reads it in the conversation. */
export function requestText(
  businessName: string,
  lines: readonly CartLine[],
  { day, time, comment, questions, answers }: Wish,
  { t, language, money }: Words,
): string {
  const hour = time === NOW ? `${t('demanderCheckout.timeNow')} ⚠️` : time;
  return [
    t('demanderCheckout.messageTitle', { businessName }),
    '',
    ...orderedLines(lines, money),
    '',
    ...(day ? [`${t('catalogue.paramDate')} : ${formatWeekdayAndDate(day.getTime(), language)}`] : []),
    ...(hour ? [`${t('catalogue.paramTime')} : ${hour}`] : []),
    `${t('catalogue.paramComment')} : ${comment.trim()}`,
    ...questions.flatMap((question) => {
      const answer = answers[question]?.trim();
      return answer ? [`${question} : ${answer}`] : [];
    }),
  ].join('\n');
}
