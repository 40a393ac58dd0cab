import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { signupPseudo } from '@/api/auth';
import { clearStoredSession, loadSession } from '@/api/sessionStorage';
import { nowISO } from '@/db/ids';
import { navigationRef } from '@/navigation/navigationRef';
import { getBusinessById, getUserRoleForBusiness } from '@/services/accounts/businesses';
import { setMember } from '../../../local-service/access';
import { saveRecord } from '../../../local-service/records';
import { findMainTabs, getStack, startApp } from '../../../tests/support/app';
import { emptyDatabase } from '../../../tests/support/database';
import { withService } from '../../../tests/support/service';
import { completeLoginPseudo } from './signin/completeLogin';

const service = withService();
const PASSWORD = 'Secret1!';

beforeEach(async () => {
  await emptyDatabase();
  await clearStoredSession();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  service.recover();
  jest.restoreAllMocks();
});

/** Somebody with a shop of their own without a name, who was hired twice since. The older employer's shop is long in coming. */
async function startHired(name: string): Promise<{ arrive: () => void }> {
  const { pseudo = '', ...reply } = await signupPseudo(name, PASSWORD);
  const [firstName = '', lastName = ''] = name.split(' ');
  await completeLoginPseudo(pseudo, { ...reply, token: reply.token! }, { firstName, lastName });
  for (const [year, shopName] of ['Chez Awa', 'Chez Abla'].entries()) {
    // They are brought in the order of their ids.
    const businessId = `${2 - year}-${firstName}`;
    const times = { created_at: `202${year}-01-01T00:00:00.000Z`, updated_at: nowISO() };
    const row = {
      id: businessId,
      owner_user_id: 'awa',
      business_name: shopName,
      business_type: '',
      ...times,
    };
    saveRecord(service.db, 'BUSINESS', { ownerId: businessId, row });
    setMember(service.db, { businessId, person: pseudo });
  }

  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const hold = (text: string) => (text.includes('Chez Awa') ? arrived.then(() => text) : text);
  service.fail({ path: '/sync/pull', rewrite: hold });
  startApp();
  await findMainTabs();
  await screen.findByText('What is your business called?');
  return { arrive };
}

const typeName = async (label: string, text: string) =>
  fireEvent.changeText(await screen.findByLabelText(label), text);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const getOwnId = async () => (await loadSession())?.userId ?? '';
const isHere = (name: string) => waitFor(() => screen.getByRole('button', { name }), { timeout: 5000 });

test('whoever is being asked for a name stands in the employer’s shop once it has arrived', async () => {
  const { arrive } = await startHired('Kofi Agbeko');
  arrive();
  await isHere('Chez Awa');
});

test('whoever is hired while the app is open finds the shop behind the link for those who work for somebody', async () => {
  let asked = 0;
  const nothingYet = () => {
    asked++;
    return '{"success":true,"businesses":[]}';
  };
  service.fail({ path: '/businesses/mine', rewrite: nothingYet });
  await startHired('Afi Lawson');
  // By the sign-in, and by the start.
  await waitFor(() => expect(asked).toBe(2));
  service.recover();
  fireEvent.press(screen.getByRole('link', { name: 'I work for somebody' }));
  await isHere('Chez Awa');
});

test('whoever is hired while they buy is not asked for a name when they come back', async () => {
  const { arrive } = await startHired('Koku Mensah');
  fireEvent.press(screen.getByRole('link', { name: 'I only want to buy' }));
  await waitFor(() => expect(getStack()).toHaveLength(2));
  arrive();
  await waitFor(async () => expect(await getUserRoleForBusiness('2-Koku', await getOwnId())).toBe('SELLER'));
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(getStack()).toHaveLength(2);
  act(() => navigationRef.goBack());
  await isHere('Chez Awa');
});

test('whoever has named a shop meanwhile goes on in it', async () => {
  const { arrive } = await startHired('Esi Lawson');
  await typeName('Business name', 'Chez Esi');
  press('Continue');
  await isHere('Chez Esi');
  arrive();
  await waitFor(async () => expect(await getBusinessById('2-Esi')).not.toBeNull());
  await new Promise((resolve) => setTimeout(resolve, 300));
  await isHere('Chez Esi');
});

test('whoever has signed in on that phone meanwhile stays in their own shop', async () => {
  const { arrive } = await startHired('Yao Kouassi');
  const userId = await getOwnId();
  await waitFor(async () => expect(await getUserRoleForBusiness('1-Yao', userId)).toBe('SELLER'));
  const { pseudo = '' } = await signupPseudo('Ama Adjei', PASSWORD);
  await clearStoredSession();
  act(() => navigationRef.reset({ index: 0, routes: [{ name: 'LoginPseudo' }] }));
  await typeName('Identifiant de connexion', pseudo);
  await typeName('Mot de passe', PASSWORD);
  press('Se connecter');
  await screen.findByText('What is your business called?');
  const session = await loadSession();
  expect(session).toMatchObject({ pseudo });
  arrive();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(await loadSession()).toEqual(session);
});
