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
