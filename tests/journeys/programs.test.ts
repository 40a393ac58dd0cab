import { DEMO_OWNER } from '../../local-service/demo/people';
import { addDemoShop } from '../../local-service/demo/shop';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { changeRecord } from '../../local-service/records';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { chooseTomorrow } from './support/buying';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn } from './support/employees';
import { signIn } from './support/people';
import { loseNextReply, openPhone, openRoute, openService, type Phone, photograph } from './support/world';

let phone: Phone;
const button = (name: string | RegExp) => phone.page.getByRole('button', { name }).last();

test('a program is made once although its reply is lost, changed, offered to others and ended', async () => {
  const { db } = await openService();
  await addDemoShop(db);
  phone = await openPhone();
  const { page } = phone;
  await signIn(phone, DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await button(/^Vendre/).waitFor();
  const place = db
    .prepare(
      `SELECT id AS businessId, body ->> 'owner_user_id' AS userId FROM records
       WHERE type = 'BUSINESS' AND body ->> 'business_name' = 'Boutique Awa'`,
    )
    .get() as { businessId: string; userId: string };
  await openRoute(phone, 'CommissionProgramManage', place);
  await button('Nouveau programme').click();
  await page.getByRole('textbox', { name: 'Nom du programme' }).fill('Livreurs');
  await page.getByRole('textbox', { name: 'Taux de commission (%)' }).fill('12,5');
  await loseNextReply(phone, '/commission-programs');
  await button('Créer le programme').click();
  await page.getByText(/^Connexion impossible/).waitFor();
  await button('Créer le programme').click();
  await button(/^Livreurs, 12,5/).waitFor();
  expect(await button(/^Livreurs/).count()).toBe(1);
  expect(db.prepare(`SELECT count(*) FROM programs WHERE name = 'Livreurs'`).pluck().get()).toBe(1);
  await photograph(phone, 'programs-list');

  await button(/^Livreurs/).click();
  await button('Modifier').click();
  await page.getByRole('textbox', { name: 'Taux de commission (%)' }).fill('7');
  await photograph(phone, 'programs-edit');
  await button('Enregistrer').click();
  await page.getByText(/^7\s%$/).waitFor();
  await button('Un commerce').click();
  await page.getByRole('textbox', { name: 'Chercher un commerce par nom' }).fill('couture');
  await button(/^Inviter, Atelier/).dblclick();
  await page.getByText('Invitation envoyée').waitFor();
  await photograph(phone, 'programs-invited');
  await button('OK').click();
  await page.getByText('En attente').last().waitFor();
  expect(await unfitControls(page)).toEqual([]);
  await photograph(phone, 'programs-open');
  await button('Archiver le programme').click();
  await button('Archiver').click();
  await button('Nouveau programme').waitFor();
  await page.waitForFunction(() => !document.body.textContent.includes('Livreurs'));

  await openRoute(phone, 'MesProgrammes', { businessId: place.businessId });
  await button('Accepter').click();
  await button(/^Maquis La Terrasse/).waitFor();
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
  db.prepare(`INSERT INTO programs VALUES ('friends', ?, 'Amis', 0.05, NULL)`).run(shop.businessId);
  db.prepare(`INSERT INTO program_members VALUES ('kofi', 'friends', ?, 'ACTIVE')`).run(kofi.ownerId);
  giveMoney(db, accounts.wallet(sena.ownerId), 10_000);
  const talk = findOrStartConversation(db, { from: kofi.ownerId, to: sena.ownerId });
  const [seller, member, buyer] = await Promise.all([shop, kofi, sena].map((place) => openSignedIn(place)));

  const tap = (on: Phone, name: string | RegExp) => on.page.getByRole('button', { name }).last().click();
  await openRoute(member!, 'MesProgrammes', { userId: kofi.ownerId });
  await tap(member!, /^Chez Awa/);
  await member!.page
    .getByRole('button', { name: /^Riz parfumé, / })
    .last()
    .click({ delay: 800 });
  await tap(member!, 'Recommander');
  await tap(member!, 'Envoyer');
  await tap(member!, /^Awa/);
  await member!.page.getByRole('button', { name: 'Envoyer' }).last().waitFor();

  const where = { interactionId: talk.id, userId: sena.ownerId, businessId: sena.businessId };
  await openRoute(buyer!, 'InteractionDetail', where);
  await photograph(buyer!, 'programs-sent');
  await buyer!.page
    .getByRole('button', { name: /Riz parfumé|panier/i })
    .last()
    .click();
  await tap(buyer!, 'Payer maintenant');
  await chooseTomorrow(buyer!);
  await tap(buyer!, /^Payer · /);
  await buyer!.page.getByText('Paiement effectué').waitFor();

  await openRoute(member!, 'MesCommissions', { userId: kofi.ownerId });
  await member!.page
    .getByText(/^500\sF$/)
    .first()
    .waitFor();
  await photograph(member!, 'programs-earned');
  await openRoute(seller!, 'BusinessBalance', { businessId: shop.businessId });
  await tap(seller!, /^Vente en ligne/);
  await seller!.page.getByText('−500,00').last().waitFor();
  await photograph(seller!, 'programs-sold');
  expect(balanceOf(db, accounts.cashback(sena.ownerId))).toBe(90);
  expect(db.prepare('SELECT sum(hundredths) FROM entries').pluck().get()).toBe(0);
});
