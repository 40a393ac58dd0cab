import { useState } from 'react';
import { createStartupBudgetSelfSupplyOrder, payStartupBudget } from '@/api/checkout';
import { getOrderById, getOrderByMessage } from '@/api/orders';
import { nowISO } from '@/db/ids';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { askSupplierOffer } from '@/services/catalogue/supplierOffers';
import { countsInF } from '@/services/shop/money';
import type { PurchaseBooks } from '@/services/shop/purchaseBooks';
import type { OrderToPay } from '@/services/shop/purchaseNotes';
import { type StructuredOrder, startPaying, submitStructuredOrder } from '@/services/shop/structuredOrder';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { readBuyer } from '../checkout/useBuyer';
import { usePurchase } from '../checkout/usePurchase';

/** Why an offer can't be bought here. */
type Obstacle = 'offerUnavailable' | 'ruptureLabel' | 'otherCurrency' | 'unsupportedRequirement';

export function useStartupBudgetAchat() {
  const params = useParams<'StartupBudgetAchat'>();
  const { businessId, escrowId, quoteItemId, resourceName, availableAmount } = params;
  const { supplierBusinessId, supplierBusinessName, supplierArticleId } = params;
  const { t } = useTranslation();
  const { userId } = useSession();
  const money = useAmountFormat('books');
  const { submit, busy, error, pay, isOnlyOrder, describeEarlier } = usePurchase();
  const [quantity, setQuantity] = useState(1);
  /** What the screen says once it is paid. */
  const [done, setDone] = useState<string | null>(null);

  const {
    data: read,
    loading,
    reload,
  } = useCachedLoad(`offer:${supplierBusinessId}:${supplierArticleId}`, async () => {
    const reply = await askSupplierOffer(supplierBusinessId, supplierArticleId);
    return { offer: reply.data ?? null, error: reply.data ? null : (reply.errorMessage ?? '') };
  });
  const offer = read?.offer;
  const unitPrice = offer?.price ?? 0;
  const total = unitPrice * quantity;
  const missing = total - availableAmount;

  const obstacle = ((): Obstacle | null => {
    if (!offer) return null;
    if (!offer.found) return 'offerUnavailable';
    if (offer.availability === 'RUPTURE') return 'ruptureLabel';
    if (!offer.price) return 'offerUnavailable';
    if (!countsInF(offer.currency)) return 'otherCurrency';
    const asks = [
      offer.requiresDate,
      offer.requiresTime,
      offer.requiresPeopleCount,
      offer.requiresDuration,
      offer.requiresGps,
    ];
    return asks.some(Boolean) ? 'unsupportedRequirement' : null;
  })();

  const isOwnShelf = supplierBusinessId === businessId;
  const fail = (message?: string) => new Error(message || t('startupBudgetAchat.genericError'));

  const takeFromShelf = async (): Promise<OrderToPay> => {
    const { data, errorMessage } = await createStartupBudgetSelfSupplyOrder(
      businessId,
      supplierArticleId,
      quantity,
    );
    if (!data?.orderId) throw fail(errorMessage);
    const order = (await getOrderById(data.orderId)).data?.order;
    if (!order) throw fail();
    return { orderId: order.id, interactionId: '', amount: order.total_amount ?? total };
  };

  const supply: StructuredOrder = {
    userId,
    buyer: { type: 'BUSINESS', id: businessId },
    sellerBusinessId: supplierBusinessId,
    messageContent: [
      t('startupBudgetAchat.orderMessageTitle', { resourceName }),
      '',
      `${quantity} x ${resourceName} — ${money(total)}`,
      t('startupBudgetAchat.orderMessageFromBudget'),
    ].join('\n'),
    orderItems: [{ articleId: supplierArticleId, quantity, unitPrice }],
    isToBePaid: true,
  };

  const orderFromSupplier = async (): Promise<OrderToPay> => {
    const { place } = await readBuyer({ id: businessId, name: '', isPersonal: false });
    const sent = await submitStructuredOrder({ ...supply, deliveryLocation: place });
    if (!sent.success) throw fail(sent.errorMessage);
    const order = sent.messageId && (await getOrderByMessage(sent.messageId)).data?.order;
    if (!order) throw fail();
    return { orderId: order.id, interactionId: sent.interaction.id, amount: order.total_amount ?? total };
  };

  const booksOf = ({ orderId, interactionId, amount }: OrderToPay): PurchaseBooks => ({
    businessId,
    userId,
    sellerId: supplierBusinessId,
    sellerName: supplierBusinessName,
    orderId,
    interactionId,
    amount,
    kind: 'goods',
    paidAt: nowISO(),
    lines: [{ articleId: supplierArticleId, name: resourceName, quantity, unitLabel: null, unitPrice }],
  });

  const buy = async () => {
    const purchase = {
      buyerId: businessId,
      sellerId: supplierBusinessId,
      sellerName: supplierBusinessName,
      lines: [{ articleId: supplierArticleId, quantity }],
      escrowId,
    };
    const paid = await pay({
      purchase,
      check: () => isOnlyOrder(purchase, supply.messageContent),
      shownAmount: total,
      hasReceipt: !isOwnShelf,
      order: isOwnShelf ? takeFromShelf : orderFromSupplier,
      books: isOwnShelf ? undefined : booksOf,
      pay: async (orderId, key) => {
        await startPaying(supply);
        return payStartupBudget(orderId, { escrowId, quoteItemId }, key);
      },
    });
    if (!paid) return;
    setDone(
      describeEarlier(paid) ??
        t('startupBudgetAchat.successMessage', { resourceName, supplier: supplierBusinessName }),
    );
  };

  return {
    loading,
    /** Why the offer can't be read now. */
    readError: offer ? null : read?.error,
    reload,
    obstacle,
    unitPrice: money(unitPrice),
    total: money(total),
    available: money(availableAmount),
    missing: missing > 0 ? money(missing) : null,
    quantity,
    setQuantity,
    canConfirm: Boolean(offer) && !obstacle && missing <= 0,
    confirm: () => submit(buy),
    busy,
    error,
    done,
  };
}
