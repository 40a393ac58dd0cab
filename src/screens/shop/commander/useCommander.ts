import { useEffect, useState } from 'react';
import { createOrderForImmediatePayment, payOrderImmediately } from '@/api/checkout';
import { nowISO } from '@/db/ids';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { followOrder } from '@/services/shop/boughtOrders';
import { boughtLines, getCartTotal, orderLines } from '@/services/shop/cart';
import { countsInF } from '@/services/shop/money';
import type { Paid } from '@/services/shop/payments';
import type { PurchaseBooks } from '@/services/shop/purchaseBooks';
import type { OrderToPay, Purchase } from '@/services/shop/purchaseNotes';
import { type SentOrder, submitStructuredOrder } from '@/services/shop/structuredOrder';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useMissing } from '@/ui/useMissing';
import { orderingAs, readBuyer, useBalance, usePlace } from '../checkout/useBuyer';
import { sendPlace, usePurchase } from '../checkout/usePurchase';
import { useQuestions } from '../checkout/useQuestions';
import type { Buyer } from '../checkout/WithBuyer';
import { type DeliveryDay, deliveryDate, deliveryLines, orderText } from './orderText';

type Mode = 'COD' | 'IMMEDIATE';

/** How it ended: `paid` at once, or sent to be paid on delivery. */
export type Outcome = { paid: Paid | null; note: string | null };

export function useCommander(buyer: Buyer) {
  const { businessId, businessName, cartLines, currency, reapproFor } = useParams<'Commander'>();
  const { t, language } = useTranslation();
  const { userId } = useSession();
  const money = useAmountFormat();
  const { submit, busy, error, visit, pay, settleEarlier, isOnlyOrder, describeSent, describeEarlier } =
    usePurchase();
  const place = usePlace(buyer, t('commander.locationCapturedText'));
  const balance = useBalance(buyer);

  const [quantities, setQuantities] = useState<Record<string, number>>({});
  const lines = cartLines
    .map((line) => ({ ...line, quantity: quantities[line.article.id] ?? line.quantity }))
    .filter(({ quantity }) => quantity > 0);
  const total = getCartTotal(lines);

  const [day, setDay] = useState<DeliveryDay | null>(null);
  const [pickedDate, setPickedDate] = useState<Date | null>(null);
  const [comment, setComment] = useState('');
  const asked = useQuestions(cartLines);
  const [outcome, setOutcome] = useState<Outcome | null>(null);

  // The service holds money in F alone.
  const takesOnlinePayment = countsInF(currency);
  const canPayNow = takesOnlinePayment && balance !== undefined && balance >= total;
  const [mode, setMode] = useState<Mode | null>(null);
  useEffect(() => {
    // Whoever has the money pays at once. With a day, the button can be pressed: it no longer changes under the finger.
    if (canPayNow && total > 0 && !day) setMode((chosen) => chosen ?? 'IMMEDIATE');
  }, [balance]);

  const hasDay = day !== null && (day !== 'CUSTOM' || pickedDate !== null);
  const dayHint = useMissing(!hasDay);

  const items = lines.map(({ article, quantity }) => ({ articleId: article.id, quantity }));
  const purchase: Purchase = {
    buyerId: buyer.id,
    sellerId: businessId,
    sellerName: businessName,
    lines: items,
  };

  const readWish = async () => {
    const { phone } = await readBuyer(buyer);
    const { questions, answers } = asked;
    return { phone, comment, questions, answers, date: deliveryDate(day ?? 'TODAY', pickedDate) };
  };

  const orderOnDelivery = async () => {
    const messageContent = orderText(businessName, lines, await readWish(), { t, language, money });
    const { paid, mayOrder } = await settleEarlier(purchase, messageContent);
    if (paid) return finish(paid);
    if (!mayOrder) return;
    const order = {
      userId,
      buyer: orderingAs(buyer),
      sellerBusinessId: businessId,
      messageContent,
      orderItems: orderLines(lines),
      deliveryLocation: place.place,
      customFieldAnswers: asked.answers,
    };
    const sent = await submitStructuredOrder(order, visit);
    if (!sent.success) throw new Error(sent.errorMessage ?? t('commander.genericError'));
    setOutcome({ paid: null, note: describeSent(sent, { sellerName: businessName, shownAmount: total }) });
    // The seller has the order: whatever the phone can't note of it, it must not be sent again. Nobody waits for it.
    followSent(sent).catch((failure) => console.warn('[commande] suivi non écrit', failure));
  };

  const followSent = async ({ interaction, messageId }: Extract<SentOrder, { success: true }>) => {
    if (buyer.isPersonal) return;
    await followOrder(
      {
        businessId: buyer.id,
        userId,
        sellerId: businessId,
        sellerName: businessName,
        interactionId: interaction.id,
        restocking: reapproFor && boughtLines(lines),
        restockedArticleId: reapproFor?.articleId,
      },
      messageId ? { messageId } : null,
    );
  };

  const makeOrder = async (): Promise<OrderToPay> => {
    const buyerId = buyer.isPersonal ? undefined : buyer.id;
    const { data, errorMessage } = await createOrderForImmediatePayment(businessId, items, buyerId);
    if (!data) throw new Error(errorMessage ?? t('commander.genericError'));
    await sendPlace(data.interactionId, place.place);
    return { orderId: data.orderId, interactionId: data.interactionId, amount: data.totalAmount };
  };

  const booksOf = ({ orderId, interactionId, amount }: OrderToPay): PurchaseBooks => ({
    businessId: buyer.id,
    userId,
    sellerId: businessId,
    sellerName: businessName,
    orderId,
    interactionId,
    amount,
    kind: 'goods',
    paidAt: nowISO(),
    lines: boughtLines(lines),
    isRestocking: Boolean(reapproFor),
    restockedArticleId: reapproFor?.articleId,
  });

  const payNow = async () => {
    const paid = await pay({
      purchase,
      shownAmount: total,
      check: () => isOnlyOrder(purchase),
      order: makeOrder,
      pay: payOrderImmediately,
      books: buyer.isPersonal ? undefined : booksOf,
      message: async () => deliveryLines(await readWish(), t, language).join('\n'),
    });
    if (paid) finish(paid);
  };

  const finish = (paid: Paid) => setOutcome({ paid, note: describeEarlier(paid) });

  return {
    lines,
    total,
    balance,
    takesOnlinePayment,
    canPayNow,
    mode: mode ?? 'COD',
    setMode,
    place,
    comment,
    setComment,
    asked,
    day,
    pickedDate,
    setPickedDate,
    outcome,
    busy,
    error,
    canSubmit: hasDay && lines.length > 0,
    askForDay: dayHint.ask,
    lacksDay: dayHint.isShown,
    chooseDay: (choice: DeliveryDay) => {
      setDay(choice);
      if (choice !== 'CUSTOM') setPickedDate(null);
    },
    setQuantity: (articleId: string, quantity: number) =>
      setQuantities((changed) => ({ ...changed, [articleId]: quantity })),
    confirm: () => submit(mode === 'IMMEDIATE' ? payNow : orderOnDelivery),
  };
}
