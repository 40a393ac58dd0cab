import { DEMO_OWNER } from '../../local-service/demo/people';
import { addDemoShop } from '../../local-service/demo/shop';
import { DEMO_PLACE } from '../../local-service/network/neighbourhood';
import { offerFeed } from '../../local-service/offers/feed';
import { changeRecord, listRecords } from '../../local-service/records';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn } from './support/employees';
import { signIn } from './support/people';
import { openPhone, openRoute, openService, photograph, pullNow, syncNow } from './support/world';

test('a shop asks to be verified, is refused, asks again, and its offer is found nearby', async () => {
  const { db } = await openService();
  await addDemoShop(db);
  const phone = await openPhone();
  const { page } = phone;
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  await signIn(phone, DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await page.getByRole('button', { name: /^Vendre/ }).waitFor();
  const { id: businessId } = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'business_name' = 'Boutique Awa'`)
    .get() as { id: string };
  const person = { businessId, userId: listRecords(db, 'BUSINESS', businessId)[0]!.owner_user_id };
  changeRecord(db, 'BUSINESS', businessId, { logo_uri: 'data:image/png;base64,iVBORw0KGgo=' });
  await syncNow(phone);

  const decide = (status: string, reason: string | null) =>
    changeRecord(db, 'BUSINESS', businessId, {
      certification_status: status,
      certification_rejection_reason: reason,
      certification_reviewed_at: new Date().toISOString(),
    });
  const ask = async () => {
    await page.getByRole('checkbox').click();
    await press('Demander Vendre rapidement');
    await page.getByText("Demande en cours d'examen").last().waitFor();
    await syncNow(phone);
  };
  /** The decision is there once a pull has brought it and the screen is opened again. */
  const openUntil = async (text: string) => {
    for (let attempt = 0; attempt < 20; attempt++) {
      await syncNow(phone);
      await openRoute(phone, 'MainTabs');
      await openRoute(phone, 'Certification', person);
      await page.waitForTimeout(500);
      if (await page.getByText(text, { exact: true }).last().isVisible()) return;
    }
    throw new Error(`"${text}" doesn't come`);
  };
  await openUntil('Votre profil est complet');
  await ask();
  decide('REJECTED', 'Logo illisible.');
  await openUntil('Logo illisible.');
  await photograph(phone, 'certification-rejected');
  await press('Faire une nouvelle demande');
  await ask();
  decide('CERTIFIED', null);
  await openUntil('Commerce vérifié');
  await pullNow(phone);

  await phone.setOnline(false);
  await press('Référencer une offre');
  await press(/^Promotion/);
  await page.getByPlaceholder('Promotion de la semaine').fill('Trop de riz');
  await press('+ Ajouter un article');
  await page.getByPlaceholder('Chercher un produit ou un service').last().fill('riz');
  await press(/^Riz parfumé 25 kg/);
  await page.getByPlaceholder('20').fill('10');
  expect(await unfitControls(page)).toEqual([]);
  await press('Ajouter à la liste');
  await press(/Référencer la promotion/);
  await photograph(phone, 'offer-preview');
  await page.getByRole('button', { name: 'Référencer', exact: true }).dblclick();
  await page.getByText('maintenant disponible dans Découvrir').waitFor();
  await press('OK');
  await page.getByText("Qu'est-ce que vous voulez faire découvrir ?").last().waitFor();

  const found = () => offerFeed(db, 'http://here', DEMO_PLACE).filter(({ title }) => title === 'Trop de riz');
  expect(found()).toEqual([]);
  await phone.setOnline(true);
  await syncNow(phone);
  expect(found()).toMatchObject([{ business_name: 'Boutique Awa', items: [{ original_price: '16500' }] }]);
});

test('a promotion at a wrong price is corrected while the shop waits to be verified, and withdrawn after the refusal', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa', { certification_status: 'PENDING' });
  await addArticle(shop, { name: 'Pagne', selling_price: 10_000 });
  const phone = await openSignedIn(shop);
  const { page } = phone;
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  const person = { businessId: shop.businessId, userId: shop.ownerId };
  await openRoute(phone, 'ReferencePromotion', person);
  await page.getByPlaceholder('Promotion de la semaine').fill('Pagnes à 100 F');
  await press('+ Ajouter un article');
  await press(/^Pagne/);
  await page.getByPlaceholder('20').fill('99');
  await press('Ajouter à la liste');
  await press(/Référencer la promotion/);
  await press(/^Référencer$/);
  await press('OK');
  await press('Retour');

  const offer = () => listRecords(db, 'OPPORTUNITY', shop.businessId)[0];
  await press('Offres actives, 1');
  await press('Modifier');
  await page.getByRole('textbox', { name: 'Titre' }).fill('Pagnes');
  await press('Enregistrer');
  await page.getByText('Pagnes', { exact: true }).waitFor();
  await syncNow(phone);
  expect(offer()).toMatchObject({ title: 'Pagnes', status: 'ACTIVE' });

  await press('Retour');
  changeRecord(db, 'BUSINESS', shop.businessId, { certification_status: 'REJECTED' });
  await pullNow(phone);
  await openRoute(phone, 'MainTabs');
  await openRoute(phone, 'Certification', person);
  await page.getByText('Demande non retenue').waitFor();
  await photograph(phone, 'certification-rejected-offers');
  await press('Offres actives, 1');
  await press('Supprimer');
  await page.getByText('Supprimer ce référencement ?').waitFor();
  await press('Supprimer');
  await page.getByText('Supprimé').waitFor();
  await syncNow(phone);
  expect(offer()).toMatchObject({ status: 'CANCELLED' });
});
