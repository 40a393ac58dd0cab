import { currentPayments } from './payments';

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
