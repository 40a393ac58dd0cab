import type { ApiResult } from '@/api/client';
import {
  type EconomicInteraction,
  sendInteractionMessage,
  setCustomFieldAnswers,
  setDeliveryLocation,
  setServiceRequestDetails,
  startConversationBetweenBusinesses,
  startConversationWithBusiness,
} from '@/api/conversations';
import { ensureEconomicIdentity } from '@/api/network';
import {
  askOnce,
  forget,
  HOUR_MS,
  isRecent,
  isUnanswered,
  isUnheard,
  listAsked,
  type Visit,
} from '@/api/once';
import type { OrderLine } from '@/api/orders';
import { idFor } from '@/db/ids';
import type { GeoPoint } from '@/platform/mapTypes';

export interface StructuredOrder {
  /** Who is signed in: others who order for the same business send their own. */
  userId: string;
  /** A person under the user's id, or a business under its own. */
  buyer: { type: 'USER' | 'BUSINESS'; id: string };
  sellerBusinessId: string;
  /** What the seller reads, in the buyer's language. */
  messageContent: string;
  orderItems: OrderLine[];
  deliveryLocation?: GeoPoint | null;
  serviceRequest?: {
    /** "2026-03-05" */
    requestedDate: string | null;
    /** "09:30" */
    requestedTime: string | null;
    requestedPeopleCount?: number | null;
  };
  /** By the label of each question. */
  customFieldAnswers?: Record<string, string> | null;
  attachmentBase64?: string;
  attachmentFileName?: string;
  /** It is paid at once: until `startPaying`, the same text means the same order. */
  isToBePaid?: boolean;
}

export type SentOrder =
  | {
      success: true;
      interaction: EconomicInteraction;
      messageId?: string;
      /** When an earlier visit sent the same order without hearing of it: there is only one. */
      earlier?: string;
      /** What it costs, as the service counts it: the prices may have changed since the buyer saw them. */
      total?: number;
    }
  | { success: false; errorMessage?: string; interaction?: EconomicInteraction };

type Sending = Pick<
  StructuredOrder,
  'userId' | 'buyer' | 'sellerBusinessId' | 'messageContent' | 'isToBePaid'
>;

const PURPOSE = 'order';
const DAY_MS = 24 * 60 * 60_000;
const between = (buyerId: string, sellerId: string): string => `${buyerId}:${sellerId}:`;

const textId = (userId: string, messageContent: string): string =>
  idFor('order message', userId, messageContent);

const sendingOf = ({ userId, buyer, sellerBusinessId, messageContent, isToBePaid }: Sending) => ({
  purpose: PURPOSE,
  subject: between(buyer.id, sellerBusinessId) + textId(userId, messageContent),
  oldSubject: idFor('order message', buyer.id, sellerBusinessId, messageContent),
  needsReply: true,
  isStep: isToBePaid,
  // The text names the day on which it is wanted.
  lastsMs: isToBePaid ? HOUR_MS : DAY_MS,
});

/** Whether it was sent and no answer came: it may have arrived, and be what has taken the hour that it asks for. */
export const isOrderUnanswered = (order: Sending): Promise<boolean> => isUnanswered(sendingOf(order));

/** From now on the payment is what may be unanswered, and the same text again is another order. */
export const startPaying = (order: Sending): Promise<void> => forget(sendingOf(order));

/** Another order to the same seller that may have arrived: whoever orders or pays now may get the goods twice. */
export async function findOrderOnItsWay(
  userId: string,
  { buyerId, sellerId }: { buyerId: string; sellerId: string },
  messageContent?: string,
): Promise<{ sentAt: string } | undefined> {
  const own = messageContent && textId(userId, messageContent);
  const orders = await listAsked(PURPOSE, between(buyerId, sellerId));
  return orders.find((order) => isUnheard(order) && isRecent(order) && !(own && order.subject.endsWith(own)));
}

/**
 * Sends an order or a request into the conversation with the seller. The service makes the order from the message. The
 * same text to the same seller stays one order until the service has answered, also on a later visit.
 */
export async function submitStructuredOrder(order: StructuredOrder, visit?: Visit): Promise<SentOrder> {
  const { buyer, sellerBusinessId } = order;
  if (buyer.type === 'USER') {
    const known = await ensureEconomicIdentity(buyer.id);
    if (!known.success) return { success: false, errorMessage: known.errorMessage };
  }
  const opened = await openConversation(buyer, sellerBusinessId);
  const interaction = opened.data;
  if (!opened.success || !interaction) return { success: false, errorMessage: opened.errorMessage };
  await addDetails(interaction.id, order);

  const send = () =>
    askOnce(
      sendingOf(order),
      (key) =>
        sendInteractionMessage(
          interaction.id,
          {
            content: order.messageContent,
            actingIdentityId: buyer.id,
            orderData: order.orderItems,
            attachmentBase64: order.attachmentBase64,
            attachmentFileName: order.attachmentFileName,
          },
          key,
        ),
      visit,
    );
  const sent = await send();
  if (!sent.success) return { success: false, errorMessage: sent.errorMessage, interaction };
  // Half a reply: the order is there, and asked again with the same key the service tells its id. Left unfinished, the
  // key would swallow the next order of the same goods.
  const message = sent.data ?? (await send()).data;
  const card = message?.card_data;
  const total = card?.kind === 'ORDER' ? card.total : undefined;
  return { success: true, interaction, messageId: message?.id, earlier: sent.earlier, total };
}

/** With the seller, in the buyer's name. */
export const openConversation = (
  { type, id }: StructuredOrder['buyer'],
  sellerBusinessId: string,
): Promise<ApiResult<EconomicInteraction>> =>
  type === 'BUSINESS'
    ? startConversationBetweenBusinesses(id, sellerBusinessId)
    : startConversationWithBusiness(sellerBusinessId);

/** What can't be said of the order now, its text says too: the order goes out without it. */
async function addDetails(
  interactionId: string,
  { deliveryLocation: place, serviceRequest: wish, customFieldAnswers: answers }: StructuredOrder,
): Promise<void> {
  if (place) await setDeliveryLocation(interactionId, place.latitude, place.longitude);
  const { requestedDate = null, requestedTime = null, requestedPeopleCount = null } = wish ?? {};
  if (requestedDate || requestedTime || requestedPeopleCount) {
    await setServiceRequestDetails(interactionId, requestedDate, requestedTime, requestedPeopleCount);
  }
  if (answers && Object.keys(answers).length > 0) await setCustomFieldAnswers(interactionId, answers);
}
