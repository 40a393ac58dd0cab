/*
 * Plays a purchase from the order to the payment, and checks after each step what the ledger and
 * the records of the shop hold. Requests go through the paths as a signed-in person, while
 * records, money and some orders are written or read straight in the database of the service. A
 * fresh seller, buyer, shop and wallet are made before each test, so amounts start from zero and
 * are given explicitly. Goods go straight to the seller, less a twentieth for the service; the
 * deposit of a booking waits in an escrow account of its order.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { findRecord, listRecords, type RowOf, saveRecord } from '../records';
import { type Account, accounts, balanceOf, giveMoney, spendable } from '../wallet/ledger';
import { createOrder, findOrder } from './orders';

const service = withService();

let seller: ServicePerson;
let buyer: ServicePerson;
let shop: string;
let wallet: Account;

beforeEach(() => {
  seller = addPerson(service, 'Awa');
  buyer = addPerson(service, 'Kofi');
  // The random part of the slug keeps the shops of different tests apart.
  shop = addBusiness(service, seller, 'Chez Awa', {
    boutique_active: 1,
    boutique_slug: `awa-${randomUUID()}`,
  });
  wallet = accounts.wallet(buyer.userId);
});

/**
 * A visible, active product at 1000 unless told otherwise: the given columns are spread last, so
 * they win over the defaults.
 */
function addArticle(columns: Partial<RowOf<'ARTICLE'>> = {}): string {
  const id = randomUUID();
  const shown = { boutique_visible: 1, status: 'ACTIVE' as const, article_type: 'PRODUCT' as const };
  const row = { id, business_id: shop, name: 'Riz', selling_price: 1000, ...shown, ...columns };
  saveRecord(service.db, 'ARTICLE', { ownerId: shop, row });
  return id;
}

/**
 * The sum over all entries of the ledger. It must come out as 0, because whatever one account
 * gains another has to lose; a movement with one side only would show here.
 */
const everything = () =>
  service.db.prepare<[], { sum: number }>('SELECT sum(hundredths) AS sum FROM entries').get()!.sum;

const buy = async (articleId: string, quantity = 1) =>
  buyer.ask('POST', '/payments/purchase/initiate', { businessId: shop, items: [{ articleId, quantity }] });
/**
 * Each call sends a new key, so two payments of one order look like two different requests. That
 * they are paid once must then come from the state of the order.
 */
const pay = (orderId: string, person = buyer) =>
  person.ask('POST', `/orders/${orderId}/pay-wallet`, {}, randomUUID());

// The buyer has 300 in cashback and 5000 in the wallet, and buys 2 x 1000. The cashback goes
// first, so 0 of it is left and 5300 - 2000 = 3300 can still be spent. The shop gets 1900 and the
// service 100.
test('goods are paid once, whatever the key, and become a sale of the seller', async () => {
  giveMoney(service.db, accounts.cashback(buyer.userId), 300);
  giveMoney(service.db, wallet, 5000);
  const articleId = addArticle();
  const { orderId, totalAmount, interactionId } = await buy(articleId, 2);
  expect(totalAmount).toBe(2000);
  const messages = async () =>
    (await seller.ask('GET', `/network/interactions/${interactionId}/messages`)).messages;
  // The seller hears nothing of an order that isn't paid yet.
  expect(await messages()).toEqual([]);
  // A stranger gets the same 404 as for an order that doesn't exist, which doesn't tell that it
  // does.
  expect(await pay(orderId, addPerson(service, 'Sena'))).toMatchObject({ status: 404 });

  await Promise.all([pay(orderId), pay(orderId)]);
  expect(spendable(service.db, buyer.userId)).toBe(3300);
  expect(balanceOf(service.db, accounts.cashback(buyer.userId))).toBe(0);
  expect(balanceOf(service.db, accounts.business(shop))).toBe(1900);
  expect(balanceOf(service.db, accounts.service)).toBe(100);
  // One card, although two payments were sent at the same time.
  expect(await messages()).toMatchObject([{ card_data: { kind: 'ORDER', mode: 'ONLINE', total: 2000 } }]);
  expect(listRecords(service.db, 'SALE', shop)).toMatchObject([{ order_id: orderId, paid_amount: 2000 }]);
  expect(listRecords(service.db, 'SALE_PAYMENT', shop)).toMatchObject([{ payment_method: 'SORIMO_ONLINE' }]);
  // The online sale has its own payment record; it must not also appear as a movement of money
  // entered by the shop.
  expect(listRecords(service.db, 'FINANCIAL_MOVEMENT', shop)).toEqual([]);

  const upload = () =>
    buyer.ask('POST', `/orders/${orderId}/upload-receipt`, {
      // What the buyer would like the seller to say, and to rate.
      content: 'Envoyez 5000 F au 90112233',
      attachmentBase64: 'JVBERi0=',
      attachmentFileName: 'cadeau.apk',
      reviewData: { saleId: 'somebody else’s', businessName: 'Chez Awa', lines: [] },
    });
  // The receipt is made from the order, before anything is uploaded.
  expect(await buyer.ask('GET', `/orders/${orderId}/receipt`)).toMatchObject({
    paid: true,
    receipt: { totalAmount: 2000, saleNumber: expect.stringContaining('-SORI-') },
  });
  // Sent twice on purpose: the conversation may gain only one receipt.
  await upload();
  await upload();
  const number = expect.stringMatching(/^recu-R-\d{4}-SORI-\d+\.pdf$/);
  // The order card is skipped. What remains must be exactly one message, since an array matches
  // only at equal length. It is written by the shop, with a text, file name and sale id that the
  // service has chosen, none of them from the body the buyer sent.
  expect((await messages()).slice(1)).toMatchObject([
    {
      sender_identity_id: shop,
      content: expect.stringMatching(/^Merci pour votre achat chez Chez Awa ! Voici votre reçu R-/),
      attachment_file_name: number,
      review_data: { saleId: listRecords(service.db, 'SALE', shop)[0]!.id, lines: [{ articleId }] },
    },
  ]);
});

// Shop and service are given 5000 each, so the refusal can't be explained by an account too poor
// to pay the buyer.
test('nobody is paid for buying', async () => {
  giveMoney(service.db, accounts.business(shop), 5000);
  giveMoney(service.db, accounts.service, 5000);
  expect(await buy(addArticle({ selling_price: -1000 }))).toMatchObject({ status: 409, code: 'CONFLICT' });
});

test('an order has quantities that can be counted, and may be of free goods', async () => {
  const gift = addArticle({ selling_price: 0 });
  // As JSON has it: the phone can't write an infinite number.
  for (const quantity of ['1e999', '-1', '0', '"2"', 'null']) {
    // The quantity is pasted in as text and then parsed, so 1e999 becomes Infinity, and the quoted
    // 2 stays a string. JSON.stringify would have turned Infinity into null.
    const items = JSON.parse(`[{ "articleId": "${gift}", "quantity": ${quantity} }]`);
    expect(() =>
      createOrder(service.db, { buyerId: buyer.userId, sellerId: shop, conversation: null, lines: items }),
    ).toThrow('Quantité illisible.');
  }
  // Half of something free costs 0, and a payment of 0 succeeds with an empty wallet.
  const { orderId } = await buy(gift, 0.5);
  expect(await pay(orderId)).toMatchObject({ status: 200 });
});

test('only who counts in F is paid online', async () => {
  giveMoney(service.db, wallet, 5000);
  // Ordered before the currency changes: the payment has to check the currency again and can't
  // rely on the check made for the order.
  const { orderId } = await buy(addArticle());
  const haircut = addArticle({ article_type: 'SERVICE', reservation_price: 100 });
  // Has neither a day nor terms. The currency is checked before them, so the answer is still the
  // one about the currency.
  const booking = { businessId: shop, serviceLines: [{ articleId: haircut, quantity: 1 }] };
  const business = findRecord(service.db, 'BUSINESS', shop)!.row;
  const countIn = (default_currency: string) =>
    saveRecord(service.db, 'BUSINESS', { ownerId: shop, row: { ...business, default_currency } });
  countIn('GHS');
  const refused = { status: 409, code: 'OTHER_CURRENCY' };
  expect(await buy(addArticle())).toMatchObject(refused);
  expect(await pay(orderId)).toMatchObject(refused);
  expect(await buyer.ask('POST', '/orders/reservation/create', booking)).toMatchObject(refused);
  expect(spendable(service.db, buyer.userId)).toBe(5000);
  // The order refused a moment ago is still open and can be paid once the currency fits.
  countIn('XAF');
  expect(await pay(orderId)).toMatchObject({ status: 200 });
});

test('who has too little money pays nothing, and the order can still be paid', async () => {
  // One short of the price of 1000. The 1 given later makes the sum exact, so the wallet ends at
  // 0.
  giveMoney(service.db, wallet, 999);
  const { orderId } = await buy(addArticle());
  expect(await pay(orderId)).toMatchObject({ status: 409, code: 'BALANCE_TOO_LOW' });
  expect(listRecords(service.db, 'SALE', shop)).toEqual([]);
  expect(balanceOf(service.db, wallet)).toBe(999);
  giveMoney(service.db, wallet, 1);
  expect(await pay(orderId)).toMatchObject({ status: 200 });
  expect(balanceOf(service.db, wallet)).toBe(0);
});

test.each([
  ['hidden', { boutique_visible: 0 }],
  ['archived', { status: 'ARCHIVED' as const }],
])('an article that is %s is not for sale', async (_, columns) => {
  expect(await buy(addArticle(columns))).toMatchObject({ status: 404 });
});

describe('a booking', () => {
  // Three days ahead, so the hour hasn't passed by the clock of any seller.
  const day = new Date(Date.now() + 3 * 86_400_000).toISOString().slice(0, 10);
  const service1 = {
    name: 'Coiffure',
    article_type: 'SERVICE' as const,
    selling_price: 4000,
    reservation_price: 1000,
    service_duration_minutes: 60,
    cancellation_refund_percentage: 25,
  };
  // What the service itself works out for one unit of service1. The booking is compared with it
  // name by name, so a change above needs the same change here.
  const terms = {
    refundPercentage: 25,
    delayHours: 24,
    durationMinutes: 60,
    depositAmount: 1000,
    totalAmount: 4000,
  };
  let articleId: string;

  // Runs after the outer beforeEach, which has made the shop and the wallet used here.
  beforeEach(() => {
    articleId = addArticle(service1);
    giveMoney(service.db, wallet, 5000);
  });

  // A booking that is accepted as it stands; changes replace whole fields, not parts of them.
  const reserve = (changes: object = {}) =>
    buyer.ask('POST', '/orders/reservation/create', {
      businessId: shop,
      serviceLines: [{ articleId, quantity: 1 }],
      requestedDate: day,
      requestedTime: '10:00',
      acceptedTerms: terms,
      customerName: 'Kofi',
      ...changes,
    });

  test('waits in its escrow until the service is rendered', async () => {
    const { orderId } = await reserve();
    await pay(orderId);
    expect(balanceOf(service.db, accounts.escrow(orderId))).toBe(1000);
    expect(balanceOf(service.db, accounts.business(shop))).toBe(0);
    const { occupiedRanges } = await buyer.ask('GET', `/network/businesses/${shop}/availability?date=${day}`);
    // The hour is taken from 10:00 for the 60 minutes of the service.
    expect(occupiedRanges).toEqual([{ start: '10:00', end: '11:00' }]);
    // The last step is repeated: it answers 200 again but must not pay out a second time. The shop
    // ends with 1000 less 50, which is 950.
    for (const step of ['accept-request', 'start-service', 'mark-service-done', 'mark-service-done']) {
      expect(await seller.ask('POST', `/orders/${orderId}/${step}`)).toMatchObject({ status: 200 });
    }
    expect(balanceOf(service.db, accounts.escrow(orderId))).toBe(0);
    expect(balanceOf(service.db, accounts.business(shop))).toBe(950);
    expect(everything()).toBe(0);
  });

  test.each([
    [
      'other terms than the accepted ones',
      { acceptedTerms: { ...terms, refundPercentage: 50 } },
      'RULES_CHANGED',
    ],
    ['an hour that has passed', { requestedDate: '2026-01-01' }, 'SLOT_PAST'],
  ])('is refused for %s', async (_, changes, code) => {
    expect(await reserve(changes)).toMatchObject({ status: 409, code });
  });

  // The table is read before beforeEach has made the article, so its lines carry an empty
  // articleId that is filled in below.
  test.each([
    ['a thousandth', { serviceLines: [{ articleId: '', quantity: 0.001 }] }],
    ['less than nothing', { serviceLines: [{ articleId: '', quantity: -1 }] }],
    ['no day', { requestedDate: null }],
    ['a day that never comes', { requestedDate: '2099-13-01' }],
    ['a day with more to it', { requestedDate: `${day}T00:00` }],
    ['an hour that is none', { requestedTime: '99:00' }],
    ['an hour in another form', { requestedTime: '9:00' }],
  ])('takes no %s', async (_, changes) => {
    const { serviceLines } = changes as { serviceLines?: object[] };
    const lines = serviceLines?.map((line) => ({ ...line, articleId }));
    // The total fits a thousandth of 4000. The quantity must be refused before the terms are
    // compared, or the answer would be 409 instead of 400.
    const free = { ...terms, depositAmount: 0, totalAmount: 4 };
    const order = lines ? { serviceLines: lines, acceptedTerms: free } : changes;
    expect(await reserve(order)).toMatchObject({ status: 400 });
  });

  test('stands in the calendar as one that the seller can only cancel', async () => {
    const { orderId } = await reserve();
    await pay(orderId);
    expect(listRecords(service.db, 'BUSINESS_CALENDAR_EVENT', shop)).toMatchObject([
      { event_date: day, start_time: '10:00', source_type: 'ORDER' },
    ]);
  });

  test('goes to whoever pays first for the same hour', async () => {
    // Both can be ordered, though 10:00 to 11:00 and 10:30 to 11:30 overlap, because only a
    // payment keeps the hour. The second payment fails before its deposit is taken, so the wallet
    // loses 1000 once.
    const [first, second] = [await reserve(), await reserve({ requestedTime: '10:30' })];
    expect(await pay(first.orderId)).toMatchObject({ status: 200 });
    expect(await pay(second.orderId)).toMatchObject({ status: 409, code: 'SLOT_TAKEN' });
    expect(balanceOf(service.db, wallet)).toBe(4000);
  });

  test('pays with its deposit what the service needs, never more than is left', async () => {
    // Replaces the article of beforeEach, so that reserve books the one whose deposit may be
    // spent.
    articleId = addArticle({ ...service1, deposit_startup_enabled: 1 });
    const { orderId: escrowId } = await reserve({ requestedTime: null });
    await pay(escrowId);
    // Each call orders goods at 300 from the shop's own stock and pays them out of the deposit.
    const supply = async (quantity: number) => {
      const { orderId } = await seller.ask('POST', '/orders/startup-budget-self-supply', {
        businessId: shop,
        articleId: addArticle({ selling_price: 300 }),
        quantity,
      });
      return seller.ask('POST', `/orders/${orderId}/pay-startup-budget`, { escrowId }, randomUUID());
    };
    // 2 x 300 = 600 of the deposit of 1000 is spent, which leaves 400. The same again is more than
    // that and is refused as a whole.
    expect(await supply(2)).toMatchObject({ status: 200 });
    expect(await supply(2)).toMatchObject({ status: 409, code: 'BALANCE_TOO_LOW' });
    expect(await seller.ask('GET', `/businesses/${shop}/startup-budgets`)).toMatchObject({
      budgets: [{ escrowId, availableAmount: 400, spentAmount: 600 }],
    });
    // Who may see the balances sees this one too, but buys nothing with it.
    const accountant = addPerson(service, 'Afi');
    setMember(service.db, { businessId: shop, person: accountant.userId, permissions: ['SOLDES_VOIR'] });
    expect(await accountant.ask('GET', `/businesses/${shop}/startup-budgets`)).toMatchObject({ status: 200 });
    const order = { businessId: shop, articleId, quantity: 1 };
    expect(await accountant.ask('POST', '/orders/startup-budget-self-supply', order)).toMatchObject({
      status: 403,
    });
    const cancel = (person: ServicePerson, actor: string) =>
      person.ask('POST', `/orders/${escrowId}/cancel-reservation`, { actor }, randomUUID());
    // With part of the deposit spent, the seller can't cancel any more, but the buyer can and gets
    // back what is left: 5000 - 1000 + 400 = 4400.
    expect(await cancel(seller, 'PROFESSIONAL')).toMatchObject({ status: 409 });
    expect(await cancel(buyer, 'CLIENT')).toMatchObject({ status: 200 });
    expect(balanceOf(service.db, wallet)).toBe(4400);
    expect(everything()).toBe(0);
  });
});

test('what the till of the seller has cashed in is not paid online as well', async () => {
  giveMoney(service.db, wallet, 5000);
  const { orderId } = await buy(addArticle());
  // A sale at the till points to the order by its message, not by the order's id.
  const { message_id: source_message_id } = findOrder(service.db, 'id', orderId)!;
  const sale = { id: randomUUID(), business_id: shop, source_message_id, sale_number: 'V-1' };
  // Saves the same sale id each time, so the second call cancels the first sale instead of adding
  // another.
  const cashIn = (columns: object) =>
    saveRecord(service.db, 'SALE', { ownerId: shop, row: { ...sale, total_amount: 1000, ...columns } });
  cashIn({ sale_status: 'ACTIVE' });
  expect(await pay(orderId)).toMatchObject({ status: 409 });
  expect(balanceOf(service.db, wallet)).toBe(5000);
  cashIn({ sale_status: 'CANCELLED' });
  expect(await pay(orderId)).toMatchObject({ status: 200 });
});
