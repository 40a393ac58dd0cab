import type { Language, Translate } from '@/i18n/translate';

const SYMBOLS: Record<string, string> = { XOF: 'F', XAF: 'F', NGN: '₦', GHS: 'GH₵', USD: '$', EUR: '€' };
const SYMBOL_FIRST = ['USD', 'EUR'];

/** Written here, as the first number format of the phone's own takes as long as drawing a whole list. */
export function formatNumber(value: number, decimals: number, language: Language): string {
  const [comma, space] = language === 'fr' ? [',', '\u202f'] : ['.', ','];
  const [whole, rest] = value.toFixed(decimals).split('.') as [string, string?];
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, space);
  return rest ? `${grouped}${comma}${rest}` : grouped;
}

export const symbolOf = (currency: string): string => SYMBOLS[currency] ?? currency;

/** An amount with its currency's symbol; decimals show only when there are cents. What is no number counts as 0. */
export function formatAmount(value: unknown, currency: string, language: Language = 'fr'): string {
  const amount = Number.isFinite(Number(value)) ? Number(value) : 0;
  const cents = Math.round(amount * 100);
  // An amount that rounds to nothing would otherwise keep its sign: "-0 F".
  const number = formatNumber(cents === 0 ? 0 : cents / 100, cents % 100 === 0 ? 0 : 2, language);
  const symbol = symbolOf(currency);
  return SYMBOL_FIRST.includes(currency) ? `${symbol}${number}` : `${number} ${symbol}`;
}

/** A figure of the service, which may come as a text; null for what is none. */
export const figureOf = (value: unknown): number | null =>
  value == null || value === '' || !Number.isFinite(Number(value)) ? null : Number(value);

/** A distance or a rating: "2.5". */
export const formatOneDecimal = (value: unknown): string | null => figureOf(value)?.toFixed(1) ?? null;

/** An amount in F CFA, written the French way in both languages. */
export const fmtF = (value?: number | null): string => formatAmount(value ?? 0, 'XOF');

/** How long a service takes, or nothing when no duration is set. */
export function formatServiceDuration(minutes: unknown, t: Translate): string {
  const total = Math.round(Number(minutes));
  if (!Number.isFinite(total) || total <= 0) return '';
  if (total < 60) return t('serviceDuration.minutes', { count: total });

  const hours = Math.floor(total / 60);
  if (hours < 24) {
    const rest = total % 60;
    return rest
      ? t('serviceDuration.hoursMinutes', { hours, minutes: rest })
      : t('serviceDuration.hours', { hours });
  }
  const days = Math.floor(hours / 24);
  return hours % 24
    ? t('serviceDuration.daysHours', { days, hours: hours % 24 })
    : t('serviceDuration.days', { days });
}
