import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { HOUR_MS, listAsked, writeAsked } from '@/api/once';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { createAccount, createToken } from '../../../local-service/accounts/accounts';
import type { RecordRow } from '../../../local-service/records';
import { changeRecord, saveRecord } from '../../../local-service/records';
import { accounts, balanceOf, giveMoney } from '../../../local-service/wallet/ledger';
import { refuseWrongPin, setFirstPin } from '../../../local-service/wallet/pin';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../tests/support/screen';
import { withService } from '../../../tests/support/service';
import { AjouterArgentScreen } from './ajouterArgent/AjouterArgentScreen';
import { BusinessBalanceScreen } from './businessBalance/BusinessBalanceScreen';
import { CodeSecretScreen } from './codeSecret/CodeSecretScreen';
import { CoffreHistoryScreen } from './coffreHistory/CoffreHistoryScreen';
import { formatFrancs } from './labels';
import { PayoutInfoScreen } from './payoutInfo/PayoutInfoScreen';
import { RetirerArgentScreen } from './retirerArgent/RetirerArgentScreen';
import { RetirerSoldeScreen } from './retirerSolde/RetirerSoldeScreen';
import { VirementCommerceScreen } from './virementCommerce/VirementCommerceScreen';

const service = withService();
const PAYOUT_NUMBER = '+2290197000000';

let shop: Shop;

beforeEach(async () => {
  service.recover();
  const db = await emptyDatabase();
  shop = await createShop();
  const { userId, businessId } = shop;
  createAccount(service.db, { userId, firstName: 'Awa' });
  changeRecord(service.db, 'USER', userId, { payout_phone_number: PAYOUT_NUMBER, payout_network: 'MOOV' });
  const business = await db.first<RecordRow>('SELECT * FROM businesses');
  saveRecord(service.db, 'BUSINESS', { ownerId: businessId, row: business! });
  giveMoney(service.db, accounts.business(businessId), 7000, {
    [accounts.business(businessId)]: { kind: 'OPENING', filter: 'in' },
  });
  await saveSession(createToken(service.db, { userId, byCode: false }), userId);
});

test.each([
  ['stands there by itself', '', PAYOUT_NUMBER],
  ['comes too late for who has typed another one', '01 96 00 00 00', '01 96 00 00 00'],
])('the payout number %s', async (_, typed, shown) => {
  service.fail({ path: '/me/payout-info', delayMs: 300 });
  openScreen('RetirerArgent', RetirerArgentScreen, { session: shop });
  const field = await screen.findByLabelText('Numéro Mobile Money');
  if (typed) fireEvent.changeText(field, typed);
  await act(() => new Promise((resolve) => setTimeout(resolve, 600)));
  await screen.findByDisplayValue(shown);
});

test('money asked for again on a later visit, after a lost reply, has moved once and says so', async () => {
  const wallet = accounts.wallet(shop.userId);
  giveMoney(service.db, wallet, 9000);
  service.fail({ path: '/wallet/transfer-to-business', lose: 'reply', times: 1 });
  const transfer = async (outcome: RegExp) => {
    openScreen('VirementCommerce', VirementCommerceScreen, {
      params: { userId: shop.userId },
      session: shop,
    });
    await screen.findByText(/^Vers/);
    fireEvent.changeText(screen.getByLabelText(/^Montant/), '3000');
    await press(/^Virer 3.000.F/);
    await screen.findByText(outcome);
    screen.unmount();
    return balanceOf(service.db, wallet);
  };
  expect(await transfer(/^Connexion impossible/)).toBe(6000);
  expect(await transfer(/rien de plus n’a été envoyé/)).toBe(6000);
  expect(await transfer(/^Cet argent est maintenant/)).toBe(3000);
});

test('another amount than the one whose reply was lost is transferred only by who wants both', async () => {
  const wallet = accounts.wallet(shop.userId);
  giveMoney(service.db, wallet, 9000);
  service.fail({ path: '/wallet/transfer-to-business', lose: 'reply', times: 1 });
  const params = { userId: shop.userId };
  openScreen('VirementCommerce', VirementCommerceScreen, { params, session: shop });
  await screen.findByText(/^Vers/);
  fireEvent.changeText(screen.getByLabelText(/^Montant/), '3000');
  await press(/^Virer 3.000.F/);
  await screen.findByText(/^Connexion impossible/);
  // What can be transferred has been read again.
  await screen.findByText(formatFrancs(6000));
  fireEvent.changeText(screen.getByLabelText(/^Montant/), '2500');
  await press(/^Virer 2.500.F/);
  await screen.findByText(/^Votre virement de 3.000.F .* Virer aussi 2.500.F/);
  expect(balanceOf(service.db, wallet)).toBe(6000);
  await press('Virer');
  await screen.findByText(/^2.500.F virés/);
  expect(balanceOf(service.db, wallet)).toBe(3500);
});

test('a transfer answered after the person had left is told of before another amount follows', async () => {
  const wallet = accounts.wallet(shop.userId);
  giveMoney(service.db, wallet, 9000);
  const transfer = async (amount: string) => {
    openScreen('VirementCommerce', VirementCommerceScreen, {
      params: { userId: shop.userId },
      session: shop,
    });
    await screen.findByText(/^Vers/);
    fireEvent.changeText(screen.getByLabelText(/^Montant/), amount);
    await press(/^Virer \d/);
  };
  service.fail({ path: '/wallet/transfer-to-business', delayMs: 300, times: 1 });
  await transfer('3000');
  screen.unmount();
  await waitFor(() => expect(balanceOf(service.db, wallet)).toBe(6000));
  await transfer('2500');
  await screen.findByText(/^Votre virement de 3.000.F .* Virer aussi 2.500.F/);
  expect(balanceOf(service.db, wallet)).toBe(6000);
});

test('a secret code that was changed without an answer counts as the present one', async () => {
  setFirstPin(service.db, shop.userId, '482915');
  service.fail({ path: '/wallet/pin/change', lose: 'reply', times: 1 });
  openScreen('CodeSecret', CodeSecretScreen, { params: { mode: 'change' }, session: shop });
  const typeCodes = async (...codes: string[]) => {
    for (const digit of codes.join('')) await press(digit);
  };
  await typeCodes('482915', '739164', '739164');
  await screen.findByText(/^Connexion impossible/);
  const stored = service.db.prepare('SELECT hash FROM wallet_pins').pluck();
  const first = stored.get();
  await typeCodes('482915', '846207', '846207');
  await waitFor(() => expect(stored.get()).not.toBe(first));
  expect(refuseWrongPin(service.db, shop.userId, '846207')).toBeNull();
});

/** As if the requests without an answer had been sent that much earlier. */
async function letPass(milliseconds: number): Promise<void> {
  const earlier = (time: string) => new Date(Date.parse(time) - milliseconds).toISOString();
  const db = await getDatabase();
  for (const asked of await listAsked('withdrawal')) {
    await writeAsked(db, { ...asked, askedAt: earlier(asked.askedAt), sentAt: earlier(asked.sentAt) });
  }
}

test.each([
  ['at once', 0],
  ['two hours later', 2 * HOUR_MS],
])('a code mistyped after a lost reply sends no second withdrawal: %s', async (_, later) => {
  const wallet = accounts.wallet(shop.userId);
  giveMoney(service.db, wallet, 9000);
  setFirstPin(service.db, shop.userId, '482915');
  service.fail({ path: '/wallet/withdraw', lose: 'reply', times: 1 });
  openScreen('RetirerArgent', RetirerArgentScreen, { session: shop });
  await screen.findByDisplayValue(PAYOUT_NUMBER);
  fireEvent.changeText(screen.getByLabelText(/^Montant/), '3000');
  await press(/^Retirer 3.000.F/);
  const typeCode = async (code: string, outcome: RegExp) => {
    for (const digit of code) await press(digit);
    await screen.findByText(outcome);
  };
  await typeCode('482915', /^Connexion impossible/);
  const left = balanceOf(service.db, wallet);
  expect(left).toBeLessThan(6001);
  await letPass(later);
  await press('Retour');
  // What can be withdrawn has been read again.
  await screen.findByText(formatFrancs(left));
  await press(/^Retirer 3.000.F/);
  await typeCode('482916', /^Code secret incorrect/);
  await typeCode('482915', /^3.000.F envoyés/);
  expect(balanceOf(service.db, wallet)).toBe(left);
});

test('what can not be read is not shown as nothing, and one press reads all of it', async () => {
  service.fail({ path: '*', lose: 'request' });
  const params = { businessId: shop.businessId };
  openScreen('BusinessBalance', BusinessBalanceScreen, { session: shop, params });
  await screen.findByText('Solde indisponible sans connexion');
  await screen.findByText(/^Connexion impossible/);
  expect(screen.queryByText(/^0.F$/)).toBeNull();
  service.recover();
  await press('Réessayer');
  await screen.findByText(/^7.000.F$/);
  await screen.findByText('Solde reconstitué');
});

test.each([
  ['RetirerArgent', RetirerArgentScreen, /^Retirer 3.000.F/],
  ['RetirerSolde', RetirerSoldeScreen, /^Retirer 3.000.F/],
  ['AjouterArgent', AjouterArgentScreen, /^Payer 3.\d+.F/],
] as const)('after a moment without a line, one press leads on: %s', async (name, Screen, pay) => {
  giveMoney(service.db, accounts.wallet(shop.userId), 9000);
  setFirstPin(service.db, shop.userId, '482915');
  service.fail({ path: '/wallet/*', lose: 'request' });
  openScreen(name, Screen, { session: shop, params: { businessId: shop.businessId } });
  const type = async () => fireEvent.changeText(await screen.findByLabelText(/^Montant/), '3000');
  if (name !== 'RetirerSolde') await type();
  await screen.findByText(/^Connexion impossible/);
  service.recover();
  await press('Réessayer');
  if (name === 'RetirerSolde') await type();
  await waitFor(() => expect(screen.getByRole('button', { name: pay })).toBeEnabled());
  await waitUntilGone(() => screen.queryByRole('button', { name: 'Réessayer' }));
});

test.each([
  ['PayoutInfo', PayoutInfoScreen, /^\+229/],
  ['CoffreHistory', CoffreHistoryScreen, /^Aucune somme/],
] as const)('%s says why it is empty', async (name, Screen, whole) => {
  service.fail({ path: '*', lose: 'request' });
  openScreen(name, Screen, { session: shop });
  await screen.findByText(/^Connexion impossible/);
  expect(screen.queryByText(/^Aucun|^0.F/)).toBeNull();
  service.recover();
  await press('Réessayer');
  await screen.findByText(whole);
});
