import { getOrderByMessage } from '@/api/orders';
import { inTime } from '@/services/inTime';
import { ALREADY_SOLD, findSoldOrders } from '@/services/sales/soldOrders';
import { isCancelled, isCashedIn } from '@/services/shop/orderState';
import { pullAnew } from './pull';

/** Nobody lets a customer wait longer at the till. */
const LONGEST_WAIT_MS = 3_000;

interface Till {
  businessId: string;
  userId: string;
}

/**
 * Stops a sale whose order has been cashed in on another phone of the shop, or cancelled, since this one has heard of
 * it. Without an answer in time nobody knows, and the sale goes on.
 */
export async function checkOrder(messageId: string, till: Till): Promise<void> {
  const obstacle = findObstacle(messageId, till).catch(() => null);
  const reason = await inTime(obstacle, LONGEST_WAIT_MS);
  if (reason && reason !== 'late') throw new Error(reason);
}

async function findObstacle(messageId: string, { businessId, userId }: Till): Promise<string | null> {
  const { data, offline } = await getOrderByMessage(messageId);
  const order = offline ? null : data?.order;
  if (!order) return null;
  if (isCancelled(order)) return 'Cette réservation a été annulée.';
  const { takenBack } = await findSoldOrders([messageId]);
  if (isCashedIn(order)) return takenBack.length > 0 ? null : ALREADY_SOLD;
  // A service that doesn't tell what was sold says nothing of a sale on credit: that one comes with the records.
  if (order.sold_lines === undefined) await pullAnew(businessId, userId);
  return null;
}
