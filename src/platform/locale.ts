import { getLocales } from 'expo-localization';

export interface Locale {
  /** As "fr"; null when the phone names none. */
  languageCode: string | null;
  /** As "BJ"; null when the phone names none. */
  regionCode: string | null;
}

/** The first of the languages that the phone's owner prefers. */
export const getPreferredLocale = (): Locale | undefined => getLocales()[0];
