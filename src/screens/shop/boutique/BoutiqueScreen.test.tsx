/*
 * Opens the shop's screen against a local service and checks what a buyer or a trader then sees.
 * Tests use service.fail to lose, delay or rewrite replies, and long presses on tiles to fill the
 * cart. The shops are laid into the service once for all tests, while the phone's database is
 * emptied before each. Another screen that opens appears as a text, its name followed by its
 * params as JSON, which the tests cut and parse to see what was handed over.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import type { BoutiqueParams } from '@/navigation/params/shop';
import { getLinkedShop } from '@/navigation/shopLinks';
import { createArticle } from '@/services/catalogue/articles';
import { getSupplierLinksForArticle } from '@/services/catalogue/supplierLinks';
import { createToken } from '../../../../local-service/accounts/accounts';
import { addNeighbourhood, neighbourId } from '../../../../local-service/network/neighbourhood';
import { dressShops } from '../../../../local-service/shop/demo';
import { addRecommendation } from '../../../../local-service/shop/recommendations';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { addPerson } from '../../../../tests/support/servicePerson';
import { BoutiqueScreen } from './BoutiqueScreen';

const service = withService();
const SLUG = 'grossiste-akossombo';
const SELLER = 'Grossiste Akossombo';
const DATA = `/boutique/${SLUG}/data`;
/**
 * Only the start of the label: price and quantity follow it, so the tile is still found once some
 * of it is in the cart.
 */
const WATER = /^Eau minérale/;

beforeAll(() => {
  addNeighbourhood(service.db);
  dressShops(service.db);
});
// Leaves service.db alone, where the shops from beforeAll have to last for the whole run.
beforeEach(emptyDatabase);
// Also runs after a test that failed, so that its broken replies don't reach the next one.
afterEach(() => service.recover());

const openShop = (params: Partial<BoutiqueParams> = {}, session = {}) =>
  openScreen('Boutique', BoutiqueScreen, { params: { slug: SLUG, ...params }, session });
/**
 * Puts one piece into the cart, as a long press on a tile adds it. The search for the tile waits
 * until the shop has loaded.
 */
const hold = async (name: RegExp) => {
  const tile = await screen.findByRole('button', { name });
  fireEvent(tile, 'longPress');
};
/**
 * Sends the event of the phone's back key. The callback is async so that act also waits for what
 * the event sets going.
 */
const comeBack = () => act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
/**
 * Real time, and longer than the 100 ms by which the promotion test delays a reply: anything
 * shorter would check the cart before that load is in.
 */
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 150)));

test('a dead line says so and can be tried again; later it takes neither the shop nor the cart away', async () => {
  const slug = 'maman-riz';
  service.fail({ path: `/boutique/${slug}/data`, lose: 'reply' });
  openShop({ slug });
  expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
  service.recover();
  await press('Réessayer');
  await hold(/^Maïs blanc/);
  expect(screen.getByText('Panier · 1')).toBeTruthy();

  // A reply cut in half, a server error, and a 404 that carries a web page. The last isn't the
  // service's word that the shop doesn't exist, so it mustn't close the shop either.
  for (const failure of [
    { lose: 'half' as const },
    { status: 500 as const },
    { status: 404 as const, body: '<p>' },
  ]) {
    service.recover();
    // Set before the checkout opens, so that it meets the load that follows on coming back.
    service.fail({ path: `/boutique/${slug}/data`, ...failure });
    // The button can stand twice, in the page and in the bar; the last one is pressed here.
    fireEvent.press(screen.getAllByRole('button', { name: 'Valider ma commande' }).at(-1)!);
    const checkout = String((await screen.findByText(/^Commander/)).props.children);
    expect(JSON.parse(checkout.slice('Commander '.length))).toMatchObject({
      businessName: 'Chez Maman Riz',
      cartLines: [{ article: { name: 'Maïs blanc 1 kg' }, quantity: 1 }],
    });
    await comeBack();
    // The failed load needs time to come in, or the cart would be checked before anything could
    // have taken it away.
    await settle();
    expect(screen.getByText('Panier · 1')).toBeTruthy();
  }
});

test('a shop that could not be drawn is asked for again before it is shown', async () => {
  // The error thrown while drawing is reported on the console as well, which would clutter the
  // test's output.
  const silence = jest.spyOn(console, 'error').mockImplementation(() => {});
  // The name arrives as the number 7: the reply is still valid JSON and gets through the load, and
  // the failure comes when the page is drawn.
  service.fail({ path: DATA, rewrite: (text) => text.replace(`"name":"${SELLER}"`, '"name":7') });
  openShop();
  await screen.findByText("Cette page n'a pas pu s'afficher.");
  service.recover();
  // The rewritten reply, had it been kept, would fail in the same way again; the tile can only
  // appear from a fresh one.
  await press('Réessayer');
  expect(await screen.findByRole('button', { name: WATER })).toBeTruthy();
  silence.mockRestore();
});

test('a shop that the service does not know is said not to exist', async () => {
  openShop({ slug: 'nowhere' });
  expect(await screen.findByText(/^Cette Boutique n'existe pas/)).toBeTruthy();
});

test('a promotion joins the cart at its price; one that was removed during the next load stays away', async () => {
  const promoArticleId = neighbourId(SELLER, 'Lait concentré (carton)');
  openShop({ promoArticleId, promoPrice: 12_000 });
  // \s stands for whichever space the amount is written with, as a non-breaking one wouldn't match
  // a plain space.
  expect(await screen.findByText(/^12\s000\sF \/ unité$/)).toBeTruthy();
  await hold(WATER);
  fireEvent.press(screen.getAllByRole('button', { name: 'Valider ma commande' }).at(-1)!);
  await screen.findByText(/^Commander/);
  // Holds the next load back, so that the milk is removed while it still runs.
  service.fail({ path: DATA, delayMs: 100 });
  await comeBack();
  await press(/^Retirer, Lait/);
  await settle();
  // The one left is the water. Had the late load put the promotion back, this would say 2.
  expect(screen.getByText('Panier · 1')).toBeTruthy();
});

test.each(['promoArticleId', 'openDetailArticleId'])(
  'who comes for an article (%s) that the shop no longer sells is told so, until they look at another',
  async (param) => {
    // Both runs use an id for which the shop has no article; only the param that carries it
    // differs.
    openShop({ [param]: 'hidden', promoPrice: 500 });
    await screen.findByText("Cet article n'est plus en vente dans cette boutique.");
    await hold(WATER);
    expect(screen.queryByText(/n'est plus en vente/)).toBeNull();
  },
);

test('while something is searched, the cart gives way to what was found', async () => {
  openShop();
  await hold(WATER);
  expect(screen.getByText('Mon panier')).toBeTruthy();
  const field = screen.getByPlaceholderText('Rechercher un article…');
  fireEvent.changeText(field, 'riz');
  // Compared together, so that a failure shows both halves: the full cart is gone and its bar is
  // there.
  expect([screen.queryByText('Mon panier'), screen.getByText('Panier · 1')]).toEqual([
    null,
    expect.anything(),
  ]);
  fireEvent.changeText(field, '');
  // A category narrows the shelves as typed text does, so it hides the cart too, and 'Tout' brings
  // it back.
  await press('Boissons');
  expect(screen.queryByText('Mon panier')).toBeNull();
  await press('Tout');
  expect(screen.getByText('Mon panier')).toBeTruthy();
});

test('a recommended cart is shown as it was recommended', async () => {
  const items = [{ articleId: neighbourId(SELLER, 'Lait concentré (carton)'), quantity: 3 }];
  addRecommendation(service.db, { token: 'abc1', businessId: neighbourId(SELLER), items });
  openShop({ recToken: 'abc1' });
  expect(await screen.findByRole('button', { name: 'Payer maintenant' })).toBeTruthy();
  expect(screen.queryByText('Mon panier')).toBeNull();
  await press('Panier recommandé pour vous');
  // Three at 14 800 make 44 400. The 1 counts the lines of the cart, not the pieces.
  expect(screen.getByRole('button', { name: /^1 article · 44\s400\sF$/ })).toBeTruthy();
});

test('a shop opens though nobody says what is in the recommended cart', async () => {
  // Only the recommendation's path fails; the shop's own data come by another and still arrive.
  service.fail({ path: '/boutique/recommendation/*', lose: 'request' });
  openShop({ recToken: 'abc1' });
  await hold(WATER);
  service.recover();
});

test('a recommended cart whose goods are gone leaves the buyer their own, with its bar', async () => {
  // No article of the shop has this id, so nothing of the recommended cart can be shown.
  const items = [{ articleId: 'gone', quantity: 3 }];
  addRecommendation(service.db, { token: 'abc2', businessId: neighbourId(SELLER), items });
  openShop({ recToken: 'abc2' });
  await hold(WATER);
  expect(screen.getByText('Mon panier')).toBeTruthy();
});

test('a cart that one trader recommends opens for another', async () => {
  const { userId } = addPerson(service, 'Kofi');
  await saveSession(createToken(service.db, { userId, byCode: false }), '', 'kofi');
  service.db
    .prepare(`INSERT INTO programs VALUES ('program', ?, 'Amis', 0.05, NULL)`)
    .run(neighbourId(SELLER));
  service.db.prepare(`INSERT INTO program_members VALUES ('member', 'program', ?, 'ACTIVE')`).run(userId);
  const { unmount } = openShop({ recommendationProgramId: 'program' }, { userId });
  // Pressed twice for two pieces, at 2 100 each: the 4 200 expected at the end shows that the
  // quantity has travelled along.
  await hold(WATER);
  await hold(WATER);
  expect(screen.queryByText(/^Panier ·/)).toBeNull();
  await press('Recommander');
  await press('Envoyer');
  const shared = String((await screen.findByText(/^ShareToConversation/)).props.children);
  // The content is the message that the other trader would get; getLinkedShop reads the params of
  // the shop back out of it.
  const { content } = JSON.parse(shared.slice('ShareToConversation '.length));
  // The first screen must be gone, or the searches below could find its elements instead of those
  // of the second.
  unmount();
  openShop(getLinkedShop(content)!);
  expect(await screen.findByRole('button', { name: 'Payer maintenant' })).toBeTruthy();
  expect(screen.getByText(/^4\s200\sF$/)).toBeTruthy();
});

test('a supplier that this phone has never seen is linked and listed at once', async () => {
  const shop = await createShop();
  const article = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Eau',
    sellingPrice: 500,
  });
  const linkArticleFor = { ...shop, articleId: article.id, articleName: 'Eau' };
  service.fail({ path: '/avis-article/*', status: 500 });
  // One param opens the sheet straight away, the other gives it the button for linking in place of
  // the one for the cart.
  openShop({ linkArticleFor, openDetailArticleId: neighbourId(SELLER, 'Sucre en poudre 50 kg') });
  // Reviews that can't be read must not look like none.
  expect(await screen.findByText('Erreur serveur (500).')).toBeTruthy();
  await press('Relier cet article');
  await screen.findByText(/^ReapproEntry/);
  // Read from the phone's own database, which knew nothing of this supplier before: its name, slug
  // and article label must have been written along with the link.
  expect(await getSupplierLinksForArticle(article.id)).toMatchObject([
    {
      supplier_business_name: SELLER,
      supplier_boutique_slug: SLUG,
      supplier_article_label: 'Sucre en poudre 50 kg',
    },
  ]);
});

test('a private quote is asked for once, though the first reply is lost', async () => {
  const { userId } = addPerson(service, 'Esi');
  await saveSession(createToken(service.db, { userId, byCode: false }), '', 'esi');
  openShop({ slug: 'plomberie-express' }, { userId });
  await press(/^Pose d'un robinet/);
  // The path with * in the next rule fits this call too. It gets a rule of its own, a delay of 1
  // ms that leaves the reply whole, and the lost reply is meant for a later call.
  service.fail({ path: '/network/interactions/start-with-business', delayMs: 1, times: 1 });
  service.fail({ path: '/network/interactions/*', lose: 'reply', times: 1 });
  await press('Demander le devis');
  expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
  await press('Demander le devis');
  await screen.findByText(/^InteractionDetail/);
  // The service took the first message although its reply never came. The whole table is read, so
  // a second copy from the second press would fail the test.
  const messages = service.db.prepare('SELECT sender_id, content FROM messages').all();
  expect(messages).toEqual([
    {
      sender_id: userId,
      content: 'Bonjour, pourriez-vous me communiquer le devis « D-2026-PLOM-000002 » ?',
    },
  ]);
});

test('a cart for a quote goes back to the quote, also by the button in the page', async () => {
  const resourceLinkFor = { businessId: 'shop', userId: 'awa' };
  openShop({ resourceLinkFor });
  await hold(WATER);
  await hold(WATER);
  // Counts pieces: the same water twice is 2 here, and one item with quantity 2 in what is handed
  // over.
  expect(screen.getByText('2 ressource(s) dans le panier')).toBeTruthy();
  const buttons = screen.getAllByRole('button', { name: /^Valider/ });
  expect(buttons).toHaveLength(2);
  // The first is the one in the page; the tests above press the last.
  fireEvent.press(buttons[0]!);
  const quote = String((await screen.findByText(/^QuoteResourceLink/)).props.children);
  const water = 'Eau minérale 1,5 L (pack de 6)';
  // Compared in full: the params of the quote must come back unchanged beside the cart, and a
  // field too many would fail as well.
  expect(JSON.parse(quote.slice('QuoteResourceLink '.length))).toEqual({
    ...resourceLinkFor,
    chosenSupplierCart: {
      supplierBusinessId: neighbourId(SELLER),
      supplierBusinessName: SELLER,
      currency: 'XOF',
      items: [
        {
          supplierArticleId: neighbourId(SELLER, water),
          supplierArticleLabel: water,
          unitPrice: 2100,
          packagingUnitLabel: 'Unité',
          quantity: 2,
        },
      ],
    },
  });
});

test('a heart is kept under the person, whichever business is active', async () => {
  openShop({}, { userId: 'awa' });
  await press(/^Favori, Eau minérale/);
  const db = await getDatabase();
  // The heart is stored after the press has returned, so this check and the one on the tile both
  // wait for it.
  await waitFor(async () =>
    expect(await db.all('SELECT owner_id, owner_type, entity_id FROM favorites')).toEqual([
      {
        owner_id: 'awa',
        owner_type: 'USER',
        entity_id: neighbourId(SELLER, 'Eau minérale 1,5 L (pack de 6)'),
      },
    ]),
  );
  await waitFor(() =>
    expect(screen.getByRole('button', { name: /^Favori, Eau/, selected: true })).toBeTruthy(),
  );
});
