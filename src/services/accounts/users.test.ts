import { type Database, getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { SyncQueueRow, UserRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import { createShop, emptyDatabase } from '../../../tests/support/database';
import {
  alignLocalPhoneNumber,
  createUser,
  getSignedInUser,
  getUserById,
  getUserByPhoneNumber,
  reconcileUserId,
  restoreUserPhotoFromServer,
  setActiveReseauIdentity,
  updateUserCity,
} from './users';

let db: Database;
beforeEach(async () => {
  db = await emptyDatabase();
});

const queue = () =>
  db.all<SyncQueueRow>('SELECT business_id, entity_type, entity_id, operation_type FROM sync_queue');

test('a new account is queued once, under its own id', async () => {
  const user = await createUser({ firstName: 'Awa', pseudo: 'awa.k7' });
  expect(await getUserById(user.id)).toMatchObject({
    phone_number: '',
    phone_verified: 1,
    identity_verified: 0,
    password_hash: 'SET_LOCALLY',
  });
  expect(await queue()).toEqual([
    { business_id: user.id, entity_type: 'USER', entity_id: user.id, operation_type: 'CREATE' },
  ]);
});

test('a change whose queue entry cannot be written is undone', async () => {
  const user = await createUser({ firstName: 'Awa' });
  await db.exec(
    `CREATE TRIGGER full BEFORE INSERT ON sync_queue BEGIN SELECT RAISE(ABORT, 'disk full'); END`,
  );
  try {
    await expect(updateUserCity(user.id, 'Lomé')).rejects.toThrow('disk full');
  } finally {
    await db.exec('DROP TRIGGER full');
  }
  expect((await getUserById(user.id))?.city).toBeNull();
});

test('an empty phone number finds nobody, the identifier does', async () => {
  const user = await createUser({ firstName: '', pseudo: 'awa.k7' });
  expect(await getUserByPhoneNumber('')).toBeNull();
  expect((await getSignedInUser({ phoneNumber: '', pseudo: 'awa.k7' }))?.id).toBe(user.id);
});

test('a phone number belongs to one account', async () => {
  const awa = await createUser({ firstName: 'Awa', phoneNumber: '+22890000001' });
  await createUser({ firstName: 'Kofi', phoneNumber: '+22890000002' });
  await alignLocalPhoneNumber(awa.id, '+22890000002');
  expect((await getUserById(awa.id))?.phone_number).toBe('+22890000001');
  await alignLocalPhoneNumber(awa.id, '+22890000009');
  expect((await getUserById(awa.id))?.phone_number).toBe('+22890000009');
});

test('a photo chosen on the phone is not replaced by the server’s', async () => {
  const { id } = await createUser({ firstName: 'Awa' });
  await restoreUserPhotoFromServer(id, 'first');
  await restoreUserPhotoFromServer(id, 'second');
  expect((await getUserById(id))?.photo_uri).toBe('first');
});

describe('moving a phone-made account to the server’s id', () => {
  const favorite = (ownerId: string, entityId: string) =>
    insertRow(db, 'favorites', {
      id: generateId(),
      owner_id: ownerId,
      entity_type: 'ARTICLE',
      entity_id: entityId,
      created_at: nowISO(),
      updated_at: nowISO(),
    });

  test('everything that named the account names the new id, and nothing of the profile is lost', async () => {
    const { userId } = await createShop();
    await db.run(`UPDATE users SET city = 'Lomé', photo_uri = 'me.jpg', latitude = 6.1, longitude = 1.2`);
    await updateUserCity(userId, 'Kpalimé');
    await favorite(userId, 'rice');
    await setActiveReseauIdentity(userId, userId);

    await reconcileUserId(userId, 'server-id');

    expect(await getUserById('server-id')).toMatchObject({
      active_reseau_identity_id: 'server-id',
      phone_number: '+22890112233',
      city: 'Kpalimé',
      photo_uri: 'me.jpg',
      latitude: 6.1,
      longitude: 1.2,
    });
    expect(await namesOf(userId)).toEqual([]);
  });

  test('a favourite or a membership held under both ids stays once and does not stop the sign-in', async () => {
    const { userId, businessId } = await createShop();
    const server = await createUser({ id: 'server-id', firstName: 'Awa K.', phoneNumber: '+22891' });
    await setActiveReseauIdentity(userId, businessId);
    await insertRow(db, 'business_users', {
      id: generateId(),
      business_id: businessId,
      user_id: server.id,
      created_at: nowISO(),
      updated_at: nowISO(),
    });
    for (const owner of [userId, server.id]) await favorite(owner, 'rice');
    await favorite(userId, 'oil');

    await reconcileUserId(userId, server.id);

    expect(await db.all('SELECT entity_id FROM favorites ORDER BY entity_id')).toEqual([
      { entity_id: 'oil' },
      { entity_id: 'rice' },
    ]);
    expect(await namesOf(userId)).toEqual([]);
    expect(await getUserById(server.id)).toMatchObject({
      ...{ first_name: 'Awa K.', phone_number: '+22891' },
      active_reseau_identity_id: businessId,
    });
  });

  /** Tables that still hold the id anywhere, but for the history of the move itself. */
  async function namesOf(id: string): Promise<string[]> {
    const tables = await db.all<{ name: string }>(`SELECT name FROM sqlite_master WHERE type = 'table'`);
    const found: string[] = [];
    for (const { name } of tables) {
      const rows = await db.all<Partial<UserRow>>(`SELECT * FROM ${name}`);
      if (rows.some((row) => Object.entries(row).some(([key, value]) => value === id && key !== 'entity_id')))
        found.push(name);
    }
    return found;
  }
});

test('an unknown local id changes nothing', async () => {
  await reconcileUserId('nobody', 'server-id');
  expect(await (await getDatabase()).all('SELECT id FROM users UNION SELECT id FROM audit_log')).toEqual([]);
});
