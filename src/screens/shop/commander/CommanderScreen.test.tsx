import { act, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { PublicBoutiqueArticle } from '@/api/shop';
import { putPhoneAt } from '@/platform/position.node';
import { createToken } from '../../../../local-service/accounts/accounts';
import { addNeighbourhood, neighbourId } from '../../../../local-service/network/neighbourhood';
import { dressShops } from '../../../../local-service/shop/demo';
import { accounts, balanceOf, giveMoney } from '../../../../local-service/wallet/ledger';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { addPerson } from '../../../../tests/support/servicePerson';
import { CommanderScreen } from './CommanderScreen';

const service = withService();
const SELLER = 'Grossiste Akossombo';

beforeAll(() => {
  addNeighbourhood(service.db);
  dressShops(service.db);
});
beforeEach(emptyDatabase);

/** Somebody with money. */
function addBuyer(): string {
  const { userId } = addPerson(service, 'Kofi');
  giveMoney(service.db, accounts.wallet(userId), 500_000);
  return userId;
}

/** A cart with one bag of sugar. Returns the buyer. */
async function openCheckout(
  shownPrice: number,
  { isBalanceLate = false, currency = 'XOF', userId = addBuyer() } = {},
): Promise<string> {
  await saveSession(createToken(service.db, { userId, byCode: false }), '', 'kofi');
  const name = 'Sucre en poudre 50 kg';
  const article = { id: neighbourId(SELLER, name), name, selling_price: shownPrice };
  openScreen('Commander', CommanderScreen, {
    params: {
      ...{ businessId: neighbourId(SELLER), businessName: SELLER, certificationStatus: null, currency },
      cartLines: [{ article: article as PublicBoutiqueArticle, quantity: 1 }],
    },
    session: { userId },
  });
  if (!isBalanceLate && currency === 'XOF') await screen.findByText(/^Solde 500/);
  await press('Demain');
  return userId;
}

test('400 cedis are paid on delivery, and not with 400 francs', async () => {
  const userId = await openCheckout(400, { currency: 'GHS' });
  expect(screen.queryByText('Mon porte-monnaie')).toBeNull();
  await press('Valider ma commande');
  expect(await screen.findByText('Commande envoyée !')).toBeTruthy();
  const messages = service.db.prepare('SELECT content FROM messages WHERE sender_id = ?').pluck().all(userId);
  expect(messages).toEqual([expect.stringMatching(/Total : 400\sGH₵/)]);
});

test('an order takes no area for the place of delivery, and says so before it is sent', async () => {
  const userId = await openCheckout(400, { currency: 'GHS' });
  putPhoneAt({ outcome: 'rough', point: { latitude: 6.3, longitude: 2.4 } });
  await press('Indiquer ma position de livraison');
  expect(await screen.findByText(/^Votre téléphone n'indique que le quartier/)).toBeTruthy();
  await press('Annuler');
  expect(await screen.findByRole('button', { name: 'Indiquer ma position de livraison' })).toBeEnabled();
  await press('Valider ma commande');
  expect(await screen.findByText('Commande envoyée !')).toBeTruthy();
  const places = service.db
    .prepare('SELECT delivery_latitude FROM orders WHERE buyer_id = ?')
    .pluck()
    .all(userId);
  expect(places).toEqual([null]);
});

test('an order on delivery stays one when the balance comes after the day was chosen', async () => {
  service.fail({ path: '/wallet/overview', delayMs: 1000, times: 1 });
  service.fail({ path: '/network/interactions/start-with-business', delayMs: 1, times: 1 });
  service.fail({ path: '/network/interactions/*', lose: 'reply', times: 1 });
  const userId = await openCheckout(30_000, { isBalanceLate: true });
  expect(screen.queryByText(/^Solde 500/)).toBeNull();
  expect(await screen.findByText(/^Solde 500/)).toBeTruthy();
  await press('Valider ma commande');
  expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
  await press('Valider ma commande');
  expect(await screen.findByText('Commande envoyée !')).toBeTruthy();
  const orders = service.db.prepare('SELECT payment_status FROM orders WHERE buyer_id = ?').all(userId);
  expect(orders).toEqual([{ payment_status: 'NON_PAYEE' }]);
});

test('whoever may have paid already is asked before the same goods are ordered on delivery', async () => {
  const userId = await openCheckout(29_500);
  const pay = /^Payer · /;
  await screen.findByRole('button', { name: pay });
  service.fail({ path: '/orders/*', lose: 'request', times: 1 });
  await press(pay);
  expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
  await press('Paiement à la livraison', 'radio');
  await press('Valider ma commande');
  expect(await screen.findByText(/^Votre paiement de .* est peut-être encore en route/)).toBeTruthy();
  const messages = () => service.db.prepare('SELECT content FROM messages WHERE sender_id = ?').all(userId);
  expect(messages()).toEqual([]);
  await press('Commander quand même');
  expect(await screen.findByText('Commande envoyée !')).toBeTruthy();
  expect(messages()).toHaveLength(1);
});

test('another price than the one shown is paid only by who agrees to it', async () => {
  const wallet = accounts.wallet(await openCheckout(1_000));
  await press(/^Payer · /);
  const question = /^Le prix a changé : \d+\s\d+\sF au lieu de 1\s000\sF\. Payer \?$/;
  expect(await screen.findByText(question)).toBeTruthy();
  await press('Annuler');
  expect(balanceOf(service.db, wallet)).toBe(500_000);
  await press(/^Payer · /);
  await screen.findByText(question);
  await press('Payer');
  expect(await screen.findByText('Paiement effectué')).toBeTruthy();
  expect(balanceOf(service.db, wallet)).toBeLessThan(499_000);
});

test('an order that was answered after the buyer had left is asked about before another one goes out', async () => {
  const orders = service.db.prepare('SELECT count(*) FROM orders WHERE buyer_id = ?').pluck();
  const userId = await openCheckout(400, { currency: 'GHS' });
  service.fail({ path: '/network/interactions/start-with-business', delayMs: 1, times: 1 });
  service.fail({ path: '/network/interactions/*', method: 'POST', delayMs: 300, times: 1 });
  await press('Valider ma commande');
  await act(() => new Promise((resolve) => setTimeout(resolve, 150)));
  screen.unmount();
  await waitFor(() => expect(orders.get(userId)).toBe(1));
  await openCheckout(400, { currency: 'GHS', userId });
  await press("Aujourd'hui");
  await press('Valider ma commande');
  expect(await screen.findByText(/^Votre commande à .* est peut-être arrivée/)).toBeTruthy();
  await press('Attendre');
  expect(orders.get(userId)).toBe(1);
});

test('whoever leaves while the order is being made, and pays again, has paid once', async () => {
  const userId = await openCheckout(29_500);
  service.fail({ path: '/payments/purchase/initiate', delayMs: 1000, times: 1 });
  await press(/^Payer · /);
  screen.unmount();
  await openCheckout(29_500, { userId });
  await press(/^Payer · /);
  expect(await screen.findByText(/^Cet achat est déjà payé/)).toBeTruthy();
  const paid = `SELECT count(*) FROM orders WHERE buyer_id = ? AND payment_status = 'PAYEE'`;
  expect(service.db.prepare(paid).pluck().get(userId)).toBe(1);
});

test('whoever ordered on delivery at a price that was taken back hears the one that will be asked', async () => {
  await openCheckout(100);
  await press('Paiement à la livraison', 'radio');
  await press('Valider ma commande');
  expect(await screen.findByText(/ vous demandera 29\s500\sF au lieu de 100\sF\. /)).toBeTruthy();
});
