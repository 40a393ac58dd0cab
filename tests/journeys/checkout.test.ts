/*
 * Buys goods and services online from wallets and business balances while replies are lost on
 * purpose, and checks the service's ledger after each step. The usual path fills a cart, sets a
 * time and pays; `loseNextReply` is armed just before a press, the press ends in "Connexion
 * impossible", and the repeated press must not charge again. Four tests make shops of their own,
 * while those on the deposit and on restocking use the demo shop. Balances are read with
 * `balanceOf` from the service, so a screen that merely claims success isn't enough.
 */
import { randomUUID } from 'node:crypto';
import type { ArticleRow } from '@/db/rows';
import { addDemoShop } from '../../local-service/demo/shop';
import { findConversationOf } from '../../local-service/network/conversations';
import { neighbourId } from '../../local-service/network/neighbourhood';
import { changeRecord, listRecords, saveRecord } from '../../local-service/records';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { chooseTomorrow, putIntoCart } from './support/buying';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openDemoOwner, openSignedIn, type ServerShop } from './support/employees';
import { PASSWORD, readGuide } from './support/people';
import { button, press, read, type } from './support/screen';
import {
  cutNextRead,
  loseNextReply,
  openRoute,
  openService,
  photograph,
  pullNow,
  syncNow,
} from './support/world';

// The deposit and the restocking tests sign in as the demo owner and need these records in place.
beforeAll(async () => {
  await addDemoShop((await openService()).db);
});

/** A shop that sells online. */
async function openOnline(shop: ServerShop, columns: Partial<ArticleRow>): Promise<string> {
  const { db } = await openService();
  // The tests share one service, so a random part keeps the shops' slugs apart even when their
  // names are the same.
  const slug = `shop-${randomUUID()}`;
  changeRecord(db, 'BUSINESS', shop.businessId, {
    status: 'ACTIVE',
    boutique_active: 1,
    boutique_slug: slug,
  });
  await addArticle(shop, columns);
  return slug;
}

test('goods are paid once however often the reply is lost, then bought again on purpose; the seller has the sales', async () => {
  const { db } = await openService();
  const [shop, maquis] = [await addShop('Chez Awa'), await addShop('Maquis Kofi')];
  const goods = { name: 'Riz parfumé', selling_price: 1500 };
  const slug = await openOnline(shop, goods);
  const wallet = accounts.wallet(maquis.ownerId);
  // Enough for two purchases of 1500 but not for a third: 4000, 2500, 1000.
  giveMoney(db, wallet, 4000);
  const [seller, buyer] = await Promise.all([openSignedIn(shop), openSignedIn(maquis)]);

  // Runs before each attempt, so all four carts are alike and only what happened earlier can tell
  // a repeat from a new purchase.
  const fillCart = async () => {
    await openRoute(buyer, 'Boutique', { slug });
    await putIntoCart(buyer, 'Riz parfumé');
    await press(buyer, 'Valider ma commande');
    await chooseTomorrow(buyer);
  };
  await fillCart();
  await button(buyer, /^Payer · 1 500 F/).waitFor();
  expect(await unfitControls(buyer.page)).toEqual([]);
  await loseNextReply(buyer, '/pay-wallet');
  await press(buyer, /^Payer · /);
  await read(buyer, /^Connexion impossible/);
  await photograph(buyer, 'checkout-lost');
  // The buyer sees an error, yet the money has gone: the request was carried out and just its
  // reply was lost.
  expect(balanceOf(db, wallet)).toBe(2500);

  // After a restart, the same cart: what was paid is told, not paid again.
  await buyer.restart();
  await fillCart();
  await press(buyer, /^Payer · /);
  await read(buyer, /^Cet achat est déjà payé/);
  await photograph(buyer, 'checkout-earlier');
  expect(balanceOf(db, wallet)).toBe(2500);
  // Once the notice about the earlier payment is confirmed, the same cart counts as a new
  // purchase, and the next payment is really charged.
  await press(buyer, 'Confirmer');
  await button(buyer, /^Vendre/).waitFor();

  await fillCart();
  // Two clicks, one charge: 2500 − 1500 = 1000.
  await button(buyer, /^Payer · /).dblclick();
  await read(buyer, 'Paiement effectué');
  await photograph(buyer, 'checkout-paid');
  expect(balanceOf(db, wallet)).toBe(1000);
  await press(buyer, 'Confirmer');

  // Too little is left: on delivery it still goes.
  await fillCart();
  await press(buyer, 'Valider ma commande');
  await read(buyer, 'Commande envoyée !');
  // The third order is worth 1500 and only 1000 is left, so it goes out unpaid and the balance
  // stays.
  expect(balanceOf(db, wallet)).toBe(1000);

  // The two paid purchases are sales; the order to be paid on delivery isn't one yet.
  expect(listRecords(db, 'SALE', shop.businessId)).toHaveLength(2);
  await pullNow(seller);
  await openRoute(seller, 'SalesHistory', { businessId: shop.businessId, userId: shop.ownerId });
  // Waiting for the second match proves that both sales are listed, not just one.
  await seller.page
    .getByRole('button', { name: /^Riz parfumé/ })
    .nth(1)
    .waitFor();
  await photograph(seller, 'checkout-sales');
  // 2 × 1500 = 3000, of which 5 %, 150, doesn't reach the shop.
  expect(balanceOf(db, accounts.business(shop.businessId))).toBe(2850);

  // Both purchases have brought their receipt, and when to deliver.
  const { id: interactionId } = findConversationOf(db, maquis.ownerId, shop.businessId)!;
  await openRoute(seller, 'InteractionDetail', {
    interactionId,
    businessId: shop.businessId,
    userId: shop.ownerId,
  });
  // Here too the second match is awaited: each text has to be there once per paid purchase.
  for (const text of [/^Merci pour votre achat chez Chez Awa/, /^Date de livraison souhaitée/]) {
    await seller.page.getByText(text).nth(1).waitFor();
  }
  await photograph(seller, 'checkout-conversation');
});

test('who acts for the business buys with its money, whatever they save there or on another phone', async () => {
  const { db } = await openService();
  const [shop, maquis] = [await addShop('Chez Awa'), await addShop('Maquis Kofi')];
  const slug = await openOnline(shop, { name: 'Riz parfumé', selling_price: 1500 });
  const [wallet, till] = [accounts.wallet(maquis.ownerId), accounts.business(maquis.businessId)];
  // Both accounts start with the same sum, so the pair of balances shows at once which of them has
  // paid.
  for (const account of [wallet, till]) giveMoney(db, account, 10_000);
  const [buyer, second] = await Promise.all([openSignedIn(maquis), openSignedIn(maquis)]);
  const ids = { businessId: maquis.businessId, userId: maquis.ownerId };

  // The success text differs with the payer, and either wording is accepted. Which account was
  // charged is checked by the balances after each call.
  const buy = async () => {
    await openRoute(buyer, 'Boutique', { slug });
    await putIntoCart(buyer, 'Riz parfumé');
    await press(buyer, 'Valider ma commande');
    await chooseTomorrow(buyer);
    await press(buyer, /^Payer · /);
    await read(buyer, /^Paiement effectué|est payée depuis le solde de/);
    await press(buyer, 'Confirmer');
  };
  await openRoute(buyer, 'ReseauTabs', { screen: 'Rechercher' });
  // The guide has to be read away before the identity can be changed.
  await readGuide(buyer);
  await press(buyer, "Changer d'identité");
  await press(buyer, 'Maquis Kofi');
  await buy();
  expect([balanceOf(db, wallet), balanceOf(db, till)]).toEqual([10_000, 8_500]);

  // Saving payout details changes the business on this phone; the chosen identity must outlast
  // that.
  await openRoute(buyer, 'PayoutInfo', ids);
  await press(buyer, 'Configurer');
  await type(buyer, 'Numéro de téléphone', '0197112233');
  await type(buyer, 'Mot de passe de votre compte', PASSWORD);
  await press(buyer, 'Enregistrer');
  await press(buyer, 'OK');
  await openRoute(second, 'Settings', ids);
  await second.page.getByRole('link', { name: 'Modifier' }).click();
  await type(second, 'Ma ville', 'Lomé');
  await press(second, 'Enregistrer');
  // The second phone sends first and the buyer pulls afterwards. Reading "Lomé" proves that the
  // buyer's copy of the business was replaced before the next purchase.
  await syncNow(second);
  await pullNow(buyer);
  await openRoute(buyer, 'Settings', ids);
  await read(buyer, 'Lomé');
  await buy();
  // The till has paid again, 8500 − 1500, and the wallet is untouched.
  expect([balanceOf(db, wallet), balanceOf(db, till)]).toEqual([10_000, 7_000]);

  await buyer.restart();
  await button(buyer, /^Vendre/).waitFor();
  // Nobody chooses the identity again after the restart, so it must have been kept on the phone.
  await buy();
  expect([balanceOf(db, wallet), balanceOf(db, till)]).toEqual([10_000, 5_500]);
});

test('a booking holds the terms that were read: changed ones have to be accepted anew', async () => {
  const { db } = await openService();
  const [salon, maquis] = [await addShop('Salon Grâce'), await addShop('Maquis Kofi')];
  // Half of the 2000 paid for the reservation comes back on a late cancellation, hence the 1 000 F
  // in the contract below. The full price of 5000 plays no part in it.
  const slug = await openOnline(salon, {
    ...{ article_type: 'SERVICE', name: 'Coiffure', selling_price: 5000, reservation_price: 2000 },
    cancellation_refund_percentage: 50,
  });
  giveMoney(db, accounts.wallet(maquis.ownerId), 3000);
  const buyer = await openSignedIn(maquis);
  const { page } = buyer;
  await openRoute(buyer, 'Boutique', { slug });
  await putIntoCart(buyer, 'Coiffure');
  await press(buyer, 'Valider ma commande');
  await press(buyer, 'Demain');
  await press(buyer, '10:00');
  const accept = page.getByRole('checkbox');
  await accept.click();
  await page.getByRole('link', { name: 'Lire le contrat' }).click();
  await read(buyer, 'Remboursement de 1 000 F (50 %)');
  await photograph(buyer, 'checkout-contract');
  await press(buyer, 'Fermer');

  // The terms change at the service while the buyer still has the old contract open and accepted.
  const [service] = listRecords(db, 'ARTICLE', salon.businessId);
  changeRecord(db, 'ARTICLE', service!.id, { cancellation_refund_percentage: 10 });
  await press(buyer, /^Réserver — 2 000 F/);
  await read(buyer, /^Les conditions de réservation ont changé/);
  // The refusal must come before any money moves, and the old consent must not carry over to the
  // new terms.
  expect(balanceOf(db, accounts.wallet(maquis.ownerId))).toBe(3000);
  expect(await accept.isChecked()).toBe(false);
  await photograph(buyer, 'checkout-changed');

  // With the new terms accepted, the payment goes through although its reply is lost. The second
  // press finds it done: 3000 − 2000 = 1000, taken once.
  await accept.click();
  await loseNextReply(buyer, '/pay-wallet');
  await press(buyer, /^Réserver — /);
  await read(buyer, /^Connexion impossible/);
  await press(buyer, /^Réserver — /);
  await read(buyer, 'Commande envoyée !');
  expect(balanceOf(db, accounts.wallet(maquis.ownerId))).toBe(1000);
});

test('a deposit buys what the service needs', async () => {
  const { db } = await openService();
  const phone = await openDemoOwner();
  // The shop is found through its article, as `owner_id` of an ARTICLE record is the business.
  const { businessId } = db
    .prepare(
      `SELECT owner_id AS businessId FROM records WHERE type = 'ARTICLE' AND body ->> 'name' LIKE 'Buffet%'`,
    )
    .get() as { businessId: string };
  // One of the things that it needs is sold by the shop itself.
  const dishes = listRecords(db, 'QUOTE_ITEM', businessId).find(({ article_name }) =>
    article_name.startsWith('Location'),
  );
  const sugar = listRecords(db, 'ARTICLE', businessId).find(({ name }) => name.startsWith('Sucre'))!;
  // Supplier and buyer are the same business here, which sends the second order below down the
  // path of self-supply.
  saveRecord(db, 'ARTICLE_SUPPLIER_LINK', {
    ownerId: businessId,
    row: {
      ...{ id: randomUUID(), business_id: businessId, quote_item_id: dishes!.id, status: 'ACTIVE' },
      ...{ supplier_business_id: businessId, supplier_article_id: sugar.id, availability: 'OUI' },
    },
  });
  await openRoute(phone, 'StartupBudgets', { businessId });
  await press(phone, /^Grossiste Akossombo, Lait/);
  // The first thing comes from another business and is paid in one request. After the lost reply,
  // the second press must report that order and not place another.
  await loseNextReply(phone, '/pay-startup-budget');
  await press(phone, 'Confirmer la commande');
  await read(phone, /^Connexion impossible/);
  await press(phone, 'Confirmer la commande');
  await read(phone, /^Lait concentré \(carton\) commandé chez/);
  await photograph(phone, 'checkout-budget');
  await press(phone, 'Retour');
  await read(phone, '30 200 F');

  await press(phone, /^Boutique Awa, /);
  // Self-supply takes two requests, the order and then the payment. Each loses its reply once, so
  // the third attempt, a double click, meets work that is already done.
  await loseNextReply(phone, '/orders/startup-budget-self-supply');
  await press(phone, 'Confirmer la commande');
  await read(phone, /^Connexion impossible/);
  await loseNextReply(phone, '/pay-startup-budget');
  await press(phone, 'Confirmer la commande');
  await read(phone, /^Connexion impossible/);
  await button(phone, 'Confirmer la commande').dblclick();
  await read(phone, /^Location de la vaisselle commandé chez/);
  await press(phone, 'Retour');
  // French formatting separates thousands with a narrow no-break space; it is turned into a plain
  // one to match the text on the page.
  const spent = (14_800 + sugar.selling_price).toLocaleString('fr').replace(/\s/g, ' ');
  await read(phone, `${spent} F`);
  // What came off the own shelf was bought from nobody.
  await syncNow(phone);
  // Both spends are stored, but just one has an expense whose `network_order_id` is among them.
  // Expenses without such an id drop out of the filter.
  const paid = db.prepare<[], string>('SELECT id FROM startup_budget_spends').pluck().all();
  const booked = listRecords(db, 'EXPENSE', businessId).filter((row) => paid.includes(row.network_order_id!));
  expect(paid).toHaveLength(2);
  expect(booked).toMatchObject([{ amount: 14_800, expense_status: 'ACTIVE' }]);
});

test('a business restocks from its balance, with a service in the same cart: its books have it once', async () => {
  const { db } = await openService();
  const supplierId = neighbourId('Grossiste Akossombo');
  // `addArticle` wants a shop with an owner, so the neighbour's single id serves as both.
  await addArticle(
    { businessId: supplierId, ownerId: supplierId },
    { article_type: 'SERVICE', name: 'Mise en rayon', selling_price: 3000 },
  );
  const phone = await openDemoOwner();
  const { page } = phone;
  const { userId, businessId, articleId } = db
    .prepare(
      `SELECT id AS articleId, owner_id AS businessId, body ->> 'created_by_user_id' AS userId FROM records
       WHERE type = 'ARTICLE' AND body ->> 'name' = 'Sucre en morceaux 1 kg'`,
    )
    .get() as Record<string, string>;
  const account = accounts.business(businessId!);
  giveMoney(db, account, 100_000);
  // The demo shop may already hold money, so later checks use the difference and not a fixed
  // balance.
  const before = balanceOf(db, account);

  await openRoute(phone, 'ReapproEntry', { userId, businessId, articleId });
  await page.getByPlaceholder(/^Nom du fournisseur/).fill('sucre');
  await press(phone, /^Sucre en poudre/);
  await press(phone, 'Relier cet article');
  await press(phone, /^Grossiste Akossombo, /);
  await press(phone, 'Ajouter au panier');
  await putIntoCart(phone, 'Mise en rayon');
  await read(phone, 'Panier · 2');
  await press(phone, 'Valider ma commande');
  await chooseTomorrow(phone);
  await read(phone, /^Solde de /);
  // The first lost reply belongs to the step that merely prepares the purchase, so the balance
  // must still be the same.
  await loseNextReply(phone, '/payments/purchase/initiate');
  await press(phone, /^Payer · /);
  await read(phone, /^Connexion impossible/);
  expect(balanceOf(db, account)).toBe(before);
  // The second lost reply belongs to the payment itself. The double click that follows must find
  // it settled and not pay again.
  await loseNextReply(phone, '/pay-wallet');
  await press(phone, /^Payer · /);
  await read(phone, /^Connexion impossible/);
  await button(phone, /^Payer · /).dblclick();
  await read(phone, /est payée depuis le solde de/);
  await photograph(phone, 'checkout-restocked');
  await syncNow(phone);
  const cashback = 243;
  // The balance fell by the price less the cashback, so adding the 243 back gives the price that
  // the books must show.
  const paid = before - balanceOf(db, account) + cashback;
  // Splitting off the rest shows that the repeated presses left a single order for this article.
  const [tracked, ...others] = listRecords(db, 'REAPPRO_ORDER', businessId!).filter(
    (row) => row.article_id === articleId,
  );
  expect(others).toEqual([]);
  // The unit price equals the whole sum paid: one unit was bought, and the service in the same
  // cart wasn't charged with it.
  expect(tracked).toMatchObject({ stock_update_status: 'EN_ATTENTE', unit_price: paid });
  const booked = listRecords(db, 'EXPENSE', businessId!).filter(
    (row) => row.network_order_id === tracked!.network_order_id,
  );
  // One expense for the order, and the order points to that very row.
  expect(booked).toMatchObject([{ id: tracked!.expense_id, amount: paid }]);

  await press(phone, 'Confirmer');
  // Only now is the service dealt with, by a request of its own that needs a day and an hour.
  await read(phone, '1 × Mise en rayon');
  // The way back doesn't lead to the goods that were just ordered.
  expect(await page.getByText('Panier · 2').count()).toBe(0);
  await press(phone, "Aujourd'hui");
  await press(phone, 'Maintenant');
  await photograph(phone, 'checkout-service');
  await loseNextReply(phone, '/messages');
  await press(phone, 'Envoyer ma demande');
  await read(phone, /^Connexion impossible/);
  await press(phone, 'Envoyer ma demande');
  await read(phone, 'Commande envoyée !');
  const requests = db.prepare(
    `SELECT count(*) FROM orders WHERE buyer_id = ? AND order_type = 'SERVICE' AND business_id = ?`,
  );
  // The request whose reply was lost did arrive, and the repeated press must not add a second.
  expect(requests.pluck().get(businessId, supplierId)).toBe(1);
});

test('a booking cancelled in time costs nothing, a late one what its contract says', async () => {
  const { db } = await openService();
  const [salon, client] = [await addShop('Salon Grâce'), await addShop('Maquis Kofi')];
  // The booking is for 10:00 tomorrow, at least ten hours away, so a limit of one hour is always
  // met. The 100 hours set later are always missed.
  const slug = await openOnline(salon, {
    ...{ article_type: 'SERVICE', name: 'Coiffure', selling_price: 5000, reservation_price: 2000 },
    ...{ cancellation_refund_percentage: 50, cancellation_delay_hours: 1 },
  });
  const wallet = accounts.wallet(client.ownerId);
  giveMoney(db, wallet, 5000);
  const buyer = await openSignedIn(client);
  const { page } = buyer;

  // `bookings` is how many booking cards the conversation should hold by then: one in the first
  // round, two in the second.
  const bookAndCancel = async (bookings: number) => {
    await openRoute(buyer, 'Boutique', { slug });
    await putIntoCart(buyer, 'Coiffure');
    await press(buyer, 'Valider ma commande');
    await press(buyer, 'Demain');
    await press(buyer, '10:00');
    await page.getByRole('checkbox').last().click();
    await press(buyer, /^Réserver — /);
    await read(buyer, 'Commande envoyée !');
    await press(buyer, 'Confirmer');
    // Holds in both rounds, because the first cancellation brings the wallet back to 5000 before
    // the next 2000 is taken.
    expect(balanceOf(db, wallet)).toBe(3000);
    const interactionId = findConversationOf(db, client.ownerId, salon.businessId)!.id;
    await openRoute(buyer, 'InteractionDetail', {
      interactionId,
      businessId: client.businessId,
      userId: client.ownerId,
    });
    // The newest message stands first on the page, once it has come.
    const cards = page.getByRole('button', { name: 'Appui long pour voir le statut et agir' });
    // Waits for as many cards as there are bookings. Without this, the second round could open the
    // card that was already cancelled.
    await cards.nth(bookings - 1).waitFor();
    const cancel = async () => {
      await cards.first().click();
      await press(buyer, 'Annuler ma réservation');
    };
    // The terms can't be loaded at first, so the attempt ends in an error instead of a
    // cancellation with unknown costs.
    await cutNextRead(buyer, '/contract');
    await cancel();
    await read(buyer, /^Connexion impossible/);
    await press(buyer, 'OK');
    // Whoever cancels reads before what that may cost.
    await cancel();
    await read(buyer, 'Remboursement de 2 000 F (100 %)');
    await read(buyer, 'Remboursement de 1 000 F (50 %)');
    await photograph(buyer, 'checkout-cancel');
    // Listening starts before the press, as a quick response could otherwise be missed.
    const cancelled = page.waitForResponse(/cancel-reservation$/);
    await press(buyer, 'Oui, annuler');
    await cancelled;
    // Until its question is gone, it takes every press.
    await button(buyer, 'Oui, annuler').waitFor({ state: 'detached' });
  };
  await bookAndCancel(1);
  expect(balanceOf(db, wallet)).toBe(5000);
  // The new limit is set between the two bookings, so the second is made under it.
  changeRecord(db, 'ARTICLE', listRecords(db, 'ARTICLE', salon.businessId)[0]!.id, {
    cancellation_delay_hours: 100,
  });
  await bookAndCancel(2);
  // Late this time: 3000 + 50 % of 2000 = 4000.
  expect(balanceOf(db, wallet)).toBe(4000);
  await photograph(buyer, 'checkout-cancelled');
  // The salon keeps the 1000 that wasn't refunded, less 5 %: 950. The booking cancelled in time
  // leaves it nothing.
  expect(balanceOf(db, accounts.business(salon.businessId))).toBe(950);
});
