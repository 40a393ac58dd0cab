import { screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { RoyaumeScreen } from './RoyaumeScreen';

const server = withScriptedServer();
let userId = 'user 0';
let replies: Record<string, object>;

beforeEach(async () => {
  await emptyDatabase();
  userId = `user ${Number(userId.split(' ')[1]) + 1}`;
  await saveSession('token', userId);
  replies = {
    '/me/referral-code': { hasCode: true, code: 'AWA25' },
    '/me/pedigree': { sponsorName: 'Kofi Agbeko', godchildren: [] },
    '/me/referral-balance': { accruedBalance: 1250 },
    '/me/royaume/members': { businesses: [], branches: [] },
  };
  server.answer = ({ path }) => (replies[path] ? { body: replies[path] } : { status: 500, body: {} });
});

const open = () => openScreen('Royaume', RoyaumeScreen, { params: { userId }, session: { userId } });
const members = (...states: string[]) => ({
  businesses: states.map((state, index) => ({
    businessId: `b${index}`,
    businessName: `Chez ${index}`,
    state,
  })),
  branches: [],
});

test('without a code there is no kingdom yet', async () => {
  replies['/me/referral-code'] = { hasCode: false };
  open();
  await screen.findByText(`MonPedigree ${JSON.stringify({ userId })}`);
});

test.each<[string[], string | null, string | null]>([
  [['NEW', 'SLOWING', 'NEW', 'SLOWING', 'NEW'], 'Chez 1', '3 nouveaux commerces ont'],
  [['NEW', 'ACTIVE'], null, '1 nouveau commerce a'],
  [['ACTIVE', 'INACTIVE'], null, null],
])('members who are %j', async (states, slowing, recent) => {
  replies['/me/royaume/members'] = members(...states);
  open();
  await screen.findByText('Votre parrain\u00a0: Kofi Agbeko');
  expect(screen.queryByText(/^Les ventes de/)?.props.children ?? null).toEqual(
    slowing && `Les ventes de ${slowing} ont nettement baissé ce mois-ci.`,
  );
  expect(screen.queryAllByText(/rejoint votre Royaume/)).toHaveLength(recent ? 1 : 0);
  if (recent) screen.getByText(new RegExp(`^${recent}`));
  expect(screen.queryAllByText('À SUIVRE DANS VOTRE ROYAUME')).toHaveLength(slowing || recent ? 1 : 0);
});

test('what fails alone is no zero, and a later failure leaves what was there', async () => {
  open();
  await screen.findByLabelText(/^Reçu par moi .*, 1\s250\sF$/);
  expect(screen.getAllByText('–').length).toBeGreaterThan(4);
  screen.getByText(/^Hors connexion/);
  screen.unmount();
  replies = {};
  open();
  await screen.findByText('Code AWA25');
  await press(/^Reçu par moi .*1\s250\sF$/);
  await screen.findByText(`MesCommissions ${JSON.stringify({ userId })}`);
});
