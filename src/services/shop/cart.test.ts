/*
 * Builds carts from small made-up articles and compares them as rows of id, unit price and
 * quantity. The cart functions return a new array, so a test passes each result on to the next
 * call. Most cases turn on which price a line takes when it is made, and on what stays out.
 */
import type { PublicBoutiqueArticle } from '@/api/shop';
import {
  addPromotion,
  addToCart,
  type CartLine,
  getCartCount,
  getCartTotal,
  promoPriceOf,
  recommendedCart,
  splitCart,
  updateQuantity,
} from './cart';

const article = (id: string, fields: Partial<PublicBoutiqueArticle> = {}) =>
  ({ id, name: id, selling_price: 1000, article_type: 'PRODUCT', ...fields }) as PublicBoutiqueArticle;

const rice = article('rice');
const onOffer = article('oil', { promoPrice: '1500.50', selling_price: 2000 });

const summary = (cart: CartLine[]) =>
  cart.map((line) => [line.article.id, line.article.selling_price, line.quantity]);

// `parseFloat` and `Number` must agree. '1 500' gives 1 and NaN, so null; null gives NaN and 0, so
// null too. '0' gives 0 twice and stays a price.
test.each([
  [undefined, null],
  [null, null],
  ['', null],
  ['1 500', null],
  ['0', 0],
  ['1500.50', 1500.5],
])('a promotion price sent as %p is %p', (promoPrice, price) => {
  expect(promoPriceOf({ promoPrice })).toBe(price);
});

test('each unit costs what the first one did, and what is sold out stays out', () => {
  let cart = addToCart(addToCart([], rice), onOffer);
  // Rice is in the cart already, so only its quantity rises and the 1200 is ignored: 2 × 1000 +
  // 1500.5 = 3500.5.
  cart = addToCart(cart, { ...rice, selling_price: 1200 });
  cart = addToCart(cart, article('soap', { outOfStock: true }));
  expect(summary(cart)).toEqual([
    ['rice', 1000, 2],
    ['oil', 1500.5, 1],
  ]);
  expect([getCartCount(cart), getCartTotal(cart)]).toEqual([3, 3500.5]);
  expect(summary(updateQuantity(cart, 'oil', 0))).toEqual([['rice', 1000, 2]]);
});

test('an offer joins the cart at its price, also free of charge and sold out, and only once', () => {
  const soldOut = article('soap', { outOfStock: true });
  const cart = addPromotion([], soldOut, 0);
  expect(summary(addPromotion(cart, soldOut, 0))).toEqual([['soap', 0, 1]]);
});

// Outside a special sale the lower price counts: of 1200 and 1000 it is 1000, of 800 and 1000 it
// is 800. A missing type counts as a promotion.
test.each([
  [1200, 'PROMOTION', 1000],
  [1200, null, 1000],
  [1200, 'SPECIAL_SALE', 1200],
  [800, 'PROMOTION', 800],
])('an article of 1000 that was found on offer at %d costs, as a %s, %d', (offered, promoType, price) => {
  expect(summary(addPromotion([], article('rice', { promoType }), offered))).toEqual([['rice', price, 1]]);
});

test('a recommended cart has the prices of its link, without what the shop no longer sells', () => {
  const item = { articleName: '', quantity: 2, unitPrice: 700 };
  const items = [
    { ...item, articleId: 'gone' },
    { ...item, articleId: 'rice' },
  ];
  expect(summary(recommendedCart([onOffer, rice], items))).toEqual([['rice', 700, 2]]);
});

test('goods and services go to a checkout each', () => {
  const repair = article('repair', { article_type: 'SERVICE' });
  // `reduce` also passes an index and the array, which `addToCart` ignores.
  const { productLines, serviceLines } = splitCart(
    [repair, rice, onOffer].reduce(addToCart, [] as CartLine[]),
  );
  expect([summary(productLines).length, summary(serviceLines)]).toEqual([2, [['repair', 1000, 1]]]);
});
