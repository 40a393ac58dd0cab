import { balanceWithdrawal } from './limits';

const info = { balance: 810, min: 500, feeRate: 0.015, remainingToday: 10_000 };

test.each([
  [100, { feeRate: 0.07, min: 0 }, { costs: { amount: 100, fee: 7, total: 107 }, isPossible: true }],
  [333, { min: 0 }, { costs: { amount: 333, fee: 5, total: 338 } }],
  [800, {}, { costs: { amount: 800, fee: 12, total: 812 }, isOverBalance: true, isPossible: false }],
  [499, {}, { isBelowMinimum: true, isPossible: false }],
  [500, {}, { isBelowMinimum: false, isPossible: true }],
  [500, { remainingToday: 499 }, { isOverDaily: true, isPossible: false }],
  [500, { frozenUntil: '2026-12-24T10:00:00.000Z' }, { isFrozen: true, isPossible: false }],
  [0, { min: 0 }, { isBelowMinimum: false, isPossible: false }],
])('%d F with %j', (amount, change, expected) => {
  expect(balanceWithdrawal(amount, { ...info, ...change })).toMatchObject(expected);
});
