import { formatAmount } from './format';
import { amountText, groupDigits, readAmount } from './typedAmounts';

test.each([
  ['1500', 1500],
  ['12.500', 12500],
  ['12,500', 12500],
  ['1.250.000', 1250000],
  ['1,250,000', 1250000],
  ['1,234.50', 1234.5],
  ['1.234,50', 1234.5],
  ['1,234.500', 1234.5],
  ['1.250.000,5', 1250000.5],
  // Half corrected: a zero was taken out.
  ['1.25.000', 125000],
  // Or added.
  ['12.5000', 125000],
  ['1.250.0000', 12500000],
  ['0.5000', 0.5],
  ['12.7345', 127345],
  ['12.50000', 1250000],
  ['833.33333333', 833.33333333],
  ['1234.5678', 1234.5678],
  ['12,5', 12.5],
  ['12.50', 12.5],
  ['0.500', 0.5],
  ['0,5', 0.5],
  [',5', 0.5],
  ['1234.567', 1234.567],
  ['12 500', 12500],
  ['12\u00a0500', 12500],
  ['12\u202f500,25', 12500.25],
  ['12 500 F', 12500],
  ['12.500FCFA', 12500],
  ['1 500 F CFA', 1500],
  ['GHS 1,234.50', 1234.5],
  ['GH₵12.50', 12.5],
  ['\u2068Total : 12.500 F.\u2069', 12500],
  ['Vous avez reçu 12.500 FCFA de 0701020304', 12500],
  ['12.', 12],
  ['12.500,', 12500],
  ['-5', -5],
  ['', null],
  [' . ', null],
  ['cher', null],
  ['999 999 999 999,99', 999_999_999_999.99],
  ['2026122404105800012345', null],
  ['9'.repeat(400), null],
])('%j is the amount %j', (text, amount) => {
  expect(readAmount(text)).toBe(amount);
});

describe.each(['fr', 'en'] as const)('in %s', (language) => {
  test.each([0.5, 12.5, 950, 12500, 1234.56, 1250000])('%d reads back', (amount) => {
    expect(readAmount(amountText(amount, language))).toBe(amount);
    for (const currency of ['XOF', 'GHS', 'USD']) {
      expect(readAmount(formatAmount(amount, currency, language))).toBe(amount);
    }
  });
});

test('an amount has two decimals or none', () => {
  expect(amountText(2500 / 3, 'fr')).toBe('833,33');
  expect(amountText(1234.5, 'en')).toBe('1 234.50');
  expect(amountText(0.2, 'fr')).toBe('0,20');
  expect(amountText(1500.001, 'fr')).toBe('1 500');
});

test.each([
  ['1500', '1 500'],
  ['1 5000', '15 000'],
  ['1234567,8901', '1 234 567,8901'],
  ['12.500', '12.500'],
  ['12500 FCFA', '12500 FCFA'],
  ['', ''],
])('%j is grouped as %j', (typed, shown) => {
  expect(groupDigits(typed)).toBe(shown);
});
