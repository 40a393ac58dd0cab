/*
 * Checks that the frame around the screens holds when a screen has bad data or none. One signed-in
 * phone, made before the tests with room taken by three system buttons, serves both of them, so
 * each starts from wherever the one before left the app. Controls hidden under those buttons are
 * gathered screen by screen and judged together at the end.
 */
import type { RouteName } from '@/navigation/params';
import { routes, SIGN_IN_ROUTES } from '@/navigation/routes';
import { coveredControls } from './support/controls';
import { addShop, openSignedIn, type ServerShop } from './support/employees';
import { openRoute, type Phone, photograph, THREE_BUTTONS } from './support/world';

const BROKEN = "Cette page n'a pas pu s'afficher.";

let shop: ServerShop;
let phone: Phone;
beforeAll(async () => {
  shop = await addShop('Chez Awa');
  phone = await openSignedIn(shop, { ownBars: THREE_BUTTONS });
});

/**
 * Several screens can hold the same text at once, so both helpers look at visible elements and
 * settle on one: the first for texts, the last for buttons.
 */
const shown = (text: string | RegExp) => phone.page.getByText(text).locator('visible=true').first();
const press = (name: string | RegExp) =>
  phone.page.getByRole('button', { name }).locator('visible=true').last().click();

test('a reply that can’t be drawn breaks one tab, until the service has a better one', async () => {
  // The null entry is what can't be drawn. The route handler reads this same array on every
  // request, so the pop() further down is enough to make the next reply a good one.
  const offers = [{ id: 'fair', type: 'EVENT', title: 'Foire des vivres', business_name: 'Grossiste' }, null];
  await phone.page.route('**/opportunities/discover*', (route) =>
    route.fulfill({ json: { opportunities: offers } }),
  );
  await openRoute(phone, 'ReseauTabs', { screen: 'Decouverte' });
  await shown(BROKEN).waitFor();
  await photograph(phone, 'broken-tab');
  await press('Messages');
  await shown("Aucune conversation pour l'instant.").waitFor();
  await press('Découverte');
  offers.pop();
  await press('Réessayer');
  await shown('Foire des vivres').waitFor();
});

test('whatever screen is opened with nothing to show, the way back stays, and all of it clear of the phone’s own buttons', async () => {
  // Screens are opened without parameters, the hardest case for them. The tabs are left out here
  // because the second loop opens them one at a time.
  const names = (Object.keys(routes) as RouteName[]).filter(
    (name) => ![...SIGN_IN_ROUTES, 'Bootstrap', 'MainTabs'].includes(name),
  );
  const covered: string[] = [];
  const look = async (name: string) =>
    covered.push(
      ...(await coveredControls(phone.page, THREE_BUTTONS)).map((control) => `${name}: ${control}`),
    );
  for (const name of names) {
    // Returning to the main tabs before each screen keeps the previous one, possibly broken, from
    // being what the next is opened on.
    await openRoute(phone, 'MainTabs');
    await openRoute(phone, name);
    await look(name);
    // A screen that couldn't be drawn must still offer its way back: the click fails the test if
    // no such button can be pressed.
    if (await shown(BROKEN).isVisible()) await press('Retour');
  }
  for (const screen of ['Messagerie', 'Dashboard', 'Clients', 'More', 'Accueil']) {
    await openRoute(phone, 'MainTabs', { screen });
    await look(screen);
  }
  // Comparing the whole list with an empty one makes a failure name each covered control along
  // with its screen.
  expect(covered).toEqual([]);
  await press(/^Vendre/);
  await shown('+ Nouvel article').waitFor();
});
