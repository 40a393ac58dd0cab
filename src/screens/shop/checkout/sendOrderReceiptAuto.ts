import { type DebtPart, getOrderReceipt, type OrderReceipt, uploadOrderReceipt } from '@/api/checkout';
import { APP_DOWNLOAD_URL, BOUTIQUE_BASE_URL } from '@/api/config';
import { isRefused } from '@/api/once';
import { idFor } from '@/db/ids';
import { type Language, type Translate, translate } from '@/i18n/translate';
import { readOwnFile } from '@/platform/files';
import { verifyUrlOf } from '@/screens/sales/receiptDocument';
import { formatDateTime } from '@/services/dates';
import { generateReceiptPdf, type ReceiptPdfInput } from '@/services/documents/receiptPdf';
import type { SendReceipt } from '@/services/shop/purchaseNotes';
import { invitationOf, type ReceiptMessage, receiptMessage } from '@/services/shop/receiptMessage';
// biome-ignore lint/plugin: no screen is there; the order brings its currency.
import { formatAmount } from '@/ui/format';

interface Words {
  t: Translate;
  money: (amount?: number) => string;
}

/** In the language in which it was bought, also at a later start. */
export const sendReceipt: SendReceipt = ({ orderId, language, currency }) =>
  sendOrderReceiptAuto(orderId, (key, params) => translate(language, key, params), language, currency);

/**
 * Prints the receipt of an order that was paid online and puts it into its conversation. Nobody waits for it: the buyer
 * has seen that the order is paid, and without a receipt it stays paid. Resolves to whether nothing is left to be sent.
 */
export async function sendOrderReceiptAuto(
  orderId: string,
  t: Translate,
  language: Language,
  currency: string,
): Promise<boolean> {
  try {
    const reply = await getOrderReceipt(orderId);
    const { success, data, offline } = reply;
    if (!success || offline) return isRefused(reply);
    if (!data?.paid || !data.receipt) return true;
    const words = { t, money: (amount = 0) => formatAmount(amount, currency, language) };
    const document = (data.receiptType === 'DEBT' ? ofDebt : ofSale)(data.receipt, words);
    const { uri } = await generateReceiptPdf({ ...header(data.receipt), ...document.paper });
    const file = await readOwnFile(uri);
    if (!file) return true;
    const upload = {
      content: document.text,
      attachmentBase64: file,
      attachmentFileName: document.fileName,
      reviewData: document.review,
    };
    // Printed anew at a later start, it is still the same receipt.
    const key = idFor('order receipt', `${orderId} ${data.receipt.receiptNumber}`);
    const uploaded = await uploadOrderReceipt(data.receipt.orderId, upload, key);
    return uploaded.success || isRefused(uploaded);
  } catch (error) {
    console.warn('[reçu] non envoyé', error);
    return false;
  }
}

interface Document extends ReceiptMessage {
  paper: Omit<ReceiptPdfInput, keyof ReturnType<typeof header>>;
}

/** The logo is the seller's: it is never looked for among the files of this phone. */
const header = (receipt: OrderReceipt) => ({
  businessName: receipt.businessName,
  businessPhone: receipt.businessPhone,
  businessAddress: receipt.businessAddress,
  businessCity: receipt.businessCity,
  logoUri: receipt.logoUri,
  receiptNumber: receipt.receiptNumber,
  saleNumber: receipt.saleNumber ?? '',
  buyerName: receipt.buyerName,
  buyerPhone: receipt.buyerPhone,
  dateLine: formatDateTime(Date.now(), 'fr'),
  downloadUrl: APP_DOWNLOAD_URL,
});

function ofSale(receipt: OrderReceipt, { t, money }: Words): Document {
  const { saleId, boutiqueSlug } = receipt;
  const isReservation = receipt.paymentStatus === 'RESERVATION_PAYEE';
  return {
    ...receiptMessage(receipt, t),
    paper: {
      title: 'Reçu',
      rows: receipt.items.map(({ quantity, articleName, unitPrice }) => ({
        label: `${quantity} x ${articleName}`,
        value: money(unitPrice * quantity),
      })),
      totalLabel: 'Total',
      totalValue: money(receipt.totalAmount),
      ...(isReservation ? ofDeposit(receipt, { t, money }) : ofPayment(receipt, { t, money })),
      soldByLabel: t('receipt.soldByTitle'),
      soldByName: 'SORIMO',
      footerSignature: 'Merci pour votre confiance',
      footerLinkLabel: 'Téléchargez SORIMO',
      receiptType: 'SALE',
      receiptTypeLabel: t('receipt.typeLabelSale'),
      verifyUrl: verifyUrlOf(saleId),
      reviewUrl: boutiqueSlug && saleId ? `${BOUTIQUE_BASE_URL}/avis/${boutiqueSlug}?sale=${saleId}` : null,
      reviewQrCaption: t('receipt.qrCaption'),
    },
  };
}

type Result = Pick<ReceiptPdfInput, 'resultLine' | 'resultTone'>;

const ofPayment = ({ debtAmount }: OrderReceipt, { t, money }: Words): Result =>
  debtAmount > 0
    ? {
        resultLine: `${t('receipt.debtCreated')} — ${money(debtAmount)} ${t('receipt.stillOwedSuffix')}`,
        resultTone: 'danger',
      }
    : { resultLine: 'Payé en ligne', resultTone: 'success' };

/** The total is the price of the service: whoever has paid a part of it shows no receipt for the whole. */
const ofDeposit = ({ totalAmount, debtAmount }: OrderReceipt, { t, money }: Words): Result => ({
  resultLine:
    debtAmount > 0
      ? t('orderTimeline.partiallyPaid', {
          reserved: money(totalAmount - debtAmount),
          remaining: money(debtAmount),
        })
      : 'Acompte payé en ligne',
  resultTone: 'success',
});

function ofDebt(receipt: OrderReceipt & DebtPart, { t, money }: Words): Document {
  const { receiptNumber: number } = receipt;
  const collected = { label: t('debtReceipt.amountCollected'), value: money(receipt.amountPaid) };
  const isPaid = receipt.debtStatus === 'PAID';
  const title = t('debtReceipt.title', { number });
  const sale = [
    receipt.articlesSummary ?? '',
    receipt.saleDateOrigin ? formatDateTime(receipt.saleDateOrigin, 'fr') : '',
    receipt.saleNumber ?? '',
    t('debtReceipt.saleLine', { receipt: receipt.saleReceiptNumber ?? '' }),
  ];
  return {
    paper: {
      title,
      rows: [
        collected,
        { label: t('debtReceipt.originalAmount'), value: money(receipt.originalAmount) },
        { label: t('debtReceipt.totalRepaid'), value: money(receipt.totalRepaid) },
        { label: t('debtReceipt.remainingDue'), value: money(receipt.remainingDue) },
        { label: t('debtReceipt.originalSaleTitle'), value: sale.join(' — ') },
      ],
      totalLabel: collected.label,
      totalValue: collected.value,
      resultLine: t(isPaid ? 'debtReceipt.fullyRepaid' : 'debtReceipt.partiallyRepaid'),
      resultTone: isPaid ? 'success' : 'danger',
      footerSignature: t('receipt.signature'),
      footerLinkLabel: t('receipt.downloadFooterLabel'),
      receiptType: 'DEBT',
      receiptTypeLabel: t('receipt.typeLabelDebt'),
    },
    text: title,
    fileName: `${number}.pdf`,
    review: invitationOf(receipt),
  };
}
