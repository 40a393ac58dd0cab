import { createShop, emptyDatabase, hire, type Shop } from '../../../tests/support/database';
import { getUserRoleForBusiness } from './businesses';
import {
  cacheBusinessPermissions,
  forgetPermissionsOfOthers,
  getCachedBusinessPermissions,
  getMyEffectivePermissions,
  handleBusinessAccessRevoked,
  hasGrantedPermission,
} from './permissions';
import { createUser } from './users';

let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

test.each([
  ['[1, "DEVIS_GERER", null]', ['DEVIS_GERER']],
  ['{"DEVIS_GERER": true}', []],
  ['not json', []],
])('cached rights %s read as %j', async (stored, permissions) => {
  const db = await emptyDatabase();
  shop = await createShop();
  await cacheBusinessPermissions(shop.businessId, shop.userId, { isOwner: true, permissions: [] });
  await db.run('UPDATE business_permissions_cache SET permissions = ?', [stored]);
  expect(await getCachedBusinessPermissions(shop.businessId)).toEqual({ isOwner: true, permissions });
});

test('a role other than the owner’s can do what the server granted, and nothing before that', async () => {
  const rights = () => getMyEffectivePermissions(shop.businessId, 'MANAGER');
  expect(hasGrantedPermission(await rights(), 'DEVIS_GERER')).toBe(false);
  await cacheBusinessPermissions(shop.businessId, shop.userId, {
    isOwner: false,
    permissions: ['DEVIS_GERER'],
  });
  expect(hasGrantedPermission(await rights(), 'DEVIS_GERER')).toBe(true);
  expect(hasGrantedPermission(await rights(), 'BOUTIQUE_GERER')).toBe(false);
  expect(hasGrantedPermission(null, 'DEVIS_GERER')).toBe(false);
});

test('the next person on the phone does not work with the rights of the one before', async () => {
  const next = await createUser({ firstName: 'Kofi' });
  await cacheBusinessPermissions(shop.businessId, shop.userId, { isOwner: true, permissions: [] });
  await forgetPermissionsOfOthers(shop.userId);
  expect(await getCachedBusinessPermissions(shop.businessId)).not.toBeNull();
  await forgetPermissionsOfOthers(next.id);
  expect(await getCachedBusinessPermissions(shop.businessId)).toBeNull();
});

test('who was removed has neither a role nor cached rights', async () => {
  const seller = await hire(shop, '+2');
  await cacheBusinessPermissions(shop.businessId, seller, { isOwner: false, permissions: [] });
  await handleBusinessAccessRevoked(shop.businessId, seller);
  expect(await getUserRoleForBusiness(shop.businessId, seller)).toBeNull();
  expect(await getCachedBusinessPermissions(shop.businessId)).toBeNull();
});
