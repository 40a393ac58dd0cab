/*
 * Tries taps, swipes and drags with real touch input on one demo shop. The phone is opened once
 * and shared, so each test starts from what the one before left behind, goes to its own screen
 * first, and has to undo settings such as being offline. Movement is judged by comparing bounding
 * boxes before and after.
 */
import type { Page } from 'playwright-core';
import { addDemoShop } from '../../local-service/demo/shop';
import { screenParams } from '../../scripts/screenParams';
import type { RouteName } from '../../src/navigation/params';
import { openDemoOwner } from './support/employees';
import { swipe } from './support/finger';
import { read } from './support/screen';
import { openRoute, openService, type Phone, syncNow, waitUntil } from './support/world';

// What the finger touches, and what it only passes over.

let phone: Phone;
let page: Page;

/**
 * The parameters are looked up in the service's database, so that the route shows a record that
 * exists there.
 */
const open = async (route: RouteName) =>
  openRoute(phone, route, screenParams((await openService()).db, route));
const button = (name: string | RegExp) => page.getByRole('button', { name });

beforeAll(async () => {
  await addDemoShop((await openService()).db);
  phone = await openDemoOwner();
  page = phone.page;
});

test('an amount typed into a filled field takes the place of what stood there', async () => {
  await open('DebtDetail');
  const amount = page.getByRole('textbox', { name: /^Montant reçu/ });
  await amount.tap();
  // Typing puts digits where the caret stands and doesn't clear the field by itself. Exactly 200 F
  // comes out only if the tap has selected the old amount.
  await page.keyboard.type('200');
  await button('Encaisser').tap();
  await read(phone, 'Montant encaissé : 200 F');
});

test('a swipe over a slider scrolls the page, and only a tap or a sideways drag changes the terms', async () => {
  await open('BoutiqueManage');
  await button(/^Livraison dans le quartier/).tap();
  const refund = page.getByRole('slider', { name: /il récupère/ });
  const top = async () => (await refund.boundingBox())!.y;
  const isAt = (percent: string) => read(phone, percent, { exact: true });
  await refund.scrollIntoViewIfNeeded();
  // Lets the scrolling settle, or the position taken next would already be out of date.
  await page.waitForTimeout(400);
  const before = await top();
  // Mostly upwards: the page has to move by more than 50 pixels while the slider stays at 0%. The
  // next swipe has the opposite proportions, 400 across and 10 down, and must set the value.
  await swipe(phone, refund, { down: -120, across: 10, at: 0.7 });
  await waitUntil(async () => (await top()) < before - 50);
  await isAt('0%');
  await swipe(phone, refund, { across: 400, down: 10, at: 0.3 });
  await isAt('100%');
  // Measured again because the page has scrolled since; the middle of the slider stands for 50%.
  const box = (await refund.boundingBox())!;
  await page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2);
  await isAt('50%');
});

test('each dot of a time range moves its own end, however close they lie', async () => {
  await open('Calendar');
  await button('Bloquer un créneau').tap();
  const dot = (name: string) => page.getByRole('slider', { name });
  // The range starts as 09:00 to 10:00. An upward swipe on the end changes nothing, then the start
  // moves alone (09:00 goes, 10:00 stays), and at last the end moves too.
  await swipe(phone, dot('Fin'), { down: -100 });
  await read(phone, '10:00', { exact: true });
  await swipe(phone, dot('Début'), { across: -60 });
  await read(phone, '10:00', { exact: true });
  await page.getByText('09:00', { exact: true }).waitFor({ state: 'hidden' });
  await swipe(phone, dot('Fin'), { across: 60 });
  await page.getByText('10:00', { exact: true }).waitFor({ state: 'hidden' });
});

test('a cart is not thrown away by one touch, and one as it was opened asks nothing', async () => {
  // Screens beneath the open one may have a "Retour" too; the last in the page is taken. The
  // locator is resolved at each tap, so it can be made before the screen opens.
  const back = button('Retour').last();
  await open('Vente');
  await button(/^Riz/).first().tap();
  await back.tap();
  await button('Continuer la vente').tap();
  await button('Valider la vente').waitFor();
  await page.waitForTimeout(400);
  await back.tap();
  await button('Abandonner').tap();
  await button('Valider la vente').waitFor({ state: 'hidden' });
});

test('the articles at home stay under the finger while the phone tells of unsent work', async () => {
  const openHome = () => openRoute(phone, 'MainTabs', { screen: 'Accueil' });
  const article = button(/^Pain sucré/).first();
  const top = async () => (await article.boundingBox())!.y;
  const news = page.getByText(/^(Hors connexion|Envoi de)/);
  await openHome();
  await syncNow(phone);
  // The line about unsent work must be gone before the first measurement, or both positions would
  // be taken with it in view and prove nothing.
  await news.waitFor({ state: 'hidden' });
  const before = await top();
  await phone.setOnline(false);
  await article.tap();
  await button('Valider la vente').tap();
  await page.getByRole('textbox', { name: 'Montant reçu' }).fill('250');
  // The button lies where the last one was: pressed at once, it would count as the second half of a double tap.
  await page.waitForTimeout(400);
  await button('Encaisser').tap();
  await read(phone, 'Paiement complet');
  await openHome();
  await news.waitFor();
  expect(await top()).toBe(before);
  // The next test uses the same phone and needs the service.
  await phone.setOnline(true);
});

test('the page scrolls again after somebody was dragged out of the tree', async () => {
  await page.setViewportSize({ width: 390, height: 640 });
  // The function given to Promise runs at once, so answer is already the real resolve before
  // anything reads it.
  let answer = () => {};
  const isHeld = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/pedigree-node', async (route) => {
    // The request waits here until the finger is down, so that the reply redraws the person in the
    // middle of the drag.
    await isHeld;
    await route.fallback();
  });
  await open('MonPedigree');
  const tree = page.getByTestId('pedigree-window');
  const someone = tree.getByRole('button').first();
  await someone.waitFor();
  // What is known of them comes while the finger holds them.
  const isTouched = page.evaluate(
    () => new Promise<void>((resolve) => addEventListener('touchstart', () => resolve(), { once: true })),
  );
  // The touch releases the reply, and the swipe runs on meanwhile. Awaiting the touch before
  // starting the swipe would wait forever.
  await Promise.all([isTouched.then(answer), swipe(phone, someone, { down: -430 })]);
  const before = (await tree.boundingBox())!.y;
  // This swipe starts outside the tree, so it has to scroll the page: the tree must rise by more
  // than 50 pixels.
  await swipe(phone, page.getByText(/^Glisser pour se déplacer/), { down: -150 });
  await waitUntil(async () => (await tree.boundingBox())!.y < before - 50);
});
