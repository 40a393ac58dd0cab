import { countsInF } from '@/services/shop/money';
import { useAmountFormat, useCurrencySign, useShownCurrency } from '@/ui/useAmountFormat';

/** How the journal writes amounts: F CFA without cents, and within a sentence without blanks. */
export interface Money {
  alone: (amount: number) => string;
  inSentence: (amount: number) => string;
}

export function useMoney(): Money {
  const format = useAmountFormat('books');
  const sign = useCurrencySign();
  return countsInF(useShownCurrency())
    ? { alone: (amount) => format(Math.round(amount)), inSentence: (amount) => `${amount} ${sign}` }
    : { alone: format, inSentence: format };
}
