import { useEffect, useState } from 'react';
import { setDeliveryLocation } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import type { GeoPoint } from '@/platform/mapTypes';
import { useSession } from '@/services/accounts/session';
import { formatDateTime } from '@/services/dates';
import { newTill, type Paid, type Payment } from '@/services/shop/payments';
import { useSorimoConfirm } from '@/ui/confirm';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';
import { sendOrderReceiptAuto } from './sendOrderReceiptAuto';

interface Wanted extends Omit<Payment, 'accepts'> {
  /** What the screen says that it costs. */
  shownAmount: number;
}

/** The paying part of every checkout: one press at a time, each purchase once. */
export function usePurchase() {
  const { t, language } = useTranslation();
  const { userId, currency } = useSession();
  const money = useAmountFormat();
  const confirm = useSorimoConfirm();
  const submission = useSubmission();
  const [till] = useState(() => newTill(userId));
  useEffect(() => till.attend(), [till]);

  /** Nobody pays an amount that was never shown. */
  const accepts = (shown: number) => async (amount: number) =>
    Math.round(amount * 100) === Math.round(shown * 100) ||
    confirm({
      icon: 'alert-circle-outline',
      tone: 'neutral',
      title: t('checkout.priceChangedTitle'),
      message: t('checkout.priceChanged', { new: money(amount), old: money(shown) }),
      confirmLabel: t('boutique.pay'),
      cancelLabel: t('common.cancel'),
    });

  return {
    ...submission,
    settleEarlier: till.settleEarlier,
    pay: ({ shownAmount, ...payment }: Wanted): Promise<Paid | null> =>
      till.pay({ ...payment, accepts: accepts(shownAmount) }),
    /** What a payment of an earlier visit was: the buyer may believe that it never took place. */
    describeEarlier: ({ earlier }: Paid): string | null =>
      earlier &&
      t('checkout.alreadyPaid', {
        amount: money(earlier.amount),
        name: earlier.sellerName,
        date: formatDateTime(earlier.sentAt, language),
      }),
    /** Goes on by itself; the screen may close. */
    sendReceipt: (orderId: string) => {
      sendOrderReceiptAuto(orderId, t, language, currency || 'XOF');
    },
  };
}

/** An order goes without its place when that can't be sent. */
export const sendPlace = async (interactionId: string, place: GeoPoint | null): Promise<void> => {
  if (place) await setDeliveryLocation(interactionId, place.latitude, place.longitude);
};
