import { createContext, type ReactNode, useContext } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSessionOptional } from '@/services/accounts/session';
import { countsInF } from '@/services/shop/money';
import { formatAmount, symbolOf } from './format';

const ShownCurrency = createContext<string | null>(null);

/** Amounts inside are those of somebody who counts in this currency, such as a shop that is visited. */
export const AmountsIn = ({ currency, children }: { currency?: string | null; children: ReactNode }) =>
  currency ? <ShownCurrency value={currency}>{children}</ShownCurrency> : children;

/** The business's currency, unless something else is shown. */
export function useShownCurrency(): string {
  const own = useSessionOptional()?.currency;
  return useContext(ShownCurrency) ?? own ?? 'XOF';
}

export type AmountFormat = (amount: number, theirs?: string | null) => string;

/**
 * Writes amounts in the currency in which they are meant, the way the user reads them. An amount of somebody else brings
 * its own. `XOF` for what the service holds: wallets and balances. `books` for the pages of what has been recorded, where
 * F CFA stands the French way in English too.
 */
export function useAmountFormat(of?: 'XOF' | 'books'): AmountFormat {
  const { language } = useTranslation();
  const shown = useShownCurrency();
  return (amount, theirs) => {
    const currency = theirs || (of === 'XOF' ? of : shown);
    return formatAmount(amount, currency, of === 'books' && countsInF(currency) ? 'fr' : language);
  };
}

/** The sign of the currency by itself, as it stands beside amounts. */
export const useCurrencySign = (): string => symbolOf(useShownCurrency());
