import { screen } from '@testing-library/react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { createCustomer } from '@/services/sales/customers';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ContactProfileScreen } from './ContactProfileScreen';

const server = withScriptedServer();
const ADD = '+ Ajouter comme client';
const ADDED = 'Ajouté comme client';
let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22990000000');
});

const open = (other: object, businessId: string | null = shop.businessId) => {
  server.answer = () => ({ body: { name: 'Kofi', phoneNumber: '+22991', sourceType: 'USER', ...other } });
  return openScreen('ContactProfile', ContactProfileScreen, {
    params: { interactionId: 'talk', businessId, userId: shop.userId },
  });
};
const customers = async () =>
  (await getDatabase()).all('SELECT full_name, phone_number, business_id FROM customers');

test('a contact becomes a customer once, and is known as one afterwards', async () => {
  const { unmount } = open({});
  await press(ADD);
  await screen.findByText(ADDED);
  unmount();
  open({});
  await screen.findByText(ADDED);
  expect(screen.queryByRole('button', { name: ADD })).toBeNull();
  expect(await customers()).toEqual([
    { full_name: 'Kofi', phone_number: '+22991', business_id: shop.businessId },
  ]);
});

test('a customer added elsewhere since the screen was opened is not added again', async () => {
  open({});
  await screen.findByRole('button', { name: ADD });
  await createCustomer({ ...shop, createdByUserId: shop.userId, fullName: 'Kofi A.', phoneNumber: '+22991' });
  await press(ADD);
  await screen.findByText(ADDED);
  expect(await customers()).toHaveLength(1);
});

test('the other one of two shops of the same owner is named by its own profile', async () => {
  server.answer = ({ path }) => {
    const isProfile = path === '/network/identities/depot/public-profile';
    return {
      body: { sourceType: 'BUSINESS', name: 'Chez Awa', ...(isProfile && { displayName: 'Dépôt Awa' }) },
    };
  };
  const params = { interactionId: 'talk', ...shop, ownIdentityId: 'depot' };
  openScreen('ContactProfile', ContactProfileScreen, { params });
  await screen.findByText('Dépôt Awa');
});

test('without an open business nothing is written', async () => {
  open({}, null);
  await press(ADD);
  await screen.findByText(/^Ouvrez d'abord un commerce/);
  expect(await customers()).toEqual([]);
});

test.each([
  [{ sourceType: 'BUSINESS', boutiqueSlug: 'kofi' }, true],
  [{ sourceType: 'BUSINESS', boutiqueSlug: null }, false],
  [{ boutiqueSlug: 'kofi' }, false],
])('%j has a shop to look at: %s', async (other, hasShop) => {
  open(other);
  await screen.findByRole('button', { name: ADD });
  expect(screen.queryByRole('button', { name: 'Voir la Boutique' }) !== null).toBe(hasShop);
});
