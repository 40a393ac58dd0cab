import { withScriptedServer } from '../../tests/support/scriptedServer';
import { getBoutiqueBySlug } from './shop';

const server = withScriptedServer();

test.each([
  ['PROMOTION', '800', '800'],
  ['PROMOTION', '1000', null],
  ['PROMOTION', '9000', null],
  ['SPECIAL_SALE', '9000', '9000'],
])('an article of 1000 in a %s at %s is shown at %s there', async (promoType, promoPrice, shown) => {
  const article = { id: 'rice', selling_price: 1000, promoPrice, promoType, promoTitle: 'Riz' };
  server.answer = () => ({ body: { success: true, business: { id: 'shop' }, articles: [article] } });
  const { data } = await getBoutiqueBySlug('shop');
  expect(data?.articles[0]).toMatchObject({ promoPrice: shown, promoTitle: shown && 'Riz' });
});

test('a shop that has not changed is not sent again, though others were read since', async () => {
  const prices: Record<string, number> = { awa: 500, kofi: 900 };
  server.answer = ({ path, headers }) => {
    const slug = path.split('/')[2]!;
    const ETag = `"${slug} ${prices[slug]}"`;
    if (headers['if-none-match'] === ETag) return { status: 304, body: '' };
    const articles = [{ id: 'rice', selling_price: prices[slug] }];
    return { headers: { ETag }, body: { success: true, business: { id: slug }, articles } };
  };
  const priceAt = async (slug: string) => (await getBoutiqueBySlug(slug)).data?.articles[0]?.selling_price;
  for (const slug of ['awa', 'kofi', 'awa']) expect(await priceAt(slug)).toBe(prices[slug]);
  const others = Array.from({ length: 9 }, (_, index) => `other${index}`);
  for (const slug of [...others.slice(1), 'awa', others[0]!, 'awa']) await priceAt(slug);
  expect(server.requests.at(-1)!.headers['if-none-match']).toBe('"awa 500"');
  prices.awa = 450;
  expect(await priceAt('awa')).toBe(450);
});
