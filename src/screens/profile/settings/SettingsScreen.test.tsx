import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { loadSession, saveSession, saveSignedInUserId } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { generateId } from '@/db/ids';
import { enqueueSync } from '@/db/syncQueue';
import { onAccessNews } from '@/services/accounts/access';
import { createBusiness, getBusinessesByOwner } from '@/services/accounts/businesses';
import { createUser, getUserById, updateUserCity } from '@/services/accounts/users';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { NO_NEWS, type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { SettingsScreen } from './SettingsScreen';

const PHONE = '+22890112233';
const server = withScriptedServer();

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', PHONE);
  await saveSignedInUserId(shop.userId);
});

const open = () => openScreen('Settings', SettingsScreen, { params: shop, session: shop });
const sentTo = (path: string) => server.requests.find((request) => request.path === path)?.body;

test('saving the city keeps the family name; a failed save says why and keeps what was typed', async () => {
  await db.run(`UPDATE users SET last_name = 'Mensah'`);
  open();
  await press('Modifier', 'link');
  fireEvent.changeText(await screen.findByLabelText('Ma ville'), 'Lomé');
  await db.exec(
    `CREATE TRIGGER full BEFORE UPDATE ON users BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
  );
  await press('Enregistrer');
  expect(await screen.findByText(/Mémoire pleine/)).toBeTruthy();
  expect(screen.getByLabelText('Ma ville').props.value).toBe('Lomé');

  await db.exec('DROP TRIGGER full');
  await press('Enregistrer');
  await waitFor(async () =>
    expect(await getUserById(shop.userId)).toMatchObject({ first_name: 'Awa Mensah', city: 'Lomé' }),
  );
});

test('a number is changed without a password by those who have none, and the session stays theirs', async () => {
  const heard = jest.fn();
  onAccessNews(heard);
  open();
  await press(/^Téléphone/);
  expect(screen.queryByPlaceholderText('Mot de passe actuel')).toBeNull();
  await screen.findByText('Nouveau numéro de téléphone');
  fireEvent.changeText(screen.getByLabelText('Numéro de téléphone'), '61234567');
  // The only one: that of the form would close it without the number.
  await press('Enregistrer');
  await waitFor(async () => expect((await getUserById(shop.userId))?.phone_number).toMatch(/61234567$/));
  expect(sentTo('/auth/change-phone')).not.toHaveProperty('currentPassword');
  // The shop has no number: phone fields take their country from this one.
  const access = expect.objectContaining({ phoneNumber: expect.stringMatching(/61234567$/) });
  await waitFor(() => expect(heard).toHaveBeenCalledWith({ ...shop, access }));
  await waitFor(async () =>
    expect(await loadSession()).toMatchObject({
      token: 'token',
      phoneNumber: expect.stringMatching(/61234567$/),
      userId: shop.userId,
    }),
  );
});

test('where the service asks whose number it is, the code sent there goes along', async () => {
  const codes: unknown[] = [];
  server.answer = ({ path, body }) => {
    if (path !== '/auth/change-phone') return { body: { success: true, expiresInSeconds: 300 } };
    const { code } = body as { code?: string };
    codes.push(code);
    const refusal = { error: code ? 'Code incorrect ou expiré.' : 'Un code ?', code: 'CODE_NEEDED' };
    return code === '123456' ? { body: { success: true } } : { status: 400, body: refusal };
  };
  open();
  await press(/^Téléphone/);
  fireEvent.changeText(await screen.findByLabelText('Numéro de téléphone'), '61234567');
  await press('Enregistrer');
  const field = await screen.findByLabelText('Code reçu par SMS');
  expect(sentTo('/auth/request-otp')).toEqual({ phoneNumber: '+2290161234567' });
  fireEvent.changeText(field, '000000');
  await press('Enregistrer');
  await screen.findByText('Code incorrect ou expiré.');
  expect((await getUserById(shop.userId))?.phone_number).toBe(PHONE);
  fireEvent.changeText(field, '123456');
  await press('Enregistrer');
  await waitFor(async () => expect((await getUserById(shop.userId))?.phone_number).toMatch(/61234567$/));
  expect(codes).toEqual([undefined, '000000', '123456']);
});

describe('without having signed in', () => {
  const typeNumber = async (number: string) => {
    fireEvent.changeText(await screen.findByLabelText('Numéro de téléphone'), number);
    await press('Enregistrer');
  };

  /** The card for the number of somebody who began on this phone. */
  const openCorrection = async (): Promise<string> => {
    const { id } = await createUser({ firstName: '', phoneNumber: '+2290161234568', phoneVerified: false });
    await db.run('UPDATE businesses SET owner_user_id = ? WHERE id = ?', [id, shop.businessId]);
    await saveSession(null, '+2290161234568');
    openScreen('Settings', SettingsScreen, {
      params: { ...shop, userId: id, edit: 'phone' },
      session: { ...shop, userId: id },
    });
    return id;
  };

  test('who began on this phone corrects their number, and goes on', async () => {
    const id = await openCorrection();
    await typeNumber('6123456');
    expect(screen.getByRole('button', { name: 'Enregistrer' })).toBeDisabled();
    await typeNumber('61234567');
    await screen.findByText('+229 01 61 23 45 67');
    expect(server.requests).toEqual([]);
    expect(await loadSession()).toMatchObject({ token: null, phoneNumber: '+2290161234567', userId: id });
  });

  test("a wrong digit doesn't take the shop that somebody else began on this phone", async () => {
    const esi = await createUser({ firstName: '', phoneNumber: '+2290161234567', phoneVerified: false });
    await createBusiness({ ownerUserId: esi.id, businessName: 'Chez Esi' });
    const id = await openCorrection();
    await typeNumber('61234567');
    await screen.findByText(/^« Chez Esi » a été ouvert/);
    await press('Corriger le numéro');
    await waitUntilGone(() => screen.queryByText(/^« Chez Esi » a été ouvert/));
    expect((await getUserById(id))?.phone_number).toBe('+2290161234568');
    expect(await getUserById(esi.id)).not.toBeNull();

    await press('Enregistrer');
    await press("Oui, c'est à moi");
    await waitFor(async () => expect(await getUserById(esi.id)).toBeNull());
    expect(await getBusinessesByOwner(id)).toHaveLength(2);
  });

  test('who signs out reads the number that leads back, and corrects it', async () => {
    const { id } = await createUser({ firstName: '', phoneNumber: '+2290161234568', phoneVerified: false });
    await saveSession(null, '+2290161234568');
    openScreen('Settings', SettingsScreen, {
      params: { ...shop, userId: id },
      session: { ...shop, userId: id },
    });
    await press('Se déconnecter');
    await screen.findByText('+229 01 61 23 45 68');
    await press('Corriger le numéro', 'link');
    await screen.findByLabelText('Numéro de téléphone');
  });

  test('whom the service knows signs in first', async () => {
    await saveSession(null, PHONE);
    open();
    await press(/^Téléphone/);
    await typeNumber('61234567');
    await screen.findByText('Session expirée. Reconnectez-vous puis réessayez.');
    expect((await getUserById(shop.userId))?.phone_number).toBe(PHONE);
  });
});

test('a password is changed with the present one, which a refusal leaves in place', async () => {
  await db.run(`UPDATE users SET password_hash = 'SET_LOCALLY'`);
  server.answer = () => ({ status: 401, body: { error: 'Mot de passe incorrect' } });
  open();
  await press(/^Mot de passe/);
  fireEvent.changeText(screen.getByPlaceholderText('Nouveau mot de passe'), 'Lagune2026!');
  fireEvent.changeText(screen.getByPlaceholderText('Confirmez le mot de passe'), 'Lagune2026!');
  await press('Confirmer');
  expect(await screen.findByText('Mot de passe actuel requis')).toBeTruthy();
  fireEvent.changeText(screen.getByPlaceholderText('Mot de passe actuel'), 'Marche2026!');
  await press('Confirmer');
  expect(await screen.findByText('Mot de passe incorrect')).toBeTruthy();
  expect(sentTo('/auth/set-password')).toEqual({ password: 'Lagune2026!', currentPassword: 'Marche2026!' });
});

describe('what was changed without an answer', () => {
  const answer = (reply: ScriptedReply) => {
    server.requests.length = 0;
    server.answer = ({ path }) => (path.startsWith('/auth/') ? reply : { body: {} });
  };

  test('is known on the next visit: the new password, typed again, is the present one', async () => {
    await db.run(`UPDATE users SET password_hash = 'SET_LOCALLY'`);
    const change = async (outcome: string | RegExp) => {
      open();
      await press(/^Mot de passe/);
      fireEvent.changeText(screen.getByPlaceholderText('Mot de passe actuel'), 'Marche2026!');
      fireEvent.changeText(screen.getByPlaceholderText('Nouveau mot de passe'), 'Lagune2026!');
      fireEvent.changeText(screen.getByPlaceholderText('Confirmez le mot de passe'), 'Lagune2026!');
      await press('Confirmer');
      await screen.findByText(outcome);
    };
    answer(null);
    await change(/^Connexion impossible/);
    expect(JSON.stringify(await db.all('SELECT * FROM schema_meta'))).not.toContain('Lagune');
    screen.unmount();
    server.answer = ({ body }) =>
      (body as { currentPassword?: string })?.currentPassword === 'Lagune2026!'
        ? { body: { success: true } }
        : { status: 403, body: { error: 'Mot de passe incorrect' } };
    await change('Mot de passe');
    await waitUntilGone(() => screen.queryByPlaceholderText('Nouveau mot de passe'));
  });
});

test.each([
  ['that the phone knows of', true],
  ['chosen on another phone', false],
])('a first number, too, needs the password %s', async (_, isKnown) => {
  await db.run(`UPDATE users SET phone_number = '', password_hash = ?`, [isKnown ? 'SET_LOCALLY' : null]);
  const refusal = { status: 403, body: { error: 'Mot de passe actuel incorrect.' } };
  server.answer = ({ path, body }) =>
    path === '/auth/change-phone' && (body as { currentPassword?: string }).currentPassword !== 'Marche2026!'
      ? refusal
      : { body: { success: true } };
  open();
  await press(/^Téléphone/);
  const typeNumber = async () => {
    await screen.findByText('Nouveau numéro de téléphone');
    fireEvent.changeText(screen.getByLabelText('Numéro de téléphone'), '61234567');
    await press('Enregistrer');
  };
  const typePassword = async (password: string) => {
    fireEvent.changeText(await screen.findByPlaceholderText('Mot de passe actuel'), password);
    await press('Confirmer');
  };
  if (isKnown) await typePassword('Mistyped');
  await typeNumber();
  await screen.findByText('Mot de passe actuel incorrect.');
  await typePassword('Marche2026!');
  await press('Enregistrer');
  await waitFor(async () => expect((await getUserById(shop.userId))?.phone_number).toMatch(/61234567$/));
});

test.each([
  [401, 'Session expirée, reconnectez-vous.', false],
  [403, 'Mot de passe actuel incorrect.', true],
])('who has no password reads why a new number is refused with %s', async (status, error, isAsked) => {
  server.answer = () => ({ status, body: { error } });
  open();
  await press(/^Téléphone/);
  fireEvent.changeText(await screen.findByLabelText('Numéro de téléphone'), '61234567');
  await press('Enregistrer');
  await screen.findByText(error);
  expect(screen.queryByPlaceholderText('Mot de passe actuel') !== null).toBe(isAsked);
});

test('refused records are named, eight of them, until they are sent again', async () => {
  for (let count = 0; count < 9; count++) {
    const request = { businessId: shop.businessId, entityId: generateId(), operationType: 'CREATE' } as const;
    await enqueueSync(db, { ...request, entityType: 'SALE_ITEM' });
  }
  await db.run(`UPDATE sync_queue SET sync_status = 'FAILED', retry_count = 20`);
  open();
  await press(/^État de la synchronisation, 9 à vérifier/);
  expect(await screen.findAllByText('• sale item (create)')).toHaveLength(8);
  await press("Réessayer l'envoi");
  await waitUntilGone(() => screen.queryByText('• sale item (create)'));
  expect(await screen.findByText('À vérifier : 0')).toBeTruthy();
});

test('what belongs to a business that the user was removed from says so, and offers no other try', async () => {
  const left = await createShop();
  await db.run(`UPDATE businesses SET business_name = 'Au port' WHERE id = ?`, [left.businessId]);
  await db.run(`UPDATE business_users SET user_id = ?, status = 'INACTIVE' WHERE business_id = ?`, [
    shop.userId,
    left.businessId,
  ]);
  // New records would still leave.
  const queue = ({ businessId }: Shop) =>
    enqueueSync(db, {
      businessId,
      entityId: generateId(),
      entityType: 'CUSTOMER',
      operationType: businessId === left.businessId ? 'UPDATE' : 'CREATE',
    });
  await queue(left);
  open();
  await press(/^État de la synchronisation, 1 à vérifier/);
  await screen.findByText(/^Vous n'avez plus accès à Au port\./);
  expect(screen.queryByRole('button', { name: "Réessayer l'envoi" })).toBeNull();

  // More than the sheet reads, and all of it older.
  for (let count = 0; count < 50; count++) await queue(left);
  screen.unmount();
  await queue(shop);
  await db.run(`UPDATE sync_queue SET sync_status = 'FAILED', retry_count = 20`);
  open();
  await press(/^État de la synchronisation, 52 à vérifier/);
  await press("Réessayer l'envoi");
  await waitUntilGone(() => screen.queryByRole('button', { name: "Réessayer l'envoi" }));
  expect(screen.getAllByText('• customer (update)').length).toBeGreaterThan(0);
});

test('whoever signs out reads what would stay behind, until it has left', async () => {
  server.answer = () => null;
  await updateUserCity(shop.userId, 'Lomé');
  open();
  await press('Se déconnecter');
  await screen.findByText(/^Pas encore envoyé : \d+\. Le reste ne partira que si/);
  await press('Annuler', 'link');
  server.answer = () => NO_NEWS;
  await press('Se déconnecter');
  await waitUntilGone(() => screen.queryByText(/^Pas encore envoyé/));
  expect(sentTo('/sync/push')).toMatchObject({ entityType: 'USER' });
});

test('signing out forgets who was here, and keeps the records', async () => {
  open();
  await press('Se déconnecter');
  expect(screen.queryByText(/^Ce compte est seulement sur ce téléphone/)).toBeNull();
  await press('Confirmer la déconnexion');
  await waitFor(async () => expect(await loadSession()).toBeNull());
  expect(await db.all('SELECT id FROM businesses')).toHaveLength(1);
});
