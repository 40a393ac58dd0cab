import { act, configure, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { clearStoredSession, saveSession } from '@/api/sessionStorage';
import { type Database, getDatabase } from '@/db/connection';
import * as start from '@/db/start';
import { navigationRef } from '@/navigation/navigationRef';
import { openLink } from '@/platform/links.node';
import {
  launchByNotification,
  type NotificationData,
  receiveNotification,
  tapNotification,
} from '@/platform/notifications.node';
import { createBusiness, getUserRoleForBusiness } from '@/services/businesses';
import { cacheBusinessPermissions } from '@/services/permissions';
import { getLastPullTime, setLastPullTime } from '@/sync/lastPull';
import { createShop, emptyDatabase, type Shop } from '../tests/support/database';
import { App } from './App';

jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
// Its timer would keep the test process alive.
jest.mock('@/sync/periodic');

configure({ asyncUtilTimeout: 15_000 });

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  await clearStoredSession();
  launchByNotification(null);
  shop = await createShop();
  await saveSession('token', '+22890112233');
});
afterEach(() => jest.restoreAllMocks());

const home = () => screen.findByLabelText('Réseau SORIMO');
const signUp = () => screen.findByText('Creez votre compte');
const shownRoutes = () => navigationRef.getRootState().routes.map(({ name, params }) => [name, params]);

describe('start', () => {
  test('opens the shop of whoever is signed in', async () => {
    render(<App />);
    await home();
  });

  test.each([
    ['nobody is signed in', () => clearStoredSession()],
    ['the phone does not hold the person', () => saveSession('token', '+22800000000')],
    ['the person works nowhere any more', () => db.run(`UPDATE business_users SET status = 'INACTIVE'`)],
  ])('leads to the sign-up when %s', async (_, change) => {
    await change();
    render(<App />);
    await signUp();
  });

  test('says why the records cannot be opened', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    jest.spyOn(start, 'initDatabase').mockRejectedValue(new Error('disk I/O error'));
    render(<App />);
    await screen.findByText("Erreur d'initialisation");
    screen.getByText('disk I/O error');
  });
});

describe('a tapped notification', () => {
  const conversation = { interactionId: 'talk' };

  test('that started the app opens its conversation on top of the main tabs', async () => {
    launchByNotification(conversation);
    render(<App />);
    await waitFor(() =>
      expect(shownRoutes()).toEqual([
        ['MainTabs', undefined],
        ['InteractionDetail', { interactionId: 'talk', ...shop }],
      ]),
    );
  });

  test('is dropped when nobody is signed in', async () => {
    await clearStoredSession();
    launchByNotification(conversation);
    render(<App />);
    await signUp();
    expect(shownRoutes()).toEqual([['EntreeSorimo', undefined]]);
  });
});
