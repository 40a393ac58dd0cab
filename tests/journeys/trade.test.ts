import { randomUUID } from 'node:crypto';
import { nowISO } from '@/db/ids';
import type { ExpenseRow, SaleRow } from '@/db/rows';
import { findConversationOf } from '../../local-service/network/conversations';
import { changeRecord, listRecords, saveRecord } from '../../local-service/records';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { TIME_ZONE } from './support/build';
import { putIntoCart } from './support/buying';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn, type ServerShop } from './support/employees';
import { button, press, read } from './support/screen';
import { payAtTill } from './support/selling';
import {
  closeMenu,
  loseNextReply,
  openRoute,
  openService,
  type Phone,
  photograph,
  pullNow,
  syncNow,
  waitUntil,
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

/** All money that the service knows adds up. */
const ledgerSum = async () =>
  (await openService()).db.prepare('SELECT sum(hundredths) FROM entries').pluck().get();

/** Sells an article for less until that is withdrawn. */
async function promote({ businessId }: ServerShop, articleId: string, price: number): Promise<() => void> {
  const { db } = await openService();
  changeRecord(db, 'BUSINESS', businessId, { certification_status: 'CERTIFIED' });
  const id = randomUUID();
  const made = { business_id: businessId, status: 'ACTIVE' as const, created_at: nowISO() };
  const offer = { ...made, id, type: 'PROMOTION' as const, title: 'Promotion' };
  saveRecord(db, 'OPPORTUNITY', { ownerId: businessId, row: offer });
  const item = { ...made, id: randomUUID(), opportunity_id: id, article_id: articleId, price_amount: price };
  saveRecord(db, 'OPPORTUNITY_ITEM', { ownerId: businessId, row: item });
  return () => changeRecord(db, 'OPPORTUNITY', id, { status: 'CANCELLED' });
}

/** A service for tomorrow at that hour, with its deposit. */
async function book(buyer: Phone, slug: string, hour: string): Promise<void> {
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
}

test('goods paid at the door: what the seller has sold is what the buyer reads, also when it is taken back', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa', { link_expenses_to_cash: 1 });
  const wholesaler = await addShop('Grossiste', online('grossiste'));
  const { businessId, ownerId: userId } = shop;
  const articleId = await addArticle(shop, { name: 'Sucre', selling_price: 800 });
  const supplied = await addArticle(wholesaler, { name: 'Sucre', selling_price: 20_000 });
  const endPromotion = await promote(wholesaler, supplied, 15_000);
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
  // What was ordered stays at the price of that day.
  endPromotion();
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
  const serviceId = await addArticle(salon, { ...service, reservation_price: 2000 });
  giveMoney(db, accounts.wallet(client.ownerId), 4000);
  const [buyer, seller] = await Promise.all([openSignedIn(client), openSignedIn(salon)]);
  const slug = listRecords(db, 'BUSINESS', salon.businessId)[0]!.boutique_slug!;
  await book(buyer, slug, '10:00');
  // The price is raised; the contract stands.
  changeRecord(db, 'ARTICLE', serviceId, { selling_price: 9000 });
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

  await book(buyer, slug, '15:00');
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

test('an accepted request keeps its hour until the seller frees it, and a deposit that went back is told of', async () => {
  const { db } = await openService();
  const salon = await addShop('Salon Grâce', online('salon'));
  const slug = listRecords(db, 'BUSINESS', salon.businessId)[0]!.boutique_slug!;
  const service = { article_type: 'SERVICE' as const, name: 'Coiffure', selling_price: 5000 };
  await addArticle(salon, { ...service, reservation_price: 2000 });
  const [client, other] = [await addShop('Maquis Kofi'), await addShop('Chez Sena')];
  giveMoney(db, accounts.wallet(other.ownerId), 2000);
  const [asking, booking, seller] = await Promise.all(
    [client, other, salon].map((shop) => openSignedIn(shop)),
  );

  await openRoute(asking!, 'Boutique', { slug });
  await putIntoCart(asking!, 'Coiffure');
  await press(asking!, 'Valider ma commande');
  await press(asking!, /^Réserver — /);
  await read(asking!, 'Choisissez un jour.');
  await press(asking!, 'Demain');
  await read(asking!, 'Choisissez une heure précise.');
  await photograph(asking!, 'trade-missing-hour');
  await press(asking!, '10:00');
  await press(asking!, 'Envoyer ma demande');
  await read(asking!, 'Commande envoyée !');
  const request = findConversationOf(db, client.ownerId, salon.businessId)!;
  await openTalk(seller!, salon, request.id);
  await press(seller!, HINT);
  await press(seller!, 'Accepter la demande');
  await waitUntil(() => listRecords(db, 'BUSINESS_CALENDAR_EVENT', salon.businessId).length === 1);

  // Nobody has paid for it: the seller gives the hour to somebody else.
  await openRoute(seller!, 'Calendar', { businessId: salon.businessId, userId: salon.ownerId });
  const tomorrow = new Date(Date.now() + 24 * 60 * 60_000);
  const day = { timeZone: TIME_ZONE, weekday: 'long', day: 'numeric', month: 'long' } as const;
  const name = tomorrow.toLocaleDateString('fr-FR', day);
  if (name.startsWith('lundi')) await press(seller!, 'Semaine suivante');
  await press(seller!, new RegExp(name, 'i'));
  await photograph(seller!, 'trade-accepted-hour');
  await press(seller!, /^Supprimer Awa/);
  await read(seller!, 'Aucun créneau ce jour-là');
  await syncNow(seller!);
  await book(booking!, slug, '10:00');

  // The customer cancels while the seller's till has no line.
  const { id: talk } = findConversationOf(db, other.ownerId, salon.businessId)!;
  await pullNow(seller!);
  await openTalk(seller!, salon, talk);
  await press(seller!, HINT);
  await press(seller!, 'Encaisser cette commande');
  await button(seller!, 'Valider la vente').waitFor();
  await seller!.setOnline(false);
  await openTalk(booking!, other, talk);
  await press(booking!, HINT);
  await press(booking!, 'Annuler ma réservation');
  await read(booking!, 'Annuler la réservation ?');
  await photograph(booking!, 'trade-cancel-question');
  await press(booking!, 'Oui, annuler');
  await read(booking!, 'Annulée', { exact: true });
  await payAtTill(seller!, '3000');
  await read(seller!, 'Paiement complet');
  await seller!.setOnline(true);
  await syncNow(seller!);
  await openRoute(seller!, 'MainTabs');
  await syncNow(seller!);
  await read(seller!, /^Réservation annulée.*2.000.F/);
  await photograph(seller!, 'trade-refunded');
  const [sale] = listRecords(db, 'SALE', salon.businessId);
  const ofSale = { businessId: salon.businessId, userId: salon.ownerId, saleId: sale!.id };
  await openRoute(seller!, 'SaleDetail', ofSale);
  await press(seller!, 'Annuler cette vente');
  await press(seller!, "Confirmer l'annulation");
  await read(seller!, 'Vente annulée');
  await openRoute(seller!, 'MainTabs');
  const told = seller!.page.getByText(/^Réservation annulée/).locator('visible=true');
  await waitUntil(async () => (await told.count()) === 0);
  expect(await ledgerSum()).toBeFalsy();
});
