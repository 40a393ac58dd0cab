import type { OtherParticipant } from '@/api/conversations';
import { getGrants, listBusinessIds } from '../access';
import { findAccount, getUserRow } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import { findRecord, listRecords } from '../records';
import { refuse } from '../refusals';
import { openShopSlug } from './businesses';
import { listWriters } from './writers';

/** Who talks on the network: a person or a business, each by its own id. */
export interface Identity extends OtherParticipant {
  id: string;
  photoUri: string | null;
}

export function findIdentity(db: ServiceDatabase, id: string): Identity | null {
  const business = findRecord(db, 'BUSINESS', id)?.row;
  if (business) {
    return {
      id,
      sourceType: 'BUSINESS',
      name: business.business_name,
      photoUri: business.logo_uri ?? null,
      phoneNumber: business.phone_number ?? null,
      boutiqueSlug: openShopSlug(business),
    };
  }
  const user = getUserRow(db, id, id);
  if (!user) return null;
  return {
    id,
    sourceType: 'USER',
    name: [user.first_name, user.last_name].filter(Boolean).join(' '),
    photoUri: user.photo_uri ?? null,
    phoneNumber: findAccount(db, 'user_id', id)?.phone_number ?? null,
    boutiqueSlug: null,
  };
}

/** Refuses whoever asks in the name of somebody else. */
export function checkOwnIdentity(db: ServiceDatabase, userId: string, identityId: unknown): void {
  if (identityId !== userId && !listBusinessIds(db, userId).includes(identityId as string)) {
    throw refuse(403, 'Vous ne pouvez pas agir en ce nom.');
  }
}

/** For whom a user speaks. */
export interface Speaker {
  identityIds: string[];
  /** Whether what the identity trades with the other one is the user's business. */
  tradesFor: (identityId: string, otherId: string) => boolean;
  /** Whether the user speaks for the identity in a conversation with the other one. */
  speaksFor: (identityId: string, otherId: string, conversationId: string) => boolean;
  /** Whether what the user has read there counts as read by the identity, which they speak for. */
  readsFor: (identityId: string, conversationId: string) => boolean;
}

/**
 * A person speaks for themself and for the businesses where they work. Without the right to read everybody's messages
 * they do so only where they have written themselves or nobody has answered yet, and never where the business talks with
 * one of its people: that is for those two.
 */
export function speakerOf(db: ServiceDatabase, userId: string): Speaker {
  const businessIds = listBusinessIds(db, userId);
  const known = new Map<string, { isOwner: boolean; readsAll: boolean; people: Set<string> }>();
  const openBusiness = (id: string) => {
    const place = known.get(id) ?? {
      isOwner: findRecord(db, 'BUSINESS', id)?.row.owner_user_id === userId,
      readsAll: getGrants(db, id, userId).includes('MESSAGERIE_VOIR_TOUTE'),
      people: new Set(listRecords(db, 'BUSINESS_USER', id).map((row) => row.user_id)),
    };
    known.set(id, place);
    return place;
  };
  const tradesFor = (identityId: string, otherId: string): boolean => {
    if (identityId === userId) return true;
    if (!businessIds.includes(identityId)) return false;
    const { isOwner, readsAll, people } = openBusiness(identityId);
    return isOwner || (otherId !== userId && (readsAll || !people.has(otherId)));
  };
  const readsFor = (identityId: string, conversationId: string): boolean => {
    if (identityId === userId) return true;
    const { isOwner, readsAll } = openBusiness(identityId);
    return isOwner || readsAll || listWriters(db, conversationId, identityId).includes(userId);
  };
  return {
    identityIds: [userId, ...businessIds],
    tradesFor,
    readsFor,
    speaksFor: (identityId, otherId, conversationId) =>
      tradesFor(identityId, otherId) &&
      (readsFor(identityId, conversationId) || listWriters(db, conversationId, identityId).length === 0),
  };
}
