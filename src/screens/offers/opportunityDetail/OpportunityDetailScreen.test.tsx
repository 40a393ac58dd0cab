import { screen, waitFor } from '@testing-library/react-native';
import { type DiscoveredOpportunity, keepNearbyOffers, loadNearbyOffers } from '@/api/discovery';
import { clearReadCache, saveRead } from '@/api/offlineCache';
import { listAsked } from '@/api/once';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { OpportunityDetailScreen } from './OpportunityDetailScreen';

const server = withScriptedServer();
let replies: Record<string, ScriptedReply>;

const offer = (changes: object = {}) =>
  ({
    id: 'offer',
    type: 'APPOINTMENT',
    title: 'Tresses',
    price_type: 'PAID',
    price_amount: '5000',
    action_type: 'DEMANDER',
    business_id: 'salon',
    business_name: 'Salon Grâce',
    boutique_slug: null,
    ...changes,
  }) as unknown as DiscoveredOpportunity;

const soap = { id: 'item', article_id: 'soap', article_name: 'Savon noir', price_amount: '400' };

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  await saveSession('token', '+22890112233');
  replies = { '/opportunities/discover': null };
  server.answer = ({ path }) => (path in replies ? replies[path]! : { status: 404, body: {} });
});

const open = () =>
  openScreen('OpportunityDetail', OpportunityDetailScreen, {
    params: { opportunityId: 'offer', userId: 'user' },
  });

test.each<[string, ScriptedReply, RegExp]>([
  ['the line is dead', null, /^Connexion impossible/],
  [
    'the service is ill',
    { status: 500, body: { error: 'Service en maintenance.' } },
    /^Service en maintenance/,
  ],
  ['the service no longer has it', { body: { opportunities: [] } }, /n'est plus disponible/],
])('an offer that was never seen, while %s', async (_, reply, text) => {
  replies['/opportunities/discover'] = reply;
  open();
  await screen.findByText(text);
});

test('the offer that the list has shown is there on a dead line, until the service says that it is gone', async () => {
  await keepNearbyOffers({ opportunities: [offer()] });
  open();
  await screen.findByText('Tresses');
  expect(screen.getByRole('button', { name: 'Demander un rendez-vous' })).toBeTruthy();
  screen.unmount();

  replies['/opportunities/discover'] = { body: { opportunities: [] } };
  open();
  await screen.findByText(/n'est plus disponible/);
});

test('an offer that the service lists opens, though by the clock of the phone it has ended', async () => {
  const ended = offer({ date_end: new Date(Date.now() - 3_600_000).toISOString() });
  replies['/opportunities/discover'] = { body: { opportunities: [ended] } };
  open();
  await screen.findByText('Tresses');
});

test('without a line, neither the list nor the detail has a promotion that has ended', async () => {
  const ended = offer({ date_end: new Date(Date.now() - 1000).toISOString() });
  const feed = { opportunities: [ended, { ...ended, id: 'running', date_end: null }] };
  await keepNearbyOffers(feed);
  expect((await loadNearbyOffers())?.opportunities.map(({ id }) => id)).toEqual(['running']);
  // Also what the detail itself has read before.
  await saveRead('/opportunities/discover', feed);
  open();
  await screen.findByText(/n'est plus disponible/);
});

test('without an open shop nothing can be ordered: the seller is written to', async () => {
  const sale = { type: 'PROMOTION', action_type: 'COMMANDER', items: [soap] };
  replies['/opportunities/discover'] = { body: { opportunities: [offer(sale)] } };
  open();
  await screen.findByText('Savon noir');
  expect(screen.queryByRole('button', { name: /Savon noir/ })).toBeNull();
  expect(screen.getByRole('button', { name: 'Contacter' })).toBeTruthy();
  screen.unmount();

  replies['/opportunities/discover'] = {
    body: { opportunities: [offer({ ...sale, boutique_slug: 'salon-grace' })] },
  };
  open();
  await press('Commander Savon noir');
  await screen.findByText('Boutique {"slug":"salon-grace","promoArticleId":"soap","promoPrice":400}');
});

test('what a business in Accra asks is in cedis, also in the request', async () => {
  await keepNearbyOffers({ opportunities: [offer({ currency: 'GHS' })] });
  replies['/network/interactions/start-with-business'] = { body: { id: 'talk' } };
  replies['/network/interactions/talk/messages'] = { body: { id: 'message' } };
  open();
  await screen.findByText(/^5\s000\sGH₵$/);
  await press('Demander un rendez-vous');
  await screen.findByText(/^InteractionDetail/);
  const { content } = server.requests.at(-1)!.body as { content: string };
  expect(content).toMatch(/5\s000\sGH₵$/);
});

test('a request whose reply was lost is sent again under the same key, in the name of the person', async () => {
  await keepNearbyOffers({ opportunities: [offer()] });
  replies['/network/interactions/start-with-business'] = { body: { id: 'talk' } };
  replies['/network/interactions/talk/messages'] = null;
  open();
  await press('Demander un rendez-vous');
  await press('OK');
  replies['/network/interactions/talk/messages'] = { body: { id: 'message' } };
  await press('Demander un rendez-vous');
  await screen.findByText(/^InteractionDetail .*"interactionId":"talk"/);
  const sent = server.requests.filter(({ path }) => path.endsWith('/messages'));
  expect(sent.length).toBeGreaterThan(1);
  expect(new Set(sent.map(({ headers }) => headers['idempotency-key'])).size).toBe(1);
  expect(sent[0]!.headers['idempotency-key']).toBeTruthy();
  expect(sent[0]!.body).toMatchObject({ actingIdentityId: 'user' });
});

test('a request that was answered after the person had left is still the same one at the next press', async () => {
  await keepNearbyOffers({ opportunities: [offer()] });
  const sent = () => server.requests.filter(({ path }) => path.endsWith('/messages'));
  server.requests.length = 0;
  server.answer = async ({ path }) => {
    if (path.endsWith('/messages')) await new Promise((resolve) => setTimeout(resolve, 200));
    return path.endsWith('/discover') ? null : { body: { id: 'talk' } };
  };
  open();
  await press('Demander un rendez-vous');
  await waitFor(() => expect(sent()).toHaveLength(1));
  screen.unmount();
  await waitFor(async () => expect(await listAsked('offer-request')).toMatchObject([{ state: 'done' }]));
  open();
  await press('Demander un rendez-vous');
  await screen.findByText(/^InteractionDetail /);
  const [first, second] = sent().map(({ headers }) => headers['idempotency-key']);
  expect(second).toBe(first);
});
