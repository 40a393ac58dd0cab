import { randomUUID } from 'node:crypto';
import { nowISO } from '@/db/ids';
import type { ExpenseRow, SaleRow } from '@/db/rows';
import { findConversationOf } from '../../local-service/network/conversations';
import { listRecords, saveRecord } from '../../local-service/records';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { putIntoCart } from './support/buying';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn, type ServerShop } from './support/employees';
import { button, press, read } from './support/screen';
import {
  closeMenu,
  loseNextReply,
  openRoute,
  openService,
  type Phone,
  photograph,
  pullNow,
  syncNow,
} from './support/world';

const HINT = 'Appui long pour voir le statut et agir';

const online = (slug: string) => ({
  status: 'ACTIVE' as const,
  boutique_active: 1,
  boutique_slug: `${slug}-${randomUUID()}`,
});

async function openTalk(phone: Phone, { businessId, ownerId: userId }: ServerShop, interactionId: string) {
  await openRoute(phone, 'InteractionDetail', { interactionId, businessId, userId });
  await read(phone, 'Nouvelle commande');
}

/** With the money that the customer hands over; the cart may have been changed. */
async function payAtTill(phone: Phone, amount: string): Promise<void> {
  await press(phone, 'Valider la vente');
  await phone.page.getByRole('textbox', { name: 'Montant reçu' }).fill(amount);
  await press(phone, 'Encaisser');
}

/** All money that the service knows adds up. */
const ledgerSum = async () =>
  (await openService()).db.prepare('SELECT sum(hundredths) FROM entries').pluck().get();

test('goods paid at the door: what the seller has sold is what the buyer reads, also when it is taken back', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa', { link_expenses_to_cash: 1 });
  const wholesaler = await addShop('Grossiste', online('grossiste'));
  const { businessId, ownerId: userId } = shop;
  const articleId = await addArticle(shop, { name: 'Sucre', selling_price: 800 });
  const supplied = await addArticle(wholesaler, { name: 'Sucre', selling_price: 15_000 });
  saveRecord(db, 'ARTICLE_SUPPLIER_LINK', {
    ownerId: businessId,
    row: {
      ...{ id: randomUUID(), business_id: businessId, article_id: articleId },
      ...{ supplier_business_id: wholesaler.businessId, supplier_article_id: supplied },
      ...{ availability: 'OUI', status: 'ACTIVE', created_at: nowISO(), updated_at: nowISO() },
    },
  });
  const [buyer, seller, second] = await Promise.all([
    openSignedIn(shop),
    openSignedIn(wholesaler),
    openSignedIn(wholesaler),
  ]);

  // Two sacks are ordered in the name of the business, whoever its owner is in the network.
  await openRoute(buyer, 'ReapproEntry', { userId, businessId, articleId });
  await press(buyer, /^Grossiste, /);
  await press(buyer, 'Ajouter au panier');
  await press(buyer, 'Valider ma commande');
  await press(buyer, /, Sucre$/);
  await press(buyer, 'Demain');
  await loseNextReply(buyer, '/messages');
  await press(buyer, 'Valider ma commande');
  await read(buyer, /^Connexion impossible/);
  await press(buyer, 'Valider ma commande');
  await read(buyer, 'Commande envoyée !');
  await press(buyer, 'Confirmer');
  const { id: talk } = findConversationOf(db, businessId, wholesaler.businessId)!;
  await Promise.all([openTalk(seller, wholesaler, talk), openTalk(second, wholesaler, talk)]);

  // Both phones stand at the till with the order; only one sack is left.
  for (const phone of [seller, second]) {
    await press(phone, HINT);
    await press(phone, 'Encaisser cette commande');
    await button(phone, 'Valider la vente').waitFor();
  }
  await press(seller, 'Sucre : un de moins');
  await payAtTill(seller, '15000');
  await read(seller, 'Paiement complet');
  await syncNow(seller);
  await payAtTill(second, '30000');
  await read(second, 'Cette commande est déjà encaissée.');
  await photograph(second, 'trade-already-sold');

  const expenses = () =>
    listRecords(db, 'EXPENSE', businessId)
      .filter(({ expense_status }: ExpenseRow) => expense_status === 'ACTIVE')
      .map(({ amount }) => amount);
  const whenBooked = async (...amounts: number[]) => {
    while (String(expenses()) !== String(amounts)) {
      await syncNow(buyer);
      await buyer.page.waitForTimeout(200);
    }
  };
  await openTalk(buyer, shop, talk);
  await read(buyer, 'Total payé');
  await read(buyer, '1 × Sucre');
  await photograph(buyer, 'trade-one-sack');
  await whenBooked(15_000);
  await press(buyer, HINT);
  await press(buyer, '📋 Voir le statut');
  await read(buyer, /^15.000.F$/);

  // The seller takes it back, and sells both sacks after all.
  const [sale] = listRecords(db, 'SALE', wholesaler.businessId) as SaleRow[];
  const ofSale = { businessId: wholesaler.businessId, userId: wholesaler.ownerId, saleId: sale!.id };
  await openRoute(seller, 'SaleDetail', ofSale);
  await press(seller, 'Annuler cette vente');
  await press(seller, "Confirmer l'annulation");
  await read(seller, 'Vente annulée');
  await openTalk(seller, wholesaler, talk);
  await press(seller, HINT);
  await press(seller, 'Encaisser cette commande');
  await openTalk(buyer, shop, talk);
  await read(buyer, 'Total à payer');
  await whenBooked();
  await payAtTill(seller, '30000');
  await read(seller, 'Paiement complet');
  await syncNow(seller);
  await read(buyer, 'Total payé');
  await whenBooked(30_000);
  await openRoute(buyer, 'MainTabs', { screen: 'Dashboard' });
  await button(buyer, /^Dépenses, 30.000 F/).waitFor();
  await photograph(buyer, 'trade-figures');
  expect(await ledgerSum()).toBeFalsy();
});

test('a booking: its rest is asked for at the till, and one that is cancelled is over', async () => {
  const { db } = await openService();
  const salon = await addShop('Salon Grâce', online('salon'));
  const client = await addShop('Maquis Kofi');
  const service = { article_type: 'SERVICE' as const, name: 'Coiffure', selling_price: 5000 };
  await addArticle(salon, { ...service, reservation_price: 2000 });
  giveMoney(db, accounts.wallet(client.ownerId), 4000);
  const [buyer, seller] = await Promise.all([openSignedIn(client), openSignedIn(salon)]);
  const slug = listRecords(db, 'BUSINESS', salon.businessId)[0]!.boutique_slug!;
  const book = async (hour: string) => {
    await openRoute(buyer, 'Boutique', { slug });
    await putIntoCart(buyer, 'Coiffure');
    await press(buyer, 'Valider ma commande');
    await press(buyer, 'Demain');
    await press(buyer, hour);
    await buyer.page.getByRole('checkbox').click();
    await loseNextReply(buyer, '/pay-wallet');
    await press(buyer, /^Réserver — /);
    await read(buyer, /^Connexion impossible/);
    await press(buyer, /^Réserver — /);
    await read(buyer, 'Commande envoyée !');
    await press(buyer, 'Confirmer');
  };
  await book('10:00');
  const { id: talk } = findConversationOf(db, client.ownerId, salon.businessId)!;
  await pullNow(seller);
  await openTalk(seller, salon, talk);
  await photograph(seller, 'trade-booked');
  await press(seller, HINT);
  await press(seller, 'Encaisser cette commande');
  await press(seller, 'Valider la vente');
  await read(seller, 'Reste à encaisser');
  await seller.page.getByRole('textbox', { name: 'Montant reçu' }).fill('3000');
  expect(await unfitControls(seller.page)).toEqual([]);
  await photograph(seller, 'trade-rest');
  await press(seller, 'Encaisser');
  await read(seller, 'Paiement complet');
  await photograph(seller, 'trade-rest-receipt');
  await syncNow(seller);
  const [sale] = listRecords(db, 'SALE', salon.businessId);
  expect(sale).toMatchObject({ total_amount: 5000, paid_amount: 5000, payment_status: 'PAID' });
  expect(listRecords(db, 'FINANCIAL_MOVEMENT', salon.businessId)).toMatchObject([{ amount: 3000 }]);
  await openTalk(buyer, client, talk);
  await read(buyer, 'Total payé');
  await press(buyer, HINT);
  await button(buyer, '📋 Voir le statut').waitFor();
  expect(await buyer.page.getByRole('button', { name: 'Annuler ma réservation' }).count()).toBe(0);
  await closeMenu(buyer);

  await book('15:00');
  await openTalk(buyer, client, talk);
  const latest = buyer.page.getByRole('button', { name: HINT }).first();
  await read(buyer, 'Acompte payé');
  await latest.click();
  await press(buyer, 'Annuler ma réservation');
  await press(buyer, 'Oui, annuler');
  await read(buyer, 'Annulée', { exact: true });
  await openTalk(seller, salon, talk);
  await read(seller, 'Annulée', { exact: true });
  await photograph(seller, 'trade-cancelled');
  await seller.page.getByRole('button', { name: HINT }).first().click();
  await button(seller, '📋 Voir le statut').waitFor();
  expect(await seller.page.getByRole('button', { name: 'Encaisser cette commande' }).count()).toBe(0);
  expect(balanceOf(db, accounts.wallet(client.ownerId))).toBe(2000);
  expect(await ledgerSum()).toBeFalsy();
});
