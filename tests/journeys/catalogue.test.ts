/*
 * Takes articles through the catalogue and stock screens: creation with photo and variants,
 * counting down to nothing, an employee's limited rights, and a price changed offline. Each test
 * makes its own shop and so runs without the others. Where goods have to exist beforehand,
 * `addRice` writes them straight to the service before `openShop` signs a phone in.
 */
import { randomUUID } from 'node:crypto';
import { saveRecord } from '../../local-service/records';
import { addArticle, addEmployee, addShop, type ServerShop } from './support/employees';
import { signIn } from './support/people';
import { button, read, type } from './support/screen';
import { openPhone, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

/** 3 × 2 grey points: the app makes a square of it. */
const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAMAAAACCAYAAACddGYaAAAAEUlEQVR4AWM8AQQMUMDEgAQASb4DJInYUwcAAAAASUVORK5CYII=',
  'base64',
);

/**
 * Takes the identifier of an owner or of an employee. It returns once the button "Chez Awa" is
 * there, so the shop must bear that name.
 */
async function openShop(identifier: string): Promise<Phone> {
  const phone = await openPhone();
  await signIn(phone, identifier);
  await button(phone, 'Chez Awa').waitFor();
  return phone;
}

/**
 * Writes two records, the article first because the opening movement of 10 units needs its id,
 * both as the article concerned and as the source.
 */
async function addRice(shop: ServerShop): Promise<void> {
  const { businessId, ownerId } = shop;
  const { db } = await openService();
  const at = '2026-12-01T08:00:00.000Z';
  const times = { created_at: at, updated_at: at };
  const articleId = await addArticle(shop, {
    name: 'Riz',
    selling_price: 500,
    low_stock_threshold: 3,
    ...times,
  });
  const movement = {
    id: randomUUID(),
    business_id: businessId,
    article_id: articleId,
    movement_date: at,
    movement_type: 'INITIAL_STOCK',
    direction: 'IN',
    quantity: 10,
    source_entity_type: 'ARTICLE',
    source_entity_id: articleId,
    created_by_user_id: ownerId,
    created_at: at,
  };
  // The two owners differ: here `ownerId` is the shop that the record belongs to, while the shop's
  // own `ownerId` is the person named as creator of the movement.
  saveRecord(db, 'STOCK_MOVEMENT', { ownerId: businessId, row: movement });
}

test('from the starter catalogue to a dress with photo, colours and sizes, into stock, low and out', async () => {
  const shop = await addShop('Chez Awa', { activity_specialty: 'Couturière' });
  const phone = await openShop(shop.identifier);
  await openRoute(phone, 'Catalogue');
  await button(phone, 'Créer mon catalogue de départ').click();
  await button(phone, /^Broderie/).waitFor();

  await button(phone, '+ Ajouter un élément').click();
  await type(phone, 'Nom', 'Robe en pagne');
  await type(phone, 'Prix', '12 500');
  // The first button that matches is skipped, so the colour takes the second (0 + 1) and the size
  // the third (1 + 1). A name given as a string also matches longer labels that contain it, which
  // count in this order too.
  for (const [index, value] of ['Rouge', 'Taille 40'].entries()) {
    await phone.page
      .getByRole('button', { name: '+ Ajouter' })
      .nth(index + 1)
      .click();
    // The new input is found by its focus alone, so it has to take the cursor when it appears.
    await phone.page.locator('input:focus').fill(value);
    await phone.page.keyboard.press('Enter');
    await button(phone, value).waitFor();
  }
  await button(phone, 'Enregistrer').click();
  // `\s` also accepts the no-break spaces that French number formats put between groups and before
  // the currency.
  await button(phone, /^Robe en pagne, 12\s500\sF/).click();

  // The wait starts before the click and is awaited after it; otherwise the file chooser could
  // open before anyone listens.
  const gallery = phone.page.waitForEvent('filechooser');
  await button(phone, 'Ajouter une photo').click();
  await (await gallery).setFiles({ name: 'robe.png', mimeType: 'image/png', buffer: PICTURE });
  await button(phone, 'Changer la photo').waitFor();
  await photograph(phone, 'article');

  await button(phone, /^Intégrer au stock/).click();
  await type(phone, 'Quantité de départ', '10');
  await type(phone, "Seuil d'alerte", '3');
  await button(phone, "Confirmer l'intégration").click();
  await read(phone, '10 Unité');

  await button(phone, /^Gérer le stock/).click();
  // With the threshold at 3, a count of 2,5 is low but not out, and 0 is out. The first value also
  // shows that a decimal comma is accepted.
  for (const [counted, state] of [
    ['2,5', 'Stock faible'],
    ['0', 'Rupture de stock'],
  ] as const) {
    await button(phone, 'Ajuster le stock').click();
    await type(phone, 'Quantité réellement disponible', counted);
    await button(phone, 'Enregistrer le stock').click();
    await read(phone, state);
  }
  await photograph(phone, 'stock-card');
});

test('an employee who may count the stock can do nothing else with it', async () => {
  const shop = await addShop('Chez Awa');
  await addRice(shop);
  const phone = await openShop(
    await addEmployee(shop, { role: 'SELLER', permissions: ['STOCK_MOUVEMENTS_FAIRE'] }),
  );
  await openRoute(phone, 'Catalogue');
  await button(phone, /^Riz/).click();
  // `count()` doesn't wait. Without this button as a sign that the page is drawn, the zero below
  // would also hold on an empty screen.
  await button(phone, /^Gérer le stock/).waitFor();
  expect(await button(phone, /^(Prix juste|Modifier les informations)/).count()).toBe(0);

  await button(phone, /^Gérer le stock/).click();
  // Again a button that is allowed comes first, so that the missing one is looked for on a
  // finished page.
  await button(phone, 'Ajuster le stock').waitFor();
  expect(await button(phone, 'Réapprovisionner').count()).toBe(0);
});

test('what is changed without a connection reaches the other phone later', async () => {
  const shop = await addShop('Chez Awa');
  await addRice(shop);
  const first = await openShop(shop.identifier);
  await openRoute(first, 'Catalogue');
  await button(first, /^Riz/).click();

  // The new price has to show on this phone while it is still offline, in place of the 500 from
  // `addRice`.
  await first.setOnline(false);
  await button(first, /^Modifier les informations/).click();
  await type(first, 'Prix de vente', '650');
  await button(first, 'Enregistrer').click();
  await read(first, /^650\sF$/);
  await first.setOnline(true);
  // Has to come before the second phone opens: the service is the only way by which 650 can get
  // there.
  await syncNow(first);

  const second = await openShop(shop.identifier);
  await openRoute(second, 'Catalogue');
  await button(second, /^Riz, 650\sF/).waitFor();
});
