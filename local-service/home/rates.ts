/** What one CFA franc is worth. */
export const RATES: Readonly<Record<string, number>> = {
  XOF: 1,
  XAF: 1,
  EUR: 1 / 655.957,
  USD: 0.0018,
  GBP: 0.00133,
  NGN: 2.6,
  GHS: 0.0195,
  CAD: 0.0025,
  MAD: 0.0164,
};

/** An amount of a business in CFA francs; in a currency without a rate it counts for nothing. */
export const inFrancs = (amount: number, currency: string): number => {
  const rate = RATES[currency];
  return rate ? amount / rate : 0;
};
