/*
 * Drives the profile, account and location screens and checks the outcome on a second phone, at
 * the next sign-in or in the service's records. The helpers move a phone between states: `enter`
 * for a first sign-in, then `signOut` and `enterAgain` when the person changes, because signing
 * out leads to a different screen. Work done without a line stays on the phone at first, so the
 * tests restore the line and call `syncNow` before they look for it elsewhere.
 */
import { listRecords } from '../../local-service/records';
import { addShop, type ServerShop } from './support/employees';
import { tapTwice } from './support/finger';
import { PASSWORD, signIn, typeNewArticle, typeSentCode } from './support/people';
import { button, press, read, type } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

/**
 * The selling button stands for a finished sign-in; the helpers wait for it so that a test does
 * not open a route halfway through.
 */
const ready = (phone: Phone) => button(phone, /^Vendre/).waitFor();

async function enter(phone: Phone, { identifier }: ServerShop, password?: string): Promise<void> {
  await signIn(phone, identifier, password);
  await ready(phone);
}

/**
 * `more` is spread last, so a key in it would win over the shop's own ids.
 */
const open = (phone: Phone, route: string, { businessId, ownerId }: ServerShop, more?: object) =>
  openRoute(phone, route, { businessId, userId: ownerId, ...more });

/**
 * Ends once the phone-number form is visible. `enterAgain` and the sign-in with a new number both
 * start from that form.
 */
async function signOut(phone: Phone, shop: ServerShop): Promise<void> {
  await open(phone, 'Settings', shop);
  await press(phone, 'Se déconnecter');
  await press(phone, 'Confirmer la déconnexion');
  await phone.page.getByRole('textbox', { name: 'Numéro de téléphone' }).waitFor();
}

/** From the screen that signing out leads to. */
async function enterAgain(phone: Phone, { identifier }: ServerShop): Promise<void> {
  await phone.page.getByRole('link', { name: 'Se connecter avec un identifiant' }).click();
  await type(phone, 'Identifiant de connexion', identifier);
  await type(phone, 'Mot de passe', PASSWORD);
  await press(phone, 'Se connecter');
  await ready(phone);
}

test('a profile and its hours, changed without a line, arrive on the other phone', async () => {
  const shop = await addShop('Chez Awa');
  const [first, second] = await Promise.all([openPhone(), openPhone()]);
  await Promise.all([enter(first, shop), enter(second, shop)]);
  await first.setOnline(false);
  await open(first, 'BusinessProfile', shop);
  await press(first, 'Modifier le profil');
  await type(first, 'Ville', 'Lomé');
  await tapTwice(first, first.page.getByRole('switch', { name: 'Lundi' }), 120);
  await photograph(first, 'profile-editor');
  await press(first, 'Enregistrer');
  // Read while the line is still cut, so the new hours have to come from what the phone saved
  // itself.
  await read(first, '8h–19h');
  await first.setOnline(true);
  await syncNow(first);

  await open(second, 'BusinessProfile', shop);
  await read(second, '8h–19h');
  await read(second, /Commerce · Lomé/);
  await Promise.all([first.close(), second.close()]);
});

test('one phone, two people: what the first sold without a line waits for them alone', async () => {
  const [awa, efua] = [await addShop('Chez Awa'), await addShop('Chez Efua')];
  const phone = await openPhone();
  await enter(phone, awa);
  // Cut before the article and the sale are made, so both are still waiting on the phone when
  // their owner signs out.
  await phone.setOnline(false);
  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  await payAtTill(phone, '1500');
  await press(phone, 'Nouvelle vente');
  await signOut(phone, awa);
  await phone.setOnline(true);

  const { db } = await openService();
  // Queries the database afresh at each call and counts for the first shop, whoever is signed in
  // on the phone.
  const sales = () => listRecords(db, 'SALE', awa.businessId);
  await enterAgain(phone, efua);
  // The line is back and the first owner's sale is still on the phone, so this sync is where it
  // could leave under the wrong person. The service must still count 0 sales, and the article must
  // not show on the second owner's screen.
  await syncNow(phone);
  expect(await phone.page.getByText('Riz parfumé').count()).toBe(0);
  expect(sales()).toHaveLength(0);

  await signOut(phone, efua);
  await enterAgain(phone, awa);
  await syncNow(phone);
  expect(sales()).toHaveLength(1);
  await phone.close();
});

test('a new number and a new password are what one signs in with', async () => {
  const shop = await addShop('Chez Awa');
  const phone = await openPhone();
  await enter(phone, shop);
  await open(phone, 'Settings', shop);
  await press(phone, /^Mot de passe/);
  await type(phone, 'Mot de passe actuel', PASSWORD);
  await type(phone, 'Nouveau mot de passe', 'Lagune2026!');
  await type(phone, 'Confirmez le mot de passe', 'Lagune2026!');
  await press(phone, 'Confirmer');
  // The password form has to be gone before going on, because the phone form has a 'Confirmer' of
  // its own that is pressed next.
  await button(phone, 'Confirmer').waitFor({ state: 'detached' });

  await press(phone, /^Téléphone/);
  // The password set a moment ago is already the current one here, within the same session.
  await type(phone, 'Mot de passe actuel', 'Lagune2026!');
  await press(phone, 'Confirmer');
  await type(phone, 'Numéro de téléphone', '90112277');
  await photograph(phone, 'phone-change');
  await press(phone, 'Enregistrer');
  await typeSentCode(phone, '90112277');
  await press(phone, 'Enregistrer');
  await button(phone, /^Téléphone, .*90112277/).waitFor();
  await phone.page.getByRole('link', { name: 'Annuler' }).click();

  await signOut(phone, shop);
  // Typed by hand instead of through `enterAgain`, which would use the identifier and the old
  // password.
  await type(phone, 'Numéro de téléphone', '90112277');
  await press(phone, 'Continuer');
  await type(phone, 'Votre mot de passe', 'Lagune2026!');
  await press(phone, 'Continuer');
  await ready(phone);
  await phone.close();
});

test('a form that is sent after the session has ended says so', async () => {
  const shop = await addShop('Chez Awa');
  const phone = await openPhone();
  await enter(phone, shop);
  const { db } = await openService();
  // Ends the owner's sessions at the service while the phone still believes it is signed in. The
  // settings screens go on opening, and the test expects the message once the new number is sent.
  db.prepare('DELETE FROM tokens WHERE user_id = ?').run(shop.ownerId);
  await open(phone, 'Settings', shop);
  await press(phone, /^Téléphone/);
  await type(phone, 'Mot de passe actuel', PASSWORD);
  await press(phone, 'Confirmer');
  await type(phone, 'Numéro de téléphone', '90112288');
  await press(phone, 'Enregistrer');
  await read(phone, 'Session expirée, reconnectez-vous.');
  await photograph(phone, 'session-ended');
  await phone.close();
});

const here = { latitude: 6.1319, longitude: 1.2228 };
/**
 * No sources and one plain background layer, so the map can draw without fetching any tiles.
 */
const style = {
  version: 8,
  sources: {},
  layers: [{ id: 'ground', type: 'background', paint: { 'background-color': '#AACCEE' } }],
};

// `answers` decides two things: whether the style request is fulfilled or aborted, and which
// starting point the saved position is compared with.
test.each([
  ['with its streets', { geolocation: here, permissions: ['geolocation'] }, true],
  ['without a line, the position refused', { permissions: [] }, false],
])('a business is put on the map: %s', async (name, options, answers) => {
  const shop = await addShop('Chez Awa');
  const phone = await openPhone(options);
  await enter(phone, shop);
  // Counts style requests. One is expected in both cases, so an aborted request must not be tried
  // again.
  let asked = 0;
  await phone.page.route('**/maps/styles/liberty', (route) => {
    asked++;
    // The header lets the page read the reply although the style is asked of another origin.
    return answers
      ? route.fulfill({ json: style, headers: { 'access-control-allow-origin': '*' } })
      : route.abort();
  });
  await open(phone, 'LocationPicker', shop);
  await read(phone, "Touchez la carte pour déplacer l'épingle");
  const map = phone.page.locator('.maplibregl-canvas');
  await map.waitFor();
  // The position is measured from the canvas's top left corner, so the pin moves north and west of
  // the centre: latitude goes up and longitude goes down.
  await map.click({ position: { x: 60, y: 60 } });
  await photograph(phone, `map ${name}`);
  await press(phone, 'Confirmer cette position');
  await read(phone, 'Position enregistrée');
  await press(phone, 'OK');
  await syncNow(phone);
  expect(asked).toBe(1);

  const { db } = await openService();
  const saved = listRecords(db, 'BUSINESS', shop.businessId)[0]!;
  // With the position refused, the map is expected to open at a fixed point instead of at `here`.
  const start = answers ? here : { latitude: 6.3703, longitude: 2.3912 };
  // Up and left of where the map opened, and near it.
  expect(Number(saved.latitude)).toBeGreaterThan(start.latitude);
  expect(Number(saved.longitude)).toBeLessThan(start.longitude);
  // One digit of precision allows a difference below 0.05. From 6.1319 the saved latitude must
  // therefore lie above 6.1319 and below 6.1819.
  expect(Number(saved.latitude)).toBeCloseTo(start.latitude, 1);
  await phone.close();
});
