import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ConversationSummary } from '@/api/conversations';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { ReseauIdentityProvider } from '@/services/accounts/reseauIdentity';
import { countUnreadMessages } from '@/services/network/conversations';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { MessagerieScreen } from './MessagerieScreen';
import { MessagerieTab } from './MessagerieTab';

const server = withScriptedServer();
let shop: Shop;
let items: ConversationSummary[];

const talk = (otherName: string, changes: Partial<ConversationSummary> = {}): ConversationSummary => ({
  interactionId: `talk-${otherName}`,
  otherName,
  otherPhotoUri: null,
  lastMessage: `Bonjour de ${otherName}`,
  lastMessageAt: '2026-03-05T10:00:00.000Z',
  unreadCount: 0,
  myIdentityId: shop.userId,
  ...changes,
});

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  items = [
    talk('Afi', { unreadCount: 2, myIdentityId: shop.businessId }),
    talk('Kofi', { lastMessage: null }),
  ];
  server.answer = ({ path }) =>
    path.startsWith('/network/me/conversations') ? { body: { items } } : { body: { trustLevel: 'NONE' } };
});

const open = () => openScreen('MainTabs', MessagerieTab, { session: shop });

test('the conversations of the person and of the shop, searched, filtered and opened as who speaks there', async () => {
  open();
  await screen.findByText('Bonjour de Afi');
  expect(screen.getByText('Aucun message.')).toBeTruthy();
  expect(server.requests.map(({ path }) => path)).toContain('/network/me/conversations');
  // Only what is not the open shop's says whose it is.
  expect(screen.getAllByText('Awa')).toHaveLength(1);
  await press('Voir', 'link');
  expect(screen.queryByText('Kofi')).toBeNull();
  await press('Tout');
  fireEvent.changeText(screen.getByPlaceholderText('Rechercher une discussion'), 'rien');
  expect(screen.getByText('Aucune discussion ne correspond à cette recherche.')).toBeTruthy();
  expect(screen.getByText('Non lues · 1')).toBeTruthy();
  await press('Effacer');
  await press(/^Kofi/);
  const opened = `"interactionId":"talk-Kofi","myIdentityId":"${shop.userId}"`;
  expect(await screen.findByText(new RegExp(`^InteractionDetail .*${opened}`))).toBeTruthy();
});

const NetworkTab = () => (
  <ReseauIdentityProvider userId={shop.userId}>
    <MessagerieScreen />
  </ReseauIdentityProvider>
);

test.each([
  ['the main tabs', MessagerieTab],
  ['the network', NetworkTab],
])('whoever looks at the list of %s sees messages come and go, also after a lost reply', async (_, Tab) => {
  const { answer } = server;
  let isLost = false;
  server.answer = (request) => {
    if (request.path.endsWith('/unread-messages-count')) {
      return { body: { unread: items.reduce((sum, { unreadCount }) => sum + unreadCount, 0) } };
    }
    return isLost && request.path.includes('/conversations') ? null : answer(request);
  };
  const countLists = () => server.requests.filter(({ path }) => path.includes('/conversations')).length;
  /** As the badge does all the time. */
  const count = () => act(() => countUnreadMessages());
  await count();
  openScreen('MainTabs', Tab, { session: shop });
  await screen.findByText('Non lues · 1');
  const before = countLists();
  await count();
  expect(countLists()).toBe(before);

  items = [talk('Kofi', { unreadCount: 1, lastMessage: 'Deux sacs de riz' }), items[0]!];
  isLost = true;
  await count();
  await waitFor(() => expect(countLists()).toBe(before + 1));
  isLost = false;
  await waitFor(async () => {
    await count();
    screen.getByText('Deux sacs de riz');
  });
  expect(screen.getByText('Non lues · 2')).toBeTruthy();
  items = [talk('Kofi'), talk('Afi')];
  await count();
  await screen.findByText('Non lues');
});

test.each([null, 5])(
  'somebody called %s leaves the others where they are, also in a search',
  async (name) => {
    items.push(talk('', { otherName: name as never, lastMessage: 'Sans nom' }));
    open();
    await screen.findByText('Sans nom');
    fireEvent.changeText(screen.getByPlaceholderText('Rechercher une discussion'), 'kof');
    await waitFor(() => expect(screen.queryByText('Sans nom')).toBeNull());
    expect(screen.getByText('Kofi')).toBeTruthy();
  },
);

test.each([
  ['a server error', { status: 500, body: {} }],
  ['a dead line', null],
])('with %s the last list stays, also for a screen that is opened anew', async (_, failure) => {
  const first = open();
  await screen.findByText('Afi');
  first.unmount();
  const { answer } = server;
  server.answer = (request) => (request.path.includes('/conversations') ? failure : answer(request));
  open();
  await waitFor(() => expect(server.requests.length).toBeGreaterThan(3));
  expect(await screen.findByText('Afi')).toBeTruthy();
  expect(screen.queryByText("Aucune conversation pour l'instant.")).toBeNull();
});

test('whose shop is under watch sees it at the flag, which leads to the complaints of both', async () => {
  server.answer = ({ path }) => ({
    body: path.endsWith('/trust-status')
      ? { trustLevel: path.includes(shop.businessId) ? 'WATCHED' : 'NONE' }
      : { items: [] },
  });
  open();
  expect(await screen.findByTestId('watched')).toBeTruthy();
  expect(await screen.findByText("Aucune conversation pour l'instant.")).toBeTruthy();
  await press('Signaler');
  const { userId, businessId } = shop;
  const opened = { identityId: userId, otherIdentityIds: [businessId] };
  expect(await screen.findByText(`MyComplaints ${JSON.stringify(opened)}`)).toBeTruthy();
});
