import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { MesCapacitesScreen } from './MesCapacitesScreen';

const server = withScriptedServer();
let shop: Shop;
let list: ScriptedReply;
let created: ScriptedReply;

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  list = { body: [] };
  server.answer = ({ method }) => (method === 'GET' ? list : created);
});

const open = () => openScreen('MesCapacites', MesCapacitesScreen, { params: shop });

test('a capacity whose reply is lost is declared once, and opens', async () => {
  open();
  await screen.findByText("Vous n'avez déclaré aucune capacité pour l'instant.");
  screen.getByText('Composition depuis : Chez Awa');
  await press('Déclarer cette capacité');
  const [field] = await screen.findAllByPlaceholderText(/^Ex\. Plomberie/);
  fireEvent.changeText(field!, '  Couture ');
  const submit = async () => {
    const button = () => screen.getAllByRole('button', { name: 'Déclarer cette capacité' }).at(-1)!;
    await waitFor(() => expect(button()).toBeEnabled());
    fireEvent.press(button());
  };
  created = null;
  await submit();
  await press('OK');
  created = { body: { id: 'sewing' } };
  await submit();
  await screen.findByText(/^CapaciteDetail .*"capacityId":"sewing"/);
  const sent = server.requests.filter(({ method }) => method === 'POST');
  expect(sent.map(({ body }) => body)).toEqual([{ name: 'Couture' }, { name: 'Couture' }]);
  expect(sent[1]?.headers['idempotency-key']).toBe(sent[0]?.headers['idempotency-key']);
});

test.each<[string, ScriptedReply]>([
  ["Vous n'avez plus accès.", { status: 403, body: { error: "Vous n'avez plus accès." } }],
  ['Erreur serveur (500).', { status: 500, body: {} }],
  ['Connexion impossible. Vérifiez votre accès Internet et réessayez.', { body: '[{"id": "sew' }],
  ['Connexion impossible. Vérifiez votre accès Internet et réessayez.', null],
])(
  'a list that could never be read is not called empty, and can be asked for again: %s',
  async (text, reply) => {
    list = reply;
    open();
    await screen.findByText(text);
    list = {
      body: [{ id: 'sewing', name: 'Couture', description: null, status: 'NEW', availability: null }],
    };
    await press('Réessayer');
    await screen.findByRole('button', { name: 'Couture' });
  },
);
