/*
 * Searches, offers and conversations on the network are tried from one shop placed amid a demo
 * neighbourhood. The neighbourhood, its offers and that shop are made once and shared, while each
 * test signs in on a phone of its own, so what one test stores on the service is still there for
 * the next. The chosen identity matters throughout: it decides who may search and which
 * conversations are listed.
 */
import type { BrowserContextOptions } from 'playwright-core';
import { setMember } from '../../local-service/access';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { addNeighbourhood, DEMO_PLACE, neighbourId } from '../../local-service/network/neighbourhood';
import { addNeighbourOffers } from '../../local-service/offers/demo';
import { unfitControls } from './support/controls';
import { addShop, openSignedIn, type ServerShop } from './support/employees';
import { readGuide } from './support/people';
import { press, read } from './support/screen';
import { openRoute, openService, type Phone, photograph, syncNow } from './support/world';

/**
 * Both parts are needed: the permission lets the page ask for a position, and the geolocation is
 * the answer it gets.
 */
const HERE: BrowserContextOptions = { geolocation: DEMO_PLACE, permissions: ['geolocation'] };

const write = ({ page }: Phone, need: string) => page.getByPlaceholder(/^Un plombier/).fill(need);

async function openNetwork(shop: ServerShop, options: BrowserContextOptions): Promise<Phone> {
  const phone = await openSignedIn(shop, options);
  await press(phone, 'Réseau SORIMO');
  return phone;
}

/**
 * The tests share this owner as well as the shop: the third one makes the same person an employee
 * elsewhere, so later tests run with that job in place.
 */
let shop: ServerShop;
beforeAll(async () => {
  const { db } = await openService();
  addNeighbourhood(db);
  addNeighbourOffers(db);
  shop = await addShop('Chez Awa', { ...DEMO_PLACE, phone_number: '+22890010203' });
});

test('two needs in one search, then one that is looked for farther and farther away', async () => {
  const phone = await openNetwork(shop, HERE);
  await readGuide(phone);
  // The comma separates two needs, and each must bring its own result from a single search.
  await write(phone, 'du riz, un plombier');
  await read(phone, 'DU RIZ');
  await read(phone, 'Plomberie Express');
  await photograph(phone, 'network-search');
  expect(await unfitControls(phone.page)).toEqual([]);
  await press(phone, 'Restaurant');
  // The restaurant is waited for before the plumber is counted, because count() looks at once and
  // could still see the list from before the filter.
  await read(phone, 'Maquis La Terrasse');
  expect(await phone.page.getByText('Plomberie Express').count()).toBe(0);
  await press(phone, 'Toutes catégories');

  await press(phone, "Changer d'identité");
  // From here the search runs as the shop. The favourite is thus marked under one identity and,
  // after the restart, looked for under the person's own.
  await press(phone, 'Chez Awa');
  await write(phone, 'iphone 13');
  // Each step widens the previous search, from 50 km to the country to the whole network, and the
  // wanted shop is read only after the last.
  await press(phone, 'Chercher plus loin (50 km)');
  await press(phone, 'Chercher dans mon pays');
  await press(phone, 'Chercher dans tout le réseau mondial');
  await read(phone, 'Ganhi Téléphones');
  await press(phone, 'Voir ce commerce');
  await read(phone, 'Iphone 13 reconditionné');
  await press(phone, 'Favori');
  // The favourite is synced before the restart so that no pending change is at stake there.
  await syncNow(phone);

  await phone.restart();
  await press(phone, 'Réseau SORIMO');
  await press(phone, "Changer d'identité");
  await press(phone, /\(Moi\)/);
  await read(phone, 'Vos favoris');
  await press(phone, 'Ganhi Téléphones');
  await read(phone, 'Iphone 13 reconditionné');
  // The guide was read at the start of this test; its welcome must not return on the same phone
  // after a restart.
  expect(await phone.page.getByText('Bienvenue sur le Réseau SORIMO').count()).toBe(0);
  await phone.close();
});

// The two rows fail differently: one phone lacks the permission, the other has it but gets no
// position. Each must show its own message. The first column serves the test's title alone.
test.each([
  ['refused', { permissions: [] }, /^Permission de localisation refusée/],
  ['never found', { permissions: ['geolocation'] }, 'La recherche a échoué. Réessayez.'],
])('a search while the position is %s says so; offers are there all the same', async (_, options, text) => {
  const phone = await openNetwork(shop, options);
  // In Playwright, null makes the position unavailable, which is not the same as a refused
  // permission.
  await phone.page.context().setGeolocation(null);
  await readGuide(phone);
  await press(phone, 'Un plombier');
  await read(phone, text);
  await photograph(phone, 'network-no-position');
  // Offers are opened on the same phone after the failed search, which shows that they do not wait
  // for a position.
  await press(phone, 'Découverte');
  await read(phone, 'Riz et huile à petit prix');
  await phone.close();
});

test('as somebody who may not search one still has conversations, here and at home', async () => {
  const { db } = await openService();
  const employer = await addShop('Tissus Kofi');
  // The shop's owner also becomes a seller at another shop, without permissions. This gives one
  // person an identity that is refused the search.
  setMember(db, {
    businessId: employer.businessId,
    person: shop.identifier,
    role: 'SELLER',
    permissions: [],
  });
  // The conversation belongs to the employer and not to the person, which is what makes the two
  // lists differ at the end.
  findOrStartConversation(db, { from: employer.businessId, to: neighbourId('Dantokpa Pagnes') });

  const phone = await openNetwork(shop, HERE);
  await readGuide(phone);
  await press(phone, "Changer d'identité");
  await press(phone, 'Tissus Kofi');
  await read(phone, 'Accès non autorisé');
  await photograph(phone, 'network-denied');
  await press(phone, 'Messages');
  await read(phone, 'Dantokpa Pagnes');
  await press(phone, 'Retour');
  await phone.page.getByRole('button', { name: /^Vendre/ }).waitFor();
  // One set of main tabs, not a second one on top of the network.
  expect(await phone.page.locator('[aria-label="Changer d\'identité"]').count()).toBe(0);
  await press(phone, 'Messages');
  await read(phone, 'Dantokpa Pagnes');

  // On the network the list is that of the chosen identity, at home that of all.
  await press(phone, 'Réseau SORIMO');
  await press(phone, "Changer d'identité");
  await press(phone, /\(Moi\)/);
  await press(phone, 'Messages');
  // As themselves the person has no conversation here. One step back, at home, the employer's is
  // listed again, though the identity chosen on the network has not been changed.
  await read(phone, "Aucune conversation pour l'instant.");
  await press(phone, 'Retour');
  await press(phone, 'Messages');
  await read(phone, 'Dantokpa Pagnes');
  await phone.close();
});

test('offers by their kind, opened, and there without a line after a restart', async () => {
  const phone = await openNetwork(shop, HERE);
  await readGuide(phone);
  await press(phone, 'Découverte');
  await read(phone, 'Riz et huile à petit prix');
  await photograph(phone, 'network-offers');
  expect(await unfitControls(phone.page)).toEqual([]);
  // The pattern is tied to the end of the label, so something may stand before the word.
  await press(phone, /Événement$/);
  await read(phone, 'Foire des vivres');
  // Counting after the fair has appeared makes sure the filtered list is the one being looked at.
  expect(await phone.page.getByText('Riz et huile à petit prix').count()).toBe(0);
  await press(phone, /^Foire des vivres/);
  await read(phone, /^Dégustations/);

  await phone.setOnline(false);
  // Both the list and the opened offer were seen online above; after this restart they have to
  // come from what the phone kept.
  await phone.restart();
  await press(phone, 'Réseau SORIMO');
  await press(phone, 'Découverte');
  await press(phone, /^Foire des vivres/);
  await read(phone, /^Dégustations/);
  await phone.close();
});

test('a shop that has just said where it stands is found by another phone', async () => {
  // Unlike the shared shop, this one is made without a position, so it has to be given from the
  // phone.
  const newShop = await addShop('Savonnerie Bè');
  const seller = await openSignedIn(newShop, HERE);
  await openRoute(seller, 'LocationPicker', { businessId: newShop.businessId, userId: newShop.ownerId });
  await press(seller, 'Confirmer cette position');
  await press(seller, 'OK');
  // Until this is done the position may exist on the seller's phone alone, where the buyer's
  // search can't find it.
  await syncNow(seller);

  const buyer = await openNetwork(shop, HERE);
  await readGuide(buyer);
  await write(buyer, 'savonnerie');
  await read(buyer, 'Savonnerie Bè');
});
