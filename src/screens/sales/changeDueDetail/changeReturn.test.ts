import { previewReturn } from './changeReturn';

test.each([
  ['1 000', { amount: 1000, left: 0, isValid: true, status: 'RETURNED', net: 950 }],
  ['15', { left: 985, status: 'PARTIALLY_RETURNED', net: 14.25 }],
  ['12,5', { amount: 12.5, left: 987.5 }],
  ['1 000,004', { amount: 1000, isValid: true }],
  ['1001', { isTooMuch: true, isValid: false }],
  ['', { isValid: false, isTooMuch: false }],
])('"%s" of 1,000', (typed, expected) => {
  expect(previewReturn(typed, 1000)).toMatchObject(expected);
});
