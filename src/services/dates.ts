/** A moment as stored (ISO 8601 text) or counted in milliseconds since 1970. */
export type Moment = string | number;

const DATE_TIME: Intl.DateTimeFormatOptions = { dateStyle: 'medium', timeStyle: 'short' };
const SHORT_DATE: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'short' };
const TWO_DIGIT_DAY: Intl.DateTimeFormatOptions = { day: '2-digit', month: 'short' };
const MONTH: Intl.DateTimeFormatOptions = { month: 'long' };
const MEDIUM_DATE: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'short', year: 'numeric' };
const LONG_DATE: Intl.DateTimeFormatOptions = { dateStyle: 'long' };
const TIME: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit' };

const LOCALES: Record<string, string> = { fr: 'fr-FR', en: 'en-US' };

const formats = new Map<string, Intl.DateTimeFormat>();

/** Nothing for what is no time: one unreadable row must not take a whole list with it. */
function format(date: Moment, language: string, options: Intl.DateTimeFormatOptions): string {
  if (!isMoment(date)) return '';
  // Phones take long to make a format, and lists show a date per row. One made here keeps its time zone.
  const name = `${language}:${new Date().getTimezoneOffset()}:${JSON.stringify(options)}`;
  let made = formats.get(name);
  if (!made) {
    made = new Intl.DateTimeFormat(LOCALES[language] ?? language, options);
    formats.set(name, made);
  }
  return made.format(new Date(date));
}

export const formatDateTime = (date: Moment, language: string): string => format(date, language, DATE_TIME);
export const formatDateShort = (date: Moment, language: string): string => format(date, language, SHORT_DATE);
export const formatDateMedium = (date: Moment, language: string): string =>
  format(date, language, MEDIUM_DATE);

/** "15 nov. 2026" and "15 Nov 2026": the day before the month in English too. */
export const formatDateBritish = (date: Moment, language: string): string =>
  format(date, language === 'en' ? 'en-GB' : language, MEDIUM_DATE);

const DAY_AND_MONTH: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'long' };

/** "15 novembre" */
export const formatDayAndMonth = (date: Moment, language: string): string =>
  format(date, language, DAY_AND_MONTH);

const WEEKDAY_AND_DATE: Intl.DateTimeFormatOptions = { weekday: 'long', day: 'numeric', month: 'long' };

/** "jeudi 5 mars" */
export const formatWeekdayAndDate = (date: Moment, language: string): string =>
  format(date, language, WEEKDAY_AND_DATE);

const FULL_DAY: Intl.DateTimeFormatOptions = {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  year: 'numeric',
};

/** "Jeudi 5 mars 2026" */
export const formatFullDay = (date: Moment, language: string): string =>
  capitalised(format(date, language, FULL_DAY));

/** "Mars 2026" */
export const formatMonthOfYear = (date: Moment, language: string): string =>
  isMoment(date) ? capitalised(`${formatMonthName(date, language)} ${new Date(date).getFullYear()}`) : '';

const capitalised = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

/** "5 janvier 2026" */
export const formatDateLong = (date: Moment, language: string): string => format(date, language, LONG_DATE);

const FULL_DATE: Intl.DateTimeFormatOptions = { dateStyle: 'full' };

/** "lundi 5 janvier 2026" */
export const formatDateFull = (date: Moment, language: string): string => format(date, language, FULL_DATE);

const DAY_AND_TIME: Intl.DateTimeFormatOptions = { ...SHORT_DATE, ...TIME };

/** "5 janv., 14:05" and "5 Jan, 14:05" */
export const formatDayAndTime = (date: Moment, language: string): string =>
  format(date, language === 'en' ? 'en-GB' : language, DAY_AND_TIME);

const FULL_MONTH_AND_TIME: Intl.DateTimeFormatOptions = { ...DAY_AND_MONTH, ...TIME };

/** "5 janvier à 14:05", in French whatever the language. */
export const formatMomentAhead = (date: Moment): string => format(date, 'fr', FULL_MONTH_AND_TIME);

const FULL_MOMENT: Intl.DateTimeFormatOptions = { ...FULL_MONTH_AND_TIME, year: 'numeric' };

/** "5 janvier 2026 à 14:05", in French whatever the language. */
export const formatFullMoment = (date: Moment): string => format(date, 'fr', FULL_MOMENT);

const NUMERIC_DATE: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit', year: 'numeric' };

/** "05/01/2026", whatever the language. */
export const formatDateNumeric = (date: Moment): string => format(date, 'fr', NUMERIC_DATE);

export const formatTime = (date: Moment, language: string): string => format(date, language, TIME);

/** Whether a text is a moment: what comes from elsewhere may be none, and can't be written as a date. */
export const isMoment = (date?: Moment | null): date is Moment =>
  date != null && !Number.isNaN(new Date(date).getTime());

const HOUR_MS = 3_600_000;

/**
 * The noon of a day that somebody has chosen: the same day also for who reads it in a neighbouring country. Stored is the
 * chooser's own midnight, or the last millisecond before the next one; any other moment stays.
 */
export function noonOf(day: Moment): Moment {
  const time = new Date(day).getTime();
  const isEnd = time % 1000 === 999;
  const midnight = isEnd ? time + 1 : time;
  const hour = new Date(midnight).getUTCHours();
  if (midnight % HOUR_MS !== 0 || (hour > 2 && hour < 21)) return day;
  return midnight + (isEnd ? -12 : 12) * HOUR_MS;
}

/** Names a chosen day, such as the last one of a quote: "5 janv. 2026", or as another of these functions writes it. */
export const formatChosenDay = (
  day: Moment,
  language: string,
  write: (date: Moment, language: string) => string = formatDateMedium,
): string => write(noonOf(day), language);

/** "05 janv.", in French whatever the language. */
export const formatTwoDigitDay = (date: Moment): string => format(date, 'fr', TWO_DIGIT_DAY);

/** The day on which a debt is to be collected, in French whatever the language: "05 janv.". */
export const formatDueDay = (day: Moment): string => formatTwoDigitDay(noonOf(day));

const WEEKDAY: Intl.DateTimeFormatOptions = { weekday: 'short' };

/** For a list of news: the time of day, then "Hier", "lun." and "5 janv."; nothing for what is no time. */
export function formatRecent(date: Moment, language: string, now: Moment = Date.now()): string {
  if (!isMoment(date)) return '';
  const midnight = (moment: Moment): number => new Date(moment).setHours(0, 0, 0, 0);
  // Rounded, as a day may have 23 or 25 hours.
  const days = Math.round((midnight(now) - midnight(date)) / 86_400_000);
  const locale = language === 'en' ? 'en-GB' : 'fr';
  if (days <= 0) return format(date, locale, TIME);
  if (days === 1) return language === 'en' ? 'Yesterday' : 'Hier';
  return format(date, locale, days < 7 ? WEEKDAY : SHORT_DATE);
}

const MONTH_YEAR: Intl.DateTimeFormatOptions = { month: 'short', year: 'numeric' };

/** When somebody's work began or ended, in French whatever the language: "janv. 2026". */
export const formatMonthYear = (date: Moment): string => format(date, 'fr', MONTH_YEAR);

export const formatMonthName = (date: Moment, language: string): string => format(date, language, MONTH);

/** The day on the phone's calendar: "2026-01-05". */
export function dayKey(date: Moment | Date): string {
  const day = new Date(date);
  const [month, dayOfMonth] = [day.getMonth() + 1, day.getDate()].map((part) =>
    String(part).padStart(2, '0'),
  );
  return `${day.getFullYear()}-${month}-${dayOfMonth}`;
}

/** Minutes from UTC to the phone's local time, positive east of Greenwich. */
export const currentTimezoneOffsetMinutes = (): number => 0 - new Date().getTimezoneOffset();
