import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { BOUTIQUE_BASE_URL } from '@/api/config';
import type { EconomicInteraction, InteractionMessage } from '@/api/conversations';
import { clearReadCache } from '@/api/offlineCache';
import { forgetOld } from '@/api/once';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { updateRow } from '@/db/writeRow';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { aMessage } from '../../../../tests/support/messages';
import { openScreen, press } from '../../../../tests/support/screen';
import {
  type ReceivedRequest,
  type ScriptedReply,
  withScriptedServer,
} from '../../../../tests/support/scriptedServer';
import { InteractionDetailScreen } from './InteractionDetailScreen';

const server = withScriptedServer();
let shop: Shop;
let interaction: EconomicInteraction;
let messages: InteractionMessage[];

const TALK = '/network/interactions/talk';

/** What a sound service says; a test sets what differs. */
function answer({ method, path, body }: ReceivedRequest): ScriptedReply {
  if (path === TALK) return { body: interaction };
  if (path === `${TALK}/messages` && method === 'GET') return { body: { messages } };
  if (path === `${TALK}/messages`) {
    const { content, actingIdentityId } = body as Record<string, string>;
    const sent = aMessage(`sent-${messages.length}`, { content, sender_identity_id: actingIdentityId });
    messages = [...messages, sent];
    return { body: sent };
  }
  if (path.endsWith('/public-profile'))
    return { body: { displayName: 'Kofi Textiles', phoneNumber: '+229 1' } };
  return { body: {} };
}

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  interaction = {
    id: 'talk',
    opportunityId: null,
    status: 'INITIATED',
    participantIds: ['kofi', shop.businessId],
    awaitingAcceptanceBy: null,
  };
  messages = [aMessage('1')];
  server.answer = answer;
});

const open = () =>
  openScreen('InteractionDetail', InteractionDetailScreen, {
    params: { interactionId: 'talk', businessId: shop.businessId, userId: shop.userId },
  });

const write = async (text: string) => {
  fireEvent.changeText(await screen.findByPlaceholderText('Écrire un message...'), text);
};
const posts = () =>
  server.requests.filter(({ method, path }) => method === 'POST' && path === `${TALK}/messages`);

test('a message is sent trimmed, by the side that takes part, and read marks are set for it', async () => {
  open();
  await screen.findByText('Texte 1');
  await screen.findByText('Kofi Textiles');
  expect(screen.getByRole('button', { name: 'Envoyer' })).toBeDisabled();
  await write('  Bonjour  ');
  await press('Envoyer');
  await screen.findByText('Bonjour');
  await waitFor(() => expect(screen.getByPlaceholderText('Écrire un message...').props.value).toBe(''));
  expect(posts().map(({ body }) => body)).toEqual([
    { content: 'Bonjour', actingIdentityId: shop.businessId },
  ]);
  expect(server.requests.find(({ path }) => path === `${TALK}/mark-read`)?.body).toEqual({
    actingIdentityId: shop.businessId,
  });
});

test.each([403, 404])('a conversation that the service refuses to show with %d says so', async (status) => {
  server.answer = (request) => (request.path === TALK ? { status, body: {} } : answer(request));
  open();
  await screen.findByText('Cette conversation est introuvable.');
  server.answer = answer;
  // A poll finds it, should the service have been mistaken.
  await screen.findByText('Texte 1');
});

test('after a lost reply the next press is the same message; typed anew it is another one', async () => {
  open();
  await write('Oui');
  let isLost = true;
  server.answer = (request) => {
    const reply = answer(request);
    if (request.method !== 'POST' || !isLost) return reply;
    return null;
  };
  await press('Envoyer');
  await press('OK');
  expect(screen.getByPlaceholderText('Écrire un message...').props.value).toBe('Oui');
  isLost = false;
  await press('Envoyer');
  await waitFor(() => expect(screen.getByPlaceholderText('Écrire un message...').props.value).toBe(''));
  await write('Oui');
  await press('Envoyer');
  await waitFor(() => expect(posts()).toHaveLength(3));
  const [lost, again, anew] = posts().map(({ headers }) => headers['idempotency-key']);
  expect(again).toBe(lost);
  expect(anew).not.toBe(lost);
});

describe('a message that got no answer', () => {
  const field = () => screen.getByPlaceholderText('Écrire un message...');
  const openAndRead = async () => {
    server.requests.length = 0;
    open();
    await waitFor(() => expect(server.requests.some(({ path }) => path.endsWith('/mark-read'))).toBe(true));
  };
  const openAnew = () => {
    screen.unmount();
    return openAndRead();
  };
  const lose = async (text: string) => {
    server.answer = (request) => (request.method === 'POST' ? null : answer(request));
    await openAndRead();
    await write(text);
    await press('Envoyer');
    await press('OK');
    server.answer = answer;
  };

  test('stands in the field again, also a day later, until it was emptied', async () => {
    await lose('Je livre demain');
    await (await getDatabase()).run(
      `UPDATE schema_meta SET value = replace(value, substr(json_extract(value, '$.askedAt'), 1, 10), '2026-01-01')
       WHERE key LIKE 'once:%'`,
    );
    await forgetOld();
    await openAnew();
    await screen.findByDisplayValue('Je livre demain');
    await write('');
    await openAnew();
    expect(field().props.value).toBe('');
  });

  test('leaves the field once the conversation holds it; the same word again is another message', async () => {
    const oui = { content: 'Oui', sender_identity_id: shop.businessId };
    messages = [aMessage('1'), aMessage('2', oui)];
    await lose('Oui');
    const [lost] = posts();
    // The one of before is not this one.
    await openAnew();
    await screen.findByDisplayValue('Oui');
    messages = [...messages, aMessage('3', { ...oui, sent_at: new Date(Date.now() + 60_000).toISOString() })];
    await openAnew();
    expect(field().props.value).toBe('');
    await write('Oui');
    await press('Envoyer');
    await waitFor(() => expect(posts()).toHaveLength(1));
    expect(posts()[0]!.headers['idempotency-key']).not.toBe(lost!.headers['idempotency-key']);
  });

  test('leaves the field as the first of a conversation too, on a phone whose clock is ahead', async () => {
    messages = [];
    await lose('Bonjour');
    const sentAt = new Date(Date.now() - 60 * 60_000).toISOString();
    messages = [aMessage('1', { content: 'Bonjour', sender_identity_id: shop.businessId, sent_at: sentAt })];
    await openAnew();
    await waitFor(() => expect(field().props.value).toBe(''));
  });
});

test('a reply without data is a success: the messages are read again', async () => {
  open();
  await write('Bonjour');
  server.answer = (request) => {
    const reply = answer(request);
    return request.method === 'POST' ? { body: '' } : reply;
  };
  await press('Envoyer');
  await screen.findByText('Bonjour');
  await waitFor(() => expect(screen.getByPlaceholderText('Écrire un message...').props.value).toBe(''));
});

test('an answer asked for before a message was sent does not take it away', async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  server.answer = async (request) => {
    const reply = answer(request);
    if (request.method === 'GET' && request.path === `${TALK}/messages`) await held;
    return reply;
  };
  open();
  await write('Bonjour');
  await press('Envoyer');
  await screen.findByText('Bonjour');
  release();
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(screen.getByText('Bonjour')).toBeTruthy();
  // The next poll brings the rest.
  await screen.findByText('Texte 1');
});

test('the service hears that messages are read once, until there are others', async () => {
  const count = (end: string, wanted = 'GET') =>
    server.requests.filter(({ method, path }) => method === wanted && path === TALK + end).length;
  const marks = () => count('/mark-read', 'POST');
  open();
  await waitFor(() => expect(marks()).toBe(1));
  await write('Oui');
  await press('Envoyer');
  await waitFor(() => expect(count('/messages')).toBe(2));
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(marks()).toBe(1);
  messages = [...messages, aMessage('2')];
  await write('Non');
  await press('Envoyer');
  await screen.findByText('Texte 2');
  await waitFor(() => expect(marks()).toBe(2));
});

test('what arrives after the user has left is not marked as read', async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  const isAsked = (end: string) => server.requests.some(({ path }) => path === TALK + end);
  server.answer = async (request) => {
    const reply = answer(request);
    if (request.path === `${TALK}/messages`) await held;
    return reply;
  };
  open();
  await screen.findByText('Kofi Textiles');
  await waitFor(() => expect(isAsked('/messages')).toBe(true));
  await press('Kofi Textiles');
  await screen.findByText(/^ContactProfile /);
  release();
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(isAsked('/mark-read')).toBe(false);
});

test('a contact request that could not be answered stays, with the reason', async () => {
  interaction = { ...interaction, awaitingAcceptanceBy: shop.businessId };
  open();
  await screen.findByText('Accepter cette conversation ?');
  server.answer = (request) =>
    request.path.endsWith('/respond-contact-request')
      ? { status: 500, body: { error: 'Réessayez plus tard.' } }
      : answer(request);
  await press('Refuser');
  await screen.findByText('Réessayez plus tard.');
  await press('OK');
  server.answer = (request) => {
    if (request.path.endsWith('/respond-contact-request')) {
      interaction = { ...interaction, awaitingAcceptanceBy: null };
    }
    return answer(request);
  };
  await press('Accepter');
  await screen.findByPlaceholderText('Écrire un message...');
});

test('offline it opens from its stored copy', async () => {
  const { unmount } = open();
  await screen.findByText('Texte 1');
  await waitFor(() => expect(server.requests.some(({ path }) => path.endsWith('/mark-read'))).toBe(true));
  unmount();
  server.answer = () => null;
  open();
  await screen.findByText('Texte 1');
  await write('Bonjour');
  await press('Envoyer');
  await screen.findByText(/Connexion impossible/);
});

test.each<[string, ScriptedReply]>([
  ['no answer', null],
  ['a refusal with a code', { status: 409, body: { code: 'BUSY' } }],
])('while the conversation has not moved on for %s, its process is the same one', async (_, failure) => {
  interaction = { ...interaction, opportunityId: 'chance' };
  let isStuck = true;
  const keys: unknown[] = [];
  server.answer = (request) => {
    if (request.path === '/network/processes') {
      keys.push(request.headers['idempotency-key']);
      return { body: { id: 'process' } };
    }
    return request.path === `${TALK}/state` && isStuck ? failure : answer(request);
  };
  for (let visit = 0; visit < 3; visit++) {
    const { unmount } = open();
    await press('Créer un Processus');
    await screen.findByText(/^ProcessusDetail .*"processId":"process"/);
    unmount();
    isStuck = false;
  }
  expect(keys[1]).toBe(keys[0]);
  expect(keys[2]).not.toBe(keys[1]);
});

test('only the customer of a shop is led to its review, whoever has sent the receipt', async () => {
  await updateRow(await getDatabase(), 'businesses', shop.businessId, { boutique_slug: 'awa' });
  const receipt = (id: string, boutiqueSlug: string, reviewed: boolean) =>
    aMessage(id, {
      reviewed,
      review_data: { businessName: 'Boutique', boutiqueSlug, saleId: id, employeeName: null, lines: [] },
    });
  messages = [receipt('1', 'awa', false), receipt('2', 'awa', true), receipt('3', 'kofi', false)];
  open();
  expect(await screen.findAllByRole('button', { name: 'Laisser un avis' })).toHaveLength(1);
  expect(screen.queryByText('Avis laissé')).toBeNull();
});

test('a recommended cart that was seen stays on a dead line; only the service says that it is gone', async () => {
  messages = [aMessage('1', { content: `${BOUTIQUE_BASE_URL}/boutique/kofi?rec=abc` })];
  const cart = { success: true, businessName: 'Kofi', items: [], totalAmount: 500 };
  let said: ScriptedReply = null;
  server.answer = (request) => (request.path.startsWith('/boutique/rec') ? said : answer(request));
  open();
  await screen.findByText(/^Connexion impossible/);
  said = { body: cart };
  await press('Réessayer', 'link');
  await screen.findByText('Voir le panier');
  screen.unmount();
  said = { status: 503, body: {} };
  open();
  await waitFor(() => expect(server.requests.at(-1)!.path).toMatch('mark-read'));
  expect(screen.getByText('Voir le panier')).toBeTruthy();
  screen.unmount();
  said = { status: 404, body: { success: false } };
  open();
  await screen.findByText("Ce lien de recommandation n'est plus disponible.");
});
