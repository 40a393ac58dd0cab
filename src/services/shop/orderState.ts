import type { NetworkOrder } from '@/api/orders';

// How an order stands, as its two sides read it. The seller's till may have sold something else than was ordered, or
// only a part of it.

type Amounts = Pick<NetworkOrder, 'payment_status'> & Partial<NetworkOrder>;

/** What an order costs: what was sold, as soon as something was. */
export const getCost = ({ sold_lines, total_amount }: Omit<Amounts, 'payment_status'>): number =>
  sold_lines?.length
    ? sold_lines.reduce((sum, line) => sum + line.quantity * line.unit_price, 0)
    : (total_amount ?? 0);

/** Whether anything was paid, be it only a deposit. The service may have any other word for an unpaid order. */
export const hasPaid = ({ payment_status }: Pick<Amounts, 'payment_status'>): boolean =>
  payment_status === 'PAYEE' || payment_status === 'RESERVATION_PAYEE';

/** What was paid with the booking, before the seller's till had anything. */
export const getDeposit = (order: Amounts): number =>
  hasPaid(order) && order.is_reservation !== false ? (order.reservation_price ?? 0) : 0;

/** What the buyer still has to pay. */
export function getLeftToPay(order: Amounts): number {
  if (order.payment_status === 'PAYEE') return 0;
  return Math.max(0, getCost(order) - (order.paid_amount ?? getDeposit(order)));
}

export const isCancelled = (order: Partial<NetworkOrder>): boolean =>
  Boolean(order.cancelled_at) || order.request_status === 'ANNULEE';

/** Nothing more happens to it. */
export const isSettled = (order: NetworkOrder): boolean =>
  (isCancelled(order) && order.refund_status !== 'PENDING') ||
  (order.payment_status === 'PAYEE' &&
    (order.delivery_status === 'LIVREE' || order.request_status === 'RENDU'));

/** Whether the seller's till has had its price, or a part of it. */
export const isCashedIn = ({ payment_status, sold_lines }: Amounts): boolean =>
  payment_status === 'PAYEE' || Boolean(sold_lines?.length);
