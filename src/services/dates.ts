/** A moment as stored (ISO 8601 text) or counted in milliseconds since 1970. */
export type Moment = string | number;

const DATE_TIME: Intl.DateTimeFormatOptions = { dateStyle: 'medium', timeStyle: 'short' };
const SHORT_DATE: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'short' };
const MEDIUM_DATE: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'short', year: 'numeric' };

const format = (date: Moment, language: string, options: Intl.DateTimeFormatOptions): string =>
  new Intl.DateTimeFormat(language === 'fr' ? 'fr-FR' : 'en-US', options).format(new Date(date));

export const formatDateTime = (date: Moment, language: string): string => format(date, language, DATE_TIME);
export const formatDateShort = (date: Moment, language: string): string => format(date, language, SHORT_DATE);
export const formatDateMedium = (date: Moment, language: string): string =>
  format(date, language, MEDIUM_DATE);

/** Minutes from UTC to the phone's local time, positive east of Greenwich. */
export const currentTimezoneOffsetMinutes = (): number => 0 - new Date().getTimezoneOffset();
