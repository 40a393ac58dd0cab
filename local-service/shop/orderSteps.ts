/*
 * Moves an order along its delivery or its service, one state at a time. Both functions ask isNext
 * first, which throws when a state would be skipped and says no when the state was already
 * reached. Only a real step goes on to changeOrder, which gets the new state together with its
 * event. A delivery step then tells the buyer by a message, while a service step looks after the
 * kept hour and the deposit.
 */
import type { MessageCardKind } from '@/api/conversations';
import type { OrderDeliveryStatus, OrderEventType, OrderRequestStatus } from '@/api/orders';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import { postMessage } from '../network/messages';
import { refuse } from '../refusals';
import { keepHour } from './availability';
import { releaseBookingSlot } from './calendar';
import { changeOrder, currencyOf, type Order } from './orders';
import { settleDeposit } from './settlement';

/**
 * The order of the entries is the rule itself: isNext works with their positions.
 */
const DELIVERY: readonly OrderDeliveryStatus[] = ['NON_DEMARREE', 'EN_COURS', 'LIVREE'];
const SERVICE: readonly OrderRequestStatus[] = ['DEMANDE', 'ACCEPTEE', 'EN_COURS', 'RENDU'];

/** Whether the order has still to take the step: one after the other, and one that is repeated changes nothing. */
function isNext<Status>(steps: readonly Status[], current: Status | null, wanted: Status): boolean {
  // From NON_DEMARREE to LIVREE is 2 - 0 = 2, a skipped step, and is refused. From LIVREE back to
  // EN_COURS is 1 - 2 = -1, which counts as already done.
  const distance = steps.indexOf(wanted) - steps.indexOf(current!);
  // A state outside the list, such as ANNULEE for a cancelled service, has position -1 and must
  // not be taken for the place before the first step.
  if (current === null || !steps.includes(current) || distance > 1) {
    throw refuse(409, "Cette commande n'en est pas là.");
  }
  return distance === 1;
}

const DELIVERY_EVENTS: Record<string, [OrderEventType, MessageCardKind, string]> = {
  EN_COURS: ['LIVRAISON_DEMARREE', 'DELIVERY_STARTED', 'est en route.'],
  LIVREE: ['LIVRAISON_EFFECTUEE', 'DELIVERED', 'est livrée.'],
};

/** Returns the state reached. The buyer reads of it in the conversation. */
export function takeDeliveryStep(
  db: ServiceDatabase,
  order: Order,
  wanted: OrderDeliveryStatus,
  /** Who brings it. */
  userId?: string,
): OrderDeliveryStatus {
  // Leaves before the event and the message, so a second tap on the phone announces nothing twice.
  if (!isNext(DELIVERY, order.delivery_status, wanted)) return order.delivery_status!;
  const [event, kind, words] = DELIVERY_EVENTS[wanted]!;
  changeOrder(db, order, { delivery_status: wanted }, event);
  postMessage(
    db,
    { id: order.conversation_id },
    {
      senderId: order.business_id,
      writerId: userId,
      content: `Votre commande N° ${order.number} ${words}`,
      card: {
        kind: kind as 'DELIVERED',
        currency: currencyOf(db, order),
        lines: JSON.parse(order.lines),
        orderNumber: order.number,
        businessName: findIdentity(db, order.business_id)?.name ?? '',
      },
    },
  );
  return wanted;
}

const SERVICE_EVENTS: Partial<Record<OrderRequestStatus, OrderEventType>> = {
  ACCEPTEE: 'DEMANDE_ACCEPTEE',
  EN_COURS: 'SERVICE_DEMARRE',
  RENDU: 'SERVICE_RENDU',
};

/** Returns the state reached. */
export function takeServiceStep(
  db: ServiceDatabase,
  order: Order,
  wanted: OrderRequestStatus,
): OrderRequestStatus {
  if (!isNext(SERVICE, order.request_status, wanted)) return order.request_status!;
  changeOrder(db, order, { request_status: wanted }, SERVICE_EVENTS[wanted]);
  // Accepting is what claims the hour the buyer wished for; a mere request holds none.
  if (wanted === 'ACCEPTEE') keepHour(db, order);
  // The end of the service frees its slot and settles the deposit with nothing going back to the
  // buyer.
  if (wanted === 'RENDU') {
    releaseBookingSlot(db, order.id);
    settleDeposit(db, order, { trigger: 'FULL_PAYMENT', refund: 0 });
  }
  return wanted;
}
