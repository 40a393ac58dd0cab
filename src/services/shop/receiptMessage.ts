import type { OrderReceipt } from '@/api/checkout';
import type { ReviewInvitation } from '@/api/conversations';
import type { Translate } from '@/i18n/translate';

type Receipt = Pick<
  OrderReceipt,
  'businessName' | 'boutiqueSlug' | 'saleId' | 'receiptNumber' | 'paymentStatus' | 'items'
>;

export interface ReceiptMessage {
  text: string;
  fileName: string;
  review?: ReviewInvitation;
}

/**
 * What stands beside the receipt of an order that was paid online. The message is the seller's, the phone that sends it
 * the buyer's: the service writes the same anew from the order.
 */
export function receiptMessage(receipt: Receipt, t: Translate): ReceiptMessage {
  const { receiptNumber: number, businessName, paymentStatus } = receipt;
  const isReservation = paymentStatus === 'RESERVATION_PAYEE';
  const thanks = isReservation
    ? 'receipt.reservationReceivedThankYouMessage'
    : 'receipt.onlineThankYouMessage';
  return {
    text: t(thanks, { businessName, receipt: number }),
    fileName: `recu-${number}.pdf`,
    review: isReservation ? undefined : invitationOf(receipt),
  };
}

export const invitationOf = (receipt: Receipt): ReviewInvitation | undefined =>
  receipt.saleId
    ? {
        businessName: receipt.businessName,
        boutiqueSlug: receipt.boutiqueSlug,
        saleId: receipt.saleId,
        employeeName: null,
        lines: receipt.items.map(({ articleId = '', articleName }) => ({ articleId, articleName })),
      }
    : undefined;
