/*
 * Checks the sales comparison on its own, then drives the business profile screen against a
 * scripted server. Two module variables hold the replies for the profile and for ending the
 * sponsorship; a test reassigns one of them before the request it should answer, and beforeEach
 * puts both back.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import type { RoyaumeBusinessProfile } from '@/api/kingdom';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { compareSales, formatChange } from './activity';
import { RoyaumeBusinessProfileScreen } from './RoyaumeBusinessProfileScreen';

/**
 * The 30-day sales are left out, so compareSales counts both as 0. Being a direct godchild brings
 * up the button that manages the sponsorship.
 */
const business: RoyaumeBusinessProfile = {
  businessName: 'Chez Kossi',
  businessType: 'Commerce',
  city: 'Lomé',
  logoUri: null,
  certificationStatus: 'NONE',
  salesGenerated: 12_000,
  salesCount: 3,
  isDirectGodchild: true,
  joinedRoyaumeAt: null,
  memberSince: '2026-03-02T10:00:00.000Z',
  ownerUserId: 'kossi',
};

// 700 after 1000 is exactly 70 % and not yet slowing. From 8 to 1 the change is −87.5, which
// Math.round takes up to −87. Without earlier sales there is no percentage.
test.each([
  [1000, 650, '− 35 %', true],
  [1000, 700, '− 30 %', false],
  [1000, 1250, '+ 25 %', false],
  [8, 1, '− 87 %', true],
  [500, 500, '0 %', false],
  [0, 500, null, false],
])('from %p to %p francs: %p', (salesPrevious30Days, salesLast30Days, expected, slows) => {
  const { change, isSlowing } = compareSales({ ...business, salesPrevious30Days, salesLast30Days });
  expect([change === null ? null : formatChange(change), isSlowing]).toEqual([expected, slows]);
});

const server = withScriptedServer();
let sheet: ScriptedReply;
let disowned: ScriptedReply;
beforeEach(async () => {
  await emptyDatabase();
  await saveSession('token', '+22890112233');
  [sheet, disowned] = [{ body: business }, { body: {} }];
  // The variables are read at each request, so a reply changed in the middle of a test still
  // counts. Other paths, such as the one that sends a message, get null, which stands for no
  // connection.
  server.answer = ({ path }) =>
    path.endsWith('/disown') ? disowned : path.includes('profile') ? sheet : null;
});

const open = () =>
  openScreen('RoyaumeBusinessProfile', RoyaumeBusinessProfileScreen, { params: { memberId: 'shop' } });

// Only the 404 speaks about the business itself; the other replies leave the screen without a copy
// to show.
test.each<[ScriptedReply, string]>([
  [null, 'Pas de connexion'],
  [{ status: 502, body: '' }, 'Pas de connexion'],
  [{ status: 429, body: { error: 'Trop de demandes.' } }, 'Pas de connexion'],
  [{ status: 401, body: { error: 'Session expirée.' } }, 'Pas de connexion'],
  [{ status: 404, body: { error: 'Introuvable' } }, 'Commerce introuvable.'],
])('a sheet that is answered with %j', async (reply, text) => {
  sheet = reply;
  open();
  await screen.findByText(text);
});

test('a sponsorship that could not be ended says so and stays open', async () => {
  open();
  await press('Gérer le parrainage');
  disowned = null;
  await press('Mettre fin au parrainage');
  await screen.findByText(/^Le parrainage n'a pas pu être modifié/);
  // This button belongs to the sponsorship sheet, so it can be pressed only while that sheet is
  // still there.
  await press('Garder Chez Kossi');
});

test('a message that was not sent stays in its field', async () => {
  open();
  await press('Contacter');
  const field = await screen.findByPlaceholderText('Votre message…');
  fireEvent.changeText(field, 'Bonjour');
  await press('Envoyer');
  await screen.findByText(/^Le message n'a pas pu être envoyé/);
  expect(field.props.value).toBe('Bonjour');
  // The route was opened with the id 'shop', so 'kossi' proves that the message goes to
  // ownerUserId.
  expect(server.requests.at(-1)?.body).toMatchObject({ toUserId: 'kossi', content: 'Bonjour' });
});
