import type { CustomerDebtRow } from '@/db/rows';
import { daysLate, previewRepayment } from './repayment';

test.each([
  ['15 000', { collected: 15_000, left: 0, excess: 0, status: 'PAID' }],
  ['20.000', { collected: 15_000, left: 0, excess: 5000, status: 'PAID' }],
  ['2500,5', { collected: 2500.5, left: 12_499.5, excess: 0, status: 'PARTIALLY_PAID' }],
  ['', { amount: 0 }],
  ['-5', { amount: 0 }],
])('"%s" on 15,000', (typed, expected) => {
  expect(previewRepayment(typed, 15_000)).toMatchObject(expected);
});

const HOUR = 3_600_000;
const NOW = Date.UTC(2026, 5, 10);

test.each([
  [3 * 24 + 20, 'OPEN', 3],
  [2, 'PARTIALLY_PAID', 1],
  [-2, 'OPEN', null],
  [48, 'PAID', null],
])('a due date %d hours ago on a debt that is %s is %s days late', (hours, debt_status, late) => {
  const due_date = new Date(NOW - hours * HOUR).toISOString();
  expect(daysLate({ debt_status, due_date } as CustomerDebtRow, NOW)).toBe(late);
});
