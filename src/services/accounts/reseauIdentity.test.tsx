import { act, renderHook, waitFor } from '@testing-library/react-native';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { upsertBusinessUserMembership } from './businesses';
import { cacheBusinessPermissions, handleBusinessAccessRevoked } from './permissions';
import { ReseauIdentityProvider, useReseauIdentity } from './reseauIdentity';
import { createUser, getActiveReseauIdentity } from './users';

let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await createUser({ id: 'kofi', firstName: '  ', phoneNumber: '+1' });
  await upsertBusinessUserMembership('m', shop.businessId, 'kofi', 'SELLER', 'ACTIVE');
});

async function identitiesOf(userId: string) {
  const { result } = renderHook(useReseauIdentity, {
    wrapper: ({ children }) => <ReseauIdentityProvider userId={userId}>{children}</ReseauIdentityProvider>,
  });
  await waitFor(() => expect(result.current.loading).toBe(false));
  return result;
}

test('a person acts as themselves first, then for the businesses they work for', async () => {
  const owner = await identitiesOf(shop.userId);
  expect(owner.current.availableIdentities).toMatchObject([
    { id: shop.userId, name: 'Awa', isPersonal: true, canNavigate: true },
    { id: shop.businessId, name: 'Chez Awa', isPersonal: false, canNavigate: true },
  ]);
  const seller = await identitiesOf('kofi');
  expect(seller.current.availableIdentities).toMatchObject([
    { name: 'Moi', canNavigate: true },
    { canNavigate: false },
  ]);
  await cacheBusinessPermissions(shop.businessId, 'kofi', {
    isOwner: false,
    permissions: ['RESEAU_NAVIGUER'],
  });
  expect((await identitiesOf('kofi')).current.availableIdentities[1]?.canNavigate).toBe(true);
});

test('the choice is kept until the business is gone', async () => {
  const first = await identitiesOf('kofi');
  await act(() => first.current.selectIdentity(first.current.availableIdentities[1]!));
  expect(first.current.activeIdentity?.id).toBe(shop.businessId);
  expect((await identitiesOf('kofi')).current.activeIdentity?.id).toBe(shop.businessId);

  await handleBusinessAccessRevoked(shop.businessId, 'kofi');
  expect((await identitiesOf('kofi')).current.activeIdentity?.isPersonal).toBe(true);
  expect(await getActiveReseauIdentity('kofi')).toBe(shop.businessId);
});
