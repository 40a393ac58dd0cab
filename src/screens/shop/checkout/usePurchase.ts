import { useEffect, useRef, useState } from 'react';
import { setDeliveryLocation } from '@/api/conversations';
import { attend } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import type { GeoPoint } from '@/platform/mapTypes';
import { useSession } from '@/services/accounts/session';
import { formatDateTime } from '@/services/dates';
import { roundToCents } from '@/services/sales/saleMoney';
import { type AcceptsBoth, newCheckout, type Paid, type Payment } from '@/services/shop/payments';
import type { Purchase } from '@/services/shop/purchaseNotes';
import { findOrderOnItsWay, type SentOrder } from '@/services/shop/structuredOrder';
import { useSorimoConfirm } from '@/ui/confirm';
import { useAmountFormat, useShownCurrency } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';
import { sendReceipt } from './sendOrderReceiptAuto';

interface Wanted extends Omit<Payment, 'accepts' | 'acceptsBoth' | 'receipt'> {
  /** What the screen says that it costs. */
  shownAmount: number;
  /** Goods from one's own shelf bring none. */
  hasReceipt?: boolean;
}

const isSameAmount = (one: number, other: number): boolean => roundToCents(one) === roundToCents(other);

let before: Promise<void> = Promise.resolve();

/**
 * One purchase after the other, also when the screen of the first was left: nothing is noted of it until the service has
 * made its order, and whoever pressed again meanwhile would pay twice. `end` lets the next one begin.
 */
async function inTurn(task: (end: () => void) => Promise<unknown>): Promise<void> {
  const last = before;
  let end = () => {};
  before = new Promise((resolve) => {
    end = resolve;
  });
  await last;
  await task(end).finally(end);
}

/** The paying part of every checkout: one press at a time, each purchase once. */
export function usePurchase() {
  const { t, language } = useTranslation();
  const { userId } = useSession();
  const currency = useShownCurrency();
  const money = useAmountFormat();
  const askBuyer = useSorimoConfirm();
  const submission = useSubmission();
  const [checkout] = useState(() => newCheckout(userId, sendReceipt));
  useEffect(() => attend(checkout.visit), [checkout]);

  const endTurn = useRef(() => {});

  /** Whoever has left agrees to nothing more. */
  const confirm: typeof askBuyer = async (request) => !checkout.visit.isOver && askBuyer(request);

  /** Nobody pays an amount that was never shown. */
  const accepts = (shown: number) => async (amount: number) =>
    isSameAmount(amount, shown) ||
    confirm({
      icon: 'alert-circle-outline',
      tone: 'neutral',
      title: t('checkout.priceChangedTitle'),
      message: t('checkout.priceChanged', { new: money(amount), old: money(shown) }),
      confirmLabel: t('boutique.pay'),
      cancelLabel: t('common.cancel'),
    });

  const goesOnAnyway = (
    message: string,
    title = t('checkout.onItsWayTitle'),
    cancelLabel = t('common.wait'),
  ) =>
    confirm({
      icon: 'alert-circle-outline',
      tone: 'danger',
      title,
      message,
      cancelLabel,
      confirmLabel: t('checkout.orderAnyway'),
    });

  const acceptsBoth: AcceptsBoth = ({ amount, sellerName: name, sentAt, hasArrived }) => {
    const earlier = { amount: money(amount), name, date: formatDateTime(sentAt, language) };
    return hasArrived
      ? goesOnAnyway(t('checkout.paidBefore', earlier), t('checkout.paidBeforeTitle'), t('common.cancel'))
      : goesOnAnyway(t('checkout.paymentOnItsWay', earlier));
  };

  /** Whether no other order to this seller may be on its way, or the buyer wants this one as well. */
  const isOnlyOrder = async (purchase: Purchase, messageContent?: string) => {
    const order = await findOrderOnItsWay(userId, purchase, messageContent);
    const date = order && formatDateTime(order.sentAt, language);
    return !date || goesOnAnyway(t('checkout.orderOnItsWay', { name: purchase.sellerName, date }));
  };

  return {
    ...submission,
    submit: (task: () => Promise<unknown>) =>
      submission.submit(() =>
        inTurn((end) => {
          endTurn.current = end;
          return task();
        }),
      ),
    visit: checkout.visit,
    isOnlyOrder,
    pay: ({ shownAmount, hasReceipt = true, ...payment }: Wanted): Promise<Paid | null> =>
      checkout.pay({
        ...payment,
        pay: (orderId, key) => {
          // It is noted by now: who buys again is asked, and waits no longer for it.
          endTurn.current();
          return payment.pay(orderId, key);
        },
        accepts: accepts(shownAmount),
        acceptsBoth,
        receipt: hasReceipt ? { language, currency: currency || 'XOF' } : undefined,
      }),
    /**
     * To be asked before an order leaves that isn't paid here: it may have been paid already, by a press of which no
     * reply came, or still be. `mayOrder` is false while the buyer waits for that.
     */
    settleEarlier: async (
      purchase: Purchase,
      messageContent: string,
    ): Promise<{ paid?: Paid; mayOrder: boolean }> => {
      const { paid, unheard } = await checkout.settleEarlier(purchase);
      if (paid) return { paid, mayOrder: false };
      const isWanted = await checkout.isWantedToo(unheard, acceptsBoth);
      return { mayOrder: isWanted && (await isOnlyOrder(purchase, messageContent)) };
    },
    /** What the buyer of an order that was sent, to be paid later, may not expect. */
    describeSent: (
      { earlier, total }: Extract<SentOrder, { success: true }>,
      { sellerName: name, shownAmount }: { sellerName: string; shownAmount: number },
    ): string | null => {
      const changed = total !== undefined && !isSameAmount(total, shownAmount);
      const notes = [
        earlier && t('checkout.alreadyOrdered', { name, date: formatDateTime(earlier, language) }),
        changed && t('checkout.orderedAtNewPrice', { name, new: money(total), old: money(shownAmount) }),
      ];
      return notes.filter(Boolean).join(' ') || null;
    },
    /** What a payment of an earlier visit was: the buyer may believe that it never took place. */
    describeEarlier: ({ earlier }: Paid): string | null =>
      earlier &&
      t('checkout.alreadyPaid', {
        amount: money(earlier.amount),
        name: earlier.sellerName,
        date: formatDateTime(earlier.sentAt, language),
      }),
  };
}

/** An order goes without its place when that can't be sent. */
export const sendPlace = async (interactionId: string, place: GeoPoint | null): Promise<void> => {
  if (place) await setDeliveryLocation(interactionId, place.latitude, place.longitude);
};
