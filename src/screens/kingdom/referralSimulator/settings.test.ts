import { FIRST_SETTINGS, formatMoney, formatUsd, readSettings, typedOf } from './settings';

test.each([
  [{}, FIRST_SETTINGS],
  [
    { commissionRate: '0,5', hopCount: '1 000' },
    { commissionRate: 0.5, hopCount: 1000 },
  ],
  [
    { commissionRate: '0.', businessCount: '', hopCount: 'x' },
    { commissionRate: 0, businessCount: 0, hopCount: 0 },
  ],
])('settings typed as %j', (typed, read) => {
  expect(readSettings({ ...typedOf(FIRST_SETTINGS), ...typed })).toEqual({ ...FIRST_SETTINGS, ...read });
});

test.each([
  [2.5, '2,5 XOF', '0 $'],
  [575, '575 XOF', '1 $'],
  [1000, '1 000 XOF', '1,74 $'],
])('%d F is written %s and %s', (amount, francs, dollars) => {
  expect([formatMoney(amount, 'XOF'), formatUsd(amount)]).toEqual([francs, dollars]);
});
