import type { BusinessWithdrawInfo } from '@/api/wallet';

/** What a withdrawal from the balance of a business costs, and what stands in its way. */
export function balanceWithdrawal(amount: number, info: BusinessWithdrawInfo) {
  // Binary fractions make a little more than 7 out of 100 × 0.07: that is no further franc.
  const fee = Math.ceil(amount * info.feeRate - 1e-9) || 0;
  const total = amount + fee;
  const isOverBalance = total > info.balance;
  const isOverDaily = amount > info.remainingToday;
  const isFrozen = Boolean(info.frozenUntil);
  return {
    costs: { amount, fee, total },
    isBelowMinimum: amount > 0 && amount < info.min,
    isOverBalance,
    isOverDaily,
    isFrozen,
    isPossible: amount > 0 && amount >= info.min && !isOverBalance && !isOverDaily && !isFrozen,
  };
}
