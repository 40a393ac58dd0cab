/*
 * Checks the rules behind the order menu without any screen: which actions an order offers to
 * whom, when it is settled, how a complaint names it, and which cart it brings to the till. The
 * first three only look at an order and the asker, so tables of cases are enough. The cart needs
 * the database, because articles, their prices and the shop's currency are read from it, and the
 * order's lines are checked against them.
 */
import type { InteractionMessage } from '@/api/conversations';
import { unitPriceOf } from '@/screens/sales/vente/cart';
import { createArticle } from '@/services/catalogue/articles';
import { isSettled } from '@/services/shop/orderState';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { anOrder, aReservation } from '../../../../tests/support/orders';
import { computeMessageActions, readOrderedCart, toComplaintSource } from './orderRules';

/**
 * Each asker is the one before with a single right changed, so a different menu can be traced to
 * that right. The cashier sells but may not deliver.
 */
const buyer = { isMine: true, isSold: false, mayDeliver: true, mayBuy: true };
const seller = { ...buyer, isMine: false };
const cashier = { ...seller, mayDeliver: false };

/** Only the buyer has somebody to complain about. */
const endOf = ({ isMine }: typeof buyer) => ['viewStatus', ...(isMine ? ['complain'] : [])];

/**
 * A service without a reservation. `changes` comes last, so a case can move it on from `DEMANDE`
 * or give it a place.
 */
const request = (changes = {}) =>
  anOrder({ order_type: 'SERVICE', delivery_status: null, request_status: 'DEMANDE', ...changes });

// Some rows guard a narrow rule. Latitude 0 is a known place, since only null and undefined count
// as none. A sale that was taken back outweighs the service's `PAYEE`, so "checkout" returns,
// while the delivered goods offer no further step. And who may not buy for the business can't give
// up its deposit.
test.each([
  ['the buyer of goods', buyer, anOrder(), []],
  ['the buyer of a reservation', buyer, aReservation(), ['cancelAsClient']],
  ['who may not buy for the business that reserved', { ...buyer, mayBuy: false }, aReservation(), []],
  ['the buyer of a service that was rendered', buyer, aReservation({ request_status: 'RENDU' }), []],
  ['the seller', seller, anOrder(), ['checkout', 'startDelivery']],
  ['somebody at the till', cashier, anOrder(), ['checkout']],
  ['the seller after the sale', { ...seller, isSold: true }, anOrder(), ['startDelivery']],
  [
    'the seller of paid goods on their way',
    seller,
    anOrder({ payment_status: 'PAYEE', delivery_status: 'EN_COURS' }),
    ['completeDelivery'],
  ],
  ['the seller of goods that arrived', seller, anOrder({ delivery_status: 'LIVREE' }), ['checkout']],
  [
    'the seller of a request at a known place',
    seller,
    request({ delivery_latitude: 0, delivery_longitude: 0 }),
    ['checkout', 'acceptRequest', 'followLocation'],
  ],
  ['the seller of a reservation', seller, aReservation(), ['checkout', 'startService', 'cancelAsBusiness']],
  [
    'the seller of a reservation whose rest was paid',
    seller,
    aReservation({ payment_status: 'PAYEE' }),
    ['startService'],
  ],
  [
    'the buyer of a reservation whose rest was cashed in on credit',
    buyer,
    aReservation({
      sold_lines: [{ article_id: 'cut', article_name: 'Coupe', quantity: 1, unit_price: 200 }],
    }),
    [],
  ],
  [
    'the seller whose cancelled sale the service still counts',
    { ...seller, isTakenBack: true },
    anOrder({ payment_status: 'PAYEE', delivery_status: 'LIVREE' }),
    ['checkout'],
  ],
  [
    'the seller of a service under way',
    seller,
    aReservation({ request_status: 'EN_COURS' }),
    ['checkout', 'markServiceDone', 'cancelAsBusiness'],
  ],
  ['the seller of a cancelled reservation', seller, aReservation({ request_status: 'ANNULEE' }), []],
] as const)('%s is offered what fits', (_, asker, order, expected) => {
  // The comparison includes the order, as the menu shows the actions in the order in which they
  // are returned.
  expect(computeMessageActions(order, asker)).toEqual([...expected, ...endOf(asker)]);
});

// Being paid isn't enough, nor is being delivered: both are needed, or the service rendered
// instead of the delivery. A cancelled order is settled without any payment.
test('an order is asked about until nothing more happens to it', () => {
  const paid = { payment_status: 'PAYEE' } as const;
  expect(isSettled(anOrder({ ...paid, delivery_status: 'LIVREE' }))).toBe(true);
  expect(isSettled(request({ ...paid, request_status: 'RENDU' }))).toBe(true);
  expect(isSettled(aReservation({ request_status: 'ANNULEE' }))).toBe(true);
  expect(isSettled(anOrder({ delivery_status: 'LIVREE' }))).toBe(false);
  expect(isSettled(anOrder({ ...paid, delivery_status: 'EN_COURS' }))).toBe(false);
});

test('a complaint names the kind of order', () => {
  expect([aReservation(), anOrder(), request()].map(toComplaintSource)).toEqual([
    'RESERVATION',
    'ORDER',
    'REQUEST',
  ]);
});

describe('the cart of an order', () => {
  let shop: Shop;
  let other: Shop;

  beforeEach(async () => {
    await emptyDatabase();
    // Two shops, so that an article can exist and still belong to the wrong one.
    [shop, other] = [await createShop(), await createShop()];
  });

  const add = ({ businessId, userId }: Shop) =>
    createArticle({
      businessId,
      createdByUserId: userId,
      articleType: 'PRODUCT',
      name: 'Riz',
      sellingPrice: 700,
    });
  // The price of 1 is there to be ignored: neither the article's 700 nor the agreed 500 can be
  // mistaken for it. The quantity is `unknown` because it comes from another phone and can be
  // anything.
  const line = (articleId: string, quantity: unknown = 2) => ({
    articleId,
    quantity: quantity as number,
    unitPrice: 1,
  });

  test('has the articles of the shop at its own prices', async () => {
    const { id } = await add(shop);
    // Without a card the line has no price of its own and the article's applies. A quantity
    // needn't be whole.
    expect(await readOrderedCart([line(id, 2.5)], { business_id: shop.businessId }, shop.businessId)).toEqual(
      [{ article: expect.objectContaining({ id, selling_price: 700 }), quantity: 2.5 }],
    );
  });

  describe('with its card', () => {
    const rice = { name: 'Riz', quantity: 2, amount: 1000 };
    const read = async (lines: object[], changes = {}) => {
      const { id } = await add(shop);
      // The cast lets through cards that the type forbids, such as one with the amount null.
      const card = { kind: 'ORDER', lines, ...changes } as unknown as InteractionMessage['card_data'];
      const cart = await readOrderedCart([line(id)], { business_id: shop.businessId }, shop.businessId, card);
      return cart.map(unitPriceOf);
    };

    // The cart is one line of 2, so a card amount of 1000 gives 1000 / 2 = 500 each. The price
    // holds only if the card matches in number of lines, quantity and currency; otherwise today's
    // 700 applies to the whole cart. "Riz long" is accepted as a renamed article because no
    // article in the cart has that name. A card without a currency, as in the first row, passes
    // too.
    test.each([
      ['the agreed price', 500, [rice], {}],
      ['the same after the article was renamed', 500, [{ ...rice, name: 'Riz long' }], {}],
      ['that of the other F', 500, [rice], { currency: 'XAF' }],
      ["today's when it lists other lines", 700, [rice, rice], {}],
      ["today's when it lists another quantity", 700, [{ ...rice, quantity: 1 }], {}],
      ["today's when it names another currency", 700, [rice], { currency: 'GHS' }],
      ["today's when the card is another one", 700, [rice], { kind: 'RECEIPT' }],
      ["today's when the amount can't be read", 700, [{ ...rice, amount: null }], {}],
    ])('has %s', async (_, price, lines, changes) => {
      expect(await read(lines, changes)).toEqual([price]);
    });
  });

  test('is never that of another business', async () => {
    const [mine, theirs] = [await add(shop), await add(other)];
    const message = /concerne un autre commerce/;
    // Three ways to be in the wrong shop: the order is for another business than the open one, the
    // order fits but its article belongs elsewhere, or no business is open. The order is compared
    // before any article is read.
    const cash = (articleId: string, business_id: string, open: string | null) =>
      readOrderedCart([line(articleId)], { business_id }, open);
    await expect(cash(mine.id, shop.businessId, other.businessId)).rejects.toThrow(message);
    await expect(cash(theirs.id, shop.businessId, shop.businessId)).rejects.toThrow(message);
    await expect(cash(mine.id, shop.businessId, null)).rejects.toThrow(message);
  });

  test('has nothing that is gone, and no quantity that is none', async () => {
    const { id } = await add(shop);
    const read = (articleId: string, quantity: unknown) =>
      readOrderedCart([line(articleId, quantity)], { business_id: shop.businessId }, shop.businessId);
    await expect(read('gone', 1)).rejects.toThrow('Un article de cette commande a ete supprime depuis.');
    // The string "3" is refused and not converted, and NaN needs its own check, as it is a number
    // and `NaN <= 0` is false.
    for (const quantity of [0, -1, '3', null, Number.NaN]) {
      await expect(read(id, quantity)).rejects.toThrow(/quantité/);
    }
  });
});
