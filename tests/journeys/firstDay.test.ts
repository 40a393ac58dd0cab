/*
 * Leads newcomers through sign-up, first sale, work for others, deposits and a first purchase on a
 * small screen, and checks at each halt that the next step can be seen. Accounts, shops and money
 * that aren't the point of a test are put straight into the service. The check itself is inView,
 * which measures one element against the height of the window, shortened where a keyboard would be
 * open.
 */
import type { Locator } from 'playwright-core';
import { createAccount, hashPassword } from '../../local-service/accounts/accounts';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { putIntoCart } from './support/buying';
import { addArticle, addShop, openSignedIn } from './support/employees';
import { PASSWORD, signIn, typeNewArticle } from './support/people';
import { button, press, read, type } from './support/screen';
import { openPhone, openRoute, openService, type Phone, photograph } from './support/world';

// Where a newcomer stops on the first day, the next step is in view: on a small phone, over the open keyboard where a
// field has the focus.

const SIZE = { width: 360, height: 640 };
/**
 * The keyboard is played by a shorter window: 640 - 300 leaves 340 pixels for the page.
 */
const KEYBOARD = 300;

const link = ({ page }: Phone, name: string) => page.getByRole('link', { name });
/**
 * The same words may also stand on a screen that is hidden, so the first visible match is taken.
 */
const text = ({ page }: Phone, words: string | RegExp) =>
  page.getByText(words).locator('visible=true').first();

async function inView({ page }: Phone, step: Locator, name: string, { keyboard = false } = {}) {
  if (keyboard) await page.setViewportSize({ ...SIZE, height: SIZE.height - KEYBOARD });
  await step.waitFor();
  // What has just appeared may still be moving.
  await page.waitForTimeout(400);
  // The cast holds as long as photograph needs nothing of a Phone but its page.
  await photograph({ page } as Phone, `first-day-${name}`);
  const { y, height } = (await step.boundingBox())!;
  // Read before the window gets its full height back, as the position was measured in the
  // shortened one.
  const bottom = page.viewportSize()!.height;
  if (keyboard) await page.setViewportSize(SIZE);
  // The whole height must fit: with the keyboard, a button 48 high passes at 290 (338 of 340) and
  // fails at 300. The name is in the pair so that a failure tells which step it was.
  expect([name, y >= 0 && y + height <= bottom]).toEqual([name, true]);
}

test('from the password to the first money, the next step is in view', async () => {
  const phone = await openPhone({ viewport: SIZE, theme: 'clair' });
  await type(phone, 'Nom complet', 'Awa Mensah');
  // Small letters only, so the hint has to ask for a capital, a digit and a sign. Without exact,
  // the name would match the field that confirms the password as well.
  await phone.page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill('marche');
  await inView(
    phone,
    text(phone, 'Il faut encore : une majuscule, un chiffre, un signe comme ! ? @ #'),
    'password',
    { keyboard: true },
  );
  await phone.page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill(PASSWORD);
  await read(phone, "C'est bon.");
  await phone.page.getByRole('textbox', { name: 'Confirmez le mot de passe' }).fill(PASSWORD);
  await press(phone, 'Creer mon compte');
  await inView(phone, text(phone, /Notez-le sur un papier\.$/), 'identifier');
  await press(phone, 'Continuer');
  await inView(phone, link(phone, 'Je veux seulement acheter'), 'name', { keyboard: true });
  await type(phone, 'Nom du commerce', 'Chez Awa');
  await press(phone, 'Continuer');
  await button(phone, /^Vendre/).waitFor();

  await openRoute(phone, 'Stock');
  await inView(phone, button(phone, '+ Ajouter un élément'), 'stock-empty');
  await press(phone, '+ Ajouter un élément');
  // Waits for the form to open, which shows that the button led somewhere before the test moves
  // on.
  await phone.page.getByRole('textbox', { name: 'Nom' }).waitFor();
  await openRoute(phone, 'MainTabs');

  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  await press(phone, 'Valider la vente');
  // With force, Playwright clicks without first waiting for the button to be enabled. Nothing has
  // been received yet, and the press must bring up the explanation.
  await button(phone, 'Encaisser').click({ force: true });
  await inView(phone, text(phone, /^Le client doit payer une partie maintenant/), 'nothing-received', {
    keyboard: true,
  });
  await type(phone, 'Montant reçu', '1500');
  // The explanation has to leave the page once the amount is enough, before the sale is closed.
  await text(phone, /^Le client doit payer/).waitFor({ state: 'detached' });
  await press(phone, 'Encaisser');
  await press(phone, 'Envoyer');
  await inView(phone, button(phone, 'Envoyer par WhatsApp ou SMS'), 'no-conversation');

  await openRoute(phone, 'MainTabs');
  await openRoute(phone, 'Stock');
  await inView(phone, button(phone, /^Riz parfumé, /), 'stock-untracked');
});

test('whoever works for somebody gives their number first, over the open keyboard', async () => {
  const { db } = await openService();
  // An account without a shop, made directly in the service, so that signing in leads to the
  // choice of what one does.
  createAccount(db, { firstName: 'Ama', pseudo: 'ama.koffi', password: hashPassword(PASSWORD) });
  const phone = await openPhone({ viewport: SIZE, theme: 'clair' });
  await signIn(phone, 'ama.koffi');
  await link(phone, "Je travaille chez quelqu'un").click();
  const addNumber = link(phone, 'Ajoutez votre numéro pour recevoir vos invitations');
  await inView(phone, addNumber, 'invitations');
  await addNumber.click();
  // The current password is asked for before the number can be changed, so two fields with a
  // keyboard follow each other, each with its own button to check.
  await inView(phone, button(phone, 'Confirmer'), 'own-password', { keyboard: true });
  await type(phone, 'Mot de passe actuel', PASSWORD);
  await press(phone, 'Confirmer');
  await inView(phone, button(phone, 'Enregistrer'), 'own-number', { keyboard: true });
});

test('money, places and deposits lead on as well', async () => {
  const shop = await addShop('Chez Awa');
  // The deposit is tried on a service priced at 5000; the 1000 typed below is a part of that.
  const service = await addArticle(shop, { name: 'Tresses', selling_price: 5000, article_type: 'SERVICE' });
  const owner = await openSignedIn(shop, { viewport: SIZE, theme: 'clair' });
  const person = { businessId: shop.businessId, userId: shop.ownerId };
  await openRoute(owner, 'BusinessBalance', { businessId: shop.businessId });
  await inView(owner, text(owner, /^Ici vient l'argent de vos ventes en ligne/), 'balance');
  await openRoute(owner, 'LocationPicker', { ...person, mode: 'personal' });
  // The place is opened in personal mode, and the link must lead on to the place of the shop.
  await inView(owner, link(owner, 'Placer mon commerce'), 'place');
  await link(owner, 'Placer mon commerce').click();
  await read(owner, 'Position précise du commerce');
  await openRoute(owner, 'MainTabs');
  await openRoute(owner, 'Article', { ...person, articleId: service });
  await press(owner, /^Acompte pour réserver/);
  await type(owner, 'Prix de réservation', '1000');
  await inView(owner, owner.page.getByRole('textbox', { name: 'Prix de réservation' }), 'deposit');
});

test('whoever buys learns what is missing, adds money, and finds the order', async () => {
  const { db } = await openService();
  // The boutique is active and has a slug, because the buyer opens it by that slug and not by an
  // id.
  const seller = await addShop('Grossiste', {
    status: 'ACTIVE',
    boutique_active: 1,
    boutique_slug: 'grossiste-1',
  });
  await addArticle(seller, { name: 'Riz parfumé', selling_price: 1500 });
  const buyer = await addShop('Chez Kofi');
  const phone = await openSignedIn(buyer, { viewport: SIZE, theme: 'clair' });
  await openRoute(phone, 'Boutique', { slug: 'grossiste-1' });
  await putIntoCart(phone, 'Riz parfumé');
  await press(phone, 'Valider ma commande');
  await read(phone, /^Solde 0/);
  // Pressed while no day is chosen and the balance is 0. The missing day is what has to be named,
  // and force lets the click through even if the button is disabled.
  await button(phone, 'Valider ma commande').click({ force: true });
  await inView(phone, text(phone, 'Choisissez un jour.'), 'day');
  // The money is booked in the service behind the phone's back. Going to the page for adding money
  // and back is what makes the new balance show.
  giveMoney(db, accounts.wallet(buyer.ownerId), 5000);
  await press(phone, 'Ajouter de l’argent');
  await press(phone, 'Retour');
  // Matches the beginning of the 5 000, whatever parts the thousands. It covers the rice at 1500,
  // so a day is all that is still lacking.
  await read(phone, /^Solde 5/);
  await press(phone, 'Demain');
  await press(phone, /^Payer · /);
  await inView(phone, link(phone, 'Voir ma commande'), 'order');
  await link(phone, 'Voir ma commande').click();
  await read(phone, 'Commande reçue');
});
