import { useEffect, useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useReceiptDocument } from '@/navigation/useDocument';
import { useNavigation } from '@/navigation/useNavigation';
import { getBusinessById } from '@/services/accounts/businesses';
import { formatDateTime } from '@/services/dates';
import type { ReceiptPdfInput } from '@/services/documents/receiptPdf';
import { getReceiptSourceId } from '@/services/sales/salesHistory';
import { showAnswer } from '@/ui/showAnswer';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { issuedBy, verifyUrlOf } from '../receiptDocument';

interface Issued {
  businessId: string;
  receiptNumber: string;
  generatedAt: string;
}

/** What a receipt says of its own; the business, the number and the date are added here. */
export type ReceiptContent = Omit<
  ReceiptPdfInput,
  keyof ReturnType<typeof issuedBy> | 'receiptNumber' | 'dateLine' | 'verifyUrl'
> & { title: string };

/** The receipt of a repayment or of returned change, which has just been issued. */
export function useIssuedReceipt({ businessId, receiptNumber, generatedAt }: Issued) {
  const { t, language } = useTranslation();
  const format = useAmountFormat();
  const navigation = useNavigation();
  /** Undefined until it has been read; null when it can't be. */
  const [business, setBusiness] = useState<BusinessRow | null>();
  const [sourceId, setSourceId] = useState<string | null>(null);
  const paper = useReceiptDocument();

  useEffect(
    () => showAnswer(getBusinessById(businessId), setBusiness, () => setBusiness(null)),
    [businessId],
  );
  useEffect(
    () => showAnswer(getReceiptSourceId(businessId, receiptNumber), setSourceId),
    [businessId, receiptNumber],
  );

  const date = formatDateTime(generatedAt, language);
  const toDocument = (content: ReceiptContent): ReceiptPdfInput => ({
    ...issuedBy(business, t),
    ...content,
    receiptNumber,
    dateLine: date,
    verifyUrl: verifyUrlOf(sourceId),
  });
  const goHome = () => navigation.reset({ index: 0, routes: [{ name: 'MainTabs' }] });

  return {
    business,
    date,
    format: (amount: number) => format(amount, business?.default_currency),
    busy: paper.busy,
    error: paper.error,
    send: (content: ReceiptContent) =>
      paper.send(toDocument(content), {
        content: content.title,
        attachmentFileName: `${receiptNumber}.pdf`,
      }),
    share: (content: ReceiptContent) =>
      paper.share(toDocument(content), () => {
        // By now the next sale may have begun.
        if (navigation.isFocused()) goHome();
      }),
    goHome,
  };
}

export type IssuedReceipt = ReturnType<typeof useIssuedReceipt>;
