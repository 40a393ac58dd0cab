import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { CapabilityStatus, EconomicPublication } from '@/api/capacities';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import {
  type ReceivedRequest,
  type ScriptedReply,
  withScriptedServer,
} from '../../../../tests/support/scriptedServer';
import { CapaciteDetailScreen } from './CapaciteDetailScreen';

const server = withScriptedServer();
const CAPACITY = '/network/capacities/c';
const failure = { status: 500, body: {} };

let shop: Shop;
let capacity: { status: CapabilityStatus; availability: string | null };
let articles: object[];
let publications: Pick<EconomicPublication, 'id' | 'status'>[];
/** What a test lets go wrong, by method and path. */
let failing: Record<string, ScriptedReply>;

function answer({ method, path, body }: ReceivedRequest): ScriptedReply {
  const asked = `${method} ${path}`;
  if (asked in failing) return failing[asked]!;
  const { availability, targetState } = (body ?? {}) as Record<string, string>;
  if (availability) capacity = { ...capacity, availability };
  if (path === `${CAPACITY}/state`) capacity = { ...capacity, status: targetState as CapabilityStatus };
  if (path === `${CAPACITY}/publications`) return { body: publications };
  if (path === `${CAPACITY}/articles`) return { body: { articles } };
  if (path === '/network/publications') return { body: { id: 'new', status: 'DRAFT' } };
  if (path.startsWith('/network/publications/')) {
    const status = path.endsWith('/publish') ? 'PUBLISHED' : path.endsWith('/remove') ? 'WITHDRAWN' : 'DRAFT';
    return { body: { id: path.split('/')[3], status } };
  }
  return { body: { id: 'c', name: 'Plomberie', description: null, ...capacity } };
}

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  capacity = { status: 'DECLARED', availability: null };
  articles = [{ id: 'tap', name: 'Robinet', selling_price: 7500 }];
  publications = [];
  failing = {};
  server.answer = answer;
});

const open = async () => {
  openScreen('CapaciteDetail', CapaciteDetailScreen, { params: { ...shop, capacityId: 'c' } });
  await screen.findByText('Plomberie');
  server.requests.length = 0;
};
const changes = () =>
  server.requests
    .filter(({ method }) => method !== 'GET')
    .map(({ method, path, body }) => [method, path.replace('/network/', ''), body]);
const toggle = async () => {
  const control = await screen.findByLabelText('Disponibilité');
  await act(async () => {
    fireEvent(control, 'valueChange', true);
  });
  await waitFor(() => expect(screen.getByLabelText('Disponibilité')).toBeEnabled());
};

test.each<[CapabilityStatus, string | null, 'POST' | 'PATCH', string, CapabilityStatus | null]>([
  ['DECLARED', null, 'POST', 'AVAILABLE', 'AVAILABLE'],
  ['TEMPORARILY_UNAVAILABLE', 'UNAVAILABLE', 'PATCH', 'AVAILABLE', 'AVAILABLE'],
  ['AVAILABLE', 'AVAILABLE', 'PATCH', 'UNAVAILABLE', 'TEMPORARILY_UNAVAILABLE'],
  ['SUSPENDED', 'UNAVAILABLE', 'PATCH', 'AVAILABLE', null],
])('the switch of a capacity %s, %s', async (status, availability, method, wanted, targetState) => {
  capacity = { status, availability };
  await open();
  await toggle();
  expect(changes()).toEqual([
    [method, 'capacities/c/availability', { availability: wanted }],
    ...(targetState ? [['PATCH', 'capacities/c/state', { targetState }]] : []),
  ]);
  expect(screen.getByLabelText('Disponibilité').props.on).toBe(wanted === 'AVAILABLE');
});

test('an availability whose status stays behind is shown as it is, and said', async () => {
  failing[`PATCH ${CAPACITY}/state`] = failure;
  await open();
  await toggle();
  await screen.findByText(/^La disponibilité a changé, mais le statut officiel/);
  expect(screen.getByLabelText('Disponibilité').props.on).toBe(true);
  screen.getByText('Déclarée');
});

test('a publication that could not be shown is made once, and the next press goes on with it', async () => {
  failing['POST /network/publications/new/publish'] = null;
  await open();
  await press('Publier cette capacité');
  await press('OK');
  failing = {};
  await press('Publier cette capacité');
  await screen.findByText('Publiée — visible sur le Réseau');
  expect(changes().map(([, path]) => path)).toEqual([
    'publications',
    'publications/new/publish',
    'publications/new/publish',
  ]);
});

test.each([
  [500, 'PUBLISHED', []],
  [500, 'WITHDRAWN', ['publications/known/state', 'publications/known/publish']],
  [200, 'DRAFT', ['publications/known/publish']],
] as const)('after a list of publications with %d, one %s is not made again', async (code, status, sent) => {
  failing[`GET ${CAPACITY}/publications`] = { status: code, body: code === 200 ? [] : {} };
  await open();
  failing = {};
  publications = [{ id: 'known', status }];
  await press('Publier cette capacité');
  await screen.findByText('Publiée — visible sur le Réseau');
  expect(changes().map(([, path]) => path)).toEqual(sent);
});

test('what everybody sees can be withdrawn, also with a draft before it, and published again', async () => {
  publications = [
    { id: 'old', status: 'WITHDRAWN' },
    { id: 'draft', status: 'DRAFT' },
    { id: 'seen', status: 'PUBLISHED' },
  ];
  await open();
  await press('Retirer la publication');
  await screen.findByText('Publication retirée');
  await press('Publier cette capacité');
  await screen.findByText('Publiée — visible sur le Réseau');
  expect(changes().map(([, path]) => path)).toEqual([
    'publications/seen/remove',
    'publications/seen/state',
    'publications/seen/publish',
  ]);
});

test('articles are chosen only from the list that the service has now, and none is lost', async () => {
  await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    name: 'Joint',
    articleType: 'PRODUCT',
    sellingPrice: 200,
  });
  failing[`GET ${CAPACITY}/articles`] = null;
  await open();
  await press('Choisir des articles');
  await screen.findByText('Une erreur est survenue.');
  expect(screen.queryByRole('checkbox')).toBeNull();
  await press('OK');
  failing = {};
  await press('Choisir des articles');
  await press('Joint', 'checkbox');
  await press('Enregistrer');
  await waitFor(() => expect(changes()).toHaveLength(1));
  const [[, path, body]] = changes() as [[string, string, { articleIds: string[] }]];
  expect(path).toBe('capacities/c/articles');
  expect(body.articleIds).toEqual(['tap', expect.any(String)]);
});

test('what another phone has added since the screen was opened stays', async () => {
  await open();
  articles = [...articles, { id: 'pipe', name: 'Tuyau', selling_price: 900 }];
  await press('Choisir des articles');
  await press('Enregistrer');
  await waitFor(() =>
    expect(changes()).toEqual([['PUT', 'capacities/c/articles', { articleIds: ['tap', 'pipe'] }]]),
  );
});
