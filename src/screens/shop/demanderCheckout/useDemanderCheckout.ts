import { useState } from 'react';
import { checkPurchasePaymentStatus, createReservationOrder, payOrderImmediately } from '@/api/checkout';
import { checkBusinessAvailability, setCustomFieldAnswers } from '@/api/conversations';
import { nowISO } from '@/db/ids';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { dayKey } from '@/services/dates';
import { inTime } from '@/services/inTime';
import { followOrder } from '@/services/shop/boughtOrders';
import { boughtLines, getCartTotal, orderLines } from '@/services/shop/cart';
import { countsInF } from '@/services/shop/money';
import type { Paid } from '@/services/shop/payments';
import type { PurchaseBooks } from '@/services/shop/purchaseBooks';
import type { OrderToPay, Purchase } from '@/services/shop/purchaseNotes';
import {
  isOrderUnanswered,
  openConversation,
  type StructuredOrder,
  submitStructuredOrder,
} from '@/services/shop/structuredOrder';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useMissing } from '@/ui/useMissing';
import { orderingAs, readBuyer, useBalance, usePlace } from '../checkout/useBuyer';
import { sendPlace, usePurchase } from '../checkout/usePurchase';
import { useQuestions } from '../checkout/useQuestions';
import type { Buyer } from '../checkout/WithBuyer';
import { appointmentLines, requestText } from './requestText';
import { isPast, isTaken, NOW, timesOf } from './slots';
import { useTerms } from './useTerms';

const POLLS = 6;
const POLL_MS = 1_200;
/** The money has left: a line that stalls since holds the buyer no longer than this. */
const LONGEST_WAIT_MS = 10_000;

/** A request for services, or, when each of them has a deposit, their reservation. */
export function useDemanderCheckout(buyer: Buyer) {
  const { businessId, businessName, currency, serviceLines: lines } = useParams<'DemanderCheckout'>();
  const { t, language } = useTranslation();
  const { userId } = useSession();
  const money = useAmountFormat();
  const { submit, busy, error, visit, pay, settleEarlier, isOnlyOrder, describeSent, describeEarlier } =
    usePurchase();

  const canReserve = countsInF(currency) && lines.every(({ article }) => article.reservation_price != null);
  const isStartup = lines.some(({ article }) => Boolean(article.deposit_startup_enabled));
  const needsPlace = lines.some(({ article }) => article.requires_gps);
  const total = getCartTotal(lines);
  const deposit = lines.reduce(
    (sum, { article, quantity }) => sum + (article.reservation_price ?? 0) * quantity,
    0,
  );

  const balance = useBalance(buyer);
  const place = usePlace(buyer, t('demanderCheckout.locationCapturedText'));
  const point = needsPlace ? place.place : null;
  const terms = useTerms(canReserve ? lines[0]?.article.id : undefined, {
    depositAmount: deposit,
    totalAmount: total,
  });
  const asked = useQuestions(lines);
  const { questions, answers } = asked;

  const [day, setDay] = useState<Date | null>(null);
  /** A slot, `NOW`, or nothing yet. */
  const [time, setTime] = useState<string | null>(null);
  const [comment, setComment] = useState('');
  const [isSlotTaken, setIsSlotTaken] = useState(false);
  /** What happened, with what the buyer may not expect. */
  const [done, setDone] = useState<string | null>(null);

  const successText = t('commander.successText', { businessName });

  const slot = time === NOW || isStartup ? null : time;
  const canSend = day !== null && (time !== null || isStartup);
  /** What a reservation still lacks, the first thing on the page first; a request needs no more than the day and the hour. */
  const findMissing = (): TextKey | null => {
    if (!day || (isStartup && isPast(day, null))) return 'checkout.chooseDay';
    if (!isStartup && (slot === null || isPast(day, slot))) return 'demanderCheckout.chooseTime';
    if (terms.status === 'failed') return 'demanderCheckout.contractRulesError';
    return terms.accepted ? null : 'demanderCheckout.acceptTerms';
  };
  const missing = findMissing();
  const reserveHint = useMissing(missing !== null);
  const requestHint = useMissing(!canSend);
  const purchase: Purchase = {
    buyerId: buyer.id,
    sellerId: businessId,
    sellerName: businessName,
    lines: lines.map(({ article, quantity }) => ({ articleId: article.id, quantity })),
    day: day ? dayKey(day) : undefined,
    time: slot,
  };
  const wish = { day, time: isStartup ? null : time, comment, questions, answers };

  /** Says on the screen when somebody else has the hour, or it is over. Where the service can't tell, it decides with the order. */
  const isSlotFree = async (): Promise<boolean> => {
    // The hour may have gone by while the screen was open.
    const isTooLate = day !== null && isPast(day, slot);
    setIsSlotTaken(isTooLate);
    if (isTooLate) return false;
    if (!day || !slot) return true;
    const { data } = await checkBusinessAvailability(businessId, dayKey(day));
    const taken = data ? isTaken(slot, terms.terms.durationMinutes, data) : false;
    setIsSlotTaken(taken);
    return !taken;
  };

  const sendRequest = async () => {
    const request: StructuredOrder = {
      userId,
      buyer: orderingAs(buyer),
      sellerBusinessId: businessId,
      messageContent: requestText(businessName, lines, wish, { t, language, money }),
      orderItems: orderLines(lines),
      deliveryLocation: point,
      serviceRequest: { requestedDate: day && dayKey(day), requestedTime: slot },
      customFieldAnswers: questions.length > 0 ? answers : null,
    };
    const { paid, mayOrder } = await settleEarlier(purchase, request.messageContent);
    if (paid) return finish(paid);
    if (!mayOrder || (!(await isOrderUnanswered(request)) && !(await isSlotFree()))) return;
    const sent = await submitStructuredOrder(request, visit);
    if (!sent.success) throw new Error(sent.errorMessage ?? t('commander.genericError'));
    setDone(describeSent(sent, { sellerName: businessName, shownAmount: total }) ?? successText);
    if (!buyer.isPersonal && sent.messageId) {
      const seller = { sellerId: businessId, sellerName: businessName, interactionId: sent.interaction.id };
      // The seller has the request, whatever the phone can't note of it. Nobody waits for it.
      followOrder({ businessId: buyer.id, userId, ...seller }, { messageId: sent.messageId }).catch(
        (failure) => console.warn('[demande] suivi non écrit', failure),
      );
    }
  };

  const canPay = async (isOrdered: boolean): Promise<boolean> => {
    if (!(await isOnlyOrder(purchase))) return false;
    // Its own deposit may have taken the hour and the money by now: the service knows.
    if (isOrdered) return true;
    if (!(await isSlotFree())) return false;
    if (balance !== undefined && balance < terms.terms.depositAmount) {
      throw new Error(t('demanderCheckout.balanceTooLow'));
    }
    return true;
  };

  const makeOrder = async (): Promise<OrderToPay | null> => {
    const started = await openConversation(orderingAs(buyer), businessId);
    if (!started.data) throw new Error(started.errorMessage ?? t('commander.genericError'));
    const interactionId = started.data.id;
    await sendPlace(interactionId, point);
    const said = comment.trim() ? { [t('catalogue.paramComment')]: comment.trim() } : {};
    await setCustomFieldAnswers(interactionId, { ...answers, ...said });

    const { name, phone } = await readBuyer(buyer);
    const created = await createReservationOrder({
      businessId,
      serviceLines: purchase.lines,
      requestedDate: dayKey(day!),
      requestedTime: slot,
      interactionId,
      customerName: name,
      customerPhone: phone,
      acceptedTerms: terms.terms,
      buyerIdentityId: buyer.id,
    });
    if (created.errorCode === 'RULES_CHANGED') {
      terms.replace(created.errorData);
      return null;
    }
    if (!created.data) throw new Error(created.errorMessage ?? t('commander.genericError'));
    return { orderId: created.data.orderId, interactionId, amount: terms.terms.depositAmount };
  };

  const payDeposit = async (orderId: string, key: string) => {
    const reply = await payOrderImmediately(orderId, key);
    if (reply.data?.transactionId) await inTime(waitForOperator(reply.data.transactionId), LONGEST_WAIT_MS);
    return reply;
  };

  const booksOf = ({ orderId, interactionId, amount }: OrderToPay): PurchaseBooks => ({
    businessId: buyer.id,
    userId,
    sellerId: businessId,
    sellerName: businessName,
    orderId,
    interactionId,
    amount,
    kind: 'deposit',
    paidAt: nowISO(),
    lines: boughtLines(lines),
  });

  const reserve = async () => {
    const paid = await pay({
      purchase,
      shownAmount: terms.terms.depositAmount,
      check: canPay,
      order: makeOrder,
      pay: payDeposit,
      books: buyer.isPersonal ? undefined : booksOf,
      message: async () => appointmentLines(wish, t, language).join('\n'),
    });
    if (paid) finish(paid);
  };

  const finish = (paid: Paid) => {
    const amount = money(terms.terms.depositAmount);
    setDone(describeEarlier(paid) ?? `${t('demanderCheckout.depositPaid', { amount })}\n${successText}`);
  };

  return {
    lines,
    total,
    canReserve,
    isStartup,
    needsPlace,
    balance,
    place,
    terms,
    asked,
    day,
    setDay: (chosen: Date) => {
      setDay(chosen);
      if (time && !timesOf(chosen).includes(time)) setTime(null);
    },
    time,
    setTime,
    comment,
    setComment,
    isSlotTaken,
    done,
    busy,
    error,
    canSend,
    askForRequest: requestHint.ask,
    askForReserve: reserveHint.ask,
    missing: reserveHint.isShown || requestHint.isShown ? missing : null,
    canReserveNow: missing === null && terms.status === 'read',
    /** Both buttons share one guard: a request and a reservation can't leave together. */
    sendRequest: () => submit(sendRequest),
    reserve: () => submit(reserve),
  };
}

export type ServiceCheckout = ReturnType<typeof useDemanderCheckout>;

/** A payment that the operator is still thinking about; whatever it says, the order stands. */
async function waitForOperator(transactionId: string): Promise<void> {
  for (let poll = 0; poll < POLLS; poll += 1) {
    const { success, data } = await checkPurchasePaymentStatus(transactionId);
    if (success && data && data.status !== 'pending') return;
    await new Promise((resolve) => setTimeout(resolve, POLL_MS));
  }
}
