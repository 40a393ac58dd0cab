import type { Language, Translate } from '@/i18n/translate';
import { formatWeekdayAndDate } from '@/services/dates';
import { type CartLine, getCartTotal } from '@/services/shop/cart';
import { wishLines } from '@/services/shop/wishes';
import { orderedLines } from '../checkout/orderedLines';
import { type Answered, answersOf } from '../checkout/useQuestions';

export const DAYS = ['TODAY', 'TOMORROW', 'CUSTOM'] as const;
export type DeliveryDay = (typeof DAYS)[number];

/** The day meant by a choice; without a date picked, the third one is the day after tomorrow. */
export function deliveryDate(choice: DeliveryDay, picked: Date | null, now = new Date()): Date {
  return picked ?? new Date(now.getFullYear(), now.getMonth(), now.getDate() + DAYS.indexOf(choice));
}

interface Wish extends Answered {
  phone: string;
  date: Date;
  comment: string;
}

/** When and how the seller finds the buyer; one text for an order on delivery and for a paid one. */
export const deliveryLines = (
  { phone, date, comment, ...answered }: Wish,
  t: Translate,
  language: Language,
): string[] => [
  ...(phone ? [t('commander.messagePhone', { phone })] : []),
  t('commander.messageDate', { date: formatWeekdayAndDate(date.getTime(), language) }),
  ...wishLines([[t('commander.commentLabel'), comment], ...answersOf(answered)]),
];

interface Words {
  t: Translate;
  language: Language;
  money: (amount: number) => string;
}

/** The order as the seller reads it in the conversation. */
export function orderText(
  businessName: string,
  lines: readonly CartLine[],
  wish: Wish,
  { t, language, money }: Words,
): string {
  return [
    t('commander.messageTitle', { businessName }),
    '',
    ...orderedLines(lines, money),
    '',
    t('commander.messageTotal', { total: money(getCartTotal(lines)) }),
    '',
    t('commander.messagePaymentNote'),
    '',
    ...deliveryLines(wish, t, language),
  ].join('\n');
}

const CASHBACK_RATES: Record<string, number> = { CERTIFIED: 0.01, PENDING: 0.001 };

/** What comes back to a buyer who pays at once. */
export const estimateCashback = (total: number, certificationStatus: string | null): number =>
  // Rounded first: 1,000 × 0.01 × 0.9 is a little less than 9 in binary.
  Math.floor(Math.round(total * (CASHBACK_RATES[certificationStatus ?? ''] ?? 0) * 0.9 * 100) / 100);
