import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { fillAddressBook } from '@/platform/contacts.node';
import { getActiveReseauIdentity, setActiveReseauIdentity } from '@/services/accounts/users';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ContactsSorimoScreen } from './ContactsSorimoScreen';

const server = withScriptedServer();
let shop: Shop;
let matches: ScriptedReply;
let request: ScriptedReply;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  matches = {
    body: { matches: [{ matchedPhoneNumber: '90 11 22 33', userId: 'kofi', name: 'Kofi Agbeko' }] },
  };
  request = { body: { interactionId: 'talk' } };
  server.answer = ({ path }) => (path === '/contacts/match' ? matches : request);
  fillAddressBook([
    { name: 'Tonton Kofi', phoneNumbers: ['90 11 22 33', '+22997000000'] },
    { name: 'Sans numéro', phoneNumbers: [] },
    { name: '', phoneNumbers: ['+229 97 00 00 00'] },
  ]);
});

const open = () => openScreen('ContactsSorimo', ContactsSorimoScreen, { params: { userId: shop.userId } });
const requests = () => server.requests.filter(({ path }) => path.endsWith('/contact-request'));
const write = async (text: string) =>
  fireEvent.changeText(await screen.findByPlaceholderText('Votre message...'), text);

test('the first numbers are sent as they are stored, and part the contacts in two groups', async () => {
  open();
  await screen.findByText('Kofi Agbeko');
  screen.getByRole('header', { name: 'Pas encore sur SORIMO' });
  screen.getByRole('button', { name: 'Inviter, Contact' });
  expect(server.requests.map(({ body }) => body)).toEqual([
    { phoneNumbers: ['90 11 22 33', '+229 97 00 00 00'] },
  ]);
});

test('when nobody could be compared, the list does not say who is not on the network', async () => {
  matches = null;
  open();
  await screen.findByRole('button', { name: 'Inviter, Tonton Kofi' });
  expect(screen.queryByText(/SORIMO$/i)).toBeNull();
});

test.each([
  [null, /^L'accès aux contacts est nécessaire/],
  [[], 'Aucun contact avec un numéro trouvé.'],
])('an address book that is closed or empty says so: %j', async (contacts, text) => {
  fillAddressBook(contacts);
  open();
  await screen.findByText(text);
});

test.each([
  ['the reply was lost', null, ' Bonjour ', true],
  ['half of the reply was lost', { body: '{"interactionId": "ta' }, ' Bonjour ', true],
  ['it was typed anew', null, 'Bonsoir', false],
])('a first message is sent again when %s', async (_case, lost, text, isSame) => {
  await setActiveReseauIdentity(shop.userId, shop.businessId);
  open();
  await press('Écrire, Kofi Agbeko');
  await write('   ');
  expect(screen.getByRole('button', { name: 'Envoyer' })).toBeDisabled();
  await write(' Bonjour ');
  request = lost;
  await press('Envoyer');
  await press('OK');
  request = { body: { interactionId: 'talk' } };
  if (!isSame) await write(text);
  await waitFor(() => expect(screen.getByRole('button', { name: 'Envoyer' })).toBeEnabled());
  await press('Envoyer');
  const { userId, businessId } = shop;
  const opened = { userId, businessId: null, interactionId: 'talk', myIdentityId: userId };
  await screen.findByText(`InteractionDetail ${JSON.stringify(opened)}`);
  const [first, again] = requests();
  expect(first?.body).toEqual({ fromIdentityId: shop.userId, toUserId: 'kofi', content: 'Bonjour' });
  expect(again?.body).toMatchObject({ content: text.trim() });
  expect(again?.headers['idempotency-key'] === first?.headers['idempotency-key']).toBe(isSame);
  // The shop still pays where it buys next.
  expect(await getActiveReseauIdentity(userId)).toBe(businessId);
});
