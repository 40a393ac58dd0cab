import { getMyPermissions } from '@/api/team';
import { getDatabase } from '@/db/connection';
import { deleteNote, readNote, writeNote } from '@/db/notes';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import type { EffectivePermissions } from '@/services/accounts/permissions';
import { missingRights } from './purge';

export const NO_RIGHTS: EffectivePermissions = { isOwner: false, permissions: [] };

/** The user's rights as the service names them now, or null without its answer. */
export async function askRights(businessId: string): Promise<EffectivePermissions | null> {
  const { data, offline } = await getMyPermissions(businessId);
  // A stored copy may be of rights that have changed since.
  if (offline || !data || !(data.isOwner || Array.isArray(data.permissions))) return null;
  return { isOwner: data.isOwner, permissions: data.permissions ?? [] };
}

// The service keeps from a person what they may not see, and the phone removes it. The time of the last pull therefore
// holds for that person with those rights; whoever sees more begins anew.

const keyOf = (businessId: string): string => `purged_for:${businessId}`;

/** Stands for the last puller while each of two people has had something removed: everybody lacks something then. */
const SEVERAL = 'several';

interface LastPuller {
  userId: string;
  /** The rights for want of which something may be missing on the phone. */
  leftOut: readonly string[];
}

/** Null when the phone has everything. */
async function readLastPuller(businessId: string): Promise<LastPuller | null> {
  const note = await readNote(await getDatabase(), keyOf(businessId));
  if (!note) return null;
  const [userId = '', ...leftOut] = note.split(' ');
  // An older version of the app noted the person alone.
  return { userId, leftOut: leftOut.length > 0 ? leftOut : missingRights(NO_RIGHTS) };
}

/** Says who has pulled a business last, and with which rights. What was missing before still is, unless all came anew. */
export async function notePuller(
  businessId: string,
  userId: string,
  rights: EffectivePermissions,
  cameAnew = false,
): Promise<void> {
  const before = cameAnew ? null : await readLastPuller(businessId);
  const missing = [...new Set([...(before?.leftOut ?? []), ...missingRights(rights)])];
  const puller = before && before.userId !== userId ? SEVERAL : userId;
  const db = await getDatabase();
  const key = keyOf(businessId);
  if (missing.length === 0) await deleteNote(db, key);
  else await writeNote(db, key, [puller, ...missing].join(' '));
}

export const hasEverything = async (businessId: string): Promise<boolean> =>
  (await readLastPuller(businessId)) === null;

/** Whether something may be missing on the phone for want of this right. */
export const isLeftOut = async (businessId: string, right: PermissionCode): Promise<boolean> =>
  (await readLastPuller(businessId))?.leftOut.includes(right) ?? false;

/** Whether the last pull has left out something that this person may see. */
export async function seesMoreThanPulled(
  businessId: string,
  userId: string,
  rights: EffectivePermissions,
): Promise<boolean> {
  const last = await readLastPuller(businessId);
  if (!last) return false;
  const missing: string[] = missingRights(rights);
  return last.userId !== userId || last.leftOut.some((right) => !missing.includes(right));
}
