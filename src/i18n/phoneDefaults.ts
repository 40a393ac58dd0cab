/*
 * Guesses a first language and currency from the phone's locale, each with its own fallback so
 * that neither function throws when the locale cannot be read.
 */
import { getPreferredLocale } from '@/platform/locale';
import { isSupportedLanguage, type Language } from './translate';

const CURRENCIES: Record<string, string[]> = {
  XOF: ['BJ', 'CI', 'SN', 'TG', 'ML', 'BF', 'NE', 'GW'],
  NGN: ['NG'],
  GHS: ['GH'],
  XAF: ['CM', 'GA', 'TD', 'CG', 'CF', 'GQ'],
};

/** The language a new person probably reads. */
export function detectPreferredLanguage(): Language {
  try {
    const code = getPreferredLocale()?.languageCode?.toLowerCase();
    // A locale that was read but has no supported language gives English; only a failed read gives
    // French.
    return isSupportedLanguage(code) ? code : 'en';
  } catch {
    return 'fr';
  }
}

/** The currency a first business probably counts in. */
export function detectCurrency(): string {
  try {
    const region = getPreferredLocale()?.regionCode?.toUpperCase();
    // The `region &&` test skips a missing region. 'gh', upper-cased to 'GH', finds the GHS entry.
    const known = Object.entries(CURRENCIES).find(([, regions]) => region && regions.includes(region));
    return known?.[0] ?? 'XOF';
  } catch {
    return 'XOF';
  }
}
