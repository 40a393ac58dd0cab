import { APP_DOWNLOAD_URL, BOUTIQUE_BASE_URL } from '@/api/config';
import type { ReviewInvitation } from '@/api/conversations';
import type { TextKey } from '@/i18n/texts';
import { formatDateTime } from '@/services/dates';
import type { ReceiptPdfInput } from '@/services/documents/receiptPdf';
import type { SaleDetailData, SaleEvent, SaleResult } from '@/services/sales/saleDetail';
import { UNKNOWN } from '@/services/sales/saleOrigin';
import type { Reader } from '../receipt/receipt';
import { verifyUrlOf } from '../receiptDocument';

export const RESULTS: Record<SaleResult, TextKey> = {
  FULLY_SETTLED: 'saleDetail.resultFullySettled',
  DEBT_CREATED: 'saleDetail.resultDebtCreated',
  CHANGE_REMAINING: 'saleDetail.resultChangeRemaining',
};

export const EVENTS: Record<SaleEvent['kind'], TextKey> = {
  SALE: 'saleDetail.eventSale',
  DEBT_PAYMENT: 'saleDetail.eventDebtPayment',
  CHANGE_RETURN: 'saleDetail.eventChangeReturn',
};

const issuedFor = (detail: SaleDetailData, { t }: Reader) =>
  ({
    businessName: detail.businessName,
    businessPhone: detail.businessPhone,
    businessAddress: detail.businessAddress,
    businessCity: detail.businessCity,
    logoUri: detail.businessLogo,
    isOwnBusiness: true,
    customMessage: detail.customMessage,
    soldByName: detail.soldByName,
    buyerName: detail.customerName,
    buyerPhone: detail.customerPhone,
    footerSignature: t('receipt.signature'),
    footerLinkLabel: t('receipt.downloadFooterLabel'),
    downloadUrl: APP_DOWNLOAD_URL,
  }) satisfies Partial<ReceiptPdfInput>;

/** The receipt of the sale itself, which tells when it has been cancelled since. */
export function toSaleReceipt(detail: SaleDetailData, reader: Reader): ReceiptPdfInput {
  const { t, language, format } = reader;
  const { sale, lines, receiptNumber, saleResult, boutiqueSlug } = detail;
  const isCancelled = sale.sale_status === 'CANCELLED';
  return {
    ...issuedFor(detail, reader),
    title: t('saleDetail.documentTitle'),
    receiptNumber,
    saleNumber: sale.sale_number,
    dateLine: formatDateTime(sale.sale_date, language),
    rows: lines.map((line) => ({
      label: `${line.quantity} x ${line.article_name}`,
      value: format(line.line_total),
    })),
    totalLabel: t('receipt.totalLabel'),
    totalValue: format(sale.total_amount),
    resultLine: t(isCancelled ? 'saleDetail.situationCancelled' : RESULTS[saleResult]),
    resultTone: saleResult === 'FULLY_SETTLED' && !isCancelled ? 'success' : 'danger',
    receiptType: 'SALE',
    receiptTypeLabel: t('receipt.typeLabelSale'),
    verifyUrl: verifyUrlOf(sale.id),
    reviewUrl: boutiqueSlug ? `${BOUTIQUE_BASE_URL}/avis/${boutiqueSlug}?sale=${sale.id}` : null,
    reviewQrCaption: t('receipt.qrCaption'),
  };
}

/** The receipt of a later repayment or return. One sent into a conversation also names the customer. */
export function toEventReceipt(
  detail: SaleDetailData,
  event: SaleEvent,
  reader: Reader,
  { namesCustomer }: { namesCustomer: boolean },
): ReceiptPdfInput {
  const { t, language, format } = reader;
  const { sale, receiptNumber, customerName } = detail;
  const label = t(EVENTS[event.kind]);
  const isDebt = event.kind === 'DEBT_PAYMENT';
  return {
    ...issuedFor(detail, reader),
    title: label,
    receiptNumber: event.receiptNumber,
    dateLine: formatDateTime(event.date, language),
    rows: [
      ...(namesCustomer ? [{ label: t('saleDetail.customerLabel'), value: customerName ?? UNKNOWN }] : []),
      {
        label: t('saleDetail.originalSaleLabel'),
        value: [receiptNumber, formatDateTime(sale.sale_date, language)]
          .filter((part) => part !== UNKNOWN)
          .join(' — '),
      },
    ],
    totalLabel: label,
    totalValue: format(event.amount),
    // What was repaid has been given back since, and no change is owed any more.
    ...(sale.sale_status === 'CANCELLED' && {
      resultLine: t('saleDetail.situationCancelled'),
      resultTone: 'danger',
    }),
    receiptType: isDebt ? 'DEBT' : 'CHANGE_RETURN',
    receiptTypeLabel: t(isDebt ? 'receipt.typeLabelDebt' : 'receipt.typeLabelChangeReturn'),
  };
}

/** What invites the customer to review the sale; only an online shop takes reviews. */
export const toReviewInvitation = (detail: SaleDetailData): ReviewInvitation | undefined =>
  detail.boutiqueSlug
    ? {
        businessName: detail.businessName,
        boutiqueSlug: detail.boutiqueSlug,
        saleId: detail.sale.id,
        employeeName: detail.soldByName,
        lines: detail.lines.map((line) => ({
          articleId: line.article_id ?? '',
          articleName: line.article_name,
        })),
      }
    : undefined;
