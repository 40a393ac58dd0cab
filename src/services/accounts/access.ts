import { newListeners } from '@/db/listeners';
import { PLACEHOLDER_TIMESTAMP } from '@/db/placeholders';
import { getBusinessById, getUserRoleForBusiness, type MemberRole } from './businesses';
import { type EffectivePermissions, getMyEffectivePermissions } from './permissions';
import { getUserById } from './users';

// Who may do what in a business, and in which currency it counts, stands in the tables, which the pull fills. Everything
// reads it from here, and hears from here when it has changed.

/** Somebody's place in a business. Who has neither a role nor owns it has none, or no longer. */
export interface Access extends EffectivePermissions {
  role: MemberRole | null;
  /** In which the business counts; null while the phone knows no more of it than its id. */
  currency: string | null;
  /** The business's number, else that of the person: customers are mostly from the same country. */
  phoneNumber: string | null;
}

export const isOver = ({ role, isOwner }: Access): boolean => role === null && !isOwner;

export async function getAccess(businessId: string, userId: string): Promise<Access> {
  const role = await getUserRoleForBusiness(businessId, userId);
  const business = await getBusinessById(businessId);
  const isOwner = business?.owner_user_id === userId;
  const isKnown = business !== null && business.updated_at !== PLACEHOLDER_TIMESTAMP;
  return {
    role,
    currency: isKnown ? business.default_currency : null,
    phoneNumber: business?.phone_number || (await getUserById(userId))?.phone_number || null,
    ...(await getMyEffectivePermissions(businessId, isOwner ? 'OWNER' : role)),
  };
}

export interface AccessNews {
  businessId: string;
  userId: string;
  access: Access;
}

const listeners = newListeners<AccessNews>();

/** Says from now on what has become of somebody's access, until the returned function is called. */
export const onAccessNews = listeners.add;

/** Does what may change somebody's access, and tells those who listen if it has. */
export async function followAccess<Result>(
  businessId: string,
  userId: string,
  work: () => Promise<Result>,
): Promise<Result> {
  const read = () => getAccess(businessId, userId).catch(() => null);
  const before = await read();
  const result = await work();
  const access = before && (await read());
  if (access && JSON.stringify(access) !== JSON.stringify(before)) {
    listeners.tell({ businessId, userId, access });
  }
  return result;
}
