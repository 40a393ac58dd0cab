/*
 * Drives the business profile screen through its switcher, its visibility switch and its editor,
 * against a real test database and a scripted server. Before each test the switcher is opened with
 * two businesses of one user; tests of another view unmount it and open their own. Results are
 * checked both on the screen and in what was stored, since many effects happen after the press:
 * the tests therefore wait for them instead of reading at once.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { loadSession, saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { ensureUsers } from '@/db/placeholders';
import type { BusinessRow } from '@/db/rows';
import * as access from '@/services/accounts/access';
import { createBusiness, getUserRoleForBusiness } from '@/services/accounts/businesses';
import { getActiveReseauIdentity } from '@/services/accounts/users';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { NO_NEWS, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { BusinessProfileScreen } from './BusinessProfileScreen';

// Answers null for the push token, so opening a business doesn't depend on the phone's
// notifications.
jest.mock('@/platform/notifications', () => ({ requestPushToken: async () => null }));
const server = withScriptedServer();

let db: Database;
let shop: Shop;
let otherId: string;
// Ends only when the second business is in the list, so a test can press it straight away.
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  otherId = (await createBusiness({ ownerUserId: shop.userId, businessName: 'Boutique du port' })).business
    .id;
  // Starts without a token; the tests in which the server matters save one themselves.
  await saveSession(null, '+22890112233');
  openScreen('BusinessProfile', BusinessProfileScreen, {
    params: { ...shop, initialMode: 'SWITCHER' },
    session: shop,
  });
  await screen.findByText('Boutique du port');
});

/**
 * Reads the stored session, so it shows what was really opened and not merely what the screen
 * displays.
 */
const activeBusiness = async () => (await loadSession())?.businessId;

test('opens another business, also as who acts in the network', async () => {
  await press('Boutique du port');
  await waitFor(async () => expect(await activeBusiness()).toBe(otherId));
  // The identity in the network is stored apart from the session and has to follow the switch too.
  expect(await getActiveReseauIdentity(shop.userId)).toBe(otherId);
});

test('a business that the user was removed from does not open and leaves the list', async () => {
  // Changed behind the open screen: the list still shows the business, so the refusal has to come
  // from a check made on pressing.
  await db.run(`UPDATE business_users SET status = 'INACTIVE' WHERE business_id = ?`, [otherId]);
  await press('Boutique du port');
  await screen.findByText(/^Vous n'avez plus accès à Boutique du port\./);
  await press('OK');
  await waitUntilGone(() => screen.queryByText('Boutique du port'));
  expect(await activeBusiness()).not.toBe(otherId);
});

test('an opened business asks the server at once, which may know that the user has left it', async () => {
  await saveSession('token', '+22890112233');
  // The new owner must exist before the business is handed over. The user then is no longer its
  // owner and, once the server answers 403, can lose the role on this phone.
  await ensureUsers(db, ['owner']);
  await db.run(`UPDATE businesses SET owner_user_id = 'owner' WHERE id = ?`, [otherId]);
  server.answer = () => ({ status: 403, body: {} });
  await press('Boutique du port');
  await waitFor(async () => expect(await getUserRoleForBusiness(otherId, shop.userId)).toBeNull());
});

test('an opened business follows the time zone of the phone once it has been brought up to date', async () => {
  await saveSession('token', '+22890112233');
  const zone = async () =>
    (await db.first<BusinessRow>('SELECT * FROM businesses WHERE id = ?', [otherId]))!
      .timezone_offset_minutes;
  // Keeps the offset given on creation, which is the phone's own, to compare with at the end.
  const here = await zone();
  // Overwrites the offset with a marker unlike the phone's, so any later rewrite can be told.
  await db.run('UPDATE businesses SET timezone_offset_minutes = 999');
  server.answer = () => ({ status: 500, body: {} });
  await press('Boutique du port');
  await waitFor(() => expect(server.requests.some(({ path }) => path.startsWith('/sync/pull'))).toBe(true));
  // The pull has been sent but its failure may not be dealt with yet. Checking at once would pass
  // even if the zone were rewritten a moment later, so the test waits a little first.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await zone()).toBe(999);

  // The second half opens the same business with a server that answers, and only then does the
  // marker give way to the phone's offset.
  screen.unmount();
  server.answer = () => NO_NEWS;
  openScreen('BusinessProfile', BusinessProfileScreen, {
    params: { ...shop, initialMode: 'SWITCHER' },
    session: shop,
  });
  await press('Boutique du port');
  await waitFor(async () => expect(await zone()).toBe(here));
});

test('a creation that fails says why and keeps the name', async () => {
  await press('+ Créer un nouveau commerce');
  const field = await screen.findByLabelText('Nom du nouveau commerce');
  // The spaces around the name show two things: the field keeps them after a failure, and the
  // stored name is trimmed.
  fireEvent.changeText(field, ' Chez Kossi ');
  // Two businesses exist already, so eight more make the 10 of the limit. They are added after the
  // form has opened, because at the limit the screen no longer offers it.
  for (let count = 0; count < 8; count++) await createBusiness({ ownerUserId: shop.userId });
  await press('Créer et ouvrir');
  expect(await screen.findByText(/^Limite de 10 commerces/)).toBeTruthy();
  expect(field.props.value).toBe(' Chez Kossi ');

  // Archiving makes room below the limit, so the second press works with the name still in the
  // field.
  await db.run(`UPDATE businesses SET status = 'ARCHIVED' WHERE business_name = ''`);
  await press('Créer et ouvrir');
  await waitFor(async () =>
    expect(
      await db.first('SELECT business_name FROM businesses WHERE id = ?', [(await activeBusiness())!]),
    ).toEqual({
      business_name: 'Chez Kossi',
    }),
  );
});

test('a new business that can’t be opened yet is in the list, and not made twice', async () => {
  await press('+ Créer un nouveau commerce');
  fireEvent.changeText(await screen.findByLabelText('Nom du nouveau commerce'), 'Chez Kossi');
  // Fails one call only: the business is created, but the access check needed to open it is
  // refused. The next attempt meets the real function again.
  jest.spyOn(access, 'getAccess').mockRejectedValueOnce(new Error('Lecture impossible'));
  await press('Créer et ouvrir');
  expect(await screen.findByText('Lecture impossible')).toBeTruthy();
  await press('Créer et ouvrir');
  await press('Chez Kossi');
  await waitFor(async () => expect(await activeBusiness()).toBeTruthy());
  // One row after two presses proves that the second press didn't create another business under
  // the same name.
  expect(await db.all(`SELECT id FROM businesses WHERE business_name = 'Chez Kossi'`)).toHaveLength(1);
});

test('a shop that can’t be opened says why beside its switch too, a screen below', async () => {
  screen.unmount();
  await saveSession('token', '+22890112233');
  openScreen('BusinessProfile', BusinessProfileScreen, { params: shop, session: shop });
  server.answer = () => ({ status: 500, body: {} });
  fireEvent.press(await screen.findByRole('switch', { name: 'Boutique SORIMO', checked: false }));
  // Two matches are expected because the message stands in two places, one of them beside the
  // switch, where a notice further up could be out of sight.
  expect(await screen.findAllByText('Erreur serveur (500).')).toHaveLength(2);
  expect(screen.getByRole('switch')).not.toBeChecked();
});

// The number serves as latitude and longitude alike, and null stands for a shop without a place.
// The last column is the hint expected on the shop's button in the end.
test.each([
  ['without a place leads on to the map', null, 'Position non renseignée'],
  ['with a place stays', 6.2, 'Active · visible par les clients'],
])('a shop that opens %s', async (_, latitude, hint) => {
  screen.unmount();
  await saveSession('token', '+22890112233');
  await db.run('UPDATE businesses SET latitude = ?, longitude = ?', [latitude, latitude]);
  // Only the activation gets an answer of its own; other requests, such as pulls, hear that there
  // is nothing new.
  server.answer = ({ path }) =>
    path.endsWith('/activate') ? { body: { success: true, slug: 'chez-awa' } } : NO_NEWS;
  const open = () => openScreen('BusinessProfile', BusinessProfileScreen, { params: shop, session: shop });
  open();
  await press(/^Boutique SORIMO.*touchez pour l'activer$/);
  // Without a place the map has taken over, so the profile is opened afresh to read the hint
  // there. With one, the hint must appear without leaving the screen.
  if (latitude === null) {
    expect(await screen.findByText(/^LocationPicker /)).toBeTruthy();
    screen.unmount();
    open();
  }
  expect(await screen.findByRole('button', { name: `Boutique SORIMO, ${hint}` })).toBeTruthy();
});

describe('the editor', () => {
  // Closes the switcher opened before each test and returns the name field once the editor shows
  // it, so typing can't come too early.
  const edit = async () => {
    screen.unmount();
    openScreen('BusinessProfile', BusinessProfileScreen, {
      params: { ...shop, initialMode: 'EDIT' },
      session: shop,
    });
    return screen.findByLabelText('Nom du commerce *');
  };
  const row = () => db.first<BusinessRow>('SELECT * FROM businesses WHERE id = ?', [shop.businessId]);

  test('saves what was changed here and keeps what came from another phone meanwhile', async () => {
    await edit();
    fireEvent.changeText(screen.getByLabelText('Ville'), 'Lomé');
    // Written straight to the database after the editor has read its fields, as a sync would do.
    // The form still holds the old name and address: a save of all fields would put them back, so
    // only the city may be written. The hours, left untouched, must stay null.
    await db.run(`UPDATE businesses SET business_name = 'Awa & Fils', address = 'Marché 3' WHERE id = ?`, [
      shop.businessId,
    ]);
    await press('Enregistrer');
    await waitFor(async () =>
      expect(await row()).toMatchObject({
        business_name: 'Awa & Fils',
        address: 'Marché 3',
        city: 'Lomé',
        weekly_hours: null,
      }),
    );
    expect(await screen.findByText('Modifier le profil')).toBeTruthy();
  });

  test('a failed save says why and keeps what was typed', async () => {
    const name = await edit();
    fireEvent.changeText(name, 'Chez Kossi');
    await db.run('DELETE FROM audit_log');
    // Makes each update of a business fail inside the database while reading still works, so the
    // error comes from the save itself and its text can be looked for on the screen.
    await db.exec(
      `CREATE TRIGGER full BEFORE UPDATE ON businesses BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
    );
    await press('Enregistrer');
    expect(await screen.findByText(/Mémoire pleine/)).toBeTruthy();
    expect(screen.getByLabelText('Nom du commerce *').props.value).toBe('Chez Kossi');
    await db.exec('DROP TRIGGER full');
  });

  test('does not open for those who may not change the settings', async () => {
    screen.unmount();
    // The session is neither the owner's nor has any permission, though the params ask for the
    // editor.
    openScreen('BusinessProfile', BusinessProfileScreen, {
      params: { ...shop, initialMode: 'EDIT' },
      session: { ...shop, isOwner: false, permissions: [] },
    });
    // Waits for the refusal first. The missing field alone would prove little, as it is also
    // missing before anything has loaded.
    await waitFor(() => expect(screen.getAllByText(/accès/i)).not.toHaveLength(0));
    expect(screen.queryByLabelText('Nom du commerce *')).toBeNull();
  });
});
