import { useTranslation } from '@/i18n/I18nProvider';
import { useSession } from '@/services/accounts/session';
import { formatAmount } from './format';

/** Writes amounts in the business's currency the way the user reads them. */
export function useAmountFormat(): (amount: number) => string {
  const { language } = useTranslation();
  const { currency } = useSession();
  return (amount) => formatAmount(amount, currency, language);
}
