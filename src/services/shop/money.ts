const F = ['XOF', 'XAF'];

/** Wallets and balances are in F, so only who counts in it can be paid online. A service that names no currency means F. */
export const countsInF = (currency: string | null | undefined): boolean => !currency || F.includes(currency);

/** Whether an amount means the same to both: the two F are worth the same. */
export const isSameMoney = (one: string | null | undefined, other: string | null | undefined): boolean =>
  one === other || (countsInF(one) && countsInF(other));
