import { getMyPermissions } from '@/api/team';
import { getDatabase } from '@/db/connection';
import { deleteNote, readNote, writeNote } from '@/db/notes';
import type { EffectivePermissions } from '@/services/accounts/permissions';
import { missingRights } from './purge';

const NO_RIGHTS: EffectivePermissions = { isOwner: false, permissions: [] };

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

/** Says who has pulled a business last, and with which rights. */
export async function notePuller(
  businessId: string,
  userId: string,
  rights: EffectivePermissions,
): Promise<void> {
  const db = await getDatabase();
  const key = keyOf(businessId);
  const missing = missingRights(rights);
  if (missing.length === 0) await deleteNote(db, key);
  else await writeNote(db, key, [userId, ...missing].join(' '));
}

/** Whether the last pull has left out something that this person may see. */
export async function seesMoreThanPulled(
  businessId: string,
  userId: string,
  rights: EffectivePermissions,
): Promise<boolean> {
  const note = await readNote(await getDatabase(), keyOf(businessId));
  if (!note) return false;
  const [pulledBy, ...noted] = note.split(' ');
  // An older version of the app noted the person alone.
  const leftOut = noted.length > 0 ? noted : missingRights(NO_RIGHTS);
  const missing: string[] = missingRights(rights);
  return pulledBy !== userId || leftOut.some((right) => !missing.includes(right));
}
