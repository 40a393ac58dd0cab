import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { requestOtp, setPassword, signupPseudo, verifyOtp } from '@/api/auth';
import { clearStoredSession, loadNewAccount, loadSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { insertRow } from '@/db/writeRow';
import { navigationRef } from '@/navigation/navigationRef';
import type { RootParams, RouteName } from '@/navigation/params';
import { createUser } from '@/services/accounts/users';
import { createAccount } from '../../../../local-service/accounts/accounts';
import { listRecords, saveRecord } from '../../../../local-service/records';
import { findMainTabs, findSignUp, getStack, startApp } from '../../../../tests/support/app';
import { emptyDatabase } from '../../../../tests/support/database';
import { waitUntilGone } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { completeLoginPseudo, openInstantAccount } from './completeLogin';

const sentCodes: string[] = [];
const service = withService({ code: '123456', sendCode: (phoneNumber) => sentCodes.push(phoneNumber) });

let db: Database;
beforeEach(async () => {
  db = await emptyDatabase();
  await clearStoredSession();
  sentCodes.length = 0;
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  service.recover();
  jest.restoreAllMocks();
});

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const follow = (name: string) => fireEvent.press(screen.getByRole('link', { name }));
const pressBack = () => DeviceEventEmitter.emit('hardwareBackPress');
const countAccounts = () => service.db.prepare('SELECT COUNT(*) FROM accounts').pluck().get();

async function openApp(route?: RouteName, params?: RootParams[RouteName]): Promise<void> {
  startApp();
  await findSignUp();
  if (route) act(() => navigationRef.reset({ index: 0, routes: [{ name: route, params }] }));
}

async function breakRecords(): Promise<() => Promise<void>> {
  await db.exec(
    `CREATE TRIGGER broken BEFORE INSERT ON businesses BEGIN SELECT RAISE(ABORT, 'Stockage plein'); END`,
  );
  return () => db.exec('DROP TRIGGER broken');
}

test('whoever has an account finds the way to sign in', async () => {
  await openApp();
  follow('Deja un compte ? Se connecter');
  await screen.findByText('Connectez-vous avec votre identifiant');
  follow('Se connecter avec un numero de telephone');
  await screen.findByPlaceholderText('Numéro de téléphone');
  follow('Se connecter avec un identifiant');
  await waitFor(() => expect(getStack()).toEqual([['EntreeSorimo'], ['LoginPseudo']]));
  follow('Identifiant ou mot de passe oublie ?');
  await waitFor(() => expect(getStack()).toEqual([['EntreeSorimo'], ['LoginPseudo'], ['Phone']]));
});

test('pressing again after a failed completion makes no second account', async () => {
  await openApp();
  type('Nom complet', '  Ama  Serwaa Adjei ');
  type('Mot de passe', 'Secret1!');
  type('Confirmez le mot de passe', 'Secret2!');
  press('Creer mon compte');
  await screen.findByText('Les deux mots de passe ne correspondent pas.');
  type('Confirmez le mot de passe', 'Secret1!');
  const repair = await breakRecords();
  const accounts = countAccounts() as number;
  press('Creer mon compte');
  await screen.findByText('ama.serwaaadjei');
  expect(await loadSession()).toBeNull();
  press('Continuer');
  await screen.findByText('Stockage plein');

  await repair();
  press('Creer mon compte');
  await findMainTabs();
  expect(countAccounts()).toBe(accounts + 1);
});

test('a sign-up whose reply is lost makes one account, however often it is pressed', async () => {
  await openApp();
  type('Nom complet', 'Efua Boateng');
  type('Mot de passe', 'Secret1!');
  type('Confirmez le mot de passe', 'Secret1!');
  const accounts = countAccounts() as number;
  service.fail({ path: '/auth/signup-pseudo', lose: 'reply', times: 1 });
  service.fail({ path: '/auth/signup-pseudo', lose: 'half', times: 1 });
  for (let press = 0; press < 2; press++) {
    fireEvent.press(screen.getByRole('button', { name: 'Creer mon compte' }));
    await screen.findByText(/^Connexion impossible/);
  }
  press('Creer mon compte');
  await screen.findByText('efua.boateng');
  press('Continuer');
  await findMainTabs();
  expect(countAccounts()).toBe(accounts + 1);
});

test('an identifier that nobody has read yet is shown again at the next start', async () => {
  await openApp();
  type('Nom complet', 'Sena Agbeko');
  type('Mot de passe', 'Secret1!');
  type('Confirmez le mot de passe', 'Secret1!');
  press('Creer mon compte');
  await screen.findByText('sena.agbeko');
  screen.unmount();

  startApp();
  await screen.findByText('sena.agbeko');
  press('Continuer');
  await findMainTabs();
  expect(await loadSession()).toMatchObject({ pseudo: 'sena.agbeko' });
  expect(await db.all(`SELECT first_name FROM users WHERE pseudo = 'sena.agbeko'`)).toEqual([
    { first_name: 'Sena' },
  ]);
  expect(await loadNewAccount()).toBeNull();
});

test('an identifier is the same with the capital letter that a keyboard begins with', async () => {
  await signupPseudo('Adjoa Lawson', 'Secret1!');
  await openApp('LoginPseudo');
  type('Identifiant de connexion', ' Adjoa.lawson ');
  type('Mot de passe', 'Secret1!');
  press('Se connecter');
  await findMainTabs();
  expect(await loadSession()).toMatchObject({ pseudo: 'adjoa.lawson' });
});

test('a first sign-in that was cut short goes on at the next start', async () => {
  const { pseudo = '', ...reply } = await signupPseudo('Yao Kouassi', 'Secret1!');
  const account = { ...reply, token: reply.token! };
  const { user, business } = await completeLoginPseudo(pseudo, account, { firstName: 'Yao', lastName: 'K.' });
  await waitFor(() => expect(listRecords(service.db, 'BUSINESS_USER', business.id)).toHaveLength(1));
  await emptyDatabase();
  await createUser({ id: user.id, firstName: '', pseudo });

  startApp();
  await findMainTabs();
  expect(await db.all('SELECT id FROM businesses')).toEqual([{ id: business.id }]);
});

test('a sign-in that runs can be left neither by the back key nor by a link', async () => {
  await openApp();
  follow('Deja un compte ? Se connecter');
  type('Identifiant de connexion', 'ama.serwaa');
  type('Mot de passe', 'Secret1!');
  service.fail({ path: '/auth/login-pseudo', status: 500, delayMs: 500, times: 1 });
  press('Se connecter');
  await screen.findByRole('button', { name: 'Se connecter', busy: true });
  const here = [['EntreeSorimo'], ['LoginPseudo']];
  pressBack();
  follow('Se connecter avec un numero de telephone');
  follow('Pas encore de compte ? Creer un compte');
  expect(getStack()).toEqual(here);

  await screen.findByText('Erreur serveur (500).');
  expect(getStack()).toEqual(here);
  // A press of its own, not the second half of the first.
  jest.spyOn(Date, 'now').mockReturnValueOnce(Date.now() + 1000);
  pressBack();
  await waitFor(() => expect(getStack()).toEqual([['EntreeSorimo']]));
});

describe('a phone number', () => {
  /** As it is written today. */
  const NUMBER = '+2290190112233';
  const enterNumber = async (typed = ' 90 11-22.33 ') => {
    await openApp('Phone');
    fireEvent.changeText(await screen.findByPlaceholderText('Numéro de téléphone'), typed);
    press('Continuer');
  };

  test('that nobody knows may be mistyped: no account is made before the person says so', async () => {
    await enterNumber('\u202a+228 90 11 22 33\u202c');
    await screen.findByText('Aucun compte avec le +228 90 11 22 33.');
    press('Corriger le numéro');
    await waitUntilGone(() => screen.queryByText(/^Aucun compte/));
    expect(getStack()).toEqual([['Phone']]);
    expect(await db.all('SELECT id FROM users')).toEqual([]);
  });

  test('brings its country when it is pasted; one that is chosen afterwards counts', async () => {
    await openApp('Phone');
    const choose = async (from: string) => {
      press(from);
      fireEvent.press(await screen.findByRole('button', { name: 'Ghana +233' }));
      await waitFor(() => expect(getStack()).toHaveLength(1));
      await screen.findByRole('button', { name: 'Ghana +233' });
    };
    await choose('Bénin +229');
    fireEvent.changeText(screen.getByPlaceholderText('Numéro de téléphone'), '+228 90 11 22 33');
    await choose('Togo +228');
    expect(screen.getByDisplayValue('90 11 22 33')).toBeTruthy();
  });

  test('is the same without its country, whatever stands round its digits', async () => {
    await enterNumber('\u202a(90) 11 22 33\u202c');
    await screen.findByText('Aucun compte avec le +229 90 11 22 33.');
    press('Créer un compte avec ce numéro');
    await findMainTabs();
    expect(await loadSession()).toMatchObject({ phoneNumber: NUMBER });
  });

  test('of an older account is also found with its blanks', async () => {
    const phoneNumber = '+22990 11 22 33';
    await createUser({ firstName: 'Awa', phoneNumber, phoneVerified: false });
    await enterNumber('90 11 22 33');
    await findMainTabs();
    expect(await loadSession()).toMatchObject({ phoneNumber });
  });

  test('that nobody knows opens a shop, and the same one again without a connection', async () => {
    await enterNumber();
    await screen.findByText(/^Aucun compte/);
    press('Créer un compte avec ce numéro');
    await findMainTabs();
    expect(await loadSession()).toMatchObject({ token: null, phoneNumber: NUMBER });
    const shops = await db.all('SELECT id FROM businesses');
    expect(shops).toHaveLength(1);

    screen.unmount();
    await clearStoredSession();
    service.fail({ path: '*', lose: 'request' });
    await enterNumber();
    await findMainTabs();
    expect(await db.all('SELECT id FROM businesses')).toEqual(shops);
  });

  test.each([
    ['+229 90 44 55 66', '+229 01 90 44 55 66'],
    ['+233 024 123 4567', '+233 24 123 4567'],
    ['+234 803 123 4567', '+234 0803 123 4567'],
  ])('begun as %s opens as %s too, without a connection', async (begun, other) => {
    await enterNumber(begun);
    await screen.findByText(/^Aucun compte/);
    press('Créer un compte avec ce numéro');
    await findMainTabs();
    screen.unmount();
    await clearStoredSession();
    service.fail({ path: '*', lose: 'request' });
    await enterNumber(other);
    await findMainTabs();
    expect(await db.all('SELECT id FROM businesses')).toHaveLength(1);
  });

  test('of seven digits is whole in Gambia, and nowhere else', async () => {
    await openApp('Phone');
    const typeNumber = async (text: string) =>
      fireEvent.changeText(await screen.findByPlaceholderText('Numéro de téléphone'), text);
    await typeNumber('+220 301 2345');
    expect(screen.getByRole('button', { name: 'Continuer' })).toBeEnabled();
    await typeNumber('+228 901 1223');
    expect(screen.getByRole('button', { name: 'Continuer' })).toBeDisabled();
  });

  test('without a connection makes no account', async () => {
    service.fail({ path: '*', lose: 'request' });
    await enterNumber();
    await screen.findByText(/^Connexion difficile/);
    expect(await db.all('SELECT id FROM users')).toEqual([]);
    expect(await loadSession()).toBeNull();
  });

  test("of a colleague does not open the colleague's account", async () => {
    const now = new Date().toISOString();
    const colleague = { id: 'kofi', first_name: 'Kofi', phone_number: '+22990112233', phone_verified: 0 };
    await insertRow(db, 'users', { ...colleague, created_at: now, updated_at: now });
    await enterNumber();
    await screen.findByText(/^Aucun compte avec le /);
    expect(sentCodes).toEqual([]);
    press('Créer un compte avec ce numéro');
    await waitFor(() => expect(getStack()).toEqual([['Phone'], ['Otp', { phoneNumber: NUMBER }]]));
    expect(sentCodes).toEqual([NUMBER]);
    expect(await loadSession()).toBeNull();
  });

  test('with an account signs in by code; the spent code is not sent again', async () => {
    await requestOtp(NUMBER);
    await verifyOtp(NUMBER, '123456');
    await enterNumber();
    fireEvent.changeText(await screen.findByPlaceholderText('000000'), '12345');
    press('Continuer');
    await screen.findByText('Entrez le code à 6 chiffres reçu par SMS.');
    fireEvent.changeText(screen.getByPlaceholderText('000000'), '123456');
    const repair = await breakRecords();
    press('Continuer');
    await screen.findByText('Stockage plein');

    await repair();
    press('Continuer');
    await findMainTabs();
  });

  test('signs in with a right code whose reply was lost', async () => {
    await requestOtp('+22890112277');
    await openApp('Otp', { phoneNumber: '+22890112277' });
    const enterCode = async (code: string, outcome: RegExp) => {
      fireEvent.changeText(await screen.findByPlaceholderText('000000'), code);
      press('Continuer');
      await screen.findByText(outcome);
    };
    await enterCode('111111', /^Code incorrect/);
    service.fail({ path: '/auth/verify-otp', lose: 'reply', times: 1 });
    await enterCode('123456', /^Connexion impossible/);
    press('Continuer');
    await findMainTabs();
  });

  test.each([
    ['nobody', '+2290190112244', ['MainTabs', 'ReseauTabs']],
    ['the owner of a shop', '+2290190112255', ['MainTabs']],
  ])(
    'leads to the network for which it was confirmed, or home: it is that of %s',
    async (who, phoneNumber, stack) => {
      if (who !== 'nobody') {
        const { user_id: owner } = createAccount(service.db, { firstName: 'Awa', phoneNumber });
        const times = { created_at: nowISO(), updated_at: nowISO() };
        const row = {
          id: 'shop',
          owner_user_id: owner,
          business_name: 'Chez Awa',
          business_type: '',
          ...times,
        };
        saveRecord(service.db, 'BUSINESS', { ownerId: 'shop', row });
      }
      await requestOtp(phoneNumber);
      await openApp('Otp', { phoneNumber, leadsTo: 'ReseauTabs' });
      fireEvent.changeText(await screen.findByPlaceholderText('000000'), '123456');
      press('Continuer');
      await findMainTabs();
      expect(getStack()).toEqual(stack.map((name) => [name]));
    },
  );

  test('that is confirmed for the invitations leads to them, also from the own shop', async () => {
    const phoneNumber = '+2290190112266';
    const { id } = await createUser({ firstName: '', phoneNumber, phoneVerified: false });
    await openInstantAccount(id, phoneNumber);
    await db.run(`UPDATE businesses SET business_name = 'Chez Esi'`);
    startApp();
    await findMainTabs();
    await requestOtp(phoneNumber);
    act(() => navigationRef.navigate('Otp', { phoneNumber, leadsTo: 'PendingInvitations' }));
    fireEvent.changeText(await screen.findByPlaceholderText('000000'), '123456');
    fireEvent.press(screen.getByRole('button', { name: /^Contin/ }));
    await waitFor(() => expect(getStack()).toEqual([['MainTabs'], ['PendingInvitations']]));
  });

  test('with a password signs in by password', async () => {
    await requestOtp(NUMBER);
    const { token } = await verifyOtp(NUMBER, '123456');
    await setPassword(token!, 'Secret1!');
    await enterNumber();
    fireEvent.changeText(await screen.findByPlaceholderText('Votre mot de passe'), 'secret1!');
    press('Continuer');
    await screen.findByText('Numéro ou mot de passe incorrect.');
    fireEvent.changeText(screen.getByPlaceholderText('Votre mot de passe'), ' Secret1! ');
    press('Continuer');
    await findMainTabs();
  });
});

test('a chosen country comes back to the number typed so far', async () => {
  await openApp('Phone');
  fireEvent.changeText(await screen.findByPlaceholderText('Numéro de téléphone'), '90112233');
  press('Bénin +229');
  fireEvent.changeText(await screen.findByPlaceholderText('Rechercher un pays…'), " cÔte d'i");
  press("Côte d'Ivoire +225");
  await screen.findByRole('button', { name: "Côte d'Ivoire +225" });
  expect(getStack()).toEqual([['Phone', { selectedCountryDialCode: '+225' }]]);
  expect(screen.getByDisplayValue('90112233')).toBeOnTheScreen();
});
