/*
 * Follows an order inside a conversation, seen from the phones of the shop and of the buyer.
 * Orders are placed directly on the service, and openTalk then opens a phone on the conversation
 * and waits for the order's card. The first test takes one order through payment and delivery on
 * two phones of the same shop while the buyer's status screen stays open, then sells another
 * without a line. The second test covers the buyer's side: sending a position and making a
 * complaint.
 */
import type { BrowserContextOptions } from 'playwright-core';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { placeOrder } from '../../local-service/shop/orders';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn, type ServerShop } from './support/employees';
import { press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { closeMenu, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

const CASH_IN = 'Encaisser cette commande';
const RICE = { name: 'Riz parfumé', selling_price: 1500 };
/**
 * The accessible name of an order's card, by which the tests find it and press it.
 */
const HINT = 'Appui long pour voir le statut et agir';

/** A phone of the shop, on which a conversation that holds an order is open. */
async function openTalk(
  shop: ServerShop,
  interactionId: string,
  options?: BrowserContextOptions,
): Promise<Phone> {
  // The order must be placed before this is called, because the wait below ends only when a card
  // is there.
  const phone = await openSignedIn(shop, options);
  const { businessId, ownerId: userId } = shop;
  await openRoute(phone, 'InteractionDetail', { interactionId, businessId, userId });
  await phone.page.getByRole('button', { name: HINT }).waitFor();
  return phone;
}

test('an order goes from its message through the till to its buyer, who watches it come', async () => {
  const { db } = await openService();
  const [shop, maquis] = [await addShop('Chez Awa'), await addShop('Maquis Kofi')];
  const articleId = await addArticle(shop, RICE);
  const talk = findOrStartConversation(db, { from: maquis.businessId, to: shop.businessId });
  // Two at 1500 make the 3000 that cashIn pays. It is called again later, for the sale without a
  // line.
  const orderRice = () =>
    placeOrder(db, talk, {
      senderId: maquis.businessId,
      content: '2 × Riz parfumé',
      orderLines: [{ articleId, quantity: 2, unitPrice: 1500 }],
    });
  orderRice();
  const cashIn = async (phone: Phone) => {
    await press(phone, CASH_IN);
    await payAtTill(phone, '3000');
    await read(phone, 'Paiement complet');
  };
  // Two phones belong to the same shop, so that what one sells can be checked on the other.
  const [seller, second, buyer] = await Promise.all([
    openTalk(shop, talk.id),
    openTalk(shop, talk.id),
    openTalk(maquis, talk.id),
  ]);
  expect(await unfitControls(seller.page)).toEqual([]);

  // By a long press, as the hint says; a finger that scrolls opens nothing.
  const card = seller.page.getByText('Nouvelle commande');
  const { mouse } = seller.page;
  await card.hover();
  await mouse.down();
  const { x, y } = (await card.boundingBox())!;
  // Moves while the button is held down, as a scrolling finger would.
  await mouse.move(x + 20, y + 60, { steps: 4 });
  // Gives a long press time to open the menu. Without this wait, finding no menu would prove
  // nothing.
  await seller.page.waitForTimeout(700);
  await mouse.up();
  expect(await seller.page.getByRole('button', { name: CASH_IN }).count()).toBe(0);
  await card.hover();
  await mouse.down();
  // The menu has to appear while the button is still held, before it is released.
  await seller.page.getByRole('button', { name: CASH_IN }).waitFor();
  await mouse.up();
  await photograph(seller, 'order-menu');
  expect(await unfitControls(seller.page)).toEqual([]);
  await press(second, HINT);
  await second.page.getByRole('button', { name: CASH_IN }).waitFor();
  await closeMenu(second);

  await press(buyer, HINT);
  await press(buyer, '📋 Voir le statut');
  const waiting = buyer.page.getByText('En attente');
  await read(buyer, 'Commande reçue');
  // Only the first step is done, and three are still waiting.
  expect(await waiting.count()).toBe(3);

  await cashIn(seller);
  await syncNow(seller);

  // The second phone learns of the sale from the service, after the first has sent it.
  await syncNow(second);
  await read(second, /^Payée/);
  await press(second, HINT);
  await second.page.getByRole('button', { name: 'Démarrer la livraison' }).waitFor();
  // The wait above shows that the menu is open, so a count of zero means that the order cannot be
  // cashed in twice.
  expect(await second.page.getByRole('button', { name: CASH_IN }).count()).toBe(0);
  await press(second, 'Démarrer la livraison');
  await read(second, 'Commande en route');
  await press(second, HINT);
  await press(second, 'Terminer la livraison');
  await read(second, 'Commande livrée');

  // The buyer's screen was left open and is not synced by hand. The locator is looked up afresh,
  // so it counts as gone only when none of the three is left.
  await waiting.first().waitFor({ state: 'detached' });
  await photograph(buyer, 'order-delivered');
  await photograph(second, 'order-sold');

  // Without a line, the phone itself knows what it has sold.
  orderRice();
  // Two orders now carry the same hint, so the first card is taken.
  const latest = second.page.getByRole('button', { name: HINT }).first();
  // The new order must have reached this phone before its line is cut.
  await read(second, 'À payer');
  await second.setOnline(false);
  await latest.click();
  await cashIn(second);
  await openRoute(second, 'InteractionDetail', {
    interactionId: talk.id,
    businessId: shop.businessId,
    userId: shop.ownerId,
  });
  await latest.click();
  await second.page.getByRole('button', { name: '📋 Voir le statut' }).waitFor();
  await photograph(second, 'order-sold-offline');
  expect(await second.page.getByRole('button', { name: CASH_IN }).count()).toBe(0);
});

test('a buyer sends where to deliver, once, and reports that nothing came', async () => {
  const { db } = await openService();
  const [shop, maquis] = [await addShop('Chez Awa'), await addShop('Maquis Kofi')];
  const articleId = await addArticle(shop, RICE);
  const talk = findOrStartConversation(db, { from: maquis.businessId, to: shop.businessId });
  const orderLines = [{ articleId, quantity: 1, unitPrice: 1500 }];
  placeOrder(db, talk, { senderId: maquis.businessId, content: 'Riz', orderLines });
  const geolocation = { latitude: 6.2126, longitude: 1.1567 };
  const [seller, buyer] = await Promise.all([
    openTalk(shop, talk.id),
    openTalk(maquis, talk.id, { geolocation, permissions: ['geolocation'] }),
  ]);

  await press(buyer, 'Partager une position');
  await buyer.page.getByRole('button', { name: 'Envoyer ma position actuelle' }).dblclick();
  // Back in the conversation, which the second press has not closed as well.
  await buyer.page.getByPlaceholder('Écrire un message...').waitFor();
  await read(buyer, '📍 Position partagée');
  // The stored text is compared as it stands, so the sequence of the keys matters. One entry in
  // the list proves that the double press sent one position.
  expect(
    db.prepare('SELECT location FROM messages WHERE location IS NOT NULL').pluck().all().map(String),
  ).toEqual([JSON.stringify({ ...geolocation, label: 'Ma position actuelle' })]);
  await press(seller, 'Itinéraire');
  await read(seller, 'Position exacte indiquée par le client');

  await press(buyer, HINT);
  await press(buyer, 'Signaler / Faire une plainte');
  await press(buyer, 'Choisissez un motif');
  await press(buyer, 'Problème de livraison');
  await press(buyer, 'Envoyer le signalement');
  await read(buyer, 'Votre signalement a bien été envoyé.');
  await press(buyer, 'OK');
  await buyer.page.getByRole('button', { name: HINT }).waitFor();
  // The buyer acts as a business here, so the complaints are listed under the business id.
  await openRoute(buyer, 'MyComplaints', { identityId: maquis.businessId });
  await read(buyer, /^Chez Awa — /);
});
