import type { Database } from '@/db/connection';
import type { AuditLogRow } from '@/db/rows';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { getAuditLogForEntity } from './auditLog';
import {
  createBusiness,
  findBusinessToOpen,
  getBusinessById,
  getBusinessesForUser,
  getUserRoleForBusiness,
  isBusinessOwner,
  refreshBusinessTimezone,
  requestCertificationLocally,
  updateBusinessLocation,
  updateBusinessLogo,
  updateBusinessName,
  updateBusinessProfile,
  upsertBusinessUserMembership,
} from './businesses';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const queued = async () =>
  (await db.all<{ entity_type: string }>('SELECT entity_type FROM sync_queue ORDER BY rowid')).map(
    (entry) => entry.entity_type,
  );

test('a new business comes with its owner and its settings, all queued', async () => {
  const { business } = await createBusiness({ ownerUserId: shop.userId, defaultCurrency: 'GHS' });
  expect(await getBusinessById(business.id)).toMatchObject({
    business_name: '',
    business_type: 'Commerce',
    default_currency: 'GHS',
    link_expenses_to_cash: 1,
  });
  expect(await isBusinessOwner(business.id, shop.userId)).toBe(true);
  expect(await queued()).toEqual(['BUSINESS', 'BUSINESS_USER', 'BUSINESS_SETTINGS', 'AUDIT_LOG']);
});

test.each([
  ['a first shop without a name', ['', 'Chez Awa', 'Au port'], 'Chez Awa'],
  ['a shop of their own that has one', ['Chez Kofi', 'Chez Awa'], 'Chez Kofi'],
  ['a newer shop of their own', ['Chez Awa', 'Chez Kofi'], 'Chez Awa'],
  ['only shops without a name', [' ', ''], ' '],
])('the oldest shop with a name opens for whoever has %s', async (_, names, opened) => {
  await db.run('DELETE FROM business_users');
  for (const [index, name] of names.entries()) {
    const { business } = await createBusiness({ ownerUserId: shop.userId, businessName: name });
    await db.run('UPDATE businesses SET created_at = ? WHERE id = ?', [`2026-01-0${index + 1}`, business.id]);
  }
  expect((await findBusinessToOpen(shop.userId))?.business_name).toBe(opened);
});

test('ten businesses are the limit, archived ones apart', async () => {
  for (let made = 1; made < 10; made++) await createBusiness({ ownerUserId: shop.userId });
  const eleventh = () => createBusiness({ ownerUserId: shop.userId });
  await expect(eleventh()).rejects.toThrow('Limite de 10 commerces');
  await db.run(`UPDATE businesses SET status = 'ARCHIVED' WHERE id = ?`, [shop.businessId]);
  const [first, second] = await Promise.allSettled([eleventh(), eleventh()]);
  expect([first?.status, second?.status]).toEqual(['fulfilled', 'rejected']);
});

test('a profile keeps what is not given and clears what is null', async () => {
  const { businessId, userId } = shop;
  await updateBusinessProfile(businessId, userId, {
    businessName: 'Awa',
    businessType: 'Restaurant',
    city: 'Lomé',
    address: 'Rue 12',
  });
  await updateBusinessProfile(businessId, userId, {
    businessName: 'Awa & fils',
    businessType: null,
    defaultCurrency: null,
    city: null,
    visage: 'nuit',
  });
  expect(await getBusinessById(businessId)).toMatchObject({
    business_name: 'Awa & fils',
    business_type: 'Restaurant',
    default_currency: 'XOF',
    city: null,
    address: 'Rue 12',
    visage: 'nuit',
  });
  const history = await db.all<AuditLogRow>('SELECT new_data FROM audit_log ORDER BY rowid DESC');
  expect(JSON.parse(history[0]!.new_data!)).toMatchObject({ business_name: 'Awa & fils', visage: null });
});

test.each([
  ['name', () => updateBusinessName(shop.businessId, shop.userId, 'Neuf')],
  ['logo', () => updateBusinessLogo(shop.businessId, shop.userId, 'logo.png')],
  ['certification', () => requestCertificationLocally(shop.businessId, shop.userId, '1')],
  ['profile', () => updateBusinessProfile(shop.businessId, shop.userId, { businessName: 'Neuf' })],
  ['position', () => updateBusinessLocation(shop.businessId, 6.1, 1.2)],
])('a change of %s that cannot be queued is undone', async (_what, change) => {
  const before = await getBusinessById(shop.businessId);
  await db.exec(`CREATE TRIGGER full BEFORE INSERT ON sync_queue WHEN NEW.entity_type = 'BUSINESS'
    BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
  await expect(change()).rejects.toThrow('disk full');
  await db.exec('DROP TRIGGER full');
  expect(await getBusinessById(shop.businessId)).toEqual(before);
  expect(await db.all('SELECT id FROM audit_log')).toEqual([]);
});

test('a business that is not on the phone is not written', async () => {
  await expect(updateBusinessLogo('gone', shop.userId, null)).rejects.toThrow('Commerce introuvable.');
});

test('the time zone is sent only when it changed', async () => {
  await refreshBusinessTimezone(shop.businessId);
  await refreshBusinessTimezone(shop.businessId);
  expect(await queued()).toEqual(['BUSINESS']);
  expect(Object.is((await getBusinessById(shop.businessId))?.timezone_offset_minutes, -0)).toBe(false);
});

test('a membership reported by the server replaces the one of that person', async () => {
  await upsertBusinessUserMembership('other-id', shop.businessId, shop.userId, 'SELLER', 'ACTIVE');
  expect(await getUserRoleForBusiness(shop.businessId, shop.userId)).toBe('SELLER');
  const pulled = { updated_at: '2026-01-01T00:00:00.000Z' };
  await db.run('UPDATE business_users SET updated_at = ?', [pulled.updated_at]);
  await upsertBusinessUserMembership('other-id', shop.businessId, shop.userId, 'SELLER', 'ACTIVE');
  expect(await db.all('SELECT updated_at FROM business_users')).toEqual([pulled]);
  await upsertBusinessUserMembership('other-id', shop.businessId, shop.userId, 'SELLER', 'INACTIVE');
  expect(await getUserRoleForBusiness(shop.businessId, shop.userId)).toBeNull();
  expect(await getBusinessesForUser(shop.userId)).toEqual([]);
  expect(await queued()).toEqual([]);
});

test('a new logo leaves only a mark in the activity log, which tells it from the one before', async () => {
  const picture = (content: string) => `data:image/jpeg;base64,${content.repeat(9000)}`;
  await updateBusinessLogo(shop.businessId, shop.userId, picture('abcd'));
  await updateBusinessLogo(shop.businessId, shop.userId, picture('efgh'));
  const [latest] = await getAuditLogForEntity('BUSINESS', shop.businessId);
  const [before, after] = [latest!.previous_data!.logo_uri, latest!.new_data!.logo_uri];
  expect(String(before).length).toBeLessThan(50);
  expect(after).not.toBe(before);
});
