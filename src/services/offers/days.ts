import { dayKey, formatDateShort, type Moment, noonOf } from '@/services/dates';

/** The last millisecond of a local day: until then an offer runs. */
export const endOfDay = (day: Date): string =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1, 0, 0, 0, -1).toISOString();

/** The first and the last day of an offer as stored. A last day before the first counts as none. */
export function offerDays(start: Date | null, end: Date | null): { dateStart?: string; dateEnd?: string } {
  const last = start && end && end < start ? start : (end ?? start);
  return { dateStart: start?.toISOString(), dateEnd: last ? endOfDay(last) : undefined };
}

/** "12 mars → 15 mars", in French whatever the language; the end only when it is another day. */
export function formatOfferDays(
  start: string | null | undefined,
  end: string | null | undefined,
  formatDay: (day: Moment, language: string) => string = formatDateShort,
): string {
  if (!start) return '';
  const [first, last] = [start, end || start].map(noonOf) as [Moment, Moment];
  const days = dayKey(first) === dayKey(last) ? [first] : [first, last];
  return days
    .map((day) => formatDay(day, 'fr'))
    .filter(Boolean)
    .join(' → ');
}
