import type { Language, Translate } from '@/i18n/translate';
import { formatWeekdayAndDate } from '@/services/dates';
import type { CartLine } from '@/services/shop/cart';
import { inOnePart } from '@/services/shop/wishes';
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

/** When the buyer wants it, and what else the seller should know. */
export function wishLines(
  { day, time, comment, questions, answers }: Wish,
  t: Translate,
  language: Language,
): string[] {
  const hour = time === NOW ? `${t('demanderCheckout.timeNow')} ⚠️` : time;
  const said: [label: string, value: string | null | undefined][] = [
    [t('catalogue.paramDate'), day && formatWeekdayAndDate(day.getTime(), language)],
    [t('catalogue.paramTime'), hour],
    [t('catalogue.paramComment'), inOnePart(comment)],
    ...questions.map((question) => [question, inOnePart(answers[question] ?? '')] as [string, string]),
  ];
  return said.flatMap(([label, value]) => (value ? [`${label} : ${value}`] : []));
}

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
    ...wishLines(wish, t, language),
  ].join('\n');
