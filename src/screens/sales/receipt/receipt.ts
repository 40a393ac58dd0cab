import { BOUTIQUE_BASE_URL } from '@/api/config';
import type { BusinessRow } from '@/db/rows';
import type { Language, Translate } from '@/i18n/translate';
import type { ReceiptParams } from '@/navigation/params/sales';
import { formatDateTime } from '@/services/dates';
import type { ReceiptPdfInput } from '@/services/documents/receiptPdf';
import type { AmountFormat } from '@/ui/useAmountFormat';
import { issuedBy, verifyUrlOf } from '../receiptDocument';

/** How the reader of a receipt wants it written. */
export interface Reader {
  t: Translate;
  language: Language;
  format: AmountFormat;
}

/** What the sale left open, in one line. */
export function getResult({ debtAmount, changeDueAmount }: ReceiptParams, { t, format }: Reader) {
  if (debtAmount > 0) {
    const owed = `${format(debtAmount)} ${t('receipt.stillOwedSuffix')}`;
    return { kind: 'debt', line: `${t('receipt.debtCreated')} — ${owed}` } as const;
  }
  if (changeDueAmount > 0) {
    return { kind: 'change', line: `${t('receipt.changeRemaining')} — ${format(changeDueAmount)}` } as const;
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
  const { t, language, format } = reader;
  const result = getResult(sale, reader);
  return {
    ...issuedBy(business, t),
    businessName: sale.businessName,
    title: getReceiptLine(sale, t),
    receiptNumber: sale.receiptNumber,
    saleNumber: sale.saleNumber,
    dateLine: formatDateTime(sale.saleDate, language),
    rows: sale.lines.map((line) => ({
      label: `${line.quantity} x ${line.article_name}`,
      value: format(line.line_total),
    })),
    totalLabel: t('receipt.totalLabel'),
    totalValue: format(sale.totalAmount),
    resultLine: result.line,
    resultTone: result.kind === 'paid' ? 'success' : 'danger',
    soldByLabel: t('receipt.soldByTitle'),
    soldByName: sale.soldByName,
    buyerName: sale.customerName,
    buyerPhone: sale.customerPhone,
    receiptType: 'SALE',
    receiptTypeLabel: t('receipt.typeLabelSale'),
    verifyUrl: verifyUrlOf(sale.saleId),
    reviewUrl: getReviewUrl(sale.saleId, business),
    reviewQrCaption: t('receipt.qrCaption'),
  };
}
