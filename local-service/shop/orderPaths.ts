/*
 * Opens orders to the people on either side of them and lets the seller's staff move them forward.
 * Every path first finds the order and checks the caller through show, then hands it to the module
 * that does the work. The steps of delivery and service ask for more: openAsSeller also wants the
 * right to handle orders in the selling business. Cancelling decides by the actor named in the
 * body which of the two sides the caller must belong to.
 */
import type {
  acceptServiceRequest,
  cancelReservationOrder,
  completeDelivery,
  getOrderById,
  getOrderByMessage,
  getOrderEvents,
  getReservationContract,
  getStartupBudgetSpends,
  markServiceDone,
  startDelivery,
  startService,
} from '@/api/orders';
import { roleAllows } from '@/services/accounts/rolePermissions';
import { openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import { openTrade } from '../network/conversations';
import type { Paths, PersonalCall } from '../paths';
import { refuse } from '../refusals';
import { cancelReservation } from './cancelReservation';
import { takeDeliveryStep, takeServiceStep } from './orderSteps';
import { contractOf, findOrder, listEvents, type Order, toNetworkOrder } from './orders';
import { buyerOf } from './purchases';
import { listSpends } from './startupBudgets';

/** What the two sides of an order see of it, and what the seller does for it. */
export function addOrderPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  // Takes undefined too, so the lookups by id and by message share one 404. The order is returned
  // only after the caller has passed the check.
  const show = ({ userId }: PersonalCall, order: Order | undefined): Order => {
    if (!order) throw refuse(404, 'Commande introuvable.');
    // What a business takes from its own shelf stands in no conversation.
    if (order.conversation_id) openTrade(db, userId, order.conversation_id);
    else openBusiness(db, userId, order.buyer_id);
    return order;
  };
  const open = (call: PersonalCall): Order => show(call, findOrder(db, 'id', call.param('id')));
  // Being on a side of the trade is not enough here, because the buyer passes open as well. The
  // second check looks at the selling business alone.
  const openAsSeller = (call: PersonalCall): Order => {
    const order = open(call);
    checkHandlesOrders(db, call.userId, order.business_id);
    return order;
  };

  signedIn.get<typeof getOrderByMessage>('/orders/by-message/:messageId', (call) => ({
    order: toNetworkOrder(db, show(call, findOrder(db, 'message_id', call.param('messageId')))),
  }));
  signedIn.get<typeof getOrderById>('/orders/:id', (call) => ({ order: toNetworkOrder(db, open(call)) }));
  signedIn.get<typeof getOrderEvents>('/orders/:id/events', (call) => ({
    events: listEvents(db, open(call)),
  }));
  signedIn.get<typeof getReservationContract>('/orders/:id/contract', (call) => ({
    contract: contractOf(open(call)),
  }));
  signedIn.get<typeof getStartupBudgetSpends>('/orders/:id/startup-budget-spends', (call) =>
    listSpends(db, open(call)),
  );

  // The caller's id goes along so that the message about the delivery names who wrote it. The
  // service steps further down post no message and therefore take no user.
  signedIn.post<typeof startDelivery>('/orders/:id/start-delivery', (call) => ({
    deliveryStatus: takeDeliveryStep(db, openAsSeller(call), 'EN_COURS', call.userId),
  }));
  signedIn.post<typeof completeDelivery>('/orders/:id/complete-delivery', (call) => ({
    deliveryStatus: takeDeliveryStep(db, openAsSeller(call), 'LIVREE', call.userId),
  }));
  signedIn.post<typeof acceptServiceRequest>('/orders/:id/accept-request', (call) => ({
    requestStatus: takeServiceStep(db, openAsSeller(call), 'ACCEPTEE'),
  }));
  signedIn.post<typeof startService>('/orders/:id/start-service', (call) => ({
    requestStatus: takeServiceStep(db, openAsSeller(call), 'EN_COURS'),
  }));
  signedIn.post<typeof markServiceDone>('/orders/:id/mark-service-done', (call) => ({
    requestStatus: takeServiceStep(db, openAsSeller(call), 'RENDU'),
  }));

  signedIn.post<typeof cancelReservationOrder>('/orders/:id/cancel-reservation', (call) => {
    // Both sides get past open, so the actor claimed in the body has to be proved separately
    // below.
    const order = open(call);
    const { actor } = call.body;
    // A seller needs the same right as for the delivery steps. Any actor other than PROFESSIONAL
    // or CLIENT is refused with 400 before anything changes.
    if (actor === 'PROFESSIONAL') checkHandlesOrders(db, call.userId, order.business_id);
    else if (actor !== 'CLIENT') throw refuse(400, 'Demande illisible.');
    else if (!openTrade(db, call.userId, order.conversation_id).sides.includes(order.buyer_id)) {
      // Reached when the caller takes part in the conversation, but not on the side of the buyer,
      // such as a seller who claims to be the CLIENT.
      throw refuse(403, 'Seul le client annule en son nom.');
    } else buyerOf(db, call.userId, order.buyer_id);
    // Runs only after one of the two branches has let the caller through, as no further look at
    // the user is taken here.
    cancelReservation(db, order, actor);
  });
}

function checkHandlesOrders(db: ServiceDatabase, userId: string, businessId: string): void {
  const { isOwner, membership } = openBusiness(db, userId, businessId);
  // The owner passes without a membership. Anyone else needs a role that includes MANAGE_DELIVERY:
  // the tests let a DELIVERY member through and refuse a CASHIER.
  if (!isOwner && !roleAllows(membership?.role, 'MANAGE_DELIVERY')) {
    throw refuse(403, 'Vous ne vous occupez pas des commandes dans ce commerce.');
  }
}
