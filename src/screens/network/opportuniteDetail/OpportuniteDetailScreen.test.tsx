/*
 * Drives the detail screen of an opportunity through its real hook, against a scripted server
 * whose data each test adjusts before opening. The user is always "awa"; who owns the need and the
 * publication decides whom the user may write to. The tests judge by the texts on screen and by
 * the requests that change something, in the order they were sent.
 */
import { screen } from '@testing-library/react-native';
import type { OpportunityStatus } from '@/api/economy';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import {
  type ReceivedRequest,
  type ScriptedReply,
  withScriptedServer,
} from '../../../../tests/support/scriptedServer';
import { OpportuniteDetailScreen } from './OpportuniteDetailScreen';

const server = withScriptedServer();
const PATH = '/network/opportunities/o';
const person = { businessId: 'shop', userId: 'awa' };

/**
 * The server's data, shared by all the tests and read anew at each request; a test changes it
 * before it opens the screen.
 */
let status: OpportunityStatus;
let needOwner: string;
let publicationOwner: string;
let interactions: { id: string; participantIds: string[] }[];

function answer({ method, path, body }: ReceivedRequest): ScriptedReply {
  // A state change is only noted here and goes on to the last line, which answers with the new
  // status. This holds as long as that request isn't a POST, which would get the conversation's
  // reply instead.
  if (path === `${PATH}/state`) status = (body as { targetState: OpportunityStatus }).targetState;
  if (path === `${PATH}/interactions`) return { body: interactions };
  if (path === '/network/needs/n')
    return { body: { id: 'n', description: 'Un plombier à Bè', identityId: needOwner } };
  if (path === '/network/publications/p') return { body: { id: 'p', ownerIdentityId: publicationOwner } };
  if (method === 'POST') return { body: { id: 'talk' } };
  return { body: { id: 'o', needId: 'n', publicationIds: ['p'], status } };
}

// Session, cache and data start afresh, so nothing from one test can answer in the next.
beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  await saveSession('token', '+22990000000');
  status = 'DETECTED';
  needOwner = 'awa';
  publicationOwner = 'komi';
  interactions = [];
  server.answer = answer;
});

const open = () =>
  openScreen('OpportuniteDetail', OpportuniteDetailScreen, { params: { ...person, opportunityId: 'o' } });
/**
 * Reads are left out, so what remains is what the screen changed on the server.
 */
const changes = () =>
  server.requests.filter(({ method }) => method !== 'GET').map(({ path, body }) => [path, body]);

test.each([
  ['the need', 'awa', 'komi', 'komi'],
  ['the publication', 'komi', 'awa', 'komi'],
])(
  'who owns %s reveals the opportunity and writes to the other one',
  async (_what, need, publication, to) => {
    // The user owns one side in each case, and "komi", the owner of the other side, must be the
    // one written to.
    needOwner = need;
    publicationOwner = publication;
    open();
    await screen.findByText('Révélée');
    screen.getByText('1 publication');
    await press('Initier un échange');
    await screen.findByText(`InteractionDetail ${JSON.stringify({ ...person, interactionId: 'talk' })}`);
    // Revealing comes first because loading does it, before any button is pressed.
    expect(changes()).toEqual([
      [`${PATH}/state`, { targetState: 'REVEALED' }],
      ['/network/interactions', { opportunityId: 'o', participantIds: [to] }],
    ]);
  },
);

test('nobody writes to themself', async () => {
  // The need belongs to "awa" as well by default, so both sides are now the same person.
  publicationOwner = 'awa';
  open();
  await press('Initier un échange');
  await screen.findByText(/un échange nécessite deux personnes différentes/);
  // The one change is the revealing; no conversation was asked for.
  expect(changes()).toHaveLength(1);
});

test('a conversation goes on, and a dismissed opportunity offers nothing more', async () => {
  // Only the second one has "awa" among its participants, which turns the button into the one that
  // continues.
  interactions = [
    { id: 'other', participantIds: ['komi', 'ama'] },
    { id: 'own', participantIds: ['komi', 'awa'] },
  ];
  open();
  await screen.findByRole('button', { name: "Continuer l'échange" });
  // The link and the button that confirms carry the same words, so the role tells them apart.
  await press('Écarter cette opportunité', 'link');
  await press('Écarter cette opportunité');
  await screen.findByText('Clôturée');
  expect(screen.queryByRole('button', { name: "Continuer l'échange" })).toBeNull();
  expect(changes().at(-1)).toEqual([`${PATH}/state`, { targetState: 'CLOSED' }]);
});
