/*
 * Sells one article through offers and checks what buyers pay, how many they get and what the feed
 * shows. Offers and stock are written straight into the database, while orders and payments go
 * through the service's own paths, so its limits and prices apply to them. Each test starts with a
 * new seller, shop and article, and therefore with no orders or stock of earlier tests.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { changeRecord, findRecord, type RecordRow, type RowOf, saveRecord } from '../records';
import { accounts, giveMoney } from '../wallet/ledger';
import { offerFeed } from './feed';

const service = withService();

let seller: ServicePerson;
let shop: string;
let rice: string;

beforeEach(() => {
  seller = addPerson(service, 'Awa');
  shop = addBusiness(service, seller, 'Chez Awa', {
    boutique_active: 1,
    boutique_slug: `awa-${randomUUID()}`,
    certification_status: 'CERTIFIED',
  });
  // Needs the shop from above, as save files everything under it. 1000 is the price that totals
  // return to when no offer applies.
  rice = save('ARTICLE', {
    name: 'Riz',
    selling_price: 1000,
    article_type: 'PRODUCT',
    boutique_visible: 1,
    status: 'ACTIVE',
  });
});

/**
 * The given row is spread last, so a test can replace the defaults, as one does with created_at to
 * date a stock movement tomorrow.
 */
function save(type: 'ARTICLE' | 'OPPORTUNITY' | 'OPPORTUNITY_ITEM' | 'STOCK_MOVEMENT', row: object): string {
  const id = randomUUID();
  const made = new Date().toISOString();
  const record = { id, business_id: shop, created_at: made, updated_at: made, ...row };
  saveRecord(service.db, type, { ownerId: shop, row: record as RecordRow });
  return id;
}

/** Offers the rice. Returns the offer's id. */
function offer(
  quantity: number | null,
  price = 800,
  type: RowOf<'OPPORTUNITY'>['type'] = 'PROMOTION',
): string {
  // The item is saved after its offer because it needs the id. A quantity of null sets no limit of
  // its own.
  const opportunity_id = save('OPPORTUNITY', { type, title: 'Riz', status: 'ACTIVE' });
  const item = { article_id: rice, article_name: 'Riz', price_amount: price, original_price: 1000 };
  save('OPPORTUNITY_ITEM', { opportunity_id, ...item, quantity, status: 'ACTIVE' });
  return opportunity_id;
}

const move = (direction: 'IN' | 'OUT', quantity: number, movement_type = 'INITIAL_STOCK') =>
  save('STOCK_MOVEMENT', { article_id: rice, movement_type, direction, quantity, movement_status: 'ACTIVE' });

/** To be paid at the door. */
async function order(quantity: number) {
  // A new buyer each time: the limit holds for all buyers together, not for each.
  const buyer = addPerson(service, 'Kofi');
  const { id } = await buyer.ask('POST', '/network/interactions/start-with-business', { businessId: shop });
  // The unitPrice sent is 800 every time, yet tests expect totals at 1000 or 1200 a piece: the
  // service works out the price itself.
  const reply = await buyer.ask('POST', `/network/interactions/${id}/messages`, {
    content: 'Du riz',
    actingIdentityId: buyer.userId,
    orderData: [{ articleId: rice, quantity, unitPrice: 800 }],
  });
  return { status: reply.status, error: reply.error, total: reply.card_data?.total };
}

/** To be paid online. */
async function fillCart(...quantities: number[]) {
  // Filling and paying are separate steps: the cart is placed now, and the returned function pays
  // for it later, so that tests can let several carts compete. The wallet gets more than any of
  // these carts costs.
  const buyer = addPerson(service, 'Sena');
  giveMoney(service.db, accounts.wallet(buyer.userId), 50_000);
  const items = quantities.map((quantity) => ({ articleId: rice, quantity }));
  const { orderId } = await buyer.ask('POST', '/payments/purchase/initiate', { businessId: shop, items });
  return () => buyer.ask('POST', `/orders/${orderId}/pay-wallet`, {}, randomUUID());
}

const statusOf = (id: string) => findRecord(service.db, 'OPPORTUNITY', id)?.row.status;
const found = () =>
  offerFeed(service.db, 'http://here', null).filter(({ business_id }) => business_id === shop);

test('an offer of 5 sells 5: who wants more reads how many are left, and then it costs what it always does', async () => {
  const id = offer(5);
  // Nobody pays for this one.
  await fillCart(5);
  // The unpaid cart of 5 takes nothing away, as readLeft counts an unpaid order only once its
  // message exists. So 4 at 800 make 3200, and 1 is left.
  expect(await order(4)).toMatchObject({ total: 3200 });
  expect(await order(3)).toMatchObject({ status: 409, error: "Riz : il n'en reste que 1 à ce prix." });
  expect([statusOf(id), found().length]).toEqual(['ACTIVE', 1]);
  expect(await order(1)).toMatchObject({ total: 800 });
  expect([statusOf(id), found().length]).toEqual(['EXHAUSTED', 0]);
  // The offer is used up, so 3 cost the catalogue price of 1000 each.
  expect(await order(3)).toMatchObject({ total: 3000 });
});

test('who fills a cart at the same time as others is asked again when they pay', async () => {
  offer(5);
  // All four carts are accepted, though together they hold 10 of the 5, because none is paid yet.
  // The limit is checked again at each payment.
  const [four, three, one, two] = await Promise.all(
    [[4], [1, 1, 1], [1], [2]].map((cart) => fillCart(...cart)),
  );
  expect(await four!()).toMatchObject({ status: 200 });
  // One is left after the 4. Each of the three lines alone would fit, but checkLeft adds up the
  // lines of an article and finds 3.
  expect(await three!()).toMatchObject({ status: 409, error: "Riz : il n'en reste que 1 à ce prix." });
  expect(await one!()).toMatchObject({ status: 200 });
  // With 0 left the refusal carries a code instead of a remaining number.
  expect(await two!()).toMatchObject({ status: 409, code: 'PRICE_CHANGED' });
});

test('what is left of a product whose stock is followed is its stock, also after a delivery', async () => {
  // Counted before the offer is made, so the stock alone is the limit and the offer's own 5 is
  // ignored.
  move('IN', 5);
  const id = offer(5);
  expect(await order(4)).toMatchObject({ total: 3200 });
  expect(await order(3)).toMatchObject({ error: "Riz : il n'en reste que 1 à ce prix." });
  // Stock falls to 4, and all 4 are waiting to be handed over, so 0 are left.
  move('OUT', 1, 'SALE');
  // The status is read after a pull, since the movement was written directly and no order has
  // updated it.
  await seller.ask('GET', `/sync/pull?businessId=${shop}&since=`);
  expect(statusOf(id)).toBe('EXHAUSTED');
  // Stock is now 14, less the 4 still waiting: 10 are left, and the offer runs again.
  move('IN', 10, 'RESTOCK');
  await seller.ask('GET', `/sync/pull?businessId=${shop}&since=`);
  expect(statusOf(id)).toBe('ACTIVE');
  expect(await order(10)).toMatchObject({ total: 8000 });
});

test('a number that was typed before anybody counted the shelf still limits the offer', async () => {
  const id = offer(5);
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString();
  const moved = {
    article_id: rice,
    movement_type: 'INITIAL_STOCK',
    direction: 'IN',
    movement_status: 'ACTIVE',
  };
  // The first count is later than the item, so its quantity was typed and applies beside the
  // stock: the smaller of 100 and 5 is left.
  save('STOCK_MOVEMENT', { ...moved, quantity: 100, created_at: tomorrow });
  expect(await order(6)).toMatchObject({ status: 409, error: "Riz : il n'en reste que 5 à ce prix." });
  expect(await order(5)).toMatchObject({ total: 4000 });
  expect(statusOf(id)).toBe('EXHAUSTED');
});

// A promotion never costs more than the catalogue: at 1200 against 1000 it sells for 1000 and
// shows no original price. A special sale keeps its own price, even a higher one.
test.each([
  { offered: 'a promotion', price: 800, type: 'PROMOTION', total: 800, shown: ['800', '1000'] },
  {
    offered: 'a promotion above the price of today',
    price: 1200,
    type: 'PROMOTION',
    total: 1000,
    shown: ['1000', null],
  },
  { offered: 'a special sale', price: 1200, type: 'SPECIAL_SALE', total: 1200, shown: ['1200', '1000'] },
] as const)('$offered at $price costs $total', async ({ price, type, total, shown }) => {
  offer(null, price, type);
  expect(await order(1)).toMatchObject({ total });
  expect(found().flatMap(({ items }) => items)).toMatchObject([
    { price_amount: shown[0], original_price: shown[1] },
  ]);
});

test.each([
  ['of a shop that is still being verified', 'BUSINESS', { certification_status: 'PENDING' }, 1000],
  ['whose only article is hidden', 'ARTICLE', { boutique_visible: 0 }, 1000],
] as const)('an offer %s is none', async (_, type, changes, total) => {
  offer(null);
  // Shows that the offer was live before the change, so that the empty feed below is due to the
  // change.
  expect(found()).toHaveLength(1);
  changeRecord(service.db, type, type === 'BUSINESS' ? shop : rice, changes);
  expect(found()).toEqual([]);
  // The article can still be ordered, but at the catalogue price of 1000 instead of 800.
  expect(await order(1)).toMatchObject({ total });
});
