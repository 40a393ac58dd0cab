/*
 * Follows one demo owner as she buys goods, reads and requests quotes, links a supplier, rates a
 * purchase and opens a recommended cart. The demo data is put into the service's database first,
 * and a single phone then serves the whole file. What one test leaves on that phone or in the
 * database can still be there for the next, so each test begins by opening its own page.
 */
import { addDemoShop } from '../../local-service/demo/shop';
import type { Service } from '../../local-service/service';
import { putIntoCart } from './support/buying';
import { unfitControls } from './support/controls';
import { openDemoOwner } from './support/employees';
import { read } from './support/screen';
import { documentNumber } from './support/texts';
import { loseNextReply, openRoute, openService, type Phone, photograph } from './support/world';

let phone: Phone;
/**
 * Looks `phone` up when called, which is why it can be defined before `beforeAll` has assigned it.
 * `first()` settles for one button when several carry a matching name, where Playwright would
 * otherwise refuse to click.
 */
const button = (name: string | RegExp) => phone.page.getByRole('button', { name }).first();

/** The owner, her shop, and an article that it sells. */
const whoRestocks = (db: Service['db']) =>
  db
    .prepare(
      `SELECT id AS articleId, owner_id AS businessId, body ->> 'created_by_user_id' AS userId FROM records
       WHERE type = 'ARTICLE' AND body ->> 'name' = 'Sucre en morceaux 1 kg'`,
    )
    .get() as Record<'articleId' | 'businessId' | 'userId', string>;

beforeAll(async () => {
  const { db } = await openService();
  await addDemoShop(db);
  phone = await openDemoOwner();
});

test('goods are looked at, put into the cart and ordered; the cart outlives a dead line', async () => {
  const { page } = phone;
  await openRoute(phone, 'Boutique', { slug: 'grossiste-akossombo' });
  const rice = button(/^Riz parfumé 25 kg, /);
  await rice.scrollIntoViewIfNeeded();
  await photograph(phone, 'shop-tiles');
  await putIntoCart(phone, 'Riz parfumé 25 kg');
  await read(phone, 'Panier · 1');
  await photograph(phone, 'shop-cart');
  await button(/^Huile végétale 5 L, /).click();
  await button('Ajouter au panier').waitFor();
  // The button can be visible before the sheet has come to rest; the pause lets it settle before
  // it is photographed and its controls are checked.
  await page.waitForTimeout(400);
  await photograph(phone, 'shop-sheet');
  expect(await unfitControls(page)).toEqual([]);
  await button('Ajouter au panier').click();
  await read(phone, 'Panier · 2');
  await photograph(phone, 'shop-cart2');
  await page.getByRole('button', { name: 'Valider ma commande' }).last().click();
  await read(phone, 'Votre commande');

  // The line is cut before going back, so the count of 2 has to come from the cart kept on the
  // phone.
  await phone.setOnline(false);
  await button('Retour').click();
  await read(phone, 'Panier · 2');
  await phone.setOnline(true);
  for (const tab of ['Avis', 'Infos']) {
    await page.getByRole('tab', { name: tab }).click();
    await photograph(phone, `shop-${tab}`);
  }
});

test('a service has a quote to read, or one to ask for', async () => {
  const { page } = phone;
  await openRoute(phone, 'Boutique', { slug: 'plomberie-express' });
  await button(/^Réparation d'une fuite/).scrollIntoViewIfNeeded();
  await photograph(phone, 'shop-night');
  await button(/^Réparation d'une fuite/).click();
  await page.waitForTimeout(500);
  await photograph(phone, 'shop-night-sheet');
  await button('Voir le devis').click();
  await read(phone, documentNumber('D-2026-PLOM-000001'));
  await photograph(phone, 'shop-quote');
  await button('Retour').click();
  await button(/^Pose d'un robinet/).click();
  await button('Demander le devis').click();
  // The quote that was already there ends in 000001, so the requested one takes the next number.
  // This holds as long as nothing else has made a quote for that shop in the same database.
  await read(phone, documentNumber('D-2026-PLOM-000002'));
  await photograph(phone, 'shop-asked');
});

test('a supplier found on the network is linked to an article, and listed at once', async () => {
  const { page } = phone;
  const { db } = await openService();
  // The row is passed on as the route's parameters, so the column aliases in `whoRestocks` must
  // keep the names that the screen expects.
  await openRoute(phone, 'ReapproEntry', whoRestocks(db));
  await page.getByPlaceholder(/^Nom du fournisseur/).fill('sucre');
  await button(/^Sucre en poudre/).click();
  await read(phone, /^Choisissez un article à relier/);
  await photograph(phone, 'shop-link');
  await button('Relier cet article').click();
  // The link to remove a supplier appears once the article is linked, so waiting for it marks the
  // end of the request.
  await page.getByRole('link', { name: 'Retirer' }).waitFor();
  await read(phone, 'Grossiste Akossombo');
  await photograph(phone, 'shop-linked');
});

test('a purchase is rated from its message, once although the reply is lost, and the next buyer reads it', async () => {
  const { page } = phone;
  const { db } = await openService();
  // Prepared once but run at each opening of the conversation. It takes the first message that
  // carries a review, so the demo data has to supply one.
  const invitation = db.prepare(
    'SELECT conversation_id AS interactionId FROM messages WHERE review IS NOT NULL',
  );
  const openConversation = () =>
    openRoute(phone, 'InteractionDetail', { ...whoRestocks(db), ...(invitation.get() as object) });
  await openConversation();
  await button('Laisser un avis').click();
  await button('4').click();
  await button('Accueil').click();
  await page.getByRole('textbox').first().fill(' Merci Afi ');
  // The first 'Confirmer' loses its reply and the second sends the same rating again, with nothing
  // re-entered in between.
  await loseNextReply(phone, '/submit');
  await button('Confirmer').click();
  await read(phone, /^Connexion impossible/);
  await button('Confirmer').click();
  await read(phone, 'Merci pour votre avis !');
  // The goods could be rated too.
  await button('Retour').click();
  await button('Laisser un avis').click();
  await button('Terminer').click();
  await openConversation();
  await read(phone, 'Avis laissé');

  await openRoute(phone, 'Boutique', { slug: 'maman-riz' });
  // The count in the tab is the proof that two presses made one review: a second stored review
  // would turn it into 2.
  await page.getByRole('tab', { name: 'Avis · 1' }).click();
  await read(phone, 'Accueil — Merci Afi');
  await photograph(phone, 'shop-rated');
});

test('a recommended cart opens by its link', async () => {
  const { page } = phone;
  // Resolving against the current address keeps the origin the phone is on and replaces the path
  // and query, as following a link within the site would.
  await page.goto(new URL('/boutique/maman-riz?rec=DemoPanier1', page.url()).href);
  await button('Payer maintenant').waitFor();
  await photograph(phone, 'shop-recommended');
  await button('Panier recommandé pour vous').click();
  await photograph(phone, 'shop-recommended-folded');
});
