import { API_BASE_URL, APP_DOWNLOAD_URL } from '@/api/config';
import type { BusinessRow } from '@/db/rows';
import type { Translate } from '@/i18n/translate';
import { formatChosenDay, formatDateTime } from '@/services/dates';
import type { QuotePdfData } from '@/services/documents/quotePdf';
import { allBusinessPhones } from '@/services/phoneNumbers';
import type { QuoteDetail } from '@/services/quotes/quotes';

interface Writing {
  t: Translate;
  language: string;
  /** In the business's currency. */
  format: (amount: number) => string;
}

/** The words that stand on every quote. */
export const quoteLabels = (t: Translate) => ({
  dateLabel: t('quoteDetail.dateLabel'),
  customerLabel: t('quoteDetail.customerLabel'),
  columnLabels: {
    article: t('quoteDetail.colArticle'),
    quantity: t('quoteDetail.colQuantity'),
    unitPrice: t('quoteDetail.colUnitPrice'),
    discount: t('quoteDetail.colDiscount'),
    total: t('quoteDetail.colTotal'),
  },
  subtotalLabel: t('quoteDetail.subtotalLabel'),
  discountLabel: t('quoteDetail.discountTotalLabel'),
  totalLabel: t('quoteDetail.totalLabel'),
  termsLabel: t('quoteDetail.termsLabel'),
  footerSignature: t('quoteDetail.signature'),
  footerLinkLabel: t('receipt.downloadFooterLabel'),
  downloadUrl: APP_DOWNLOAD_URL,
});

/** The last day on which a quote holds: the whole of it, whatever moment is stored. */
export const validUntilText = (
  { valid_until }: QuoteDetail['quote'],
  t: Translate,
  language: string,
): string | null =>
  valid_until && t('quoteDetail.validUntilLabel', { date: formatChosenDay(valid_until, language) });

/** A quote as it goes on paper. */
export function quoteDocument(
  { quote, lines }: QuoteDetail,
  business: BusinessRow | null,
  { t, language, format }: Writing,
): QuotePdfData {
  const off = (amount: number) => (amount > 0 ? format(amount) : null);
  return {
    ...quoteLabels(t),
    businessName: business?.business_name ?? '',
    businessPhone: allBusinessPhones(business?.phone_number, business?.extra_phone_numbers),
    businessAddress: business?.address,
    businessCity: business?.city,
    logoUri: business?.logo_uri,
    isOwnBusiness: true,
    quoteNumber: quote.quote_number,
    quoteDate: formatDateTime(quote.quote_date, language),
    validUntilLabel: validUntilText(quote, t, language),
    customerName: quote.customer_name,
    customerPhone: quote.customer_phone,
    lines: lines.map((line) => ({
      label: line.article_name,
      quantity: line.quantity,
      unitPrice: format(line.unit_price),
      discount: off(line.discount),
      lineTotal: format(line.line_total),
    })),
    subtotal: format(quote.subtotal),
    discountTotal: off(quote.discount_total),
    totalValue: format(quote.total_amount),
    comment: quote.comment,
    terms: quote.terms,
    verifyUrl: `${API_BASE_URL}/v/d/${quote.id}`,
  };
}
