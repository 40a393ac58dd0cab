/*
 * Walks offers from a seller's phone through the local service to whoever finds them. Shops and
 * articles are put straight into the service's records, while forms are filled on screens, so a
 * sync or pull has to carry news across before the other side is checked. The first test makes its
 * offer without a line, the second corrects and withdraws one, and the third lets two buyers
 * compete for the same five pieces. Expected values are read from the service's database or feed
 * as well as from the screens.
 */
import { addDemoShop } from '../../local-service/demo/shop';
import { DEMO_PLACE } from '../../local-service/network/neighbourhood';
import { offerFeed } from '../../local-service/offers/feed';
import { changeRecord, listRecords } from '../../local-service/records';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openDemoOwner, openSignedIn } from './support/employees';
import { press, read, type } from './support/screen';
import { openRoute, openService, type Phone, photograph, pullNow, syncNow } from './support/world';

test('a shop asks to be verified, is refused, asks again, and its offer is found nearby', async () => {
  const { db } = await openService();
  await addDemoShop(db);
  const phone = await openDemoOwner();
  const { page } = phone;
  const { id: businessId } = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'business_name' = 'Boutique Awa'`)
    .get() as { id: string };
  const person = { businessId, userId: listRecords(db, 'BUSINESS', businessId)[0]!.owner_user_id };
  // The logo is written on the service and reaches the phone with the sync, before the
  // Certification screen is expected to call the profile complete.
  changeRecord(db, 'BUSINESS', businessId, { logo_uri: 'data:image/png;base64,iVBORw0KGgo=' });
  await syncNow(phone);

  // Plays the part of whoever examines the request, by writing to the service's record. The phone
  // learns of it only through the pull in openAnew.
  const decide = (status: string, reason: string | null) =>
    changeRecord(db, 'BUSINESS', businessId, {
      certification_status: status,
      certification_rejection_reason: reason,
      certification_reviewed_at: new Date().toISOString(),
    });
  // Ends with a sync, so that the request has left the phone before decide writes to the same
  // record.
  const ask = async () => {
    await page.getByRole('checkbox').click();
    await press(phone, 'Demander Vendre rapidement');
    await read(phone, "Demande en cours d'examen");
    await syncNow(phone);
  };
  /** The decision is there once a pull has brought it and the screen is opened again. */
  const openAnew = async (text: string) => {
    await pullNow(phone);
    await openRoute(phone, 'MainTabs');
    await openRoute(phone, 'Certification', person);
    await read(phone, text, { exact: true });
  };
  await openAnew('Votre profil est complet');
  await ask();
  decide('REJECTED', 'Logo illisible.');
  await openAnew('Logo illisible.');
  await photograph(phone, 'certification-rejected');
  await press(phone, 'Faire une nouvelle demande');
  await ask();
  decide('CERTIFIED', null);
  await openAnew('Commerce vérifié');
  await pullNow(phone);

  // From here the offer is put together from what the phone already holds, and it waits there
  // until the line is back.
  await phone.setOnline(false);
  await press(phone, 'Référencer une offre');
  await press(phone, /^Promotion/);
  await page.getByPlaceholder('Promotion de la semaine').fill('Trop de riz');
  await press(phone, '+ Ajouter un article');
  // A Playwright action fails when several elements match, so the last field with this placeholder
  // is named.
  await page.getByPlaceholder('Chercher un produit ou un service').last().fill('riz');
  await press(phone, /^Riz parfumé 25 kg/);
  await page.getByPlaceholder('20').fill('10');
  expect(await unfitControls(page)).toEqual([]);
  await press(phone, 'Ajouter à la liste');
  await press(phone, /Référencer la promotion/);
  await photograph(phone, 'offer-preview');
  // Two quick presses must still make one offer; the last check of this test would find two
  // entries otherwise.
  await page.getByRole('button', { name: 'Référencer', exact: true }).dblclick();
  await read(phone, 'maintenant disponible dans Découvrir');
  await press(phone, 'OK');
  await read(phone, "Qu'est-ce que vous voulez faire découvrir ?");

  // Reads the service's feed afresh at each call, so the same question can be put before and after
  // the sync.
  const found = () => offerFeed(db, 'http://here', DEMO_PLACE).filter(({ title }) => title === 'Trop de riz');
  expect(found()).toEqual([]);
  await phone.setOnline(true);
  await syncNow(phone);
  // toMatchObject wants arrays of equal length, so this also proves that there is exactly one
  // offer with one article.
  expect(found()).toMatchObject([{ business_name: 'Boutique Awa', items: [{ original_price: '16500' }] }]);
});

test('a promotion at a wrong price is corrected while the shop waits to be verified, and withdrawn after the refusal', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa', { certification_status: 'PENDING' });
  await addArticle(shop, { name: 'Pagne', selling_price: 10_000 });
  const phone = await openSignedIn(shop);
  const { page } = phone;
  const person = { businessId: shop.businessId, userId: shop.ownerId };
  await openRoute(phone, 'ReferencePromotion', person);
  await page.getByPlaceholder('Promotion de la semaine').fill('Pagnes à 100 F');
  await press(phone, '+ Ajouter un article');
  await press(phone, /^Pagne/);
  // 99 percent off 10 000 leaves 100, the price that the title speaks of.
  await page.getByPlaceholder('20').fill('99');
  await press(phone, 'Ajouter à la liste');
  await press(phone, /Référencer la promotion/);
  await press(phone, /^Référencer$/);
  await press(phone, 'OK');
  await press(phone, 'Retour');

  const offer = () => listRecords(db, 'OPPORTUNITY', shop.businessId)[0];
  // The number is part of the label, so this press fails unless exactly one offer is active.
  await press(phone, 'Offres actives, 1');
  await press(phone, 'Modifier');
  await page.getByRole('textbox', { name: 'Titre' }).fill('Pagnes');
  await press(phone, 'Enregistrer');
  await read(phone, 'Pagnes', { exact: true });
  await syncNow(phone);
  expect(offer()).toMatchObject({ title: 'Pagnes', status: 'ACTIVE' });

  await press(phone, 'Retour');
  changeRecord(db, 'BUSINESS', shop.businessId, { certification_status: 'REJECTED' });
  await pullNow(phone);
  await openRoute(phone, 'MainTabs');
  await openRoute(phone, 'Certification', person);
  await read(phone, 'Demande non retenue');
  await photograph(phone, 'certification-rejected-offers');
  // The refusal has not ended the offer: it is still counted as active, and the shop withdraws it
  // by hand.
  await press(phone, 'Offres actives, 1');
  await press(phone, 'Supprimer');
  await read(phone, 'Supprimer ce référencement ?');
  // The first press only brings up the question; this one answers it.
  await press(phone, 'Supprimer');
  await read(phone, 'Supprimé');
  await syncNow(phone);
  // Withdrawing keeps the record and changes its status, which is why it can still be listed here.
  expect(offer()).toMatchObject({ status: 'CANCELLED' });
});

test('of five on offer, one buyer takes four, and the other reads how many are left', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa', {
    certification_status: 'CERTIFIED',
    status: 'ACTIVE',
    boutique_active: 1,
    boutique_slug: 'chez-awa-offers',
  });
  await addArticle(shop, { name: 'Pagne', selling_price: 10_000 });
  const seller = await openSignedIn(shop);
  const person = { businessId: shop.businessId, userId: shop.ownerId };
  await openRoute(seller, 'ReferencePromotion', person);
  await type(seller, 'Nom de la vente', 'Cinq pagnes');
  await press(seller, '+ Ajouter un article');
  await press(seller, /^Pagne/);
  // As a percentage, 12 500 would take off far more than the whole price. The screen is
  // photographed in that state, and then 20 replaces it.
  await type(seller, '%', '12 500');
  await photograph(seller, 'offer-leaves-nothing');
  await type(seller, '%', '20');
  await press(seller, 'Quantité');
  await type(seller, 'Quantité', '5');
  await press(seller, 'Ajouter à la liste');
  await press(seller, /Référencer la promotion/);
  await press(seller, /^Référencer$/);
  await press(seller, 'OK');
  await syncNow(seller);

  const buyers = await Promise.all(
    ['Maquis Kofi', 'Salon Grâce'].map(async (name) => openSignedIn(await addShop(name))),
  );
  // Stops short of the last press, so that the caller decides which buyer sends first.
  const order = async (buyer: Phone, quantity: number) => {
    await openRoute(buyer, 'ReseauTabs', { screen: 'Decouverte' });
    await press(buyer, /^Cinq pagnes/);
    await press(buyer, 'Commander Pagne');
    await press(buyer, 'Valider ma commande');
    // The quantity starts at 1, so four pieces take three presses.
    for (let more = 1; more < quantity; more++) await press(buyer, 'Un de plus');
    await press(buyer, 'Demain');
  };
  // Both orders are filled in before either is sent. The second buyer therefore asks for three
  // while all five are still on offer.
  await order(buyers[0]!, 4);
  await order(buyers[1]!, 3);
  await press(buyers[0]!, 'Valider ma commande');
  await read(buyers[0]!, 'Commande envoyée !');
  await press(buyers[1]!, 'Valider ma commande');
  // Five less the four just sold leaves one, and the order for three is held back.
  await read(buyers[1]!, "Pagne : il n'en reste que 1 à ce prix.");
  await photograph(buyers[1]!, 'offer-one-left');
  // Two presses bring three down to the one that is left.
  await press(buyers[1]!, 'Un de moins');
  await press(buyers[1]!, 'Un de moins');
  await press(buyers[1]!, 'Valider ma commande');
  await read(buyers[1]!, 'Commande envoyée !');

  await pullNow(seller);
  await openRoute(seller, 'OpportunityHistory', person);
  await read(seller, 'Épuisé');
  await photograph(seller, 'offer-sold-out');
  const paid = db.prepare('SELECT total_amount FROM orders WHERE business_id = ? ORDER BY rowid').pluck();
  // A piece costs 10 000 less 20 percent, so 8 000: four make 32 000 and one makes 8 000. Sorting
  // by rowid puts the orders in the sequence in which they were stored.
  expect(paid.all(shop.businessId)).toEqual([32_000, 8_000]);
});
