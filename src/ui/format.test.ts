import { translate } from '@/i18n/translate';
import { fmtF, formatAmount, formatNumber, formatServiceDuration } from './format';

const plain = (text: string) => text.replace(/\s/g, ' ');

test.each([
  [1500, 'XOF', 'fr', '1 500 F'],
  [1500.5, 'XOF', 'fr', '1 500,50 F'],
  [1500.004, 'XOF', 'fr', '1 500 F'],
  ['2500', 'XAF', 'fr', '2 500 F'],
  [12.3, 'USD', 'en', '$12.30'],
  [12, 'EUR', 'fr', '€12'],
  [-2.5, 'USD', 'en', '$-2.50'],
  [1234.5, 'XOF', 'en', '1,234.50 F'],
  [5, 'MAD', 'en', '5 MAD'],
  ['abc', 'XOF', 'fr', '0 F'],
  [undefined, 'XOF', 'fr', '0 F'],
  [Number.POSITIVE_INFINITY, 'XOF', 'fr', '0 F'],
  [-0.004, 'XOF', 'fr', '0 F'],
  [-0, 'USD', 'en', '$0'],
] as const)('%p %s in %s is %s', (value, currency, language, text) => {
  expect(plain(formatAmount(value, currency, language))).toBe(text);
});

test.each([0, 7, -999, 1000, -123456, 1234567.891, 0.0004, -0.5, 99999.996])(
  '%p is written as the phone would',
  (value) => {
    for (const [language, locale] of [
      ['fr', 'fr-FR'],
      ['en', 'en-US'],
    ] as const) {
      for (const decimals of [0, 2, 4]) {
        const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
        expect(formatNumber(value, decimals, language)).toBe(value.toLocaleString(locale, digits));
      }
    }
  },
);

test('fmtF counts a missing amount as 0', () => {
  expect([fmtF(), fmtF(null), plain(fmtF(2500))]).toEqual(['0 F', '0 F', '2 500 F']);
});

test.each([
  [0, '', ''],
  [0.4, '', ''],
  ['abc', '', ''],
  [1, '1 minutes', '1 minutes'],
  [59.6, '1 h', '1 h'],
  [90, '1 h 30', '1 h 30 min'],
  [1439, '23 h 59', '23 h 59 min'],
  [1530, '1 j 1 h', '1 d 1 h'],
  [2880, '2 j', '2 d'],
])('a service of %p minutes takes %p, in English %p', (minutes, french, english) => {
  expect(formatServiceDuration(minutes, (key, params) => translate('fr', key, params))).toBe(french);
  expect(formatServiceDuration(minutes, (key, params) => translate('en', key, params))).toBe(english);
});
