/*
 * Loads the sale named by the route's saleId and gives the screen what it needs to show it, send
 * or share its receipts, and cancel it. Receipts are built from the loaded detail at the moment of
 * the press. Cancelling goes in order: asking raises a flag, confirming checks that the sum still
 * holds, then the sale is cancelled, read again and the flag lowered. Whether the question is open
 * is worked out from the flag and the loaded status together, so a reload that brings in a
 * cancelled sale closes it by itself.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useReceiptDocument } from '@/navigation/useDocument';
import { useParams } from '@/navigation/useNavigation';
import { useNewsFirst } from '@/navigation/useNewsFirst';
import { getSaleDetail, type SaleEvent } from '@/services/sales/saleDetail';
import { cancelSale } from '@/services/sales/sales';
import { startPush } from '@/sync/startPush';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import { EVENTS, toEventReceipt, toReviewInvitation, toSaleReceipt } from './saleDocuments';

/** One sale as it stands, with its receipts and its cancellation. */
export function useSaleDetail() {
  const { t, language } = useTranslation();
  const format = useAmountFormat();
  const { businessId, userId, saleId } = useParams<'SaleDetail'>();
  const { data: detail, loading, reload } = useRecords(`sale:${saleId}`, () => getSaleDetail(saleId));
  const paper = useReceiptDocument();
  const cancellation = useSubmission();
  const [asked, setAsked] = useState(false);
  // Somebody else may cancel it while the question is open.
  const cancelling = asked && detail?.sale.sale_status === 'ACTIVE';
  const isStillSo = useNewsFirst({
    businessId,
    userId,
    question: cancelling ? 'cancel' : null,
    sum: {
      shown: detail?.moneyToGiveBack,
      // Asks for the detail again instead of using the loaded one, which is the same value as
      // `shown`.
      read: async () => (await getSaleDetail(saleId))?.moneyToGiveBack,
      reload,
    },
  });
  useFocusEffect(useCallback(startPush, []));

  const reader = { t, language, format };
  // Sent again after the cancellation, a receipt is another message than the one whose reply was lost.
  const attachmentState = detail?.sale.sale_status === 'CANCELLED' ? 'CANCELLED' : undefined;
  // To be called once detail is there: the `!` checks nothing at run time, and reading
  // receiptNumber of undefined throws.
  const sendSale = () =>
    paper.send(toSaleReceipt(detail!, reader), {
      content: t('receipt.receiptSaleLine', {
        receipt: detail!.receiptNumber,
        saleNumber: detail!.sale.sale_number,
      }),
      attachmentFileName: `recu-${detail!.receiptNumber}.pdf`,
      attachmentState,
      reviewData: toReviewInvitation(detail!),
    });
  const shareSale = () => paper.share(toSaleReceipt(detail!, reader));

  return {
    detail,
    loading,
    making: paper.busy,
    documentError: paper.error,
    sendSale,
    shareSale,
    // The sale's own event takes the path of sendSale and so carries the review invitation; the
    // others are sent without one.
    sendEvent: (event: SaleEvent) =>
      event.kind === 'SALE'
        ? sendSale()
        : paper.send(toEventReceipt(detail!, event, reader, { namesCustomer: true }), {
            content: `${t(EVENTS[event.kind])} ${event.receiptNumber}`,
            attachmentFileName: `${event.receiptNumber}.pdf`,
            attachmentState,
          }),
    shareEvent: (event: SaleEvent) =>
      event.kind === 'SALE'
        ? shareSale()
        : paper.share(toEventReceipt(detail!, event, reader, { namesCustomer: false })),

    cancelling,
    /** Whoever confirms it now would otherwise take it for their own cancellation, and give the money back once more. */
    cancelledByOther: asked && !cancelling && !cancellation.busy,
    askToCancel: () => setAsked(true),
    // The error is cleared too, so that it does not come back with the next question.
    keep: () => {
      cancellation.showError(null);
      setAsked(false);
    },
    busy: cancellation.busy,
    cancelError: cancellation.error,
    cancel: () =>
      cancellation.submit(async () => {
        // Leaving here keeps `asked` true, so the question stays open as long as the sale is
        // active.
        if (!(await isStillSo())) return;
        await cancelSale(saleId, userId);
        // This makes `cancelling` false while `asked` is still true; the busy check in
        // cancelledByOther is for that gap.
        await reload();
        setAsked(false);
      }),
  };
}

export type SaleDetail = ReturnType<typeof useSaleDetail>;
