/*
 * Checks the cart functions on plain data, without drawing a screen. Most tests compare a cart
 * written out by `shown`, or its total, with prices picked so that the sum tells which lines and
 * which unit prices were counted.
 */
import {
  addToSale,
  type Cart,
  cartTotal,
  readQuantity,
  searchArticles,
  setQuantity,
  startCart,
  withoutEmptyLines,
} from './cart';

/**
 * The id doubles as the name, so a search by name can be checked through the ids it finds.
 */
const article = (id: string, selling_price = 100) => ({
  id,
  name: id,
  article_type: 'PRODUCT' as const,
  selling_price,
});
const rice = article('Riz', 1000);
const soap = article('Savon', 2.5);

const shown = (cart: Cart) => cart.map((line) => `${line.quantity} ${line.article.id}`);

test('prefilled lines win over a prefilled article', () => {
  expect(
    shown(startCart({ prefillCartLines: [{ article: rice, quantity: 3 }], prefillArticle: soap })),
  ).toEqual(['3 Riz']);
  expect(shown(startCart({ prefillCartLines: [], prefillArticle: soap }))).toEqual(['1 Savon']);
  expect(shown(startCart({}))).toEqual([]);
});

test('an article has one line, which leaves with its last piece', () => {
  let cart: Cart = [];
  // The second rice joins the first line: 2 × 1000 + 2.5 = 2002.5.
  for (const added of [rice, soap, rice]) cart = addToSale(cart, added);
  expect(shown(cart)).toEqual(['2 Riz', '1 Savon']);
  expect(cartTotal(cart)).toBe(2002.5);
  expect(shown(withoutEmptyLines(setQuantity(cart, 1, 0)))).toEqual(['2 Riz']);
  // An empty text reads as 0, and the line stays but costs nothing, which leaves the soap's 2.5.
  expect(cartTotal(setQuantity(cart, 0, readQuantity('')))).toBe(2.5);
});

test('more of an ordered line costs what was agreed, and anything else what it costs today', () => {
  const ordered = [{ article: rice, quantity: 1, unitPrice: 700 }];
  const more = addToSale(addToSale(ordered, rice, 1, ordered), soap, 2, ordered);
  // 2 × 700 for the rice and 2 × 2.5 for the soap.
  expect(cartTotal(more)).toBe(1405);
  const removed = withoutEmptyLines(setQuantity(more, 0, 0));
  // The rice line is new again, yet finds its 700 in `ordered`: 700 + 5. At today's price it would
  // be 1005.
  expect(cartTotal(addToSale(removed, rice, 1, ordered))).toBe(705);
});

test('one piece less of an ordered 2.3 kg leaves 1.3 kg', () => {
  const cart = [{ article: rice, quantity: 2.3 }];
  // In floating point 2.3 - 1 falls just short of 1.3; `setQuantity` rounds it.
  expect(shown(setQuantity(cart, 0, 2.3 - 1))).toEqual(['1.3 Riz']);
});

test('lines of an order that name one article twice keep their own quantities', () => {
  const cart = [
    { article: rice, quantity: 1 },
    { article: rice, quantity: 4 },
  ];
  // Both lines have the same id, so only the position can tell which one changes.
  expect(shown(setQuantity(cart, 1, 5))).toEqual(['1 Riz', '5 Riz']);
});

test.each([
  ['12', 12],
  ['', 0],
  ['abc', 0],
  ['3,5', 3],
  ['1 200', 1200],
  ['-2', 0],
])('the quantity "%s" is %d', (text, quantity) => {
  expect(readQuantity(text)).toBe(quantity);
});

test('articles are found by any part of their name', () => {
  const articles = [article('Riz parfumé'), article('Savon'), article('Farine de riz')];
  const found = (text: string) => searchArticles(articles, text).map(({ id }) => id);
  // Case and outer spaces don't matter, and the catalogue's order is kept.
  expect(found(' RIZ ')).toEqual(['Riz parfumé', 'Farine de riz']);
  expect(found('  ')).toHaveLength(3);
});
