import type { PublicQuote } from '@/api/shop';
import type { Translate } from '@/i18n/translate';
import { quoteLabels } from '@/screens/quotes/quoteDetail/quoteDocument';
import { formatChosenDay, formatDateNumeric } from '@/services/dates';
import type { QuotePdfData } from '@/services/documents/quotePdf';

/** The quote of another business as it goes on paper: it names no customer and can't be verified. */
export function publicQuotePaper(
  quote: PublicQuote,
  t: Translate,
  format: (amount: number) => string,
): QuotePdfData {
  const off = (amount: number) => (amount > 0 ? format(amount) : null);
  return {
    ...quoteLabels(t),
    businessName: quote.businessName,
    businessPhone: quote.businessPhone,
    businessAddress: quote.businessAddress,
    businessCity: quote.businessCity,
    logoUri: quote.businessLogoUri,
    quoteNumber: quote.quoteNumber,
    quoteDate: formatDateNumeric(quote.quoteDate),
    validUntilLabel: quote.validUntil
      ? t('quoteDetail.validUntilLabel', { date: formatChosenDay(quote.validUntil, 'fr', formatDateNumeric) })
      : null,
    lines: quote.lines.map((line) => ({
      label: line.articleName,
      quantity: line.quantity,
      unitPrice: format(line.unitPrice),
      discount: off(line.discount),
      lineTotal: format(line.lineTotal),
    })),
    subtotal: format(quote.subtotal),
    discountTotal: off(quote.discountTotal),
    totalValue: format(quote.totalAmount),
    comment: quote.comment,
    terms: quote.terms,
  };
}
