/*
 * Orders the same article twice from a wholesaler, once paid online and once on delivery, and
 * checks that each payment lowers its own balance. The shops, their articles and the links between
 * them are set up on the service; the buyer's phone then orders and the seller's phone cashes the
 * second order. Back on the buyer's phone, the conversation has to be opened for both expenses to
 * be booked, and the dashboard is read after that.
 */
import { randomUUID } from 'node:crypto';
import { nowISO } from '@/db/ids';
import { findConversationOf } from '../../local-service/network/conversations';
import { listRecords, saveRecord } from '../../local-service/records';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { chooseTomorrow } from './support/buying';
import { addArticle, addShop, openSignedIn, type ServerShop } from './support/employees';
import { button, press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { openRoute, openService, type Phone, photograph, syncNow } from './support/world';

test('restocking is paid from the online balance or from the till, lowers that one alone, and is for the article that it began with', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa', { link_expenses_to_cash: 1 });
  const wholesaler = await addShop('Grossiste', {
    status: 'ACTIVE',
    boutique_active: 1,
    boutique_slug: 'grossiste',
  });
  const { businessId, ownerId: userId } = shop;
  const articleId = await addArticle(shop, { name: 'Sucre', selling_price: 800 });
  const otherId = await addArticle(shop, { name: 'Sucre en sachet', selling_price: 100 });
  const sackId = await addArticle(wholesaler, { name: 'Sucre', selling_price: 15_000 });
  // Both of the shop's articles are linked to the same sack of the wholesaler. The sack alone
  // therefore cannot tell which one is being restocked, and the order has to remember it.
  for (const article_id of [articleId, otherId]) {
    saveRecord(db, 'ARTICLE_SUPPLIER_LINK', {
      ownerId: businessId,
      row: {
        ...{ id: randomUUID(), business_id: businessId, article_id },
        ...{ supplier_business_id: wholesaler.businessId, supplier_article_id: sackId },
        ...{ availability: 'OUI', status: 'ACTIVE', created_at: nowISO(), updated_at: nowISO() },
      },
    });
  }
  giveMoney(db, accounts.business(businessId), 50_000);
  const [buyer, seller] = await Promise.all([openSignedIn(shop), openSignedIn(wholesaler)]);
  // Begins from the screen of one given article, and stops before the means of payment is chosen,
  // where the two orders part.
  const fillCart = async () => {
    await openRoute(buyer, 'ReapproEntry', { userId, businessId, articleId });
    await press(buyer, /^Grossiste, /);
    await press(buyer, 'Ajouter au panier');
    await press(buyer, 'Valider ma commande');
    await chooseTomorrow(buyer);
  };

  await fillCart();
  await press(buyer, /^Payer · /);
  await read(buyer, /est payée depuis le solde de/);
  await press(buyer, 'Confirmer');
  await fillCart();
  // The first order went through on the means already selected; this one has to change it.
  await buyer.page.getByRole('radio', { name: 'Paiement à la livraison' }).click();
  await press(buyer, 'Valider ma commande');
  await read(buyer, 'Commande envoyée !');
  await press(buyer, 'Confirmer');

  // Looked up after the orders, which bring the two shops into one conversation.
  const { id: interactionId } = findConversationOf(db, businessId, wholesaler.businessId)!;
  const openTalk = (phone: Phone, own: ServerShop) =>
    openRoute(phone, 'InteractionDetail', {
      interactionId,
      businessId: own.businessId,
      userId: own.ownerId,
    });
  await openTalk(seller, wholesaler);
  await read(seller, 'À payer', { exact: true });
  const cards = seller.page.getByRole('button', { name: 'Appui long pour voir le statut et agir' });
  await cards.first().click();
  await press(seller, 'Encaisser cette commande');
  await payAtTill(seller, '15000');
  await read(seller, 'Paiement complet');
  await syncNow(seller);

  // The conversation books what it sees paid.
  await openTalk(buyer, shop);
  // The second match shows that both orders are seen as paid, not just the one settled online.
  await buyer.page
    .getByText(/^Payée/)
    .nth(1)
    .waitFor();
  const isBooked = () => listRecords(db, 'EXPENSE', businessId).length === 2;
  // Syncs until both expenses have arrived; if they never do, the test's own time limit ends the
  // loop.
  while (!isBooked()) await syncNow(buyer);
  const restocked = listRecords(db, 'REAPPRO_ORDER', businessId).map((order) => order.article_id);
  // Neither order may have slipped to the other article linked to the same sack.
  expect(restocked).toEqual([articleId, articleId]);
  await openRoute(buyer, 'MainTabs', { screen: 'Dashboard' });
  // Two sacks at 15 000. The dot stands for whichever space separates the thousands.
  await button(buyer, /^Dépenses, 30.000 F/).waitFor();
  await photograph(buyer, 'restocking-figures');
  // The till bears the delivery payment alone, 0 − 15 000.
  await read(buyer, /^-15.000/);
  // The online balance bears the other one alone, 50 000 − 15 000.
  await read(buyer, /^35.000/);
});
