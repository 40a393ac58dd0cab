/*
 * Takes a shop owner through her management screen and compares the result with what the service's
 * own functions return. It is one long test on one phone, and each part goes back to the
 * management screen before the next begins. The calendar, the look and the booking terms are
 * checked after a `syncNow`; the answer to a review is checked without one.
 */
import { addDemoShop } from '../../local-service/demo/shop';
import { listRecords } from '../../local-service/records';
import { blockedHours } from '../../local-service/shop/calendar';
import { describeShop } from '../../local-service/shop/publicShop';
import { listReviews } from '../../local-service/shop/reviews';
import { dayKey } from '../../src/services/dates';
import { unfitControls } from './support/controls';
import { openDemoOwner } from './support/employees';
import { press, read } from './support/screen';
import { loseNextReply, openRoute, openService, photograph, syncNow } from './support/world';

test('the owner blocks an hour, chooses a look, sets booking terms and answers a review once', async () => {
  const service = await openService();
  const { db } = service;
  await addDemoShop(db);
  const phone = await openDemoOwner();
  const { page } = phone;
  const { id: businessId } = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'business_name' = 'Boutique Awa'`)
    .get() as { id: string };
  // Reads the record again at each call, so `describeShop` further down gets the synced look and
  // not the one from the start.
  const shop = () => listRecords(db, 'BUSINESS', businessId)[0]!;
  await openRoute(phone, 'BoutiqueManage', { businessId, userId: shop().owner_user_id });

  await press(phone, /^Calendrier/);
  await press(phone, 'Bloquer un créneau');
  await page.getByPlaceholder('Nom ou motif').fill('Inventaire');
  // The double click asks for the same hour twice, and the check below accepts a single entry.
  // Only the reason was filled in, so 09:00 to 10:00 today is what the form proposes by itself.
  await page.getByRole('button', { name: 'Enregistrer le créneau' }).dblclick();
  await read(phone, 'Inventaire');
  await syncNow(phone);
  const blocked = () => blockedHours(db, businessId, dayKey(Date.now()));
  expect(blocked()).toEqual([{ start: '09:00', end: '10:00' }]);
  await photograph(phone, 'calendar');
  await press(phone, 'Supprimer Inventaire');
  // Wait for the entry to leave the screen before syncing, so that the removal is already on the
  // phone when the sync starts.
  await page.getByText('Inventaire').waitFor({ state: 'hidden' });
  await syncNow(phone);
  expect(blocked()).toEqual([]);
  await press(phone, 'Retour');

  await press(phone, /^Visage de ma boutique/);
  await page.getByRole('radio', { name: 'Nuit' }).click();
  await press(phone, 'Enregistrer ce visage');
  await read(phone, 'Visage enregistré.');
  await press(phone, 'Retour');

  await press(phone, /^Livraison dans le quartier/);
  await page.getByPlaceholder('Ex : 1000').last().waitFor();
  expect(await unfitControls(page)).toEqual([]);
  // The space is typed on purpose: '12 500' must arrive at the service as the number 12500.
  await page.getByPlaceholder('Ex : 1000').last().fill('12 500');
  // Playwright clicks the middle of an element, so each slider is set to a point around the middle
  // of its track.
  for (const slider of await page.getByRole('slider').all()) await slider.click();
  await photograph(phone, 'booking-terms');
  await press(phone, 'Enregistrer');
  await read(phone, 'Acompte utilisable pour le démarrage');
  await page.getByRole('link', { name: 'Annuler' }).last().click();
  await syncNow(phone);
  const shown = describeShop(db, shop(), service.address);
  expect(shown.business.visage).toBe('nuit');
  expect(shown.articles.find(({ name }) => name === 'Livraison dans le quartier')).toMatchObject({
    reservation_price: 12_500,
  });

  await press(phone, /^Avis clients/);
  await page.getByPlaceholder('Répondre à cet avis...').first().fill('Merci !');
  await loseNextReply(phone, '/reply');
  await page.getByRole('button', { name: 'Envoyer' }).first().click();
  await page.getByRole('button', { name: 'OK' }).click();
  // `exact` keeps a longer text that merely contains these words from passing.
  await read(phone, 'Merci !', { exact: true });
  await photograph(phone, 'reviews');
  // Counts the reviews that carry this answer: 1 means that it was recorded although its reply was
  // lost, and on one review alone.
  expect(
    listReviews(db, businessId, 'SHOP').filter((review) => review.owner_reply === 'Merci !'),
  ).toHaveLength(1);
});
