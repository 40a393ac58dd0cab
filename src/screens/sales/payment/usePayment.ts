import { useEffect, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import type { CustomerIdParams } from '@/navigation/params/sales';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useNextScreen } from '@/navigation/useNextScreen';
import { formatDateTime } from '@/services/dates';
import {
  type ChangeHandling,
  type Encaissement,
  getDifference,
  sumReceived,
} from '@/services/sales/saleMoney';
import { useMissing } from '@/ui/useMissing';
import { useSubmission } from '@/ui/useSubmission';
import { currentPayments, type ReceivedMoney } from './payments';
import { useRecordSale } from './useRecordSale';

const loadNext = () => require('@/screens/sales/receipt/ReceiptScreen');

/** What was received, what the difference to the total means, and the sale that follows from both. */
export function usePayment() {
  const navigation = useNavigation();
  const params = useParams<'Payment'>();
  const { totalAmount, customerId } = params;
  const { language } = useTranslation();
  const recordSale = useRecordSale();
  const { busy, error, submit, isRunning } = useSubmission({ isUrgent: true });
  const [money, setMoney] = useState<ReceivedMoney>({ added: [], typed: '', method: 'CASH' });
  const [dueDate, setDueDate] = useState<Date | null>(null);
  /** The payments for which the change step was opened. */
  const [overpaid, setOverpaid] = useState<Encaissement[] | null>(null);

  useNextScreen(loadNext);
  useEffect(() => {
    // A cheap phone takes long for its first date: better while the customer looks for the money than before the receipt.
    formatDateTime(Date.now(), language);
  }, [language]);

  const payments = overpaid ?? currentPayments(money);
  const received = sumReceived(payments);
  const paidOnline = params.paidOnline ?? 0;
  /** A deposit that is more than the sale leaves nothing to collect, and no change in the till. */
  const leftToCollect = Math.max(0, totalAmount - paidOnline);
  const excessDeposit = Math.max(0, getDifference(paidOnline, totalAmount));
  const difference = getDifference(received, leftToCollect);
  const isShort = difference < 0;
  // A deposit that is the whole price leaves nothing to type.
  const hasPayments = payments.length > 0 || (paidOnline > 0 && difference === 0);
  const canCharge = hasPayments && !(isShort && !dueDate) && excessDeposit === 0;
  const debtDueDate = dueDate?.toISOString();
  const partHint = useMissing(!hasPayments && excessDeposit === 0);

  const changeMoney = (change: Partial<ReceivedMoney>) => {
    // While a sale is being recorded, the page shows what is recorded.
    if (!isRunning()) setMoney({ ...money, ...change });
  };

  const finalise = (changeHandling?: ChangeHandling) =>
    submit(() =>
      recordSale({
        businessId: params.businessId,
        createdByUserId: params.userId,
        items: params.items,
        encaissements: payments,
        customerId,
        changeHandling,
        sourceMessageId: params.sourceMessageId,
        paidOnline: params.paidOnline,
        debtDueDate,
      }),
    );

  const askForCustomer = (
    reason: CustomerIdParams['reason'],
    rest: Pick<CustomerIdParams, 'changeHandling' | 'debtDueDate'> = {},
  ) => {
    if (isRunning()) return;
    const { customerId: _, ...sale } = params;
    navigation.navigate('CustomerId', { ...sale, encaissements: payments, reason, ...rest });
  };

  const chargeShort = () => (customerId ? finalise() : askForCustomer('DEBT', { debtDueDate }));
  const goBack = () => {
    // Nobody leaves a sale that is being recorded: from the cart it could be charged again.
    if (isRunning()) return;
    if (overpaid) setOverpaid(null);
    else navigation.goBack();
  };
  useBackKey(goBack);

  return {
    totalAmount,
    paidOnline,
    leftToCollect,
    /** What the deposit is above the sale, which can't be recorded like that. */
    excessDeposit,
    received,
    difference,
    isShort,
    /** A debt needs the day on which it is to be collected. */
    asksDate: isShort && hasPayments,
    busy,
    error,

    money,
    setTyped: (typed: string) => changeMoney({ typed }),
    setMethod: (method: ReceivedMoney['method']) => changeMoney({ method }),
    canAdd: currentPayments(money).length > money.added.length,
    addTyped: () => changeMoney({ added: currentPayments(money), typed: '' }),
    remove: (position: number) =>
      changeMoney({ added: money.added.filter((_, index) => index !== position) }),
    dueDate,
    setDueDate: (day: Date) => {
      if (!isRunning()) setDueDate(day);
    },

    canCharge,
    askForPart: partHint.ask,
    lacksPart: partHint.isShown,
    charge: () => {
      if (isRunning()) return;
      if (isShort) void chargeShort();
      else if (difference > 0) setOverpaid(payments);
      else void finalise();
    },
    canAssociate: canCharge && !customerId && difference <= 0,
    associate: () => (isShort ? chargeShort() : askForCustomer('REGULAR')),

    isChangeStep: overpaid !== null,
    goBack,
    changeReturned: () => finalise('RETURNED_IMMEDIATELY'),
    changeToReturn: () => (customerId ? finalise('TO_RETURN_LATER') : askForCustomer('CHANGE_DUE')),
    associateOverpaid: () => askForCustomer('REGULAR', { changeHandling: 'RETURNED_IMMEDIATELY' }),
  };
}

export type Payment = ReturnType<typeof usePayment>;
