import type { EntityType } from '@/db/syncQueue';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { couldDo } from '../access';
import { listPeopleOn, type SignedInPerson } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import type { RecordRow } from '../records';

const FOR_OFFERS: readonly PermissionCode[] = ['RESEAU_REFERENCER'];

/**
 * What a person needs to change these records, as on the screens; one of the rights will do. All others the phones of
 * everybody who works in a business write by themselves.
 */
const NEEDED: Partial<Record<EntityType, readonly PermissionCode[]>> = {
  BUSINESS: ['PARAMETRES_GERER', 'BOUTIQUE_GERER', 'RESEAU_REFERENCER'],
  OPPORTUNITY: FOR_OFFERS,
  OPPORTUNITY_ITEM: FOR_OFFERS,
};

interface Change {
  businessId: string;
  entityType: EntityType;
  payload: RecordRow;
}

/** Whether the sender may say this, or a colleague who used the same phone: it also sends what they have left unsent. */
export function mayChange(
  db: ServiceDatabase,
  { userId, phone }: SignedInPerson,
  { businessId, entityType, payload }: Change,
): boolean {
  const needed = NEEDED[entityType];
  if (!needed) return true;
  // A phone cancels an offer anew when it hears that it is still on: of that, the time tells nothing.
  const isAnew = entityType !== 'BUSINESS' && payload.status === 'CANCELLED';
  const doneAt = isAnew ? '' : String(payload.updated_at);
  const people = new Set([userId, ...(phone ? listPeopleOn(db, phone) : [])]);
  return [...people].some((person) => couldDo(db, { businessId, userId: person, needed, doneAt }));
}

/** A known record after somebody has sent it who may not change it. With the time that it has on their phone, it gets there again. */
export function keepStored(entityType: EntityType, payload: RecordRow, stored: RecordRow): RecordRow {
  const kept = { ...stored, updated_at: payload.updated_at };
  const isNamed = entityType !== 'BUSINESS' || String(stored.business_name ?? '').trim();
  // Whoever works in a shop without a name is asked for one.
  return isNamed ? kept : { ...kept, business_name: payload.business_name };
}
