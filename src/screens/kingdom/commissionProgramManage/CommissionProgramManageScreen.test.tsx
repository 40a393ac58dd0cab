/*
 * Drives the screen against a scripted server whose programs, invitations and members are
 * variables set anew before each test. A write changes these variables but gets no reply, which
 * the screen reports as a failed connection. The tests can thus check that the screen reads the
 * truth back from the server instead of trusting the failure. Others cover failed reads, the
 * limits of a manager and the copy shown offline.
 */
import { screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { CommissionProgramManageScreen } from './CommissionProgramManageScreen';

const server = withScriptedServer();
let shop: Shop;
/**
 * `server.answer` reads these at each request, so a new value counts from the next request on.
 */
let programs: object[];
let invitations: object[];
let members: ScriptedReply;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  programs = [{ id: 'friends', name: 'Amis', commission_rate: 0.05, member_count: 2 }];
  invitations = [
    { id: 'one', program_id: 'maquis', program_name: 'Maquis', inviting_business_name: 'Chez Kofi' },
  ];
  members = { body: { members: [] } };
  server.answer = ({ path, method }) => {
    // Done, but the phone never hears of it.
    if (method === 'DELETE') programs = [];
    // An answered invitation leaves the list in the same way, whether accepted or refused, and its
    // reply is lost too.
    if (path.endsWith('/respond')) invitations = [];
    if (method !== 'GET') return null;
    // Has to come before the general reply below, which would answer a request for members with
    // the list of programs.
    if (path.endsWith('/members')) return members;
    return { body: path.endsWith('-received') ? { invitations } : { programs } };
  };
});

const open = () =>
  openScreen('CommissionProgramManage', CommissionProgramManageScreen, { params: shop, session: shop });

// The first press opens the program, the next two archive and confirm. After OK the empty list can
// only come from a new read, as the deletion itself was never confirmed.
test('a program whose end was not confirmed is looked for in the list', async () => {
  open();
  await press(/^Amis/);
  await press('Archiver le programme');
  await press('Archiver');
  await screen.findByText(/^Connexion impossible/);
  await press('OK');
  await screen.findByText("Aucun programme pour l'instant.");
});

test.each([
  ['Accepter', true],
  ['Refuser', false],
])('so is an invitation whose answer was not confirmed: %s', async (answer, accept) => {
  open();
  await press(`${answer}, Chez Kofi`);
  // The first request that is not a GET is the answer itself; `toMatchObject` allows its body to
  // hold more than `accept`.
  expect(server.requests.find(({ method }) => method !== 'GET')?.body).toMatchObject({ accept });
  await screen.findByText(/^Connexion impossible/);
  await press('OK');
  await waitUntilGone(() => screen.queryByText('INVITATIONS REÇUES'));
  screen.getByRole('button', { name: /^Amis/ });
});

// A failed read must not pass for an empty program: the count is a dash, not 0, and the text for
// no members stays away.
test('nobody is said to take part in no program because the service fails', async () => {
  members = { status: 500, body: {} };
  open();
  await press(/^Amis/);
  await screen.findByText('Pas de connexion');
  screen.getByText(/– membre/);
  expect(screen.queryByText("Aucun membre pour l'instant.")).toBeNull();
});

test('whoever manages the team for the owner renames a program; its rate is the owner’s', async () => {
  // Only the session differs from the shop's; the screen's parameters stay the same.
  const manager = { ...shop, isOwner: false, permissions: ['ACCES_GERER'] as PermissionCode[] };
  openScreen('CommissionProgramManage', CommissionProgramManageScreen, { params: shop, session: manager });
  await screen.findByText('Seul le propriétaire crée un programme et choisit son taux.');
  expect(screen.queryByRole('button', { name: 'Nouveau programme' })).toBeNull();
  await press(/^Amis/);
  await press('Modifier');
  expect(screen.getByLabelText('Taux de commission (%)').props.editable).toBe(false);
});

test('the last known programs say that they are', async () => {
  open();
  await screen.findByRole('button', { name: /^Amis/ });
  screen.unmount();
  // From here on no request gets a reply, so the second visit can show only what the first one
  // left on the phone.
  server.answer = () => null;
  open();
  await screen.findByText(/^Hors connexion/);
  await screen.findByRole('button', { name: /^Amis/ });
});
