/*
 * Runs the team screens against a scripted server and checks what they send as much as what they
 * show. Before each test the database is emptied, a shop and a session are made, and `replies` is
 * filled with the answers to the reads. A test then changes entries of `replies` between two
 * presses to play a failure, a lost connection or a change by somebody else. The cases cover
 * saving the rights of a role, resuming an invitation that broke off, ending somebody's work, and
 * keeping out those without the right.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { PermissionRole } from '@/api/team';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { EditEmployeeRoleScreen } from './EditEmployeeRoleScreen';
import { EmployeeProfileScreen } from './EmployeeProfileScreen';
import { InviteEmployeeFormScreen } from './InviteEmployeeFormScreen';
import { InviteEmployeeScreen } from './InviteEmployeeScreen';

const server = withScriptedServer();
let shop: Shop;
let replies: Record<string, ScriptedReply>;

/**
 * TRESORERIE_GERER is granted here but marked as reserved to the owner in the catalogue below, so
 * it has no checkbox: the tests use it to see that unseen rights survive.
 */
const role = (part: Partial<PermissionRole> = {}): PermissionRole => ({
  id: 'role',
  name: 'Vendeur',
  permissions: ['DEVIS_GERER', 'TRESORERIE_GERER'],
  version_number: 1,
  ...part,
});
/**
 * It points to the role above by its id, while its own list of rights is empty. Invitations
 * therefore start with nothing ticked.
 */
const position = { id: 'seller', label: 'Vendeur', default_role_id: 'role', default_role_permissions: [] };
const entry = (code: string, ownerOnly = false) => ({ code, label: code, description: '…', ownerOnly });

// The replies are built anew for each test, since the tests overwrite and delete entries.
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  replies = {
    'GET permission-catalog': {
      body: { catalog: [entry('DEVIS_GERER'), entry('SOLDES_VOIR'), entry('TRESORERIE_GERER', true)] },
    },
    'GET permission-roles': { body: { roles: [role()] } },
    'GET job-positions': { body: { positions: [position] } },
  };
  // The key is the method and the first path segment that is two lowercase words with a hyphen, or
  // `employees`: a PATCH of `/businesses/…/permission-roles/role` looks up 'PATCH
  // permission-roles'. The `in` test lets a scripted null through as an answer of its own, while a
  // deleted entry falls back to success with an id such as 'new POST job-positions'.
  server.answer = ({ method, path }) => {
    const name = `${method} ${path.split('/').find((part) => /^[a-z]+-[a-z]+$|^employees$/.test(part))}`;
    return name in replies ? replies[name]! : { body: { success: true, id: `new ${name}` } };
  };
});

/**
 * Reads the log of the server at the moment of the call, hence the `waitFor` around it where a
 * request may still be on its way.
 */
const sent = (method: string) =>
  server.requests
    .filter((request) => request.method === method)
    .map(({ path, body }) => ({ path: path.replace(`/businesses/${shop.businessId}/`, ''), body }));
/**
 * A second press on the same box takes the tick away again. The names given are anchored at the
 * start only, because a box's label goes on with the description.
 */
const tick = (name: RegExp) => press(name, 'checkbox');

describe('the permissions of a role', () => {
  const open = () =>
    openScreen('EditEmployeeRole', EditEmployeeRoleScreen, {
      session: shop,
      params: { ...shop, roleId: 'role', roleName: 'Vendeur' },
    });

  test('are saved with those that the list does not offer', async () => {
    open();
    await tick(/^SOLDES_VOIR/);
    await press('Enregistrer');
    // TRESORERIE_GERER is in the body although no box was shown for it; the new right comes last.
    await waitFor(() =>
      expect(sent('PATCH')).toEqual([
        {
          path: 'permission-roles/role',
          body: { permissions: ['DEVIS_GERER', 'TRESORERIE_GERER', 'SOLDES_VOIR'] },
        },
      ]),
    );
  });

  test('keep what somebody else has given or taken since they were read', async () => {
    open();
    await tick(/^SOLDES_VOIR/);
    await tick(/^DEVIS_GERER/);
    // Between reading and saving, somebody else takes TRESORERIE_GERER and gives CONSEIL_GERER. Of
    // the ticks made here, SOLDES_VOIR is added and DEVIS_GERER goes. TRESORERIE_GERER was not
    // touched here, so it must not come back, which leaves CONSEIL_GERER and SOLDES_VOIR.
    replies['GET permission-roles'] = {
      body: { roles: [role({ permissions: ['DEVIS_GERER', 'CONSEIL_GERER'] })] },
    };
    await press('Enregistrer');
    await waitFor(() =>
      expect(sent('PATCH')[0]?.body).toEqual({ permissions: ['CONSEIL_GERER', 'SOLDES_VOIR'] }),
    );
  });

  test('are not written over an old copy', async () => {
    open();
    await tick(/^SOLDES_VOIR/);
    // A null answer plays a lost connection. The rights read at the opening are then merely an old
    // copy, and saving has to stop before the PATCH.
    replies['GET permission-roles'] = null;
    await press('Enregistrer');
    expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
    expect(sent('PATCH')).toEqual([]);
  });

  test.each([
    ['they could not be read', { status: 500, body: { error: 'En panne' } }, 'En panne'],
    ['only an old copy is there', null, /^Connexion impossible/],
  ])('can’t be saved while %s', async (_, reply, why) => {
    open();
    // The first visit has to get its answer before it is closed, or there would be no old copy for
    // the second one to show.
    await screen.findByRole('checkbox', { name: /^DEVIS_GERER/, checked: true });
    screen.unmount();
    replies['GET permission-roles'] = reply;
    open();
    expect(await screen.findByText(why)).toBeTruthy();
    // The button is missing altogether while the read has failed; it comes back once the retry has
    // brought fresh rights.
    expect(screen.queryByRole('button', { name: 'Enregistrer' })).toBeNull();
    replies['GET permission-roles'] = { body: { roles: [role({ permissions: ['SOLDES_VOIR'] })] } };
    await press('Réessayer');
    await screen.findByRole('checkbox', { name: /^SOLDES_VOIR/, checked: true });
    await press('Enregistrer');
    await waitFor(() => expect(sent('PATCH')[0]?.body).toEqual({ permissions: ['SOLDES_VOIR'] }));
  });

  test('of a role that no longer exists can’t be saved', async () => {
    replies['GET permission-roles'] = { body: { roles: [] } };
    open();
    expect(await screen.findByText("Ce rôle n'existe plus.")).toBeTruthy();
    // The button can be pressed here, unlike after a failed read, but nothing may be sent.
    await press('Enregistrer');
    expect(sent('PATCH')).toEqual([]);
  });
});

describe('an invitation', () => {
  const open = async () => {
    openScreen('InviteEmployeeForm', InviteEmployeeFormScreen, { params: shop, session: shop });
    fireEvent.changeText(await screen.findByLabelText('Numéro de téléphone'), '90112244');
  };

  test('goes on where it failed, also on a later visit: neither role nor position is made twice', async () => {
    // Goes through the whole form for a new position, up to the message that is expected at the
    // end. Both visits enter the same name and tick, as a repeated request is recognised by its
    // content.
    const create = async (outcome: string) => {
      await open();
      await press('+ Nouveau poste');
      fireEvent.changeText(await screen.findByLabelText('Nom du poste'), ' Livreur ');
      await tick(/^SOLDES_VOIR/);
      await press(/^Créer ce poste/);
      await screen.findByText(outcome);
    };
    // First the role is made and the position fails; on the second visit the position is made as
    // well and the invitation fails.
    replies['POST job-positions'] = { status: 500, body: { error: 'En panne' } };
    await create('En panne');
    screen.unmount();
    delete replies['POST job-positions'];
    replies['POST invite-employee'] = { status: 400, body: { error: 'Numéro refusé' } };
    await create('Numéro refusé');
    for (const thing of ['permission-roles', 'job-positions']) {
      const keys = server.requests
        .filter(({ method, path }) => method === 'POST' && path.endsWith(thing))
        .map(({ headers }) => headers['idempotency-key']);
      // Two requests went out for each thing, but with one key between them, by which a server can
      // tell that the second is a repeat.
      expect([keys.length, new Set(keys).size]).toEqual([2, 1]);
    }

    delete replies['POST invite-employee'];
    // The log is emptied so that the last press is judged alone: role and position exist by now,
    // and the invitation is all that may be sent.
    server.requests.length = 0;
    await press("Envoyer l'invitation");
    await screen.findByText('Invitation envoyée');
    expect(sent('POST')).toEqual([
      {
        path: 'invite-employee',
        body: { phoneNumber: '+22990112244', positionId: 'new POST job-positions', role: 'SELLER' },
      },
    ]);
  });

  test('keeps what a role was given when the invitation itself fails', async () => {
    const holds = (...permissions: string[]) => {
      replies['GET permission-roles'] = { body: { roles: [role({ permissions })] } };
    };
    // The role starts with no rights, in step with the empty list of the position.
    holds();
    await open();
    await tick(/^SOLDES_VOIR/);
    replies['POST invite-employee'] = { status: 400, body: { error: 'Numéro refusé' } };
    await press("Envoyer l'invitation");
    await screen.findByText('Numéro refusé');
    // The role now holds what the first press gave it, plus a right from somebody else. Unticking
    // SOLDES_VOIR must take that one away and leave CONSEIL_GERER, even though the form has not
    // shown it as granted.
    holds('SOLDES_VOIR', 'CONSEIL_GERER');
    await tick(/^SOLDES_VOIR/);
    delete replies['POST invite-employee'];
    await press("Envoyer l'invitation");
    await screen.findByText('Invitation envoyée');
    expect(sent('PATCH').map(({ body }) => body)).toEqual([
      { permissions: ['SOLDES_VOIR'] },
      { permissions: ['CONSEIL_GERER'] },
    ]);
  });
});

test('of somebody who came back, the work that lasts is ended; a refusal is told', async () => {
  const work = {
    user_id: 'kofi',
    first_name: 'Kofi',
    phone_number: '',
    role_id: 'role',
    created_at: '2026-01-05T10:00:00.000Z',
  };
  // The ended record comes first on purpose: taking the first match would end work that is already
  // over.
  replies['GET employees'] = {
    body: {
      employees: [
        { ...work, id: 'old', status: 'INACTIVE' },
        { ...work, id: 'present', status: 'ACTIVE' },
      ],
    },
  };
  replies['PATCH employees'] = { status: 403, body: { error: 'Refusé' } };
  openScreen('EmployeeProfile', EmployeeProfileScreen, {
    params: { ...shop, employeeUserId: 'kofi' },
    session: shop,
  });
  await press('Retirer cet employé du commerce', 'link');
  await press('Retirer');
  expect(await screen.findByText('Refusé')).toBeTruthy();
  expect(sent('PATCH')).toEqual([{ path: 'employees/present', body: { status: 'INACTIVE' } }]);
  // The refusal leaves the profile open, with the employee still on it.
  expect(screen.getByText('Membre depuis janv. 2026')).toBeTruthy();
});

test('who does not manage the team sees nothing of it, and nothing is asked', async () => {
  openScreen('InviteEmployee', InviteEmployeeScreen, {
    params: shop,
    session: { ...shop, isOwner: false, permissions: ['DEVIS_GERER'] },
  });
  expect(await screen.findByRole('header', { name: 'Accès non autorisé' })).toBeTruthy();
  // Hiding the content would not be enough: the empty log shows that the refusal comes before any
  // loading.
  expect(server.requests).toEqual([]);
});
