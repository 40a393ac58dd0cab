import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { read } from '@/api/client';
import { saveSession } from '@/api/sessionStorage';
import { ReseauTabs } from '@/screens/network/reseauTabs/ReseauTabs';
import { AText } from '@/ui/text';
import { useReplies } from '@/ui/useReplies';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { openScreen, press } from '../../tests/support/screen';
import { withScriptedServer } from '../../tests/support/scriptedServer';
import { MainTabs } from './MainTabs';

const mockBroken = () => {
  throw new Error('Invalid time value');
};
jest.mock('@/screens/sales/clients/ClientsScreen', () => ({ ClientsScreen: mockBroken }));
jest.mock('@/screens/network/decouvrir/DecouvrirScreen', () => ({ DecouvrirScreen: mockBroken }));

const server = withScriptedServer();
const BROKEN = "Cette page n'a pas pu s'afficher.";

let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  jest.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => jest.restoreAllMocks());

test.each([
  ['MainTabs', MainTabs, 'Clients', 'Plus'],
  ['ReseauTabs', ReseauTabs, 'Découverte', 'Messages'],
] as const)('a broken tab of %s leaves the tab bar and the other tabs', async (name, Tabs, broken, other) => {
  openScreen(name, Tabs, { session: shop });
  await press(broken);
  await screen.findByText(BROKEN);
  await press(other);
  await waitFor(() => expect(screen.queryByText(BROKEN)).toBeNull());
  await press(broken);
  // The network's own header has such a button too, which leaves all its tabs.
  fireEvent.press(screen.getAllByRole('button', { name: 'Retour' }).at(-1)!);
  await waitFor(() => expect(screen.queryByText(BROKEN)).toBeNull());
});

/** Can't draw a visitor without a name. */
function Visitors() {
  const { replies } = useReplies('visitors', {
    known: () => read<{ names: string[] }>('/visitors', ['names']),
  });
  return <AText>{replies.known?.names.map((name) => name.toUpperCase()).join(', ') ?? 'Personne'}</AText>;
}

test('trying again asks the service before it shows what could not be drawn', async () => {
  server.answer = () => ({ body: { names: ['Awa', null] } });
  openScreen('Debts', Visitors, { session: shop });
  await screen.findByText(BROKEN);
  server.answer = () => ({ body: { names: ['Awa', 'Kofi'] } });
  await press('Réessayer');
  expect(await screen.findByText('AWA, KOFI')).toBeTruthy();
});
