import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useNewsFirst } from '@/navigation/useNewsFirst';
import { getDebtDetail, recordDebtPayment, updateDebtDueDate } from '@/services/sales/debts';
import { type PaymentMethod, roundToCents } from '@/services/sales/saleMoney';
import { amountText, readAmount } from '@/ui/typedAmounts';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import { previewRepayment } from './repayment';

/** One debt, its due date and the repayment that is being taken. */
export function useDebtDetail() {
  const navigation = useNavigation();
  const { language } = useTranslation();
  const { businessId, userId, debtId } = useParams<'DebtDetail'>();
  const { data: detail, reload } = useRecords(`debt:${debtId}`, () => getDebtDetail(debtId));
  const [typed, setTyped] = useState<string | null>(null);
  const [method, setMethod] = useState<PaymentMethod>('CASH');
  const [step, setStep] = useState<'entry' | 'confirm'>('entry');
  const collection = useSubmission();
  const dueDate = useSubmission();

  // Until somebody types, the field offers all that is left: on a slow phone the latest figures come a moment after the
  // last ones, and must not be written into what is being typed.
  const remaining = detail?.debt.remaining_amount;
  const received = typed ?? (remaining === undefined ? '' : amountText(remaining, language));
  const offerAll = useCallback(() => {
    setTyped(null);
    setStep('entry');
  }, []);
  useFocusEffect(offerAll);
  useEffect(() => {
    if (typed === null) setStep('entry');
  }, [remaining]);

  const backToAmount = () => {
    // What is being booked can no longer be taken back.
    if (!collection.busy) setStep('entry');
  };
  useBackKey(step === 'confirm' ? backToAmount : null);

  const preview = previewRepayment(received, remaining ?? 0);
  const isStillOwed = useNewsFirst({
    businessId,
    userId,
    question: step,
    sum: {
      shown: remaining,
      read: async () => (await getDebtDetail(debtId))?.debt.remaining_amount,
      reload,
    },
  });

  const collect = () =>
    collection.submit(async () => {
      if (!(await isStillOwed())) return;
      const { debt, payments: _, ...origin } = detail!;
      const result = await recordDebtPayment({
        debtId,
        amountReceived: preview.amount,
        paymentMethod: method,
        createdByUserId: userId,
      });
      // Left on, it would ask for the rest when the receipt closes, and one stray press would book it.
      setStep('entry');
      navigation.navigate('DebtReceipt', {
        businessId,
        userId,
        ...origin,
        receiptNumber: result.receipt.receipt_number,
        amountPaid: result.appliedAmount,
        originalAmount: debt.original_amount,
        totalRepaid: roundToCents(debt.original_amount - result.remainingDue),
        remainingDue: result.remainingDue,
        debtStatus: result.debtStatus,
        changeExcess: result.changeExcess,
        generatedAt: result.receipt.generated_at,
      });
    });

  return {
    detail,
    entry: {
      typed: received,
      setTyped: (text: string) => {
        // A field that is left writes its amount again.
        if (text === received) return;
        setTyped(text);
        if (readAmount(text) !== readAmount(received)) setStep('entry');
      },
      method,
      setMethod,
      step,
      askToConfirm: () => setStep('confirm'),
      backToAmount,
      preview,
      collect,
      busy: collection.busy,
    },
    dueDate: {
      busy: dueDate.busy,
      move: (day: Date) =>
        dueDate.submit(async () => {
          await updateDebtDueDate(debtId, day.toISOString(), userId);
          await reload();
          offerAll();
        }),
    },
    error: collection.error ?? dueDate.error,
    openSale: () => navigation.navigate('SaleDetail', { businessId, userId, saleId: detail!.debt.sale_id }),
  };
}

export type DebtDetail = ReturnType<typeof useDebtDetail>;
