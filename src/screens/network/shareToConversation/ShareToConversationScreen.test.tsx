import { screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { ShareToConversationParams } from '@/navigation/params/network';
import { readOwnFile } from '@/platform/files';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ShareToConversationScreen } from './ShareToConversationScreen';

jest.mock('@/platform/files', () => ({ readOwnFile: jest.fn() }));

const server = withScriptedServer();
let shop: Shop;
/** What the service says to each message that is sent. */
let replies: (ScriptedReply | Promise<ScriptedReply>)[];

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  replies = [];
  jest.mocked(readOwnFile).mockResolvedValue('JVBERg==');
  const items = ['Afi', 'Kofi'].map((otherName) => ({
    interactionId: otherName,
    otherName,
    lastMessage: null,
    myIdentityId: 'another-identity',
  }));
  server.answer = ({ method }) => (method === 'GET' ? { body: { items } } : replies.shift()!);
});

const open = (params: ShareToConversationParams) =>
  openScreen('ShareToConversation', ShareToConversationScreen, { params, session: shop });
const sent = () => server.requests.filter(({ method }) => method === 'POST');

test('a document goes with its text, in the name that speaks there, and as one message after a lost reply', async () => {
  replies = [
    null,
    null,
    { status: 409, body: { code: 'CONFLICT', error: 'Pas encore acceptée.' } },
    { body: {} },
  ];
  open({ content: 'Reçu R-1', attachmentUri: 'file:///cache/r.pdf', attachmentFileName: 'recu-R-1.pdf' });
  const sendTo = async (name: string, failure?: RegExp) => {
    await waitFor(() => expect(screen.getByRole('button', { name })).toBeEnabled());
    await press(name);
    if (!failure) return;
    await screen.findByText(failure);
    await press('OK');
  };
  await sendTo('Afi', /^Connexion impossible/);
  await sendTo('Kofi', /^Connexion impossible/);
  await sendTo('Afi', /^Pas encore acceptée/);
  await sendTo('Afi');
  await waitFor(() => expect(sent()).toHaveLength(4));
  expect(sent()[0]).toMatchObject({
    path: '/network/interactions/Afi/messages',
    body: {
      content: 'Reçu R-1',
      actingIdentityId: 'another-identity',
      attachmentBase64: 'JVBERg==',
      attachmentFileName: 'recu-R-1.pdf',
    },
  });
  const [first, elsewhere, again, afterRefusal] = sent().map(({ headers }) => headers['idempotency-key']);
  expect(again).toBe(first);
  expect(elsewhere).not.toBe(first);
  expect(afterRefusal).not.toBe(first);
});

test('a quote that was changed since is another message, though the first reply was lost', async () => {
  const quote = { content: 'Devis D-1', attachmentUri: 'file:///cache/d.pdf', attachmentFileName: 'D-1.pdf' };
  replies = [null, { body: {} }];
  for (const attachmentState of ['before', 'after']) {
    open({ ...quote, attachmentState });
    await press('Afi');
    if (attachmentState === 'before') await screen.findByText(/^Connexion impossible/);
    screen.unmount();
  }
  await waitFor(() => expect(sent()).toHaveLength(2));
  const [first, second] = sent().map(({ headers }) => headers['idempotency-key']);
  expect(second).not.toBe(first);
});

test('while one message is on its way no other can be sent', async () => {
  let answer = (_: ScriptedReply): void => {};
  replies = [
    new Promise((resolve) => {
      answer = resolve;
    }),
  ];
  open({ content: 'Bonjour' });
  await press('Afi');
  expect(screen.getByRole('button', { name: 'Kofi' })).toBeDisabled();
  answer({ status: 500, body: {} });
  await screen.findByText('Erreur serveur (500).');
  await press('OK');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Kofi' })).toBeEnabled());
  expect(sent()).toHaveLength(1);
});

test('a file that is gone stops it before anything is sent', async () => {
  jest.mocked(readOwnFile).mockRejectedValue(new Error('ENOENT'));
  open({ content: 'Reçu', attachmentUri: 'file:///cache/gone.pdf' });
  await press('Afi');
  expect(await screen.findByText('Impossible de lire le fichier.')).toBeTruthy();
  expect(sent()).toEqual([]);
});
