import { DEMO_OWNER } from '../../local-service/demo/people';
import { addDemoShop } from '../../local-service/demo/shop';
import { unfitControls } from './support/controls';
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
  await page.getByText(/^7 %$/).waitFor();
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
