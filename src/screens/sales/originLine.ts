import type { Language, Translate } from '@/i18n/translate';
import { formatDateTime } from '@/services/dates';
import { type SaleOrigin, UNKNOWN } from '@/services/sales/saleOrigin';

type Sale = Pick<SaleOrigin, 'saleDate' | 'saleNumber' | 'saleReceiptNumber'>;

/** Whether the phone holds the sale: who sees all customers may not see all sales. */
export const isSaleKnown = ({ saleNumber }: Pick<Sale, 'saleNumber'>): boolean => saleNumber !== UNKNOWN;

/** The sale that a receipt goes back to: its date and its numbers, as far as they are known. */
export function originLine(sale: Sale, t: Translate, language: Language): string {
  const { saleDate, saleNumber, saleReceiptNumber: receipt } = sale;
  const parts = [
    formatDateTime(saleDate, language),
    isSaleKnown(sale) && saleNumber,
    receipt !== UNKNOWN && t('debtReceipt.saleLine', { receipt }),
  ];
  return parts.filter(Boolean).join(' — ');
}
