import { loadSession } from '@/api/sessionStorage';
import { fetchMyProfile } from '@/api/team';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { PLACEHOLDER_TIMESTAMP } from '@/db/placeholders';
import type { SyncQueueRow, UserRow } from '@/db/rows';
import { changeRecord } from '@/db/syncedRecords';
import { enqueueSync } from '@/db/syncQueue';
import { type Columns, setColumns, updateRow } from '@/db/writeRow';
import { detectPreferredLanguage } from '@/i18n/phoneDefaults';
import { logAction } from './auditLog';
import { getBusinessesByOwner } from './businesses';
import {
  alignLocalPhoneNumber,
  createUser,
  getSignedInUser,
  getUserById,
  getUserByPseudo,
  listUsersByPhoneNumber,
  reconcileUserId,
  type UserFields,
} from './users';

// Which account on this phone belongs to the person who signs in. Of people whom the server knows, its own copy is
// the true one: signing in must not make the phone's row look newer.

export interface SignedInPerson {
  /** The server's id of the person, when it names one. */
  serverId?: string;
  /** The server has made the account just now. */
  isNew?: boolean;
}

/** The account with that number, moved to the server's id when it was begun on this phone. */
export async function claimAccountByPhone(phoneNumber: string, person: SignedInPerson): Promise<UserRow> {
  const { serverId } = person;
  let account = await findByPhone(phoneNumber, serverId);
  if (!account) return createAccount({ firstName: '', phoneNumber }, person);
  if (serverId && account.id !== serverId) account = await moveToServerId(account, serverId, person);
  if (account.phone_number !== phoneNumber) await alignLocalPhoneNumber(account.id, phoneNumber);
  return account;
}

async function moveToServerId(begun: UserRow, serverId: string, person: SignedInPerson): Promise<UserRow> {
  await reconcileUserId(begun.id, serverId, ageOf(person));
  const moved = await getUserById(serverId);
  if (!moved) throw new Error('Échec de la réconciliation du compte local.');
  return moved;
}

const ageOf = ({ serverId, isNew }: SignedInPerson): string | undefined =>
  serverId && !isNew ? PLACEHOLDER_TIMESTAMP : undefined;

async function findByPhone(phoneNumber: string, serverId?: string): Promise<UserRow | null> {
  for (const holder of await listHolders(phoneNumber)) {
    if (!serverId || holder.id === serverId || !(await isKnownToServer(holder))) return holder;
    // The number has changed hands. What the server holds of the other person is not this phone's to change, and
    // somebody may still have the number as it was written before.
    if (holder.phone_number === phoneNumber)
      await updateRow(await getDatabase(), 'users', holder.id, { phone_number: '' });
  }
  return serverId ? getUserById(serverId) : null;
}

/** Whoever works here without having signed in comes first: the code for their number was theirs. */
async function listHolders(phoneNumber: string): Promise<UserRow[]> {
  const session = await loadSession();
  const working = session && !session.token ? await getSignedInUser(session) : null;
  const holders = await listUsersByPhoneNumber(phoneNumber);
  return holders.sort((one, other) => Number(other.id === working?.id) - Number(one.id === working?.id));
}

/** Records a change of number that the server has accepted: on this phone, whoever else has it gives way. */
export async function updateUserPhoneNumber(userId: string, phoneNumber: string): Promise<void> {
  const previous = await getUserById(userId);
  if (!previous) throw new Error('Utilisateur introuvable.');
  const account = await findByPhone(phoneNumber, userId);
  if (account) await reconcileUserId(account.id, userId);
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    await changeRecord(tx, userId, 'USER', userId, { phone_number: phoneNumber, updated_at: nowISO() });
    await logAction(tx, {
      userId,
      entityType: 'USER',
      entityId: userId,
      actionType: 'UPDATE',
      previousData: previous,
      newData: { ...previous, phone_number: phoneNumber },
    });
  });
}

/**
 * Gives the right number to an account that only this phone knows. No code says whose it is: the number of somebody whom
 * the service knows stays theirs.
 */
export async function correctPhoneNumber(userId: string, phoneNumber: string): Promise<void> {
  for (const holder of await listUsersByPhoneNumber(phoneNumber)) {
    if (holder.id !== userId && !(await isOnlyHere(holder))) {
      throw new Error('Ce numéro est déjà associé à un autre compte SORIMO.');
    }
  }
  await updateUserPhoneNumber(userId, phoneNumber);
}

/** The names of shops that somebody else began on this phone under a number: whoever takes the number takes them too. */
export async function listShopsBegunWith(phoneNumber: string, userId: string): Promise<string[]> {
  const names: string[] = [];
  for (const holder of await listUsersByPhoneNumber(phoneNumber)) {
    if (holder.id === userId || (await isKnownToServer(holder))) continue;
    const shops = await getBusinessesByOwner(holder.id);
    names.push(...shops.map((shop) => shop.business_name?.trim() ?? '').filter(Boolean));
  }
  return names;
}

/** The account with that identifier, or the one that the phone knows under the server's id. */
export async function claimAccountByIdentifier(
  pseudo: string,
  person: SignedInPerson,
  name?: { firstName: string; lastName: string },
): Promise<UserRow> {
  const { serverId } = person;
  const account = (await getUserByPseudo(pseudo)) ?? (serverId ? await getUserById(serverId) : null);
  if (!account) return createAccount({ firstName: '', ...name, pseudo, identityVerified: false }, person);
  // The next start looks the person up by it.
  if (account.pseudo !== pseudo) await updateRow(await getDatabase(), 'users', account.id, { pseudo });
  return account;
}

async function createAccount(fields: UserFields, person: SignedInPerson): Promise<UserRow> {
  const { id } = await createUser({
    ...fields,
    id: person.serverId,
    preferredLanguage: detectPreferredLanguage(),
    updatedAt: ageOf(person),
  });
  return (await getUserById(id))!;
}

/**
 * Names an account that the server may know better, or has only just made for a number. Without an answer, the next
 * pull does it.
 */
export async function fillFromProfile(account: UserRow, isNew: boolean): Promise<void> {
  const isNamed = account.first_name.trim() !== '';
  const isNewNumber = isNew && account.phone_number !== '';
  if (isNamed && !isNewNumber && account.updated_at !== PLACEHOLDER_TIMESTAMP) return;
  const profile = (await fetchMyProfile()).data?.user;
  if (!profile) return;
  const known: Columns = {};
  for (const column of ['first_name', 'last_name', 'city', 'photo_uri'] as const) {
    const value = profile[column];
    if (typeof value === 'string' && value.trim() && !account[column]) known[column] = value;
  }
  // Only this phone knows the name or the city: now the server has to learn it, whatever this phone's clock says.
  if ((isNamed || account.city) && !profile.first_name?.trim()) {
    const server = Date.parse(profile.updated_at ?? '') || 0;
    known.updated_at = new Date(Math.max(Date.parse(nowISO()), server + 1)).toISOString();
  }
  if (Object.keys(known).length === 0) return;
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    await setColumns(tx, 'users', account.id, known);
    // What waited before may have left meanwhile, with the old time.
    if (known.updated_at) {
      await enqueueSync(tx, {
        businessId: account.id,
        entityType: 'USER',
        entityId: account.id,
        operationType: 'UPDATE',
      });
    }
  });
}

/** How far the server has heard of an account made on this phone; null when it was made elsewhere. */
async function getCreationStatus(userId: string): Promise<SyncQueueRow['sync_status'] | null> {
  const db = await getDatabase();
  const entry = await db.first<Pick<SyncQueueRow, 'sync_status'>>(
    `SELECT sync_status FROM sync_queue
     WHERE business_id = ? AND entity_type = 'USER' AND operation_type = 'CREATE' AND entity_id = ?`,
    [userId, userId],
  );
  return entry?.sync_status ?? null;
}

/** Whether the account is known to this phone alone, so that nobody else could say whose it is. */
export const opensUnchecked = async (account: UserRow): Promise<boolean> =>
  !account.phone_verified && !account.password_hash && (await getCreationStatus(account.id)) !== null;

/** Whether the server has never heard of the account. */
export const isOnlyHere = async (account: UserRow): Promise<boolean> =>
  (await opensUnchecked(account)) && (await getCreationStatus(account.id)) !== 'COMPLETED';

/** Whether the row stands for a person of their own on the server, not for someone begun on this phone. */
async function isKnownToServer(account: UserRow): Promise<boolean> {
  // Only the server makes an identifier.
  if (account.pseudo) return true;
  const status = await getCreationStatus(account.id);
  return status === null || account.phone_verified === 1;
}
