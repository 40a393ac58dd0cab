import { API_BASE_URL, APP_DOWNLOAD_URL, BOUTIQUE_BASE_URL } from '@/api/config';
import type { BusinessRow } from '@/db/rows';
import type { Language, Translate } from '@/i18n/translate';
import type { ReceiptParams } from '@/navigation/params/sales';
import { formatDateTime } from '@/services/dates';
import type { ReceiptPdfInput } from '@/services/documents/receiptPdf';
import { allBusinessPhones } from '@/services/phoneNumbers';
import { formatAmount } from '@/ui/format';

/** How the reader of a receipt wants it written. */
export interface Reader {
  t: Translate;
  language: Language;
  currency: string;
}

/** What the sale left open, in one line. */
export function getResult({ debtAmount, changeDueAmount }: ReceiptParams, { t, language, currency }: Reader) {
  const amount = (value: number) => formatAmount(value, currency, language);
  if (debtAmount > 0) {
    const owed = `${amount(debtAmount)} ${t('receipt.stillOwedSuffix')}`;
    return { kind: 'debt', line: `${t('receipt.debtCreated')} — ${owed}` } as const;
  }
  if (changeDueAmount > 0) {
    return { kind: 'change', line: `${t('receipt.changeRemaining')} — ${amount(changeDueAmount)}` } as const;
  }
  return { kind: 'paid', line: t('receipt.paid') } as const;
}

export const getReceiptLine = ({ receiptNumber, saleNumber }: ReceiptParams, t: Translate): string =>
  t('receipt.receiptSaleLine', { receipt: receiptNumber, saleNumber });

/** Where customers leave a review; only an open online shop has such a page. */
export const getReviewUrl = (saleId: string, business: BusinessRow | null): string | null =>
  business?.boutique_active && business.boutique_slug
    ? `${BOUTIQUE_BASE_URL}/avis/${business.boutique_slug}?sale=${saleId}`
    : null;

/** The printed receipt of a sale. */
export function toReceiptPdf(
  sale: ReceiptParams,
  business: BusinessRow | null,
  reader: Reader,
): ReceiptPdfInput {
  const { t, language, currency } = reader;
  const result = getResult(sale, reader);
  return {
    businessName: sale.businessName,
    businessPhone: allBusinessPhones(business?.phone_number, business?.extra_phone_numbers),
    businessAddress: business?.address,
    businessCity: business?.city,
    logoUri: business?.logo_uri,
    isOwnBusiness: true,
    customMessage: business?.custom_receipt_message,
    title: getReceiptLine(sale, t),
    receiptNumber: sale.receiptNumber,
    saleNumber: sale.saleNumber,
    dateLine: formatDateTime(sale.saleDate, language),
    rows: sale.lines.map((line) => ({
      label: `${line.quantity} x ${line.article_name}`,
      value: formatAmount(line.line_total, currency, language),
    })),
    totalLabel: t('receipt.totalLabel'),
    totalValue: formatAmount(sale.totalAmount, currency, language),
    resultLine: result.line,
    resultTone: result.kind === 'paid' ? 'success' : 'danger',
    soldByLabel: t('receipt.soldByTitle'),
    soldByName: sale.soldByName,
    buyerName: sale.customerName,
    buyerPhone: sale.customerPhone,
    footerSignature: t('receipt.signature'),
    footerLinkLabel: t('receipt.downloadFooterLabel'),
    downloadUrl: APP_DOWNLOAD_URL,
    receiptType: 'SALE',
    receiptTypeLabel: t('receipt.typeLabelSale'),
    verifyUrl: sale.saleId ? `${API_BASE_URL}/v/r/${sale.saleId}` : null,
    reviewUrl: getReviewUrl(sale.saleId, business),
    reviewQrCaption: t('receipt.qrCaption'),
  };
}
