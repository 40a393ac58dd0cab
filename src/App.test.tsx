import { screen, waitFor } from '@testing-library/react-native';
import { clearStoredSession, saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import * as start from '@/db/start';
import { enqueueSync } from '@/db/syncQueue';
import { findMainTabs, findSignUp, startApp } from '../tests/support/app';
import { createShop, emptyDatabase } from '../tests/support/database';
import { withScriptedServer } from '../tests/support/scriptedServer';

const server = withScriptedServer();

beforeEach(async () => {
  await emptyDatabase();
  await createShop();
  await saveSession('token', '+22890112233');
  server.answer = () => null;
});
afterEach(() => jest.restoreAllMocks());

test('sends at once what was recorded without a network, for those who only look in', async () => {
  const db = await getDatabase();
  const shop = (await db.first<{ id: string }>('SELECT id FROM businesses'))!;
  await enqueueSync(db, {
    businessId: shop.id,
    entityType: 'BUSINESS',
    entityId: shop.id,
    operationType: 'UPDATE',
  });
  startApp();
  await waitFor(() =>
    expect(server.requests).toContainEqual(
      expect.objectContaining({ path: '/sync/push', body: expect.objectContaining({ entityId: shop.id }) }),
    ),
  );
});

test('opens the shop of whoever is signed in', async () => {
  startApp();
  await findMainTabs();
});

test('opens it also after another phone has given the person a new number', async () => {
  startApp();
  await findMainTabs();
  screen.unmount();
  await (await getDatabase()).run(`UPDATE users SET phone_number = '+22890999999'`);
  startApp();
  await findMainTabs();
});

test.each([
  ['nobody is signed in', clearStoredSession],
  ['the phone does not hold the person', () => saveSession('token', '+22800000000')],
  [
    'the person works nowhere any more',
    async () => (await getDatabase()).run(`UPDATE business_users SET status = 'INACTIVE'`),
  ],
])('leads to the sign-up when %s', async (_, change) => {
  await change();
  startApp();
  await findSignUp();
});

test('says why the records cannot be opened', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  jest.spyOn(start, 'initDatabase').mockRejectedValue(new Error('disk I/O error'));
  startApp();
  await screen.findByText("Erreur d'initialisation");
  screen.getByText('disk I/O error');
});
