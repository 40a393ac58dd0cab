import { countsInF } from '@/services/shop/money';
import { useAmountFormat, useCurrencySign, useShownCurrency } from '@/ui/useAmountFormat';

/** Wages are written whole, and F CFA by its long name. */
export function useWageFormat() {
  const format = useAmountFormat('books');
  const sign = useCurrencySign();
  const longer = countsInF(useShownCurrency()) ? 'CFA' : '';
  return {
    currency: `${sign}${longer}`,
    money: (amount: number) => `${format(Math.round(amount))}${longer}`,
  };
}
