import { fireEvent, screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ComplaintScreen } from './ComplaintScreen';

const server = withScriptedServer();
const SEND = 'Envoyer le signalement';
const order = {
  businessId: 'shop',
  sourceType: 'ORDER' as const,
  sourceEntityId: 'order',
  plaintiffIdentityId: 'awa',
};

const choose = async (from: string, reason: string) => {
  await press(from);
  await press(reason);
};

test('a complaint is one until its reason or its words change', async () => {
  await emptyDatabase();
  await saveSession('token', '+22990000000');
  openScreen('Complaint', ComplaintScreen, { params: order });
  expect(await screen.findByRole('button', { name: SEND })).toBeDisabled();
  await choose('Choisissez un motif', 'Problème de livraison');
  const detail = screen.getByPlaceholderText(/^Décrivez/);
  fireEvent.changeText(detail, '   ');
  server.answer = () => null;
  for (const _ of [1, 2]) {
    await press(SEND);
    await press('OK');
  }
  fireEvent.changeText(detail, ' Rien reçu ');
  server.answer = () => ({ body: '' });
  await press(SEND);
  await screen.findByText('Votre signalement a bien été envoyé.');
  const [lost, again, anew] = server.requests.map(({ headers }) => headers['idempotency-key']);
  expect(again).toBe(lost);
  expect(anew).not.toBe(lost);
  const sent = { ...order, reasonCategory: 'PROBLEME_LIVRAISON' };
  expect(server.requests.map(({ body }) => body)).toEqual([
    sent,
    sent,
    { ...sent, reasonDetail: 'Rien reçu' },
  ]);
});
