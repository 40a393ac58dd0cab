/*
 * Follows orders that a shop placed with another business and checks what they leave in its
 * expenses, restocking records and till figures. A scripted server answers with whatever `order`
 * holds: `followOrder` begins to watch an order, and `later` changes the answer, makes the last
 * question old enough and lets the phone ask again. `bookSeenOrders` is the other way in, with
 * orders handed over together with their messages. Expenses are compared step by step, so that a
 * booking which is raised, replaced or withdrawn shows too.
 */
import { saveRead } from '@/api/offlineCache';
import type { NetworkOrder, SoldLine } from '@/api/orders';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { listNotes, writeNote } from '@/db/notes';
import type { ExpenseRow, ReapproOrderRow } from '@/db/rows';
import { updateRow } from '@/db/writeRow';
import { cacheBusinessPermissions } from '@/services/accounts/permissions';
import { createArticle } from '@/services/catalogue/articles';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { getDashboardSummary } from '@/services/home/figures';
import { getCollectedAmount } from '@/services/sales/sales';
import { atTime } from '../../../local-service/demo/otherTime';
import { createShop, emptyDatabase, hire, type Shop } from '../../../tests/support/database';
import { aMessage } from '../../../tests/support/messages';
import { anOrder, aReservation } from '../../../tests/support/orders';
import { withScriptedServer } from '../../../tests/support/scriptedServer';
import { type BoughtOrder, bookOpenOrders, bookSeenOrders, followOrder } from './boughtOrders';
import { bookPurchase } from './purchaseBooks';

const server = withScriptedServer();
let db: Database;
let shop: Shop;
let bought: BoughtOrder;
/** How the service answers; null for a dead line. */
let order: NetworkOrder | null;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  bought = { ...shop, sellerId: 'seller', sellerName: 'Chez Awa', interactionId: 'talk' };
  order = anOrder({ business_id: 'seller' });
  // `order` is read at each request, so a test changes the service's answer by assigning it anew.
  server.answer = () => order && { body: { order } };
  await updateRow(db, 'businesses', shop.businessId, { link_expenses_to_cash: 1 });
});

const ago = (minutes: number): string => new Date(Date.now() - minutes * 60_000).toISOString();

/** Lets the last question be so many minutes old, and the order itself so many. */
const age = (asked: number, ordered = asked) =>
  db.run(
    `UPDATE schema_meta SET value = json_set(value, '$.sentAt', ?, '$.left.order.orderedAt', ?)
     WHERE key LIKE 'once:bought-order:%'`,
    [ago(asked), ago(ordered)],
  );

/** The next time that the phone asks. */
async function later(changes: Partial<NetworkOrder>): Promise<void> {
  // Changes add up: a field set by one call keeps its value in later ones until it is overwritten.
  // A null order stays null, and with it the line stays dead.
  order = order && { ...order, ...changes };
  // Eleven minutes are just enough for a young order; after nine the phone would not ask yet, as
  // the last test shows.
  await age(11);
  await bookOpenOrders(shop.userId);
}

/**
 * The default id is the supplier article that `linkSupplier` ties to one of the shop's own; oil is
 * left without a link.
 */
const line = (quantity: number, unit_price: number, article_id = 'rice'): SoldLine => ({
  ...{ article_id, quantity, unit_price },
  article_name: article_id === 'rice' ? 'Riz' : 'Huile',
});
/**
 * The amount is the sum of the lines: one bag at 15,000 and three units at 1000 make 18,000.
 */
const paid = (at: string, ...sold_lines: SoldLine[]): Partial<NetworkOrder> => ({
  payment_status: 'PAYEE',
  paid_at: at,
  sold_lines,
  paid_amount: sold_lines.reduce((sum, sold) => sum + sold.quantity * sold.unit_price, 0),
});
/**
 * Clears the lines and the amount too, as `later` would otherwise keep those of the earlier
 * payment.
 */
const unpaid = { payment_status: 'NON_PAYEE', paid_at: null, sold_lines: null, paid_amount: 0 } as const;
/**
 * Three and two days before the run, whatever weekday that is. What matters is that both are past
 * and that the second is the later one.
 */
const [MONDAY, TUESDAY] = [ago(3 * 24 * 60), ago(2 * 24 * 60)] as const;

const expenses = async () =>
  (await db.all<ExpenseRow>(`SELECT * FROM expenses WHERE expense_status = 'ACTIVE' ORDER BY rowid`)).map(
    ({ amount, description }) => [description, amount],
  );

/** What the till lacks: by the figures on the dashboard, and by the money ledger. */
const missing = async () => [
  0 - (await getDashboardSummary(shop.businessId, 'MONTH')).encaisse,
  0 - (await getCollectedAmount(shop.businessId)),
];

test('what a business pays at the door is an expense of what was sold, as long as it is paid', async () => {
  await followOrder(bought, { messageId: 'message' });
  // Following an order books nothing by itself; an expense needs a payment.
  expect(await expenses()).toEqual([]);
  await later({ sold_lines: [line(1, 15_000)], paid_amount: 5000 });
  // The amount is the total paid so far, so the one expense rises from 5000 to 7000 and no second
  // one is added.
  await later({ paid_amount: 7000 });
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 7000]]);
  await later(paid(MONDAY, line(1, 15_000)));
  // The same answer once more must leave the books as they are.
  await later({});
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 15_000]]);
  expect(await missing()).toEqual([15_000, 15_000]);
  await later(unpaid);
  expect(await expenses()).toEqual([]);
  // `missing` subtracts from 0 rather than negating, because `toEqual` tells -0 from 0.
  expect(await missing()).toEqual([0, 0]);
  await later(paid(TUESDAY, line(2, 15_000)));
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 30_000]]);
  expect(await missing()).toEqual([30_000, 30_000]);
  // Until nothing more can happen.
  await later({ delivery_status: 'LIVREE' });
  // Once the order is both paid and delivered its note is gone, so the phone has nothing left to
  // ask about.
  expect(await listNotes(db, 'once:')).toEqual([]);
});

/**
 * Creates an article of the shop, ties it to the supplier's `rice` and returns the shop's own
 * article id. Called twice, it leaves two articles with the same supplier article.
 */
async function linkSupplier(name = 'Riz'): Promise<string> {
  const { businessId, userId } = shop;
  const article = { businessId, createdByUserId: userId, articleType: 'PRODUCT' as const, name };
  const { id: articleId } = await createArticle({ ...article, sellingPrice: 600 });
  await db.transaction((tx) =>
    addSupplierLink(tx, {
      ...{ businessId, articleId, supplierBusinessId: 'seller', supplierName: 'Chez Awa' },
      ...{ supplierSlug: 'awa', supplierArticleId: 'rice', actingUserId: userId },
    }),
  );
  return articleId;
}

/**
 * Two bags of each at 15,000, so 60,000 in all, of which only the rice can become restocking.
 */
const restocking = ['rice', 'oil'].map((articleId) => ({
  ...{ articleId, name: articleId, unitLabel: 'Sac' },
  ...{ quantity: 2, unitPrice: 15_000 },
}));
const tracked = () => db.all<ReapproOrderRow>('SELECT * FROM reappro_orders');

test('restocking has the quantity and the price of its line, also when the first question got no answer', async () => {
  await linkSupplier();
  const sent = order;
  // The first question fails, so what was ordered has to be kept with the note until an answer
  // brings the id of the order.
  order = null;
  await followOrder({ ...bought, restocking }, { messageId: 'message' });
  expect(await tracked()).toEqual([]);
  order = sent;
  await later({});
  expect(await tracked()).toMatchObject([{ network_order_id: 'order', expected_quantity: 2 }]);
  // Less rice was sold than ordered. Of the 18,000 paid, 15,000 go to the linked article and the
  // 3000 for oil to a plain purchase.
  await later(paid(MONDAY, line(1, 15_000), line(3, 1000, 'oil')));
  await later({});
  const booked = [
    ['Réapprovisionnement — Riz', 15_000],
    ['Achat réseau — Chez Awa', 3000],
  ];
  expect(await expenses()).toEqual(booked);
  expect(await tracked()).toMatchObject([{ expected_quantity: 1, unit_price: 15_000 }]);
  await later(unpaid);
  expect(await expenses()).toEqual([]);
  // The restocking record outlives the payment and only loses its expense, so that a later payment
  // can be tied to it again.
  expect(await tracked()).toMatchObject([{ expense_id: null }]);
  await later(paid(TUESDAY, line(2, 14_000)));
  // Two bags at the new price of 14,000. The oil is not among the lines this time, so its expense
  // does not come back.
  expect(await expenses()).toEqual([['Réapprovisionnement — Riz', 28_000]]);
  expect(await missing()).toEqual([28_000, 28_000]);
});

test.each(['online', 'at the door'])(
  'restocking paid %s is that of the article from which it was ordered, though another was linked since',
  async (way) => {
    const restockedArticleId = await linkSupplier('Riz au détail');
    // Both articles now point to the same supplier article, so the link alone can't tell which one
    // was restocked; `restockedArticleId` has to decide.
    await linkSupplier('Riz en sac');
    const ordered = { ...bought, restockedArticleId };
    if (way === 'online') {
      const lines = restocking.slice(0, 1);
      const payment = { amount: 30_000, kind: 'goods', paidAt: MONDAY, orderId: 'order' } as const;
      // An online payment is booked at once with its lines, without following the order or asking
      // the service.
      await bookPurchase({ ...ordered, ...payment, lines, isRestocking: true });
    } else {
      await followOrder({ ...ordered, restocking }, { messageId: 'message' });
      await later(paid(MONDAY, line(2, 15_000)));
    }
    expect(await expenses()).toEqual([['Réapprovisionnement — Riz au détail', 30_000]]);
  },
);

test('paid at the door in two parts, the till is right on both evenings', async () => {
  await linkSupplier();
  // Months count from zero, so 5 is June. The hour is local, as the dashboard's day should be that
  // of the shop.
  const evening = (day: number) => new Date(2026, 5, day, 20);
  const tillOn = (day: number, changes: Partial<NetworkOrder>) =>
    atTime(evening(day), async () => {
      await later(changes);
      return (await getDashboardSummary(shop.businessId, 'TODAY')).encaisse;
    });
  await atTime(evening(14), () => followOrder({ ...bought, restocking }, { messageId: 'message' }));
  const sold = [line(1, 22_000), line(1, 2500, 'oil')];
  // The first part is 20,000 of 24,500. It lowers the till on the evening it was paid, though it
  // isn't assigned to the restocking yet.
  expect(await tillOn(15, { sold_lines: sold, paid_amount: 20_000 })).toBe(-20_000);
  expect(await tracked()).toMatchObject([{ expense_id: null }]);
  // The final expenses of 22,000 and 2500 replace the part payment, yet this evening may lack only
  // the remaining 4500. Dating both of them today would take the first 20,000 from the till a
  // second time.
  expect(await tillOn(16, paid(new Date(2026, 5, 16, 9).toISOString(), ...sold))).toBe(-4500);
  expect(await tillOn(17, {})).toBe(0);
  expect(await expenses()).toEqual([
    ['Réapprovisionnement — Riz', 22_000],
    ['Achat réseau — Chez Awa', 2500],
  ]);
  expect(await getCollectedAmount(shop.businessId)).toBe(-24_500);
});

test('what the supplier did not have is no expense, also when the whole conversation is paid', async () => {
  await linkSupplier();
  await followOrder({ ...bought, restocking }, { messageId: 'message' });
  const message = aMessage('message', { sender_identity_id: shop.businessId });
  await bookSeenOrders(
    bought,
    [{ message, order: { ...order!, ...paid(MONDAY, line(1, 900, 'oil')) } }],
    true,
  );
  // Only oil was sold, so the 30,000 of rice that was ordered must not turn up as restocking.
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 900]]);
});

test('a service that tells nothing of the sale means what was ordered', async () => {
  await linkSupplier();
  await followOrder({ ...bought, restocking }, { messageId: 'message' });
  // Without sold lines the total is divided by what was ordered: 2 × 15,000 for the linked rice,
  // and the other 30,000 as a plain purchase.
  await later({ payment_status: 'PAYEE', paid_at: MONDAY, total_amount: 60_000 });
  expect(await expenses()).toEqual([
    ['Réapprovisionnement — Riz', 30_000],
    ['Achat réseau — Chez Awa', 30_000],
  ]);
});

test.each([
  ['in time', 2000, []],
  ['too late for all of it', 500, [['Acompte de service — Chez Awa', 1500]]],
])('a booking that is cancelled %s costs what was kept of the deposit', async (_, amount, kept) => {
  order = aReservation({ business_id: 'seller', reservation_price: 2000, total_amount: 5000 });
  const books = { ...bought, orderId: 'order', kind: 'deposit' as const, amount: 2000, lines: [] };
  // The deposit is booked as an online payment first; following the order afterwards must not book
  // it again.
  await bookPurchase({ ...books, paidAt: new Date().toISOString() });
  await followOrder(bought, { orderId: 'order' });
  expect(await expenses()).toEqual([['Acompte de service — Chez Awa', 2000]]);
  const refund = { date: TUESDAY, amount, grossAmount: 2000 };
  await later({ request_status: 'ANNULEE', cancelled_at: TUESDAY, refund, refund_status: 'DONE' });
  expect(await expenses()).toEqual(kept);
  // The ledger keeps the difference: 2000 returned leaves 0, while 500 returned leaves -1500, the
  // part that the supplier kept.
  expect(await getCollectedAmount(shop.businessId)).toBe(amount - 2000);
});

test('the rest of a booking is an expense of its own', async () => {
  order = aReservation({ business_id: 'seller', reservation_price: 2000, total_amount: 5000 });
  const books = { ...bought, orderId: 'order', kind: 'deposit' as const, amount: 2000, lines: [] };
  await bookPurchase({ ...books, paidAt: new Date().toISOString() });
  await followOrder(bought, { orderId: 'order' });
  // The sale is for the full 5000, of which the deposit already covers 2000, so 3000 remain for
  // the second expense.
  await later(paid(MONDAY, line(1, 5000)));
  expect(await expenses()).toEqual([
    ['Acompte de service — Chez Awa', 2000],
    ['Achat réseau — Chez Awa', 3000],
  ]);
  // The first figure is the dashboard's. It lacks the 3000 paid at the door, whereas the deposit
  // doesn't lower it although it is listed as an expense.
  expect((await missing())[0]).toBe(3000);
});

test('what a till without a line took for a cancelled booking is an expense, and its deposit none', async () => {
  const message = aMessage('message', { sender_identity_id: shop.businessId });
  order = aReservation({ business_id: 'seller', reservation_price: 2000, total_amount: 5000 });
  const books = { ...bought, orderId: 'order', kind: 'deposit' as const, amount: 2000, lines: [] };
  await bookPurchase({ ...books, paidAt: new Date().toISOString() });
  const refund = { date: TUESDAY, amount: 2000, grossAmount: 2000 };
  const cancelled = { ...order, request_status: 'ANNULEE' as const, cancelled_at: TUESDAY, refund };
  const see = (seen: NetworkOrder) => bookSeenOrders(bought, [{ message, order: seen }], false);
  await see(cancelled);
  // The whole deposit was returned, so its expense is withdrawn.
  expect(await expenses()).toEqual([]);
  await see({ ...cancelled, ...paid(ago(-1), line(1, 5000)) });
  // The returned deposit still counts towards the price of 5000, which leaves 3000 to book.
  expect(await expenses()).toEqual([['Achat réseau', 3000]]);
  expect(await missing()).toEqual([3000, 3000]);
  await see(cancelled);
  // Seen again without the payment, the order loses that expense too.
  expect(await expenses()).toEqual([]);
});

test('another phone that opens the conversation books the same, but no other currency and no past month', async () => {
  const message = aMessage('message', { sender_identity_id: shop.businessId });
  const see = (seen: NetworkOrder) => bookSeenOrders(bought, [{ message, order: seen }], false);
  // The payment lies a minute ahead, so it is later than anything `beforeEach` set up, in contrast
  // to MONDAY below.
  const seen = { ...order!, ...paid(ago(-1), line(1, 400)) };
  // As the main tabs have listed it.
  const sides = { Moi: 'seller', 'Chez Awa': shop.businessId };
  // Both sides of the conversation are listed under one id. Only the entry whose own identity is
  // this shop names the supplier; the other would give the wrong name.
  const items = Object.entries(sides).map(([otherName, myIdentityId]) => ({
    ...{ interactionId: 'talk', otherName, myIdentityId },
  }));
  await saveRead('/network/me/conversations', { items });
  // This and the next call each change a single field of an order that is booked as it stands
  // further down, so that field alone keeps it out.
  await see({ ...seen, currency: 'GHS' });
  await see({ ...seen, paid_at: MONDAY });
  expect(await expenses()).toEqual([]);
  await see(seen);
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 400]]);
  const [first] = await db.all<ExpenseRow>('SELECT id, amount FROM expenses');
  // With the expense gone, the other way in has to create it anew. The same id comes out, so two
  // phones that book one payment arrive at one record instead of two.
  await db.run('DELETE FROM expenses');
  await followOrder(bought, { messageId: 'message' });
  await later(seen);
  expect(await db.all('SELECT id, amount FROM expenses')).toEqual([first]);
  await see({ ...seen, ...unpaid });
  expect(await expenses()).toEqual([]);
});

test('a part that was paid stays in the books until a phone that may add the whole sees it', async () => {
  await followOrder(bought, { messageId: 'message' });
  await later({ sold_lines: [line(1, 15_000)], paid_amount: 5000 });
  const message = aMessage('message', { sender_identity_id: shop.businessId });
  const whole = paid(MONDAY, line(1, 15_000));
  // Another phone, which has begun after Monday.
  const notes = await listNotes(db, 'once:');
  // Without its notes the database plays the second phone. They are kept aside and written back
  // below to return to the first one.
  await db.run(`DELETE FROM schema_meta WHERE key LIKE 'once:%'`);
  await bookSeenOrders(bought, [{ message, order: { ...order!, ...whole } }], false);
  // The second phone may not add a payment from before its time, but it must not withdraw the 5000
  // booked by the first one either.
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 5000]]);
  for (const { key, value } of notes) await writeNote(db, key, value);
  await later(whole);
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 15_000]]);
});

test.each([
  ['who sees them', ['TRANSACTIONS_VOIR_TOUTES'], 1],
  ["who doesn't, as they may be booked already", [], 0],
])("a colleague's purchases are booked by %s", async (_, permissions, booked) => {
  const userId = await hire(shop, '+22891234567');
  // The colleague is no owner, so the listed permissions alone decide.
  await cacheBusinessPermissions(shop.businessId, userId, { isOwner: false, permissions });
  const message = aMessage('message', { sender_identity_id: shop.businessId });
  const seen = { ...order!, ...paid(ago(-1), line(1, 400)) };
  await bookSeenOrders({ ...bought, userId }, [{ message, order: seen }], false);
  expect(await expenses()).toHaveLength(booked);
});

test('an order that was paid a month ago and never delivered, as far as anybody says, is no longer asked for', async () => {
  await followOrder(bought, { messageId: 'message' });
  await later(paid(ago(29 * 24 * 60), line(1, 400)));
  expect(await listNotes(db, 'once:')).toHaveLength(1);
  // Between 29 and 31 days after the payment the phone gives up the order. Its note goes, while
  // the expense stays in the books.
  await later(paid(ago(31 * 24 * 60), line(1, 400)));
  expect(await listNotes(db, 'once:')).toEqual([]);
  expect(await expenses()).toEqual([['Achat réseau — Chez Awa', 400]]);
});

// The wait grows with the age of the order: about ten minutes for a young one, between one and two
// hours for one of yesterday.
test.each([
  ['after nine minutes', 9, 9, 0],
  ['after eleven minutes', 11, 11, 1],
  ['an hour after the last time, for an order of yesterday', 60, 24 * 60, 0],
  ['two hours after the last time, for an order of yesterday', 120, 24 * 60, 1],
])('%s an open order is asked for %#', async (_, asked, ordered, questions) => {
  await followOrder(bought, { messageId: 'message' });
  await age(asked, ordered);
  // Following the order has already sent a question, so only the requests from here on count.
  const before = server.requests.length;
  await bookOpenOrders(shop.userId);
  expect(server.requests.length - before).toBe(questions);
});
