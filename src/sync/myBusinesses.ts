import { loadSession } from '@/api/sessionStorage';
import { withTimeLimit } from '@/api/timeLimit';
import { generateId } from '@/db/ids';
import { PLACEHOLDER_TIMESTAMP } from '@/db/placeholders';
import type { BusinessRow } from '@/db/rows';
import {
  getBusinessById,
  getBusinessesForUser,
  getUserRoleForBusiness,
  type MemberRole,
  type MemberStatus,
  refreshBusinessTimezone,
  upsertBusinessUserMembership,
} from '@/services/accounts/businesses';
import { isSomeoneElseSignedIn } from '@/services/accounts/users';
import { pullForUser, pullToOpen } from './pull';
import { requestSync } from './request';
import { findSender } from './sender';
import { retryBlockedOperations } from './status';

/** A sign-in waits for the list, which is short. */
const LIST_TIMEOUT_MS = 60_000;

/** A business as the server lists it for the signed-in user, with that user's membership. */
export interface ServerBusiness {
  id: string;
  membership_id?: string;
  membership_role?: MemberRole;
  membership_status?: MemberStatus;
}

/** The user's businesses by the server's account; null when it can't be asked. */
export async function askMyBusinesses(): Promise<ServerBusiness[] | null> {
  try {
    const token = (await loadSession())?.token;
    if (!token) return null;
    const reply = await withTimeLimit(LIST_TIMEOUT_MS, (signal) =>
      requestSync('/businesses/mine', token, { signal }),
    );
    return reply.accepted ? ((reply.body.businesses as ServerBusiness[] | undefined) ?? []) : null;
  } catch {
    return null;
  }
}

/** The same for those to whom no answer and no businesses are one. */
export const fetchMyBusinesses = async (): Promise<ServerBusiness[]> => (await askMyBusinesses()) ?? [];

/**
 * Brings the user's businesses in line with the server's list: what the phone lacks, after a pull that failed or an
 * invitation accepted elsewhere, and the end of an employment where the user has not worked since.
 */
export async function followMyBusinesses(userId: string): Promise<void> {
  const listed = await askMyBusinesses();
  // On a slow line somebody else may be signed in by now: the list is theirs.
  if (!listed || (await isSomeoneElseSignedIn(userId))) return;
  const open = listed.filter((one) => one.membership_status !== 'INACTIVE');
  const known = await getBusinessesForUser(userId);
  const lacks = (some: { id: string }[], id: string) => !some.some((one) => one.id === id);
  await bringBusinesses(
    open.filter(({ id }) => lacks(known, id)),
    userId,
  );
  // Only a pull that is refused ends anything.
  for (const { id, owner_user_id } of known) {
    if (owner_user_id !== userId && lacks(open, id)) await pullForUser(id, userId);
  }
}

/**
 * For businesses that have refused a record for good: it may be the first sign that the user no longer works there, and
 * a pull tells.
 */
export async function checkEmployment(businessIds: Iterable<string>): Promise<void> {
  for (const id of businessIds) {
    const userId = await findSender();
    const business = userId && (await getBusinessById(id));
    if (!business || business.owner_user_id === userId) continue;
    // Who knows of the end already has nothing to hear there.
    if (await getUserRoleForBusiness(id, userId)) await pullForUser(id, userId);
  }
}

/** A business that can't be brought does not keep away the others. */
export async function bringBusinesses(listed: ServerBusiness[], userId: string): Promise<void> {
  for (const business of listed) {
    try {
      await bringBusiness(business, userId);
    } catch (error) {
      console.warn(`[bringBusinesses] echec sur le commerce ${business.id}`, error);
    }
  }
}

/**
 * For one that has just been opened: until now only the one before was kept up to date. Its time zone follows the phone's
 * after that: stamped earlier, an old row would look new.
 */
export async function bringOpenedUpToDate({ id, owner_user_id }: BusinessRow, userId: string): Promise<void> {
  const { success } = await pullForUser(id, userId);
  if (success && owner_user_id === userId) await refreshBusinessTimezone(id);
}

/** Brings one with its records and puts it among the user's own. Fails when the phone can't show it yet. */
export async function bringBusiness(business: ServerBusiness, userId: string): Promise<void> {
  const { rowFailures = [], errorMessage } = await pullToOpen(business.id, userId);
  if (rowFailures.length > 0) {
    console.warn(`[bringBusiness] lignes en echec sur le commerce ${business.id}`, rowFailures.slice(0, 5));
  }
  const brought = await getBusinessById(business.id);
  // Known at most by its name, as a supplier: opened like that, it would go back to the server blank.
  if (!brought || brought.updated_at === PLACEHOLDER_TIMESTAMP) throw new Error(errorMessage);
  const { membership_id: id, membership_role: role, membership_status: status } = business;
  if (id && role && status) {
    await upsertBusinessUserMembership(id, business.id, userId, role, status);
  } else if (brought.owner_user_id === userId) {
    // The phone that made the business has not sent the membership, and may never do so.
    await upsertBusinessUserMembership(generateId(), business.id, userId, 'OWNER', 'ACTIVE');
  }
  // Who is taken back may have work here that the service has refused meanwhile.
  await retryBlockedOperations();
}
