import { currencySymbol, currentPayments, groupDigits } from './payments';

const paid = { amount: 100, method: 'CASH' as const };

test.each([
  ['12,5', [paid, { amount: 12.5, method: 'OTHER' }]],
  ['', [paid]],
  ['0', [paid]],
  ['-5', [paid]],
  ['abc', [paid]],
])('with "%s" typed the payments are %j', (typed, payments) => {
  expect(currentPayments({ added: [paid], typed, method: 'OTHER' })).toEqual(payments);
});

test.each([
  ['1500', '1 500'],
  ['1234567,8901', '1 234 567,8901'],
  ['1234.5', '1 234.5'],
  ['12', '12'],
  ['', ''],
])('"%s" is shown as "%s"', (typed, shown) => {
  expect(groupDigits(typed)).toBe(shown);
});

test.each([
  ['XOF', 'F'],
  ['EUR', '€'],
  ['GHS', 'GH₵'],
])('the sign of %s is %s', (currency, symbol) => {
  expect(currencySymbol(currency, 'fr')).toBe(symbol);
});
