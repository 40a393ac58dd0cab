/*
 * Walks through the map of shops in a real browser, with the phone's place given by the context
 * options. A neighbourhood is put into the service first, and both tests look at it as the same
 * buyer. The first searches, goes offline, restarts and moves the map by hand; the second puts a
 * new shop on the map with one phone and finds it with another.
 */
import type { BrowserContextOptions } from 'playwright-core';
import { addNeighbourhood, DEMO_PLACE } from '../../local-service/network/neighbourhood';
import { unfitControls } from './support/controls';
import { addShop, openSignedIn, type ServerShop } from './support/employees';
import { press, read } from './support/screen';
import { openRoute, openService, type Phone, photograph, syncNow } from './support/world';

const HERE: BrowserContextOptions = { geolocation: DEMO_PLACE, permissions: ['geolocation'] };

async function openMap(shop: ServerShop, options: BrowserContextOptions): Promise<Phone> {
  const phone = await openSignedIn(shop, options);
  await openRoute(phone, 'DecouverteCarte');
  return phone;
}

/** Looks by hand at more of the world, and there farther north. */
async function lookNorth({ page }: Phone): Promise<void> {
  await page.mouse.move(195, 600);
  // Scrolling down zooms out. The pause lets each turn take effect before the next one.
  for (let turn = 0; turn < 4; turn++) {
    await page.mouse.wheel(0, 800);
    await page.waitForTimeout(400);
  }
  await page.mouse.down();
  // Dragging the map 150 pixels down brings what lies farther north into view.
  await page.mouse.move(195, 750, { steps: 10 });
  // Without a rest the map would glide on.
  await page.waitForTimeout(300);
  await page.mouse.up();
}

let buyer: ServerShop;
beforeAll(async () => {
  addNeighbourhood((await openService()).db);
  // So far north that its pin leaves the one in the middle free.
  buyer = await addShop('Chez Awa', { ...DEMO_PLACE, latitude: DEMO_PLACE.latitude + 0.04 });
});

test('a business is found by name and by hand, and again without a line after a restart', async () => {
  const phone = await openMap(buyer, HERE);
  const { page } = phone;
  await read(phone, /^6 commerce/);
  await photograph(phone, 'map');
  expect(await unfitControls(page)).toEqual([]);
  // Typed without the accent and without the first word, it must still find 'Atelier Couture
  // Grâce'.
  await page.getByPlaceholder('Chercher un commerce...').fill('couture grace');
  await photograph(phone, 'map-search');
  await press(phone, 'Atelier Couture Grâce');
  await read(phone, 'Services');
  await photograph(phone, 'map-sheet');
  await press(phone, 'Voir la Boutique');
  await read(phone, "Cette Boutique n'existe pas ou n'est plus active.");

  // Cut off before the restart, so the six shops can only come from what the phone has kept. The
  // line returns before a shop's own page is opened.
  await phone.setOnline(false);
  await phone.restart();
  await openRoute(phone, 'DecouverteCarte');
  await read(phone, /^6 commerce/);
  await phone.setOnline(true);
  await lookNorth(phone);
  await press(phone, 'Marché frais de Tsévié');
  await photograph(phone, 'map-moved');
  await press(phone, 'Voir la Boutique');
  await read(phone, 'Tomates 1 kg');
  await phone.close();
});

test('a shop that has just been put on the map is found there by another phone', async () => {
  const shop = await addShop('Savonnerie Bè', { status: 'ACTIVE' });
  const seller = await openSignedIn(shop, HERE);
  await openRoute(seller, 'LocationPicker', { businessId: shop.businessId, userId: shop.ownerId });
  await press(seller, 'Confirmer cette position');
  await press(seller, 'OK');
  // Without this the new place might still wait on the seller's phone when the buyer looks.
  await syncNow(seller);

  // Its map opens in another country.
  const other = await openMap(buyer, { permissions: [] });
  await read(other, /^3 commerce/);
  await other.close();
  // The same buyer again, now with a place: that of the seller, where the new shop was put.
  const near = await openMap(buyer, HERE);
  await press(near, 'Savonnerie Bè');
  await read(near, 'Itinéraire');
  await near.close();
});
