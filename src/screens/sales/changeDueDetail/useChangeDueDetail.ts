import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { nowISO } from '@/db/ids';
import { useTranslation } from '@/i18n/I18nProvider';
import type { ChangeReturnReceiptParams } from '@/navigation/params/sales';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { LONGEST_WAIT_MS, useNewsFirst } from '@/navigation/useNewsFirst';
import { inTime } from '@/services/inTime';
import { getChangeDueDetail, returnChange } from '@/services/sales/changeReturns';
import type { SaleOrigin } from '@/services/sales/saleOrigin';
import { countsInF } from '@/services/shop/money';
import {
  findUnheardAmount,
  hearOfEarlierPayment,
  isPaymentUnheard,
  payIntoWallet,
} from '@/sync/changePaidByWallet';
import { useSorimoConfirm } from '@/ui/confirm';
import { friendlyError } from '@/ui/friendlyError';
import { amountText, readAmount } from '@/ui/typedAmounts';
import { useAmountFormat, useShownCurrency } from '@/ui/useAmountFormat';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useIdentityOf } from '@/ui/useIdentityOf';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import { previewReturn } from './changeReturn';

/** One change due, and the part of it that is being handed back. */
export function useChangeDueDetail() {
  const navigation = useNavigation();
  const { t, language } = useTranslation();
  const money = useAmountFormat();
  // Wallets are in F: nobody knows what change in cedis is there.
  const isInF = countsInF(useShownCurrency());
  const confirm = useSorimoConfirm();
  const payer = useParams<'ChangeDueDetail'>();
  const { businessId, userId, changeDueId } = payer;
  const { data: detail, reload } = useRecords(`changeDue:${changeDueId}`, () =>
    getChangeDueDetail(changeDueId),
  );
  const customer = useIdentityOf(detail?.customerPhone, detail?.customerName);
  // It leaves the business's online balance, as a withdrawal does.
  const { allowed: mayMoveMoney } = useBusinessPermission(businessId, userId, 'TRESORERIE_GERER');
  const [typedAmount, setTyped] = useState<string | null>(null);
  const [confirming, setConfirming] = useState(false);
  const [paying, setPaying] = useState<'cash' | 'wallet'>('cash');
  const { busy, error, submit, showError } = useSubmission();

  const remaining = detail?.changeDue.remaining_due;
  // Until somebody types, the field offers all that is left.
  const typed = typedAmount ?? (remaining === undefined ? '' : amountText(remaining, language));
  const preview = previewReturn(typed, remaining ?? 0);
  useFocusEffect(
    useCallback(() => {
      setTyped(null);
      setConfirming(false);
    }, []),
  );
  useEffect(() => setConfirming(false), [remaining]);

  const readRemaining = async () => (await getChangeDueDetail(changeDueId))?.changeDue.remaining_due;
  const isStillOwed = useNewsFirst({
    businessId,
    userId,
    question: confirming ? 'confirm' : 'amount',
    sum: { shown: remaining, read: readRemaining, reload },
  });

  /** Holds the buttons only when there was one: on a slow phone, the first press would be lost to the looking. */
  const hearOfPayment = async () => {
    if (!(await isPaymentUnheard(payer))) return;
    await submit(() => inTime(hearOfEarlierPayment(payer).finally(reload), LONGEST_WAIT_MS));
  };
  useEffect(() => {
    hearOfPayment().catch((failure) => console.warn('[monnaie]', failure));
  }, []);

  const showReceipt = (
    returned: Omit<ChangeReturnReceiptParams, 'businessId' | 'userId' | keyof SaleOrigin>,
  ) => {
    const { changeDue: _, saleId: __, previousReturns: ___, ...origin } = detail!;
    const params = { businessId, userId, ...origin, ...returned };
    if (navigation.isFocused()) {
      navigation.reset({ index: 0, routes: [{ name: 'ChangeReturnReceipt', params }] });
    }
  };

  /** Whether no payment into the wallet may have gone out, or the change is handed over nevertheless. */
  const mayPayInCash = async () => {
    const heard = await inTime(hearOfEarlierPayment(payer), LONGEST_WAIT_MS);
    const amount = heard === 'late' ? await findUnheardAmount(payer) : heard;
    return (
      amount === null ||
      confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('changeDetail.maybePaidTitle'),
        message: t('changeDetail.maybePaid', { amount: money(amount) }),
        confirmLabel: t('changeDetail.cashAnyway'),
        cancelLabel: t('common.wait'),
      })
    );
  };

  const returnInCash = () => {
    setPaying('cash');
    return submit(async () => {
      if (!(await mayPayInCash()) || !(await isStillOwed())) return;
      const { receipt, amountReturned, remainingDue } = await returnChange(
        changeDueId,
        preview.amount,
        userId,
      );
      const { receipt_number: receiptNumber, generated_at: generatedAt } = receipt;
      showReceipt({ receiptNumber, amountReturned, remainingDue, generatedAt });
    });
  };

  const returnByWallet = () => {
    setPaying('wallet');
    return submit(async () => {
      const { reply, settled } = await payIntoWallet(payer, preview.amount);
      const { success, data, errorMessage } = reply;
      if (success && data) {
        showReceipt({
          receiptNumber: data.receiptNumber,
          amountReturned: data.amountReturned,
          remainingDue: data.remainingDue,
          generatedAt: nowISO(),
          walletRecipientName: data.recipientName ?? undefined,
          walletCommission: data.commission,
          walletNetAmount: data.netAmount,
        });
        return;
      }
      const failure = t('changeDetail.walletError', {
        detail: friendlyError(errorMessage ?? 'Erreur inconnue.'),
      });
      showError(failure);
      // The money may have gone out although no answer came: nobody pays again before that is known.
      await settled;
      if ((await readRemaining()) === remaining) throw new Error(failure);
      await reload();
    });
  };

  return {
    detail,
    /** Who can be paid into their wallet by this user. */
    recipient: mayMoveMoney && isInF ? customer : null,
    typed,
    setTyped: (text: string) => {
      setTyped(text);
      if (readAmount(text) !== readAmount(typed)) setConfirming(false);
    },
    preview,
    confirming,
    askToConfirm: () => setConfirming(true),
    cancel: () => {
      showError(null);
      setConfirming(false);
    },
    busy,
    paying: busy ? paying : null,
    error,
    returnInCash,
    returnByWallet,
    openSale: () => navigation.navigate('SaleDetail', { businessId, userId, saleId: detail!.saleId }),
  };
}

export type ChangeDueDetail = ReturnType<typeof useChangeDueDetail>;
