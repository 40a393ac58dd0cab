/*
 * Writes offers of six kinds on one phone without a connection, then syncs and compares them with
 * the feed the service gives for that place. A stranger too far away must see none of them, while
 * a buyer nearby answers one. The seller then renames the oldest and withdraws the newest, and the
 * buyer's restarted phone must show the result. The order of writing counts, since both the feed
 * check and the corrections rely on it.
 */
import type { BrowserContextOptions } from 'playwright-core';
import { DEMO_PLACE } from '../../local-service/network/neighbourhood';
import { offerFeed } from '../../local-service/offers/feed';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn } from './support/employees';
import { button, press, read } from './support/screen';
import { loseNextReply, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

/**
 * A degree of latitude is about 111 km, so 0.36 puts this point some 40 km north of the demo
 * place.
 */
const FAR = { latitude: DEMO_PLACE.latitude + 0.36, longitude: DEMO_PLACE.longitude };

/**
 * Exact matching keeps a short label such as "Titre" from matching longer ones, and last() settles
 * on one field where several share a label.
 */
const field = ({ page }: Phone, name: string) => page.getByLabel(name, { exact: true }).last();

const at = (geolocation = DEMO_PLACE): BrowserContextOptions => ({
  geolocation,
  permissions: ['geolocation'],
});

/** A photo as large as a good phone takes it. */
const takePhoto = async ({ page }: Phone): Promise<Buffer> => {
  // The picture is drawn in the page: 4000 by 3000 is twelve megapixels, in 600 stripes of 5
  // pixels whose hue starts over after 360.
  const base64 = await page.evaluate(() => {
    const canvas = document.createElement('canvas');
    [canvas.width, canvas.height] = [4000, 3000];
    const context = canvas.getContext('2d')!;
    for (let line = 0; line < 3000; line += 5) {
      context.fillStyle = `hsl(${line % 360} 80% 50%)`;
      context.fillRect(0, line, 4000, 5);
    }
    // A data URL has a header, a comma and then the base64 text; the part after the comma is what
    // Buffer can decode.
    return canvas.toDataURL('image/jpeg', 0.95).split(',')[1]!;
  });
  return Buffer.from(base64, 'base64');
};

test('an offer of each kind is written offline, found nearby, answered, corrected and withdrawn', async () => {
  const { db } = await openService();
  const shop = await addShop('Salon Grâce', { ...DEMO_PLACE, certification_status: 'CERTIFIED' });
  await addArticle(shop, { name: 'Savon noir', selling_price: 15_000 });
  await addArticle(shop, { name: 'Tresses', article_type: 'SERVICE', selling_price: 5_000 });
  const seller = await openSignedIn(shop, at());
  const { page } = seller;
  const person = { businessId: shop.businessId, userId: shop.ownerId };
  await openRoute(seller, 'OpportunityTypeSelect', person);
  // The phone stays offline until all six offers are written, so publishing has to succeed without
  // the service.
  await seller.setOnline(false);
  /** The calendar asks for the first day, then for the last one. */
  const chooseToday = async () => {
    await press(seller, /^Début/);
    // The anchor and the space keep days apart: on the 5th, "^5 " matches neither 15 nor 25.
    const today = new RegExp(`^${new Date().getDate()} `);
    await press(seller, today);
    // The start must show a date before the same day is pressed again; that second press sets the
    // end, giving an offer of a single day.
    await button(seller, /^Début · \d/).waitFor();
    await press(seller, today);
  };
  // The first button asks for confirmation with a plain "Référencer", hence the exact match: the
  // longer label of the first button would match too. The wait at the end ensures that the choice
  // of kinds is back before the next offer begins.
  const publish = async (submit: RegExp) => {
    expect(await unfitControls(page)).toEqual([]);
    await press(seller, submit);
    await page.getByRole('button', { name: 'Référencer', exact: true }).last().click();
    await read(seller, 'Votre opportunité est maintenant disponible dans Découvrir.');
    await press(seller, 'OK');
    await button(seller, /^Vente spéciale/).waitFor();
  };

  await press(seller, /^Événement/);
  await field(seller, "Nom de l'événement").fill('Concours de tresses');
  await chooseToday();
  await press(seller, 'Payante');
  // Typed with a space as people write it, the price must reach the service as 12500.
  await field(seller, 'XOF').fill('12 500');
  await publish(/Référencer l'événement/);

  for (const [kind, name, submit] of [
    [/^Promotion/, 'Trop de savon', /Référencer la promotion/],
    [/^Vente spéciale/, 'Arrivage de savon', /Référencer la vente/],
  ] as const) {
    await press(seller, kind);
    await field(seller, 'Nom de la vente').fill(name);
    await press(seller, '+ Ajouter un article');
    await press(seller, /^Savon noir/);
    // The promotion needs this extra press before its price can be typed; the special sale does
    // not.
    if (name === 'Trop de savon') await press(seller, 'Nouveau prix');
    await page.getByRole('textbox').last().fill('12 500');
    await press(seller, 'Ajouter à la liste');
    await publish(submit);
  }

  await press(seller, /^Rendez-vous/);
  await press(seller, /^Tresses/);
  await chooseToday();
  await publish(/Référencer le rendez-vous/);

  await press(seller, /^Opportunité/);
  await field(seller, 'Titre').fill('Recherche une tresseuse');
  await field(seller, "Décrivez l'opportunité").fill('Du mardi au samedi.');
  await field(seller, 'Pour qui ?').fill('Tresseuses');
  await publish(/Référencer l'opportunité/);

  await press(seller, /^Autre/);
  await field(seller, 'Titre').fill('Nouveau salon');
  // Listening begins before the press, because a file chooser that opened earlier than the wait
  // would be missed.
  const gallery = page.waitForEvent('filechooser');
  await press(seller, 'Ajouter une image');
  const photo = { name: 'salon.jpg', mimeType: 'image/jpeg', buffer: await takePhoto(seller) };
  await (await gallery).setFiles(photo);
  // The preview shows that the photo has been taken in. It need only be in the document, not
  // visible, before the offer is published.
  await page.locator('img[src^="data:image/jpeg"]').last().waitFor({ state: 'attached' });
  await publish(/✨ Référencer/);

  // The feed gives the newest first; reversing it puts the offers in the order in which they were
  // written.
  const found = () => offerFeed(db, 'http://here', DEMO_PLACE).reverse();
  // Still empty, which proves that the offers were confirmed to the seller without having reached
  // the service.
  expect(found()).toEqual([]);
  await seller.setOnline(true);
  await syncNow(seller);
  const item = { price_amount: '12500', original_price: '15000' };
  // Listed fields alone are compared, but the array's length must match: six offers and no more.
  // An item priced 15000 and offered at 12500 has to keep both amounts.
  expect(found()).toMatchObject([
    { title: 'Concours de tresses', price_amount: '12500' },
    { title: 'Trop de savon', items: [item], date_end: null },
    { title: 'Arrivage de savon', items: [item], date_end: null },
    { title: 'Tresses', price_amount: '5000', action_type: 'DEMANDER' },
    { description: 'Du mardi au samedi.\nPour : Tresseuses' },
    { title: 'Nouveau salon', image_uri: expect.any(String) },
  ]);

  // From some 40 km away nothing is offered, which shows that the distance is applied and not just
  // the order of the list.
  const stranger = await openSignedIn(await addShop('Maquis du Nord'), at(FAR));
  await openRoute(stranger, 'ReseauTabs', { screen: 'Decouverte' });
  await read(stranger, /^Rien à découvrir/);
  await stranger.close();

  const buyer = await openSignedIn(await addShop('Maquis Kofi'), at());
  await openRoute(buyer, 'ReseauTabs', { screen: 'Decouverte' });
  await press(buyer, /^Tresses/);
  // The service's answer to the first request is lost, so the buyer gets a notice, closes it and
  // asks again. The count below must be one: the repeat may not leave a second request in the
  // conversation.
  await loseNextReply(buyer, '/messages');
  await press(buyer, 'Demander un rendez-vous');
  await press(buyer, 'OK');
  await press(buyer, 'Demander un rendez-vous');
  await read(buyer, /^Demande de rendez-vous/);
  await photograph(buyer, 'offer-answered');
  expect(await buyer.page.getByText(/^Demande de rendez-vous/).count()).toBe(1);

  await openRoute(seller, 'OpportunityHistory', person);
  await button(seller, 'Modifier').waitFor();
  await photograph(seller, 'offer-history');
  // The oldest stands last.
  await press(seller, 'Modifier');
  await field(seller, 'Titre').fill('Grand concours');
  await press(seller, 'Enregistrer');
  await read(seller, 'Grand concours');
  // The newest stands first, so this withdraws the last offer written, the one with the photo.
  await page.getByRole('button', { name: 'Supprimer' }).first().click();
  // Looking inside the dialog separates the confirmation from the buttons of the same name in the
  // list behind it.
  await page.getByRole('dialog').getByRole('button', { name: 'Supprimer' }).click();
  await read(seller, 'Supprimé');
  await syncNow(seller);
  const titles = found().map(({ title }) => title);
  // The feed is read after the sync, so both the correction and the withdrawal must have reached
  // the service.
  expect(titles).toContain('Grand concours');
  expect(titles).not.toContain('Nouveau salon');
  // The buyer's phone has seen the old list, so after the restart it must replace what it had and
  // no longer show the withdrawn offer.
  await buyer.restart();
  await openRoute(buyer, 'ReseauTabs', { screen: 'Decouverte' });
  await read(buyer, 'Grand concours');
  expect(await buyer.page.getByText('Nouveau salon').count()).toBe(0);
});
