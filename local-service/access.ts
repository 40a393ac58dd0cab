import type { Context } from 'hono';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { findToken, type Token } from './accounts/accounts';
import type { ServiceDatabase } from './database';
import { findRecord, listRecords, type RowOf } from './records';
import { refuse } from './refusals';

/** Who sends the request, by its token. */
export function signedIn(db: ServiceDatabase, c: Context): Token {
  const token = c.req.header('Authorization')?.match(/^Bearer (.+)$/)?.[1];
  const found = token ? findToken(db, token) : null;
  if (!found) throw refuse(401, 'Session expirée, reconnectez-vous.');
  return found;
}

export interface Membership {
  business: RowOf<'BUSINESS'>;
  /** Missing for an owner whose phone has not sent it yet. */
  membership: RowOf<'BUSINESS_USER'> | undefined;
  isOwner: boolean;
}

/**
 * A business the user owns or works for, and where the user may do what is asked: an owner everything, a member what
 * the permission codes grant. An unknown one is told apart: its owner may not have sent it yet.
 */
export function openBusiness(
  db: ServiceDatabase,
  userId: string,
  businessId: string,
  needed?: PermissionCode | 'OWNER',
): Membership {
  const business = findRecord(db, 'BUSINESS', businessId)?.row;
  if (!business) throw refuse(404, 'Commerce introuvable.');
  const membership = listRecords(db, 'BUSINESS_USER', businessId).find((row) => row.user_id === userId);
  const isOwner = business.owner_user_id === userId;
  if (!isOwner && membership?.status !== 'ACTIVE') throw refuse(403, "Vous n'avez plus accès à ce commerce.");
  if (needed && !isOwner && !(needed !== 'OWNER' && getGrants(db, businessId, userId).includes(needed))) {
    throw refuse(403, "Vous n'avez pas ce droit dans ce commerce.");
  }
  return { business, membership, isOwner };
}

export function createGrantTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS grants (
      business_id TEXT NOT NULL,
      user_id TEXT NOT NULL,
      permissions TEXT NOT NULL,
      PRIMARY KEY (business_id, user_id)
    );
  `);
}

/** The permission codes that a member was given in a business. */
export function getGrants(db: ServiceDatabase, businessId: string, userId: string): string[] {
  const grant = db
    .prepare<string[], { permissions: string }>(
      'SELECT permissions FROM grants WHERE business_id = ? AND user_id = ?',
    )
    .get(businessId, userId);
  return grant ? JSON.parse(grant.permissions) : [];
}

export function setGrants(
  db: ServiceDatabase,
  businessId: string,
  userId: string,
  permissions: string[],
): void {
  const text = JSON.stringify(permissions);
  db.prepare('INSERT OR REPLACE INTO grants VALUES (?, ?, ?)').run(businessId, userId, text);
}
