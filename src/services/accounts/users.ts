import { parseJson } from '@/api/replies';
import { loadSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { USER_COLUMNS, type UserRow } from '@/db/rows';
import { PHONE_COLUMNS } from '@/db/serviceColumns';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { enqueueSync } from '@/db/syncQueue';
import { type Columns, insertRow, setColumns, updateRow } from '@/db/writeRow';
import { spellingsOf } from '@/services/phoneNumbers';
import { logAction } from './auditLog';

/** Stands for a password in `password_hash`: the phone only knows that the server holds one. */
export const PASSWORD_MARKER = 'SET_LOCALLY';

export interface UserFields {
  /** The server's id of the person, when it is known. */
  id?: string;
  firstName: string;
  lastName?: string | null;
  phoneNumber?: string | null;
  pseudo?: string | null;
  identityVerified?: boolean;
  email?: string | null;
  phoneVerified?: boolean;
  preferredLanguage?: string;
  /** How new the row counts as: an old one gives way to what the server knows of the person. */
  updatedAt?: string;
}

export type NewUser = Pick<
  UserRow,
  | 'id'
  | 'first_name'
  | 'last_name'
  | 'phone_number'
  | 'pseudo'
  | 'email'
  | 'preferred_language'
  | 'password_hash'
  | 'status'
  | 'origin_tag'
  | 'created_at'
  | 'updated_at'
> & { identity_verified: boolean; phone_verified: boolean };

export async function getUserById(id: string): Promise<UserRow | null> {
  return (await getDatabase()).first<UserRow>('SELECT * FROM users WHERE id = ?', [id]);
}

export const getUserByPhoneNumber = async (phoneNumber: string): Promise<UserRow | null> =>
  (await listUsersByPhoneNumber(phoneNumber))[0] ?? null;

/** However the number is written: whoever has it as it is given comes first. */
export async function listUsersByPhoneNumber(phoneNumber: string): Promise<UserRow[]> {
  // People known only from shared records have no number yet: an empty one finds nobody.
  if (!phoneNumber) return [];
  const db = await getDatabase();
  return db.all<UserRow>(
    `SELECT users.* FROM json_each(?) spelling
     JOIN users ON phone_number = spelling.value OR replace(phone_number, ' ', '') = spelling.value
     GROUP BY users.id ORDER BY min(spelling.key), users.rowid`,
    [JSON.stringify(spellingsOf(phoneNumber))],
  );
}

export async function getUserByPseudo(pseudo: string): Promise<UserRow | null> {
  return (await getDatabase()).first<UserRow>('SELECT * FROM users WHERE pseudo = ?', [pseudo]);
}

/** The local account of whoever the stored session names. */
export async function getSignedInUser(session: {
  phoneNumber: string;
  pseudo?: string;
  userId?: string;
}): Promise<UserRow | null> {
  const known = session.userId ? await getUserById(session.userId) : null;
  if (known) return known;
  return session.pseudo ? getUserByPseudo(session.pseudo) : getUserByPhoneNumber(session.phoneNumber);
}

/** Asked by work that is done in one person's name and may last longer than their session. */
export async function isSomeoneElseSignedIn(userId: string): Promise<boolean> {
  const session = await loadSession();
  const signedIn = session && (await getSignedInUser(session));
  return signedIn !== null && signedIn.id !== userId;
}

export async function createUser(fields: UserFields): Promise<NewUser> {
  const now = nowISO();
  const user: NewUser = {
    id: fields.id ?? generateId(),
    first_name: fields.firstName,
    last_name: fields.lastName ?? null,
    phone_number: fields.phoneNumber ?? '',
    pseudo: fields.pseudo ?? null,
    identity_verified: fields.identityVerified ?? false,
    email: fields.email ?? null,
    phone_verified: fields.phoneVerified ?? true,
    preferred_language: fields.preferredLanguage ?? 'fr',
    password_hash: fields.pseudo ? PASSWORD_MARKER : null,
    status: 'ACTIVE',
    origin_tag: 'organic',
    created_at: now,
    updated_at: fields.updatedAt ?? now,
  };
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    await addRecord(tx, user.id, 'USER', {
      ...user,
      identity_verified: Number(user.identity_verified),
      phone_verified: Number(user.phone_verified),
    });
    await logAction(tx, {
      userId: user.id,
      entityType: 'USER',
      entityId: user.id,
      actionType: 'CREATE',
      newData: user,
    });
  });
  return user;
}

async function updateUser(userId: string, changes: Partial<UserRow>): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    changeRecord(tx, userId, 'USER', userId, { ...changes, updated_at: nowISO() }),
  );
}

export const updateUserLanguage = (userId: string, language: string): Promise<void> =>
  updateUser(userId, { preferred_language: language });

export const updateUserCity = (userId: string, city: string | null): Promise<void> =>
  updateUser(userId, { city });

export const updateUserPhoto = (userId: string, uri: string | null): Promise<void> =>
  updateUser(userId, { photo_uri: uri });

export const updateUserLocation = (userId: string, latitude: number, longitude: number): Promise<void> =>
  updateUser(userId, { latitude, longitude });

export const updateUserFullName = (
  userId: string,
  firstName: string,
  lastName: string | null,
): Promise<void> => updateUser(userId, { first_name: firstName, last_name: lastName });

// What the server itself has said makes a row no newer: it must not go back over what the server knows better.

export async function markPhoneVerified(userId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    await setColumns(tx, 'users', userId, { phone_verified: 1 });
    // Sent also when nothing changes: the service knows someone who has just signed in by their number alone.
    await enqueueSync(tx, {
      businessId: userId,
      entityType: 'USER',
      entityId: userId,
      operationType: 'UPDATE',
    });
  });
}

export const markPasswordSet = async (userId: string): Promise<void> =>
  setColumns(await getDatabase(), 'users', userId, { password_hash: PASSWORD_MARKER });

/** Fills an empty photo with the one the server holds; a photo chosen on the phone stays. */
export async function restoreUserPhotoFromServer(userId: string, uri: string): Promise<void> {
  const db = await getDatabase();
  await db.run(`UPDATE users SET photo_uri = ? WHERE id = ? AND (photo_uri IS NULL OR photo_uri = '')`, [
    uri,
    userId,
  ]);
}

export async function getActiveReseauIdentity(userId: string): Promise<string | null> {
  return (await getUserById(userId))?.active_reseau_identity_id ?? null;
}

export async function setActiveReseauIdentity(userId: string, identityId: string): Promise<void> {
  await updateRow(await getDatabase(), 'users', userId, { active_reseau_identity_id: identityId });
}

export async function getSimulatorSettings(userId: string): Promise<unknown> {
  const stored = (await getUserById(userId))?.simulator_last_settings;
  return stored ? parseJson(stored) : null;
}

export async function saveSimulatorSettings(userId: string, settings: object): Promise<void> {
  const db = await getDatabase();
  await updateRow(db, 'users', userId, { simulator_last_settings: JSON.stringify(settings) });
}

/** Gives the account the number it has on the server, unless someone else on this phone has it. */
export async function alignLocalPhoneNumber(userId: string, phoneNumber: string): Promise<void> {
  const db = await getDatabase();
  await db.run(
    `UPDATE users SET phone_number = ?
     WHERE id = ? AND NOT EXISTS (SELECT 1 FROM users WHERE phone_number = ? AND id <> ?)`,
    [phoneNumber, userId, phoneNumber, userId],
  );
}

/** Every column that names a user, also under another name. */
const NAMING_COLUMNS = [
  ...Object.entries(USER_COLUMNS).flatMap(([table, columns]) => columns.map((column) => [table, column])),
  ['favorites', 'owner_id'],
  ['sync_queue', 'business_id'],
  ['users', 'active_reseau_identity_id'],
];

/** Moves an account made on the phone, with all that names it, to the id the server gave the person. */
export async function reconcileUserId(
  localId: string,
  serverId: string,
  updatedAt = nowISO(),
): Promise<void> {
  if (localId === serverId) return;
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const local = await tx.first<UserRow>('SELECT * FROM users WHERE id = ?', [localId]);
    if (!local) return;
    if (!(await tx.first('SELECT id FROM users WHERE id = ?', [serverId]))) {
      await insertRow(tx, 'users', { ...accountUnderServerId(local, serverId), updated_at: updatedAt });
    }
    for (const column of PHONE_COLUMNS) {
      await tx.run(`UPDATE users SET ${column} = coalesce(?, ${column}) WHERE id = ?`, [
        local[column],
        serverId,
      ]);
    }
    for (const [table, column] of NAMING_COLUMNS) {
      await tx.run(`UPDATE OR IGNORE ${table} SET ${column} = ? WHERE ${column} = ?`, [serverId, localId]);
    }
    // What the person already has under the server's id (a membership, a favourite) stays there once.
    await tx.run('DELETE FROM business_users WHERE user_id = ?', [localId]);
    await tx.run('DELETE FROM favorites WHERE owner_id = ?', [localId]);
    await tx.run('DELETE FROM users WHERE id = ?', [localId]);

    const note = 'Réconciliation identifiant local -> serveur';
    await logAction(tx, {
      userId: serverId,
      entityType: 'USER',
      entityId: serverId,
      actionType: 'UPDATE',
      previousData: { note, oldId: localId },
      newData: { note, newId: serverId },
    });
  });
}

const accountUnderServerId = (local: UserRow, serverId: string): Columns => ({
  id: serverId,
  first_name: local.first_name,
  last_name: local.last_name,
  phone_number: local.phone_number,
  email: local.email,
  city: local.city,
  photo_uri: local.photo_uri,
  latitude: local.latitude,
  longitude: local.longitude,
  preferred_language: local.preferred_language,
  status: local.status,
  origin_tag: local.origin_tag ?? 'organic',
  created_at: local.created_at,
});
