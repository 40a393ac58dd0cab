const F = ['XOF', 'XAF'];

/** Wallets and balances are in F, so only who counts in it can be paid online. A service that names no currency means F. */
export const countsInF = (currency: string | null | undefined): boolean => !currency || F.includes(currency);

/** Whether an amount means the same to both: the two F are worth the same. */
export const isSameMoney = (one: string | null | undefined, other: string | null | undefined): boolean =>
  one === other || (countsInF(one) && countsInF(other));

/**
 * Whether an amount that the service has named is none of one's own: nobody knows what 400 cedis are in francs. One that
 * comes without a currency is taken as it is.
 */
export const isForeign = (named: string | null | undefined, own: string | null | undefined): boolean =>
  Boolean(named) && !isSameMoney(named, own);
