/*
 * Checks the language and currency guessed from the phone's locale, including unknown, empty and
 * failing locales.
 */
import { getPreferredLocale, type Locale } from '@/platform/locale';
import { detectCurrency, detectPreferredLanguage } from './phoneDefaults';

// Replaces the platform module with automatic mocks, so no real device setting affects the
// results.
jest.mock('@/platform/locale');

const readLocale = jest.mocked(getPreferredLocale);

// The 'de' and 'FR' row shows the two fallbacks at work separately: English for the language, XOF
// for the currency.
test.each<[Locale | undefined, string, string]>([
  [{ languageCode: 'fr', regionCode: 'SN' }, 'fr', 'XOF'],
  [{ languageCode: 'EN', regionCode: 'gh' }, 'en', 'GHS'],
  [{ languageCode: 'en', regionCode: 'NG' }, 'en', 'NGN'],
  [{ languageCode: 'fr', regionCode: 'CM' }, 'fr', 'XAF'],
  [{ languageCode: 'de', regionCode: 'FR' }, 'en', 'XOF'],
  [{ languageCode: null, regionCode: null }, 'en', 'XOF'],
  [undefined, 'en', 'XOF'],
])('%j: %s and %s', (locale, language, currency) => {
  // A lasting return value is needed, because both functions read the locale for themselves.
  readLocale.mockReturnValue(locale);
  expect([detectPreferredLanguage(), detectCurrency()]).toEqual([language, currency]);
});

test('a phone that cannot tell gets French and XOF', () => {
  readLocale.mockImplementation(() => {
    throw new Error('no locales');
  });
  expect([detectPreferredLanguage(), detectCurrency()]).toEqual(['fr', 'XOF']);
});
