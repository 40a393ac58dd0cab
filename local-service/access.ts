import { randomUUID } from 'node:crypto';
import type { Context } from 'hono';
import type { BusinessUserRow } from '@/db/rows';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { findAccount, findToken, type SignedInPerson, wasEnded } from './accounts/accounts';
import type { ServiceDatabase } from './database';
import { findRecord, listRecords, type RowOf, saveRecord } from './records';
import { refuse } from './refusals';

/** Who sends the request, by its token. */
export function signedIn(db: ServiceDatabase, c: Context): SignedInPerson {
  const token = c.req.header('Authorization')?.match(/^Bearer (.+)$/)?.[1];
  const found = token ? findToken(db, token) : null;
  if (!found) {
    const sessionEnded = token !== undefined && wasEnded(db, token);
    throw refuse(401, 'Session expirée, reconnectez-vous.', { sessionEnded });
  }
  return found;
}

/** The businesses that a user owns or works for. */
export const listBusinessIds = (db: ServiceDatabase, userId: string): string[] =>
  db
    .prepare<object, { id: string }>(
      `SELECT id FROM records WHERE type = 'BUSINESS' AND json_extract(body, '$.owner_user_id') = @userId
       UNION
       SELECT owner_id FROM records WHERE type = 'BUSINESS_USER'
         AND json_extract(body, '$.user_id') = @userId AND json_extract(body, '$.status') = 'ACTIVE'`,
    )
    .all({ userId })
    .map(({ id }) => id)
    .filter((id) => findRecord(db, 'BUSINESS', id));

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
  /** Of several codes one will do. */
  needed?: PermissionCode | 'OWNER' | readonly PermissionCode[],
): Membership {
  const business = findRecord(db, 'BUSINESS', businessId)?.row;
  if (!business) throw refuse(404, 'Commerce introuvable.');
  const membership = listRecords(db, 'BUSINESS_USER', businessId).find((row) => row.user_id === userId);
  const isOwner = business.owner_user_id === userId;
  if (!isOwner && membership?.status !== 'ACTIVE') throw refuse(403, "Vous n'avez plus accès à ce commerce.");
  const codes: readonly string[] = [needed ?? []].flat();
  if (needed && !isOwner && !getGrants(db, businessId, userId).some((grant) => codes.includes(grant))) {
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
    CREATE TABLE IF NOT EXISTS withdrawn_grants (
      business_id TEXT NOT NULL,
      user_id TEXT NOT NULL,
      permission TEXT NOT NULL,
      withdrawn_at TEXT NOT NULL,
      PRIMARY KEY (business_id, user_id, permission)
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
  const withdraw = db.prepare('INSERT OR REPLACE INTO withdrawn_grants VALUES (?, ?, ?, ?)');
  for (const permission of getGrants(db, businessId, userId)) {
    if (permissions.includes(permission)) continue;
    withdraw.run(businessId, userId, permission, new Date().toISOString());
  }
  const text = JSON.stringify(permissions);
  db.prepare('INSERT OR REPLACE INTO grants VALUES (?, ?, ?)').run(businessId, userId, text);
}

interface Work {
  businessId: string;
  userId: string;
  /** Of several codes one will do. */
  needed: readonly PermissionCode[];
  /** When it was done: a phone may send it long after. */
  doneAt: string;
}

/** Whether somebody may do what reaches the service only now, or could when they did it. */
export function couldDo(db: ServiceDatabase, { businessId, userId, needed, doneAt }: Work): boolean {
  if (findRecord(db, 'BUSINESS', businessId)?.row.owner_user_id === userId) return true;
  const membership = listRecords(db, 'BUSINESS_USER', businessId).find((row) => row.user_id === userId);
  const codes: readonly string[] = needed;
  if (
    membership?.status === 'ACTIVE' &&
    getGrants(db, businessId, userId).some((code) => codes.includes(code))
  )
    return true;
  return db
    .prepare<string[], { permission: string }>(
      'SELECT permission FROM withdrawn_grants WHERE business_id = ? AND user_id = ? AND withdrawn_at > ?',
    )
    .all(businessId, userId, doneAt)
    .some(({ permission }) => codes.includes(permission));
}

export interface Member {
  /** Of a membership that is new. */
  id?: string;
  businessId: string;
  /** The phone number, the login identifier or the id of an account. */
  person: string;
  role?: BusinessUserRow['role'];
  status?: BusinessUserRow['status'];
  permissions?: string[];
}

/** Gives someone a place in a business, or changes it. */
export function setMember(
  db: ServiceDatabase,
  { id = randomUUID(), businessId, person, ...member }: Member,
): void {
  const account =
    findAccount(db, 'phone_number', person) ??
    findAccount(db, 'pseudo', person) ??
    findAccount(db, 'user_id', person);
  if (!account) throw refuse(404, `Personne ne se connecte avec « ${person} ».`);
  const userId = account.user_id;
  const known = listRecords(db, 'BUSINESS_USER', businessId).find((row) => row.user_id === userId);
  const now = new Date().toISOString();
  const row = {
    id,
    business_id: businessId,
    user_id: userId,
    created_at: now,
    ...known,
    role: member.role ?? known?.role ?? 'SELLER',
    status: member.status ?? known?.status ?? 'ACTIVE',
    updated_at: now,
  };
  saveRecord(db, 'BUSINESS_USER', { ownerId: businessId, row });
  if (member.permissions) setGrants(db, businessId, userId, member.permissions);
}
