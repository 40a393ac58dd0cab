import type { WalletOverview } from '@/api/wallet';
import { limitsOf } from './limits';

test.each([
  [30_000, false],
  [30_001, true],
])('with 30 000 F left for today, %d F are over the limit: %s', (amount, isOverDaily) => {
  const overview = {
    withdrawable: 90_000,
    withdrawal: { remainingToday: 30_000 },
    freeze: { frozen: false },
  };
  const quote = { amount, fee: 0, total: amount };
  expect(limitsOf(amount, quote, overview as WalletOverview)).toMatchObject({
    isOverDaily,
    isOverTotal: false,
  });
});
