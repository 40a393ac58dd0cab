import { createContext, type ReactNode, useContext } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSession } from '@/services/accounts/session';
import { formatAmount } from './format';

const ShownCurrency = createContext<string | null>(null);

/** Amounts inside are those of somebody who counts in this currency, such as a shop that is visited. */
export const AmountsIn = ({ currency, children }: { currency?: string | null; children: ReactNode }) =>
  currency ? <ShownCurrency value={currency}>{children}</ShownCurrency> : children;

/** The business's currency, unless something else is shown. */
export function useShownCurrency(): string {
  const { currency } = useSession();
  return useContext(ShownCurrency) ?? currency;
}

/**
 * Writes amounts in the currency in which they are meant, the way the user reads them. `XOF` for what the service holds:
 * wallets and balances. An amount of somebody else brings its own.
 */
export function useAmountFormat(currency?: 'XOF'): (amount: number, theirs?: string | null) => string {
  const { language } = useTranslation();
  const shown = useShownCurrency();
  return (amount, theirs) => formatAmount(amount, theirs || (currency ?? shown), language);
}
