import type { WalletOverview, WalletQuote } from '@/api/wallet';

/** What stands in the way of a withdrawal, as far as it is known here; the service checks it all again. */
export const limitsOf = (amount: number, quote: WalletQuote | null, overview?: WalletOverview) => {
  if (!overview) return { isOverTotal: false, isOverDaily: false, isFrozen: false };
  const isOverTotal = quote !== null && quote.total > overview.withdrawable;
  return {
    isOverTotal,
    isOverDaily: amount > overview.withdrawal.remainingToday,
    isFrozen: overview.freeze.frozen,
  };
};
