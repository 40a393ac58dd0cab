/*
 * Serves the paths on which signed-in users start conversations, read and write in them, and
 * answer a request for contact. Every handler for an existing conversation first opens it for the
 * caller, which refuses whoever has no side in it, and only then reads or changes anything.
 * Reading takes one side; acting also takes a body that names which side is meant. Nothing is kept
 * here between calls: all state is in the database.
 */
import type {
  changeEconomicInteractionState,
  getEconomicInteraction,
  getInteractionMessages,
  getMyConversations,
  getOtherParticipant,
  getUnreadMessagesCount,
  markInteractionRead,
  respondContactRequest,
  sendInteractionMessage,
  startConversationBetweenBusinesses,
  startConversationWithBusiness,
  startConversationWithEmployee,
} from '@/api/conversations';
import type { getPublicProfile } from '@/api/network';
import { openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import type { Paths, PersonalCall } from '../paths';
import { findRecord, listRecords } from '../records';
import { refuse } from '../refusals';
import { placeOrder } from '../shop/orders';
import { buyerOf } from '../shop/purchases';
import { listPublishedCapacities, toCapability } from './capacities';
import {
  acceptContact,
  changeState,
  findOrStartConversation,
  openConversation,
  openConversationAs,
  openTrade,
  otherSide,
  refuseContact,
  toInteraction,
} from './conversations';
import { findIdentity, speakerOf } from './identities';
import {
  countUnread,
  getAttachment,
  listConversations,
  listMessages,
  markRead,
  postMessage,
} from './messages';
import { noteLook } from './writers';

/** How two identities find each other and talk. */
export function addConversationPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  const open = ({ userId, param }: PersonalCall) => openConversation(db, userId, param('id'));
  // For paths that act: the body names the identity, and a name that is not one of the caller's
  // sides ends in a 403.
  const openAs = ({ userId, param, body }: PersonalCall) =>
    openConversationAs(db, userId, param('id'), body.actingIdentityId);
  const findBusiness = (id: unknown) => {
    const business = findRecord(db, 'BUSINESS', String(id))?.row;
    if (!business) throw refuse(404, 'Commerce introuvable.');
    return business;
  };

  signedIn.get<typeof getMyConversations>('/network/me/conversations', ({ userId, query, origin }) => ({
    items: listConversations(db, userId, { origin, identityId: query('identityId') || undefined }),
  }));

  signedIn.get<typeof getUnreadMessagesCount>('/network/me/unread-messages-count', ({ userId }) => ({
    unread: countUnread(db, userId),
  }));

  signedIn.get<typeof getPublicProfile>('/network/identities/:id/public-profile', ({ param }) => {
    const identity = findIdentity(db, param('id'));
    if (!identity) throw refuse(404, 'Profil introuvable.');
    const { id, name: displayName, sourceType, photoUri, phoneNumber } = identity;
    const publishedCapacities = listPublishedCapacities(db, id).map(toCapability);
    return { displayName, sourceType, photoUri, phoneNumber, publishedCapacities };
  });

  signedIn.post<typeof startConversationWithBusiness>(
    '/network/interactions/start-with-business',
    ({ userId, body }) =>
      toInteraction(findOrStartConversation(db, { from: userId, to: findBusiness(body.businessId).id })),
  );

  signedIn.post<typeof startConversationBetweenBusinesses>(
    '/network/interactions/start-between-businesses',
    ({ userId, body }) => {
      // The sender is the business that openBusiness returns for this user, not the id as it came
      // in the body.
      const { business } = openBusiness(db, userId, String(body.businessId));
      const to = findBusiness(body.otherBusinessId).id;
      return toInteraction(findOrStartConversation(db, { from: business.id, to }));
    },
  );

  signedIn.post<typeof startConversationWithEmployee>(
    '/network/interactions/start-with-employee',
    ({ userId, body }) => {
      const { business } = openBusiness(db, userId, String(body.businessId));
      const to = String(body.employeeUserId);
      // The conversation table takes any text as an id, so without this check a business could
      // start a conversation with somebody who does not work there.
      const worksThere = listRecords(db, 'BUSINESS_USER', business.id).some((row) => row.user_id === to);
      if (!worksThere) throw refuse(404, 'Cette personne ne travaille pas dans ce commerce.');
      return toInteraction(findOrStartConversation(db, { from: business.id, to }));
    },
  );

  signedIn.get<typeof getEconomicInteraction>('/network/interactions/:id', (call) =>
    toInteraction(open(call).conversation),
  );

  signedIn.patch<typeof changeEconomicInteractionState>('/network/interactions/:id/state', (call) =>
    toInteraction(changeState(db, openAs(call), call.body.targetState)),
  );

  signedIn.get<typeof getInteractionMessages>('/network/interactions/:id/messages', (call) => {
    const { conversation, sides } = open(call);
    // Whoever is asked for contact reads the first message after agreeing to talk.
    const mayRead = sides.some((side) => side !== conversation.awaiting_acceptance_by);
    return { messages: mayRead ? listMessages(db, conversation) : [] };
  });

  signedIn.post<typeof sendInteractionMessage>('/network/interactions/:id/messages', (call) => {
    const { body, userId, param } = call;
    const isOrder = Array.isArray(body.orderData) && body.orderData.length > 0;
    // Hides the outer open on purpose of the choice below: an order may come from whoever trades
    // for the side, a plain message only from who speaks for it.
    const open = isOrder ? openTrade : openConversation;
    const conversation = openConversationAs(db, userId, param('id'), body.actingIdentityId, open);
    // Holds for both sides: the one who was asked must answer the request before writing here.
    if (conversation.awaiting_acceptance_by)
      throw refuse(409, "Cette conversation n'est pas encore acceptée.");
    // The trim only finds blank text. What is passed on keeps its spaces, and an order needs some
    // text too.
    if (typeof body.content !== 'string' || !body.content.trim()) throw refuse(400, 'Message vide.');
    // senderId is the side that speaks, already checked above; writerId is the person who typed,
    // which differs when somebody writes for a business.
    const message = {
      senderId: body.actingIdentityId,
      writerId: userId,
      content: body.content,
      attachment: body.attachmentBase64,
      attachmentName: body.attachmentFileName,
      review: body.reviewData,
      location: body.locationData,
    };
    if (!isOrder) return postMessage(db, conversation, message);
    // Whoever may talk for a business may not buy for it yet.
    buyerOf(db, userId, message.senderId);
    return placeOrder(db, conversation, { ...message, orderLines: body.orderData });
  });

  signedIn.post<typeof markInteractionRead>('/network/interactions/:id/mark-read', (call) => {
    const conversation = openAs(call);
    const { actingIdentityId: readerId } = call.body;
    // Only a reader who counts for the whole side marks the messages as read. For others the look
    // is noted under their own user id, so the question stays unread for their colleagues.
    if (speakerOf(db, call.userId).readsFor(readerId, conversation.id)) markRead(db, conversation, readerId);
    else noteLook(db, conversation.id, call.userId);
  });

  signedIn.post<typeof respondContactRequest>('/network/interactions/:id/respond-contact-request', (call) => {
    const conversation = openAs(call);
    // Null once the request is accepted, so a late answer, even a refusal, changes nothing. After
    // a refusal it is still set, and the same side can yet accept.
    const { awaiting_acceptance_by: asked } = conversation;
    // Answered before, and the reply was lost.
    if (!asked) return;
    if (asked !== call.body.actingIdentityId) throw refuse(403, "C'est à l'autre de répondre.");
    // Nothing but the boolean true accepts; a missing value or the text "true" refuses.
    if (call.body.accept === true) acceptContact(db, conversation);
    else refuseContact(db, conversation);
  });

  signedIn.get<typeof getOtherParticipant>('/network/interactions/:id/other-participant', (call) => {
    const { conversation, sides } = open(call);
    // There is a first side, since opening throws when the caller has none. An owner of both sides
    // gets the second identity as the other one.
    const identity = findIdentity(db, otherSide(conversation, sides[0]!));
    if (!identity) throw refuse(404, 'Profil introuvable.');
    const { name, sourceType, phoneNumber, boutiqueSlug } = identity;
    return { name, sourceType, phoneNumber, boutiqueSlug };
  });

  signedIn.get('/network/interactions/:id/attachments/:attachmentId', (call) => {
    // The conversation is opened before the attachment is looked for, so an outsider gets the same
    // 403 whether or not the id exists.
    const content = getAttachment(db, open(call).conversation, call.param('attachmentId'));
    // What somebody has sent is never a page of the service.
    return new Response(new Uint8Array(content), { headers: { 'Content-Type': 'application/octet-stream' } });
  });
}
