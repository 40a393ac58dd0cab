/*
 * Covers commission programs from the owner's side, from creation to archiving, and then through a
 * sale that earns a commission. The first test works in the demo shop, which must exist before its
 * owner's phone opens. The second writes shops, a program, its member and the buyer's money into
 * the database, then passes an article from the member's phone to the buyer's and on to the
 * seller's figures. Screens show what each person is told, and the database confirms it.
 */
import { addDemoShop } from '../../local-service/demo/shop';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { changeRecord } from '../../local-service/records';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { chooseTomorrow, putIntoCart } from './support/buying';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openDemoOwner, openSignedIn } from './support/employees';
import { button, press, pressTwice, read } from './support/screen';
import { loseNextReply, openRoute, openService, photograph } from './support/world';

test('a program is made once although its reply is lost, changed, offered to others and ended', async () => {
  const { db } = await openService();
  await addDemoShop(db);
  const phone = await openDemoOwner();
  const { page } = phone;
  // The two columns are named after the parameters of the screen, so the row is passed to the
  // route as it is.
  const place = db
    .prepare(
      `SELECT id AS businessId, body ->> 'owner_user_id' AS userId FROM records
       WHERE type = 'BUSINESS' AND body ->> 'business_name' = 'Boutique Awa'`,
    )
    .get() as { businessId: string; userId: string };
  await openRoute(phone, 'CommissionProgramManage', place);
  await press(phone, 'Nouveau programme');
  await page.getByRole('textbox', { name: 'Nom du programme' }).fill('Livreurs');
  // Typed with a decimal comma, and expected back in the list as 12,5.
  await page.getByRole('textbox', { name: 'Taux de commission (%)' }).fill('12,5');
  // The service handles the first request but the phone never hears of it, so the owner sees a
  // failure and presses again. The repeat must lead to the same program, which is why both the
  // list and the table are counted.
  await loseNextReply(phone, '/commission-programs');
  await press(phone, 'Créer le programme');
  await read(phone, /^Connexion impossible/);
  await press(phone, 'Créer le programme');
  await button(phone, /^Livreurs, 12,5/).waitFor();
  expect(await page.getByRole('button', { name: /^Livreurs/ }).count()).toBe(1);
  expect(db.prepare(`SELECT count(*) FROM programs WHERE name = 'Livreurs'`).pluck().get()).toBe(1);
  await photograph(phone, 'programs-list');

  await press(phone, /^Livreurs/);
  await press(phone, 'Modifier');
  await page.getByRole('textbox', { name: 'Taux de commission (%)' }).fill('7');
  await photograph(phone, 'programs-edit');
  await press(phone, 'Enregistrer');
  // The space before the percent sign may be a no-break one, which \s matches as well.
  await read(phone, /^7\s%$/);
  await press(phone, 'Un commerce');
  await page.getByRole('textbox', { name: 'Chercher un commerce par nom' }).fill('couture');
  await pressTwice(phone, /^Inviter, Atelier/);
  await read(phone, 'Invitation envoyée');
  await photograph(phone, 'programs-invited');
  await press(phone, 'OK');
  await read(phone, 'En attente');
  expect(await unfitControls(page)).toEqual([]);
  await photograph(phone, 'programs-open');
  await press(phone, 'Archiver le programme');
  // Sought inside the dialog, because the button that opened it has a similar name.
  await page.getByRole('dialog').getByRole('button', { name: 'Archiver' }).click();
  await button(phone, 'Nouveau programme').waitFor();
  // Waits for the name to leave the whole page, as the list may still show it for a moment.
  await page.waitForFunction(() => !document.body.textContent.includes('Livreurs'));

  // The same business now stands on the other side and accepts a program offered to it.
  await openRoute(phone, 'MesProgrammes', { businessId: place.businessId });
  await press(phone, 'Accepter');
  await button(phone, /^Maquis La Terrasse/).waitFor();
  await photograph(phone, 'programs-mine');
});

test('one recommends, another buys, a third sells: each is shown the same amounts', async () => {
  const { db } = await openService();
  const [shop, kofi, sena] = [
    await addShop('Chez Awa'),
    await addShop('Chez Kofi'),
    await addShop('Chez Sena'),
  ];
  changeRecord(db, 'BUSINESS', shop.businessId, {
    ...{ status: 'ACTIVE', boutique_active: 1, boutique_slug: 'chez-awa', certification_status: 'CERTIFIED' },
  });
  await addArticle(shop, { name: 'Riz parfumé', selling_price: 10_000 });
  // The rate is a fraction: 0.05 of the 10 000 article gives the 500 that the member and the
  // seller are shown below.
  db.prepare(`INSERT INTO programs VALUES ('friends', ?, 'Amis', 0.05, NULL)`).run(shop.businessId);
  // The member is Kofi as a person, not his shop, so his screens are opened by user.
  db.prepare(`INSERT INTO program_members VALUES ('kofi', 'friends', ?, 'ACTIVE')`).run(kofi.ownerId);
  giveMoney(db, accounts.wallet(sena.ownerId), 10_000);
  // The recommendation is sent in this conversation, and its id opens the same one on the buyer's
  // phone.
  const talk = findOrStartConversation(db, { from: kofi.ownerId, to: sena.ownerId });
  // The phones come back in the order of the shops, whichever opens first.
  const [seller, member, buyer] = await Promise.all([shop, kofi, sena].map((place) => openSignedIn(place)));

  await openRoute(member!, 'MesProgrammes', { userId: kofi.ownerId });
  await press(member!, /^Chez Awa/);
  await putIntoCart(member!, 'Riz parfumé');
  await press(member!, 'Recommander');
  await press(member!, 'Envoyer');
  await press(member!, /^Awa/);
  await member!.page.getByRole('button', { name: 'Envoyer' }).last().waitFor();

  const where = { interactionId: talk.id, userId: sena.ownerId, businessId: sena.businessId };
  await openRoute(buyer!, 'InteractionDetail', where);
  await photograph(buyer!, 'programs-sent');
  await buyer!.page
    .getByRole('button', { name: /Riz parfumé|panier/i })
    .last()
    .click();
  await press(buyer!, 'Payer maintenant');
  await chooseTomorrow(buyer!);
  await press(buyer!, /^Payer · /);
  await read(buyer!, 'Paiement effectué');

  await openRoute(member!, 'MesCommissions', { userId: kofi.ownerId });
  await read(member!, /^500\sF$/);
  await photograph(member!, 'programs-earned');
  await openRoute(seller!, 'BusinessBalance', { businessId: shop.businessId });
  await press(seller!, /^Vente en ligne/);
  // The same 500, now as a deduction and with a true minus sign instead of a hyphen.
  await read(seller!, '−500,00');
  await photograph(seller!, 'programs-sold');
  expect(balanceOf(db, accounts.cashback(sena.ownerId))).toBe(90);
  // Whatever leaves one account enters another, so all entries together give zero, the money given
  // at the start included.
  expect(db.prepare('SELECT sum(hundredths) FROM entries').pluck().get()).toBe(0);
});
