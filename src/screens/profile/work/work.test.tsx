import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { getBusinessesForUser } from '@/services/accounts/businesses';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { EmployeeCvScreen, starsOf } from './EmployeeCvScreen';
import { computeFairWage } from './fairWage';
import { PendingInvitationsScreen } from './PendingInvitationsScreen';
import { SalaireJusteScreen } from './SalaireJusteScreen';

const server = withScriptedServer();
let db: Database;
let shop: Shop;
let replies: Record<string, ScriptedReply>;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  replies = {};
  server.answer = ({ path }) => replies[path.split('?')[0]!] ?? { body: { success: true } };
});

describe('an invitation that is accepted', () => {
  const now = '2026-12-01T10:00:00.000Z';
  const business = {
    id: 'bakery',
    owner_user_id: 'baker',
    business_name: 'Boulangerie',
    business_type: 'Commerce',
    default_currency: 'XOF',
    status: 'ACTIVE',
    created_at: now,
    updated_at: now,
  };
  const names = async () =>
    (await getBusinessesForUser(shop.userId)).map(({ business_name }) => business_name);

  beforeEach(() => {
    const invitation = {
      id: 'invitation',
      business_id: 'bakery',
      business_name: 'Boulangerie',
      logo_uri: null,
      role: 'SELLER',
      position_label: null,
    };
    replies['/me/pending-invitations'] = { body: { invitations: [invitation] } };
    replies[`/users/${shop.userId}/cv-summary`] = {
      body: { businessCount: 3, reviewCount: 2, averageRating: 4.5 },
    };
    replies['/sync/pull'] = { body: { success: true, serverTime: now, entities: { BUSINESS: [business] } } };
    jest.spyOn(console, 'warn').mockImplementation(() => {});
  });
  const open = () => openScreen('PendingInvitations', PendingInvitationsScreen, { session: shop });

  test('puts the business among the user’s own', async () => {
    open();
    expect(await screen.findByText('Rôle proposé : Vendeur')).toBeTruthy();
    expect(screen.getByText('3 commerces · 4.5/5 sur 2 avis')).toBeTruthy();
    await press('Accepter');
    await screen.findByText('Ce commerce apparaît maintenant dans votre liste de commerces.');
    expect(await names()).toContain('Boulangerie');
  });

  test('says that the business comes later when it can’t be brought, and brings it then', async () => {
    const pull = replies['/sync/pull']!;
    replies['/sync/pull'] = null;
    open();
    await press('Accepter');
    await screen.findByText('Ce commerce apparaîtra dans votre liste dès que la connexion sera revenue.');
    expect(await names()).not.toContain('Boulangerie');

    replies['/sync/pull'] = pull;
    replies['/businesses/mine'] = {
      body: {
        success: true,
        businesses: [
          { id: 'bakery', membership_id: 'm', membership_role: 'SELLER', membership_status: 'ACTIVE' },
        ],
      },
    };
    await press('OK');
    await waitFor(async () => expect(await names()).toContain('Boulangerie'));
    expect(
      await db.first(
        `SELECT id FROM sync_queue WHERE entity_type = 'BUSINESS_USER' AND business_id = 'bakery'`,
      ),
    ).toBeNull();
  });

  test('says why it was refused', async () => {
    replies['/me/pending-invitations/invitation/accept'] = { status: 409, body: { error: 'Trop tard' } };
    open();
    await press('Accepter');
    expect(await screen.findByText('Trop tard')).toBeTruthy();
    expect(screen.getByRole('button', { name: 'Accepter' })).toBeTruthy();
  });
});

test('a fair wage: hours and days with a comma, amounts in thousands', () => {
  const form = { currentSalary: '45.000', hoursPerDay: '8,5', hourlyValue: '400', daysPerMonth: '26' };
  const lines = [{ label: 'Transport', amount: 1000 }];
  expect(computeFairWage({ ...form, lines })).toMatchObject({
    fair: (1000 + 8.5 * 400) * 26,
    current: 45_000,
    isComplete: true,
  });
  expect(computeFairWage({ ...form, lines: [] }).isComplete).toBe(false);
  expect(computeFairWage({ ...form, lines, currentSalary: ' ' }).current).toBe(0);
  expect(computeFairWage({ ...form, lines, currentSalary: '' }).current).toBeNull();
});

test('a calculation that the service refuses stays, with the reason', async () => {
  replies['/me/employers'] = { body: { employers: [{ id: 'bakery', business_name: 'Boulangerie' }] } };
  openScreen('SalaireJuste', SalaireJusteScreen, { params: { userId: shop.userId } });
  fireEvent.changeText(await screen.findByLabelText('Valeur de votre temps par heure (FCFA)'), '400');
  await press('Ajouter une dépense');
  fireEvent.changeText(screen.getByLabelText('Ex : Transport'), 'Taxi');
  fireEvent.changeText(screen.getByLabelText('Montant (FCFA)'), '1000');
  await press('Ajouter');
  fireEvent.changeText(screen.getByLabelText('Votre salaire actuel par mois (FCFA)'), '45000');
  expect(screen.getByText(/^Vous êtes sous-payé de 64\s200\sFCFA\/mois$/)).toBeTruthy();
  replies['/salaire-juste/calculations'] = { status: 500, body: { error: 'En panne' } };
  await press('Enregistrer ce calcul');
  expect(await screen.findByText('En panne')).toBeTruthy();
  expect(screen.getByText('Taxi')).toBeTruthy();
});

test('a CV with half of its lists is shown; a rating is always five stars', async () => {
  replies['/users/ama/cv'] = { body: { firstName: 'Ama', history: null } };
  openScreen('EmployeeCv', EmployeeCvScreen, { params: { userId: 'ama' } });
  expect(await screen.findByText("Aucun avis reçu pour l'instant.")).toBeTruthy();
  expect([-1, 0, 3, 9, Number.NaN].map(starsOf)).toEqual(['☆☆☆☆☆', '☆☆☆☆☆', '★★★☆☆', '★★★★★', '☆☆☆☆☆']);
});

test('no invitation waits only when the service has said so', async () => {
  const open = () => openScreen('PendingInvitations', PendingInvitationsScreen, { session: shop });
  replies['/me/pending-invitations'] = { status: 500, body: {} };
  open();
  await screen.findByText("Vos invitations n'ont pas pu être lues.");
  replies['/me/pending-invitations'] = { body: { invitations: [] } };
  await press('Réessayer', 'link');
  await screen.findByText("Aucune invitation en attente pour l'instant.");
  screen.unmount();

  await saveSession(null, '+22890112233');
  await db.run(`UPDATE users SET phone_number = '+22890112233'`);
  open();
  await press('Confirmez votre numéro pour les voir', 'link');
  const signIn = { phoneNumber: '+22890112233', leadsTo: 'PendingInvitations' };
  await screen.findByText(`Otp ${JSON.stringify(signIn)}`);
});

test('who has no number is told why no invitation comes', async () => {
  replies['/me/pending-invitations'] = { body: { invitations: [] } };
  openScreen('PendingInvitations', PendingInvitationsScreen, { session: shop });
  await screen.findByText("Aucune invitation en attente pour l'instant.");
  expect(screen.queryByText(/^Ajoutez votre numéro/)).toBeNull();
  screen.unmount();
  await db.run(`UPDATE users SET phone_number = ''`);
  openScreen('PendingInvitations', PendingInvitationsScreen, { session: shop });
  await press(/^Ajoutez votre numéro/, 'link');
  expect(await screen.findByText(/^Settings/)).toBeTruthy();
});
