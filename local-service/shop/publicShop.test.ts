/*
 * Runs the service and asks it over HTTP for shop pages, an offer and quotes, much as a visitor's
 * browser would, then checks the JSON that comes back. The demo data is written once before the
 * first test, and tests change records directly in the database. What one test changes must
 * therefore not matter to the others: the shop that gets closed, for example, is read nowhere else
 * here.
 */
import { trackExternalContentOpen } from '@/api/shop';
import { withService } from '../../tests/support/service';
import { addPerson } from '../../tests/support/servicePerson';
import { addNeighbourhood, neighbourId } from '../network/neighbourhood';
import { addNeighbourOffers } from '../offers/demo';
import { changeRecord } from '../records';
import { dressShops } from './demo';

const service = withService();
const SELLER = 'Grossiste Akossombo';
/**
 * The HTTP status is not looked at, so a refusal comes back as its JSON body, which the quote test
 * relies on.
 */
const read = async (path: string) => (await fetch(service.address + path)).json();

beforeAll(() => {
  addNeighbourhood(service.db);
  addNeighbourOffers(service.db);
  dressShops(service.db);
});

test('visitors see what is for sale, with its offers, and neither costs nor stock', async () => {
  const change = (good: string, columns: object) =>
    changeRecord(service.db, 'ARTICLE', neighbourId(SELLER, good), { ...columns });
  // This article and the archived one must be missing from the list expected below. The sugar,
  // counted at zero, must stay in it as out of stock.
  change('Lait concentré (carton)', { boutique_visible: 0 });
  change('Eau minérale 1,5 L (pack de 6)', { status: 'ARCHIVED' });
  changeRecord(service.db, 'STOCK_MOVEMENT', neighbourId(SELLER, 'Sucre en poudre 50 kg, counted'), {
    quantity: 0,
  });
  const { business, articles } = await read('/boutique/grossiste-akossombo/data');
  expect(business).toMatchObject({ name: SELLER, visage: 'aube', certificationStatus: 'CERTIFIED' });
  expect(business).not.toHaveProperty('owner_user_id');
  const shown = articles.map((article: Record<string, unknown>) => [
    article.name,
    article.promoPrice,
    article.promoType,
    article.outOfStock,
  ]);
  // Promotion prices are text here because `describeOffer` turns them into strings. The order of
  // the articles is compared too.
  expect(shown).toEqual([
    ['Riz parfumé 25 kg', '14500', 'PROMOTION', false],
    ['Huile végétale 5 L', '5800', 'PROMOTION', false],
    ['Sucre en poudre 50 kg', null, null, true],
  ]);
  // Searching the whole text also finds a forbidden field that is nested deep in an article. The
  // last alternative catches a picture that is embedded instead of given by address.
  expect(JSON.stringify(articles)).not.toMatch(/quantity|cost|threshold|created_by|"data:/);
  const photo = await fetch(articles[0].photo_uri);
  expect(photo.headers.get('content-type')).toBe('image/png');
});

test('who is asked for an offer names the price of today, as the shop does', async () => {
  const buyer = addPerson(service, 'Kofi');
  const article = neighbourId(SELLER, 'Riz parfumé 25 kg');
  const path = `/businesses/${neighbourId(SELLER)}/supplier-articles/${article}/offer`;
  expect(await buyer.ask('GET', path)).toMatchObject({ found: true, sellingPrice: 14_500 });
});

test('a quote is read by everybody only once it is published, and never names its customer', async () => {
  const { articles } = await read('/boutique/plomberie-express/data');
  // Depends on the order of the articles: the first one's quote is published, the second one's is
  // not.
  const [published, onRequest] = articles.map(
    ({ linkedQuoteId }: { linkedQuoteId: string }) => linkedQuoteId,
  );
  const { quote } = await read(`/boutique/quote/${published}`);
  expect(quote).toMatchObject({ quoteNumber: 'D-2026-PLOM-000001', totalAmount: 10_000 });
  expect(quote.lines).toHaveLength(1);
  expect(JSON.stringify(quote)).not.toContain('Koffi');
  expect(await read(`/boutique/quote/${onRequest}`)).toMatchObject({ success: false });
});

test('a closed shop is not there', async () => {
  // `findOpenShop` wants a 1 here, so with 0 the address finds no shop at all.
  changeRecord(service.db, 'BUSINESS', neighbourId('Chez Maman Riz'), { boutique_active: 0 });
  const reply = await fetch(`${service.address}/boutique/maman-riz/data`);
  expect([reply.status, (await reply.json()).success]).toEqual([404, false]);
});

test('each opening of a video is counted, also of somebody who is not signed in', async () => {
  const id = neighbourId(SELLER, 'video');
  await trackExternalContentOpen(id);
  await trackExternalContentOpen(id);
  // `pluck` gives the bare count instead of a row, so two openings must read as the number 2.
  expect(service.db.prepare('SELECT count FROM content_opens WHERE content_id = ?').pluck().get(id)).toBe(2);
});
