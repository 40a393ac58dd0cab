import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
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
  const [typed, setTyped] = useState('');
  const [method, setMethod] = useState<PaymentMethod>('CASH');
  const [step, setStep] = useState<'entry' | 'confirm'>('entry');
  const collection = useSubmission();
  const dueDate = useSubmission();

  // Each time the screen comes into view, the field offers all that is left, to be confirmed anew. What somebody types
  // meanwhile stays: on a slow phone the latest figures come a moment after the last ones.
  const hasTyped = useRef(false);
  const remaining = detail?.debt.remaining_amount;
  const offerAll = () => {
    hasTyped.current = false;
    if (remaining !== undefined) setTyped(amountText(remaining, language));
    setStep('entry');
  };
  useFocusEffect(
    useCallback(() => {
      hasTyped.current = false;
    }, []),
  );
  useFocusEffect(
    useCallback(() => {
      if (!hasTyped.current) offerAll();
    }, [remaining]),
  );

  const preview = previewRepayment(typed, detail?.debt.remaining_amount ?? 0);

  const collect = () =>
    collection.submit(async () => {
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
      typed,
      setTyped: (text: string) => {
        setTyped(text);
        // A field that is left writes its amount again.
        if (readAmount(text) === readAmount(typed)) return;
        hasTyped.current = true;
        setStep('entry');
      },
      method,
      setMethod,
      step,
      askToConfirm: () => setStep('confirm'),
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
