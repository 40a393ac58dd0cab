import type { ComplaintSourceType } from '@/api/complaints';
import type { CardLine, InteractionMessage } from '@/api/conversations';
import type { NetworkOrder, OrderLine } from '@/api/orders';
import type { CartLine } from '@/navigation/params/sales';
import { getBusinessById } from '@/services/accounts/businesses';
import { getArticleById } from '@/services/catalogue/articles';
import { isSameMoney } from '@/services/shop/money';
import { isCancelled, isCashedIn } from '@/services/shop/orderState';

export const carriesOrder = ({ order_data }: InteractionMessage): boolean =>
  Array.isArray(order_data) && order_data.length > 0;

export type MessageAction =
  | 'checkout'
  | 'startDelivery'
  | 'completeDelivery'
  | 'acceptRequest'
  | 'startService'
  | 'markServiceDone'
  | 'followLocation'
  | 'cancelAsClient'
  | 'cancelAsBusiness'
  | 'viewStatus'
  | 'complain';

interface Asker {
  /** On the buyer's side. */
  isMine: boolean;
  /** A sale was made from it on this phone, or on another one of the shop. */
  isSold: boolean;
  /** That sale was cancelled here, which the service hasn't heard yet. */
  isTakenBack?: boolean;
  mayDeliver: boolean;
  /** Who may not buy for a business doesn't give up its deposits either. */
  mayBuy: boolean;
}

/** What the user can do with an order now, in the order in which it is offered. */
export function computeMessageActions(
  order: NetworkOrder,
  { isMine, isSold, isTakenBack = false, mayDeliver, mayBuy }: Asker,
): MessageAction[] {
  const isService = order.order_type === 'SERVICE';
  const isPaid = isSold || (isCashedIn(order) && !isTakenBack);
  const handles = mayDeliver && !isMine;
  const canCancel =
    order.is_reservation && order.request_status !== 'RENDU' && !isCancelled(order) && !isPaid;
  const steps: [MessageAction, boolean][] = [
    ['checkout', !isMine && !isPaid && !isCancelled(order)],
    ['startDelivery', handles && !isService && order.delivery_status === 'NON_DEMARREE'],
    [
      'completeDelivery',
      handles && !isService && order.delivery_status !== 'NON_DEMARREE' && order.delivery_status !== 'LIVREE',
    ],
    ['acceptRequest', handles && isService && order.request_status === 'DEMANDE'],
    ['startService', handles && isService && order.request_status === 'ACCEPTEE'],
    ['markServiceDone', handles && isService && order.request_status === 'EN_COURS'],
    ['followLocation', handles && isService && order.delivery_latitude != null],
    ['cancelAsClient', canCancel && isMine && mayBuy],
    ['cancelAsBusiness', canCancel && handles],
    ['viewStatus', true],
    // Against the seller.
    ['complain', isMine],
  ];
  return steps.filter(([, isOffered]) => isOffered).map(([action]) => action);
}

export function toComplaintSource(order: NetworkOrder): ComplaintSourceType {
  if (order.is_reservation) return 'RESERVATION';
  return order.order_type === 'SERVICE' ? 'REQUEST' : 'ORDER';
}

const FOREIGN_ORDER = "Cette commande concerne un autre commerce. Ouvrez ce commerce pour l'encaisser.";

/**
 * The cart with which an order is cashed in, at the prices that both sides have read on its card. Its lines come from
 * someone else's phone, and the open business may be another one than the seller.
 */
export async function readOrderedCart(
  lines: readonly OrderLine[],
  order: Pick<NetworkOrder, 'business_id'>,
  businessId: string | null,
  card: InteractionMessage['card_data'] = null,
): Promise<CartLine[]> {
  if (order.business_id !== businessId) throw new Error(FOREIGN_ORDER);
  const cart: CartLine[] = [];
  for (const { articleId, quantity } of lines) {
    const article = await getArticleById(articleId);
    if (!article) throw new Error('Un article de cette commande a ete supprime depuis.');
    if (article.business_id !== businessId) throw new Error(FOREIGN_ORDER);
    if (typeof quantity !== 'number' || !Number.isFinite(quantity) || quantity <= 0) {
      throw new Error(`La quantité commandée de « ${article.name} » est illisible.`);
    }
    cart.push({ article, quantity });
  }
  const business = await getBusinessById(businessId);
  const isAgreed = card?.kind === 'ORDER' && isSameMoney(card.currency, business?.default_currency);
  return isAgreed && listsSame(card.lines, cart)
    ? cart.map((line, index) => ({ ...line, unitPrice: card.lines[index]!.amount / line.quantity }))
    : cart;
}

/** Whether a card's lines are those of the cart, one by one. An article may have got another name since. */
function listsSame(lines: readonly CardLine[], cart: readonly CartLine[]): boolean {
  const names = cart.map(({ article }) => article.name);
  return (
    lines.length === cart.length &&
    lines.every(
      ({ quantity, name, amount }, index) =>
        quantity === cart[index]!.quantity &&
        Number.isFinite(amount) &&
        amount >= 0 &&
        (name === names[index] || !names.includes(name)),
    )
  );
}
