import { parseJson } from '@/api/replies';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { PLACEHOLDER_TIMESTAMP } from '@/db/placeholders';
import type { BusinessPermissionsCacheRow } from '@/db/rows';
import type { PermissionCode } from './permissionCodes';

/** What a user may do in one business; an owner may do everything, whatever the list holds. */
export interface EffectivePermissions {
  isOwner: boolean;
  permissions: string[];
}

/** Keeps what the server granted, for the time without a connection. */
export async function cacheBusinessPermissions(
  businessId: string,
  userId: string,
  granted: EffectivePermissions,
): Promise<void> {
  const db = await getDatabase();
  await db.run(
    `INSERT OR REPLACE INTO business_permissions_cache (business_id, user_id, is_owner, permissions, updated_at)
     VALUES (?, ?, ?, ?, ?)`,
    [businessId, userId, Number(granted.isOwner), JSON.stringify(granted.permissions), nowISO()],
  );
}

export async function getCachedBusinessPermissions(businessId: string): Promise<EffectivePermissions | null> {
  const db = await getDatabase();
  const row = await db.first<BusinessPermissionsCacheRow>(
    'SELECT * FROM business_permissions_cache WHERE business_id = ?',
    [businessId],
  );
  return row && { isOwner: row.is_owner === 1, permissions: textsIn(row.permissions) };
}

function textsIn(json: string): string[] {
  const list = parseJson(json);
  return Array.isArray(list) ? list.filter((item) => typeof item === 'string') : [];
}

export async function getMyEffectivePermissions(
  businessId: string,
  role: string | null,
): Promise<EffectivePermissions> {
  if (role === 'OWNER') return { isOwner: true, permissions: [] };
  return (await getCachedBusinessPermissions(businessId)) ?? { isOwner: false, permissions: [] };
}

export const hasGrantedPermission = (granted: EffectivePermissions | null, code: PermissionCode): boolean =>
  granted !== null && (granted.isOwner || granted.permissions.includes(code));

/** At every sign-in, before rights are read: nobody works with the rights of the person before. */
export async function forgetPermissionsOfOthers(userId: string): Promise<void> {
  const db = await getDatabase();
  await db.run('DELETE FROM business_permissions_cache WHERE user_id <> ?', [userId]);
}

/**
 * The user was removed from the business. What the service says of the membership later counts, whatever the phone's
 * clock says. An owner can't lose the shop: for one it does nothing, and returns false.
 */
export async function handleBusinessAccessRevoked(businessId: string, userId: string): Promise<boolean> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const owned = 'SELECT id FROM businesses WHERE id = ? AND owner_user_id = ?';
    if (await tx.first(owned, [businessId, userId])) return false;
    await tx.run(
      `UPDATE business_users SET status = 'INACTIVE', updated_at = ? WHERE business_id = ? AND user_id = ?`,
      [PLACEHOLDER_TIMESTAMP, businessId, userId],
    );
    await tx.run('DELETE FROM business_permissions_cache WHERE business_id = ?', [businessId]);
    return true;
  });
}
