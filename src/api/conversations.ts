import { type ApiResult, NETWORK, network } from './client';
import { loadEarlyRead } from './offlineCache';
import type { OrderLine } from './orders';

export type InteractionStatus =
  'INITIATED' | 'IN_PROGRESS' | 'SUSPENDED' | 'ENDED_WITHOUT_FOLLOWUP' | 'LED_TO_PROCESS' | 'CLOSED';

/** One conversation. An identity is a user or a business, and has its id. */
export interface EconomicInteraction {
  id: string;
  /** The opportunity on which it was opened; only then does its status count. */
  opportunityId: string | null;
  status: InteractionStatus;
  participantIds: string[];
  /** The identity that has to accept a contact request before anybody can write. */
  awaitingAcceptanceBy: string | null;
}

/** What invites the customer of a sale to review it. */
export interface ReviewInvitation {
  businessName: string;
  boutiqueSlug: string | null | undefined;
  saleId: string;
  employeeName: string | null;
  lines: { articleId: string; articleName: string }[];
}

export interface SharedLocation {
  latitude: number;
  longitude: number;
  label?: string;
}

export interface CardLine {
  quantity: number;
  name: string;
  /** Of the whole line. */
  amount: number;
}

/** What the service itself writes into a conversation. */
export type MessageCardData = {
  /** Of its amounts; F when it isn't named. */
  currency?: string | null;
} & (
  | {
      kind: 'ORDER';
      lines: CardLine[];
      orderNumber: string;
      /** Anything else is paid on delivery. */
      mode: 'ONLINE' | 'ON_DELIVERY';
      total: number;
      clientName: string | null;
    }
  | {
      kind: 'RECEIPT';
      lines: CardLine[];
      total: number;
      saleNumber: string | null;
      receiptNumber: string | null;
    }
  | { kind: 'DELIVERY_STARTED' | 'DELIVERED'; lines: CardLine[]; orderNumber: string; businessName: string }
  | { kind: 'PAYMENT_FAILED'; lines: CardLine[]; orderNumber: string }
);

export type MessageCardKind = MessageCardData['kind'];

export interface InteractionMessage {
  id: string;
  interaction_id: string;
  sender_identity_id: string;
  content: string;
  sent_at: string;
  /** By the other side. */
  is_read: boolean;
  card_data: MessageCardData | null;
  /** The lines of an order that was sent as this message. */
  order_data: OrderLine[] | null;
  attachment_id: string | null;
  attachment_file_name: string | null;
  review_data: ReviewInvitation | null;
  reviewed: boolean;
  location_data: SharedLocation | null;
}

export const conversationPath = (interactionId: string): string =>
  `/interactions/${encodeURIComponent(interactionId)}`;

/** How many messages of all of the user's conversations are unread. */
export const getUnreadMessagesCount = (): Promise<ApiResult<{ unread: number }>> =>
  network.read('/me/unread-messages-count', ['unread']);

/** A conversation as one of its sides sees it in a list. */
export interface ConversationSummary {
  interactionId: string;
  otherName: string;
  otherPhotoUri: string | null;
  lastMessage: string | null;
  lastMessageAt: string | null;
  unreadCount: number;
  /** The user's identity that speaks in it. */
  myIdentityId: string;
}

const conversationsPath = (identityId?: string): string =>
  `/me/conversations${identityId ? `?identityId=${encodeURIComponent(identityId)}` : ''}`;

/** Latest first; of one identity, or of all that the user has. */
export const getMyConversations = (
  identityId?: string,
): Promise<ApiResult<{ items: ConversationSummary[] }>> =>
  network.read(conversationsPath(identityId), ['items']);

/** The last list that the phone has received, or null. */
export const loadStoredConversations = async (identityId?: string): Promise<ConversationSummary[] | null> =>
  (await loadStored<{ items: ConversationSummary[] }>(conversationsPath(identityId)))?.items ?? null;

/** Finds or begins the user's conversation with a business. */
export const startConversationWithBusiness = (businessId: string): Promise<ApiResult<EconomicInteraction>> =>
  network.post('/interactions/start-with-business', { businessId });

/** Finds or begins the conversation of the business for which the user acts with another one. */
export const startConversationBetweenBusinesses = (
  businessId: string,
  otherBusinessId: string,
): Promise<ApiResult<EconomicInteraction>> =>
  network.post('/interactions/start-between-businesses', { businessId, otherBusinessId });

/** Finds or begins the conversation of the business with somebody who works there. */
export const startConversationWithEmployee = (
  businessId: string,
  employeeUserId: string,
): Promise<ApiResult<EconomicInteraction>> =>
  network.post('/interactions/start-with-employee', { businessId, employeeUserId });

/** Opens a conversation about an opportunity, or finds the one that its two sides have. */
export const createEconomicInteraction = (
  opportunityId: string,
  participantId?: string,
): Promise<ApiResult<EconomicInteraction>> =>
  network.post('/interactions', { opportunityId, participantIds: participantId ? [participantId] : [] });

export interface ContactRequest {
  /** In whose name the user writes. */
  fromIdentityId: string;
  toUserId: string;
  /** The first message. */
  content: string;
}

/** The `key` of `askOnce`: sent again with the same one, it stays one request with one message. */
export const sendContactRequest = (
  request: ContactRequest,
  key: string,
): Promise<ApiResult<{ interactionId: string }>> =>
  network.post('/interactions/contact-request', request, key);

export const getEconomicInteraction = (interactionId: string): Promise<ApiResult<EconomicInteraction>> =>
  network.read(conversationPath(interactionId), ['id', 'participantIds']);

export const changeEconomicInteractionState = (
  interactionId: string,
  targetState: InteractionStatus,
  actingIdentityId: string,
): Promise<ApiResult<EconomicInteraction>> =>
  network.patch(`${conversationPath(interactionId)}/state`, { targetState, actingIdentityId });

/** Oldest first. */
export const getInteractionMessages = (
  interactionId: string,
): Promise<ApiResult<{ messages: InteractionMessage[] }>> =>
  network.read(`${conversationPath(interactionId)}/messages`, ['messages']);

/** What the phone has last received of a conversation: to be shown before the service answers, and offline. */
export async function loadStoredConversation(
  interactionId: string,
): Promise<{ interaction: EconomicInteraction | null; messages: InteractionMessage[] | null }> {
  const [interaction, stored] = await Promise.all([
    loadStored<EconomicInteraction>(conversationPath(interactionId)),
    loadStored<{ messages: InteractionMessage[] }>(`${conversationPath(interactionId)}/messages`),
  ]);
  return { interaction, messages: stored?.messages ?? null };
}

const loadStored = async <Data>(path: string): Promise<Data | null> =>
  ((await loadEarlyRead(NETWORK + path))?.data ?? null) as Data | null;

export interface NewMessage {
  content: string;
  /** Who speaks: an identity of the user that takes part. */
  actingIdentityId: string;
  orderData?: OrderLine[];
  attachmentBase64?: string;
  attachmentFileName?: string;
  reviewData?: ReviewInvitation;
  locationData?: SharedLocation;
}

/** The `key` of `askOnce`: sent again with the same one, it stays one message. */
export const sendInteractionMessage = (
  interactionId: string,
  message: NewMessage,
  key: string,
): Promise<ApiResult<InteractionMessage>> =>
  network.post(`${conversationPath(interactionId)}/messages`, message, key);

export const markInteractionRead = (interactionId: string, actingIdentityId: string): Promise<ApiResult> =>
  network.post(`${conversationPath(interactionId)}/mark-read`, { actingIdentityId });

export const respondContactRequest = (
  interactionId: string,
  actingIdentityId: string,
  accept: boolean,
): Promise<ApiResult> =>
  network.post(`${conversationPath(interactionId)}/respond-contact-request`, { actingIdentityId, accept });

/** Whom the user talks with. */
export interface OtherParticipant {
  name: string;
  sourceType: 'BUSINESS' | 'USER';
  phoneNumber: string | null;
  /** Of a business with an open online shop. */
  boutiqueSlug: string | null;
}

export const getOtherParticipant = (interactionId: string): Promise<ApiResult<OtherParticipant>> =>
  network.read(`${conversationPath(interactionId)}/other-participant`, ['name']);

// What is said of the next order of a conversation, before it is sent.

export const setDeliveryLocation = (
  interactionId: string,
  latitude: number,
  longitude: number,
): Promise<ApiResult> =>
  network.patch(`${conversationPath(interactionId)}/delivery-location`, { latitude, longitude });

export const setServiceRequestDetails = (
  interactionId: string,
  requestedDate: string | null,
  requestedTime: string | null,
  requestedPeopleCount: number | null,
): Promise<ApiResult> =>
  network.patch(`${conversationPath(interactionId)}/service-request-details`, {
    requestedDate,
    requestedTime,
    requestedPeopleCount,
  });

/** By the label of each question. */
export const setCustomFieldAnswers = (
  interactionId: string,
  answers: Record<string, string>,
): Promise<ApiResult> =>
  network.patch(`${conversationPath(interactionId)}/custom-field-answers`, { answers });

/** Clock times, "09:30" to "24:00". */
interface Range {
  start: string;
  end: string;
}

/** When a business is busy on a day: blocked by itself, or taken by bookings. */
export const checkBusinessAvailability = (
  businessId: string,
  date: string,
): Promise<ApiResult<{ blockedRanges: Range[]; occupiedRanges?: Range[] }>> =>
  network.read(
    `/businesses/${encodeURIComponent(businessId)}/availability?date=${encodeURIComponent(date)}`,
    ['blockedRanges'],
  );
