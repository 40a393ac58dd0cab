/*
 * Trades between two businesses, a shop and a wholesaler, each with two phones, and checks that
 * both sides tell the same story. Each row of the table places an order, lets deeds follow, and
 * compares the card that the buyer sees and the change in both sides' money with what is expected.
 * Replies are lost on purpose along the way, so anything sent twice must still count once. The
 * trades share the same two businesses, which is why the money is measured as a difference.
 * Records travel only when exchange is called, so a deed on one phone is unknown to the others
 * until then.
 */
import type { ArticleRow } from '@/db/rows';
import { orderBadge, orderedGoods } from '@/screens/network/interactionDetail/cardTexts';
import type { BoughtLine, PurchaseBooks } from '@/services/shop/purchaseBooks';
import { changeRecord } from '../local-service/records';
import { accounts, balanceOf, giveMoney } from '../local-service/wallet/ledger';
import { withService } from './support/service';
import { CODE, openShop, signIn } from './twoPhones/days';
import type { Phone } from './twoPhones/phone';

const service = withService({ code: CODE });

jest.setTimeout(600_000);

/** A business with the two phones of its owner. */
interface Side {
  businessId: string;
  userId: string;
  phones: [Phone, Phone];
}

let shop: Side;
let wholesaler: Side;
let sugar: ArticleRow;
let haircut: ArticleRow;

beforeAll(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  shop = await open(5);
  wholesaler = await open(6);
  const { businessId, userId: createdByUserId, phones } = wholesaler;
  const { app } = phones[0];
  const sell = (name: string, articleType: 'PRODUCT' | 'SERVICE', sellingPrice: number) =>
    app.createArticle({
      businessId,
      createdByUserId,
      name,
      articleType,
      sellingPrice,
    }) as Promise<ArticleRow>;
  sugar = await sell('Sucre', 'PRODUCT', 15_000);
  haircut = await sell('Coiffure', 'SERVICE', 5000);
  // The service has to know both articles before the online shop opens and shows them.
  await exchange(wholesaler);
  const { data } = await app.activateBoutique(businessId);
  await app.setBoutiqueStatus(businessId, true, data!.slug);
  for (const { id } of [sugar, haircut]) await app.setArticleBoutiqueVisible(id, true);
  await exchange(wholesaler);
  // Set straight in the service's records, so the article must have arrived there by the exchange
  // above. A late cancellation gives back 25 % of the deposit of 2000, that is 500, and leaves
  // 1500 to the seller.
  changeRecord(service.db, 'ARTICLE', haircut.id, {
    reservation_price: 2000,
    cancellation_refund_percentage: 25,
  });

  // Only the owner's personal wallet is filled. Purchases by the business are covered from here
  // too, and readBooks adds both accounts up, so a transfer between them doesn't show.
  giveMoney(service.db, accounts.wallet(shop.userId), 500_000);
  // The shop's own first article becomes the counterpart of the wholesaler's sugar, so that bought
  // sugar can count as restocking.
  const [own] = rows<ArticleRow>(shop.phones[0], 'articles');
  const db = await shop.phones[0].app.getDatabase();
  await db.transaction((tx) =>
    shop.phones[0].app.addSupplierLink(tx, {
      ...{ businessId: shop.businessId, articleId: own!.id, actingUserId: shop.userId },
      ...{ supplierBusinessId: businessId, supplierName: 'Grossiste', supplierArticleId: sugar.id },
    }),
  );
  await exchange(shop);
});

async function open(seed: number): Promise<Side> {
  const { phones, businessId, owner } = await openShop(service, seed);
  for (const phone of phones) phone.clockAheadMs = 0;
  await signIn(phones[1]!, owner);
  // The owner's id is read from the first phone's own copy of the business.
  const [business] = rows<{ owner_user_id: string }>(phones[0]!, 'businesses');
  return { businessId, userId: business!.owner_user_id, phones: phones as Side['phones'] };
}

/**
 * Reads the phone's database file directly, past the app. The table name goes into the SQL as it
 * is, so pass fixed names only.
 */
const rows = <Row>(phone: Phone, table: string): Row[] =>
  phone.files.get('sorimo.db')!.prepare(`SELECT * FROM ${table}`).all() as Row[];

/** Both phones send and receive until neither has anything to say. */
async function exchange({ phones, businessId, userId }: Side): Promise<void> {
  // The count is fixed. What the second phone sends in one round reaches the first in the next,
  // and a further round is left for what had to be sent again after a lost reply.
  for (let round = 0; round < 3; round++) {
    for (const { app } of phones) {
      await app.runSyncCycle(app.httpTransport);
      await app.pullForUser(businessId, userId);
    }
  }
}

/**
 * A function, because wholesaler has no value before beforeAll has run.
 */
const seller = () => ({ sellerId: wholesaler.businessId, sellerName: 'Grossiste' });

/** An order on its way, and the sale that the wholesaler's till has made of it. */
interface Trade {
  interactionId: string;
  orderId: string;
  messageId: string;
  /**
   * Missing until cashIn has made a sale, then the id of the latest one, which takeBack and repay
   * work on.
   */
  saleId?: string;
}

const boughtLine = ({ id: articleId, name, selling_price: unitPrice }: ArticleRow, quantity: number) =>
  ({ articleId, name, quantity, unitLabel: null, unitPrice }) satisfies BoughtLine;

/** Of two sacks; the first press hears nothing of the order that it has placed. */
const orderAtTheDoor = (isRestocking: boolean) => async (): Promise<Trade> => {
  const { businessId, userId, phones } = shop;
  const { app } = phones[0];
  const order = {
    ...{ buyer: { type: 'BUSINESS' as const, id: businessId }, sellerBusinessId: wholesaler.businessId },
    userId,
    messageContent: `Commande ${app.generateId()}`,
    orderItems: [{ articleId: sugar.id, quantity: 2, unitPrice: sugar.selling_price }],
  };
  // The service places the order but its reply is lost. The second press sends the very same
  // object, including the generated text, and must get the order that is already there.
  service.fail({ path: '/network/interactions/*', method: 'POST', lose: 'reply', times: 1 });
  await app.submitStructuredOrder(order);
  const sent = await app.submitStructuredOrder(order);
  if (!sent.success) throw new Error(sent.errorMessage);
  const { id: interactionId } = sent.interaction;
  // Without lines the order is followed as a plain purchase, not as restocking.
  const restocking = isRestocking ? [boughtLine(sugar, 2)] : undefined;
  const messageId = sent.messageId!;
  await app.followOrder({ businessId, userId, ...seller(), interactionId, restocking }, { messageId });
  await exchange(shop);
  // The order's id is read from the phone, by the message that carried the order.
  const { data } = await app.getOrderByMessage(messageId);
  return { interactionId, messageId, orderId: data!.order.id };
};

/** The money of the first press leaves, and nobody hears of it. */
async function pay(
  article: ArticleRow,
  buyerId: string,
  order: () => Promise<{ orderId: string; amount: number }>,
  books?: Pick<PurchaseBooks, 'kind' | 'isRestocking'>,
): Promise<Trade> {
  const { app } = shop.phones[0];
  // A person and a business start their conversations differently; the buyer's id decides which of
  // the two it is.
  const talk = await (buyerId === shop.userId
    ? app.startConversationWithBusiness(wholesaler.businessId)
    : app.startConversationBetweenBusinesses(buyerId, wholesaler.businessId));
  const interactionId = talk.data!.id;
  // Both presses share this one checkout. With a new one for each press, the second would know
  // nothing of the first and could pay again.
  const checkout = app.newCheckout(shop.userId);
  const press = () =>
    checkout.pay({
      purchase: { buyerId, ...seller(), lines: [{ articleId: article.id, quantity: 1 }] },
      order: async () => ({ ...(await order()), interactionId }),
      acceptsBoth: async () => true,
      accepts: async () => true,
      pay: app.payOrderImmediately,
      books:
        books &&
        (({ orderId, amount }) => ({
          ...{
            businessId: buyerId,
            userId: shop.userId,
            ...seller(),
            interactionId,
            orderId,
            amount,
            ...books,
          },
          ...{ paidAt: new Date().toISOString(), lines: [boughtLine(article, 1)] },
        })),
    });
  // The payment goes through but its reply is lost, so the first press must fail and the second
  // must end with the order. Paying twice would show as 30 000 instead of 15 000 in the books.
  service.fail({ path: '/orders/*', method: 'POST', lose: 'reply', times: 1 });
  await expect(press()).rejects.toThrow();
  const { orderId } = (await press())!;
  // The wholesaler has to hear of the paid order too, before its till can cash in the rest.
  await Promise.all([exchange(shop), exchange(wholesaler)]);
  const { data } = await app.getOrderById(orderId);
  return { interactionId, orderId, messageId: data!.order.source_message_id! };
}

const buyOnline =
  (buyer: 'person' | 'business', isRestocking = false) =>
  async (): Promise<Trade> => {
    const isPerson = buyer === 'person';
    const buyerId = isPerson ? shop.userId : shop.businessId;
    const order = async () => {
      const { app } = shop.phones[0];
      const lines = [{ articleId: sugar.id, quantity: 1 }];
      const { data } = await app.createOrderForImmediatePayment(wholesaler.businessId, lines, buyerId);
      return { orderId: data!.orderId, amount: data!.totalAmount };
    };
    // Somebody who buys for themselves passes no books, so the shop's expenses stay as they were:
    // the first row of the table expects 15 000 paid online and 0 spent.
    return pay(sugar, buyerId, order, isPerson ? undefined : { kind: 'goods', isRestocking });
  };

/**
 * Moves on with each booking, so that no two ask for the same time: the first is at 11:00, the
 * next at 12:00.
 */
let hour = 0;

/** For tomorrow, or with a notice that is too long by now. */
const book =
  (delayHours = 1) =>
  async (): Promise<Trade> => {
    // Changed at the service before the terms are read and accepted. With 1 hour, a booking in
    // 2099 can still be cancelled in time. With 1e6 hours, about 114 years, the notice had to be
    // given long ago.
    changeRecord(service.db, 'ARTICLE', haircut.id, { cancellation_delay_hours: delayHours });
    const { app } = shop.phones[0];
    const { data: rules } = await app.getArticleCancellationRules(haircut.id);
    const { refundPercentage, durationMinutes } = rules!;
    hour += 1;
    const order = async () => {
      const { data, errorMessage } = await app.createReservationOrder({
        ...{ businessId: wholesaler.businessId, serviceLines: [{ articleId: haircut.id, quantity: 1 }] },
        ...{ requestedDate: '2099-03-05', requestedTime: `${10 + hour}:00`, interactionId: '' },
        ...{ customerName: '', customerPhone: '', buyerIdentityId: shop.businessId },
        acceptedTerms: {
          refundPercentage,
          delayHours,
          durationMinutes,
          depositAmount: 2000,
          totalAmount: 5000,
        },
      });
      if (!data) throw new Error(errorMessage);
      // Only the deposit is paid now; the other 3000 of the 5000 is left for the till.
      return { orderId: data.orderId, amount: 2000 };
    };
    return pay(haircut, shop.businessId, order, { kind: 'deposit' });
  };

type Deed = (trade: Trade) => Promise<unknown>;

/** The till of either phone, with what the customer hands over; the reply to what it sends is lost. */
const cashIn =
  (article: () => ArticleRow, quantity: number, given: number): Deed =>
  async (trade) => {
    const { businessId, userId, phones } = wholesaler;
    // The first sale is made on the first phone. One that follows a sale taken back is made on the
    // second, which knows of the earlier one only through the exchange.
    const { app } = phones[trade.saleId ? 1 : 0];
    await app.checkOrder(trade.messageId, { businessId, userId });
    // For a haircut the sale also names the 2000 paid online, so 3000 in cash settles its 5000.
    // Sugar ordered for the door has nothing paid beforehand.
    const { sale } = await app.createSale({
      ...{ businessId, createdByUserId: userId, sourceMessageId: trade.messageId },
      customerId: rows<{ id: string }>(phones[0], 'customers')[0]!.id,
      items: [{ article: article(), quantity }],
      encaissements: [{ amount: given, method: 'CASH' }],
      paidOnline: article() === haircut ? 2000 : undefined,
    });
    trade.saleId = sale.id;
    // Set up after the sale, so it strikes the next push, in the exchange that follows the deed.
    // The service then has the sale while the phone believes it has not, and sends it again.
    service.fail({ path: '/sync/push', lose: 'reply', times: 1 });
  };
/**
 * Without a third figure the customer pays in full. Two sacks with 10 000 handed over leave a debt
 * of 20 000. The article is passed as a function because this line runs before beforeAll has set
 * it.
 */
const sellSugar = (quantity: number, given = quantity * 15_000) => cashIn(() => sugar, quantity, given);
const takeRest = cashIn(() => haircut, 1, 3000);

const takeBack: Deed = ({ saleId }) => wholesaler.phones[1].app.cancelSale(saleId!, wholesaler.userId);

/**
 * Pays the whole remaining debt on the second phone, which must have received the sale and its
 * debt first.
 */
const repay: Deed = ({ saleId }) => {
  const { phones, userId: createdByUserId } = wholesaler;
  const debts = rows<{ id: string; sale_id: string; remaining_amount: number }>(phones[1], 'customer_debts');
  const { id: debtId, remaining_amount: amountReceived } = debts.find((debt) => debt.sale_id === saleId)!;
  return phones[1].app.recordDebtPayment({ debtId, amountReceived, paymentMethod: 'CASH', createdByUserId });
};

const cancelBooking: Deed = ({ orderId }) => shop.phones[1].app.cancelReservationOrder(orderId, 'CLIENT');

/** One phone asks for the open orders, the other one has the conversation open. */
async function look({ messageId, interactionId }: Trade): Promise<void> {
  const { businessId, userId, phones } = shop;
  const notes = phones[0].files.get('sorimo.db')!;
  // Dates the phone's notes on bought orders far back, so that none of them passes for recent when
  // the open orders are booked next.
  notes.exec(`UPDATE schema_meta SET value = json_set(value, '$.sentAt', '2020-01-01T00:00:00.000Z')
    WHERE key LIKE 'once:bought-order:%'`);
  await phones[0].app.bookOpenOrders(userId);
  const { data } = await phones[1].app.getOrderByMessage(messageId);
  const message = { id: messageId, sender_identity_id: businessId, card_data: null };
  const seen = [{ message, order: data!.order }];
  // Both phones now book the same order, each by its own way and before they exchange. If that
  // made two expenses, the shop's spending would come out doubled.
  await phones[1].app.bookSeenOrders({ businessId, userId, interactionId }, seen, false);
  await exchange(shop);
}

/** What both phones of a side say of its money. */
async function readTill({ phones, businessId }: Side) {
  const [one, other] = await Promise.all(
    phones.map(({ app }) => app.getDashboardSummary(businessId, 'MONTH')),
  );
  // Every reading of the books is also a check: two phones of one side that differ fail the test
  // here.
  expect(other).toEqual(one);
  return one!;
}

async function readBooks() {
  const [bought, sold] = [await readTill(shop), await readTill(wholesaler)];
  // Outgoing sums are turned round below, so that money spent by the buyer is positive, like the
  // money that the seller receives.
  const online = [accounts.wallet(shop.userId), accounts.business(shop.businessId)];
  return {
    spent: bought.depenses,
    fromTill: 0 - bought.encaisse,
    online: 0 - online.reduce((sum, account) => sum + balanceOf(service.db, account), 0),
    cashedIn: sold.encaisse,
    /** Less what the service keeps. */
    earned: balanceOf(service.db, accounts.business(wholesaler.businessId)),
  };
}

const inTill = (amount: number) => ({
  spent: amount,
  fromTill: amount,
  online: 0,
  cashedIn: amount,
  earned: 0,
});
/**
 * The seller gets 95 %: of 15 000 paid, 14 250 is earned. A private purchase passes 0 as spent,
 * since the money leaves the wallet without being an expense of the shop.
 */
const online = (amount: number, spent = amount) => ({
  ...{ spent, fromTill: 0, online: amount, cashedIn: 0, earned: amount * 0.95 },
});
/**
 * The deposit has left the buyer and has not reached the seller, hence 0 earned.
 */
const held = { spent: 2000, fromTill: 0, online: 2000, cashedIn: 0, earned: 0 };

// Each row holds a name, the way of ordering, the deeds that follow, the text of the buyer's card
// and the change in the books. The table is built while the file loads, before there are phones or
// articles, so orders and deeds are functions that run inside the test.
test.each<[string, () => Promise<Trade>, Deed[], string, Awaited<ReturnType<typeof readBooks>>]>([
  ['paid from the wallet', buyOnline('person'), [], 'Payée, Total payé 15000', online(15_000, 0)],
  ['paid from the balance', buyOnline('business'), [], 'Payée, Total payé 15000', online(15_000)],
  ['restocking, the same', buyOnline('business', true), [], 'Payée, Total payé 15000', online(15_000)],
  ['at the door', orderAtTheDoor(false), [sellSugar(2)], 'Payée, Total payé 30000', inTill(30_000)],
  ['one sack fewer', orderAtTheDoor(true), [sellSugar(1)], 'Payée, Total payé 15000', inTill(15_000)],
  ['taken back', orderAtTheDoor(true), [sellSugar(2), takeBack], 'À payer, Total à payer 30000', inTill(0)],
  [
    'taken back and made anew',
    orderAtTheDoor(true),
    [sellSugar(2), takeBack, sellSugar(1)],
    'Payée, Total payé 15000',
    inTill(15_000),
  ],
  [
    'partly on credit',
    orderAtTheDoor(false),
    [sellSugar(2, 10_000)],
    'À payer, Total à payer 20000',
    inTill(10_000),
  ],
  ['repaid', orderAtTheDoor(false), [sellSugar(2, 10_000), repay], 'Payée, Total payé 30000', inTill(30_000)],
  ['booked', book(), [], 'Acompte payé, Total à payer 3000', held],
  [
    'booked and cashed in',
    book(),
    [takeRest],
    'Payée, Total payé 5000',
    { ...held, spent: 5000, fromTill: 3000, cashedIn: 3000 },
  ],
  ['cancelled in time', book(), [cancelBooking], 'Annulée, Total 5000', inTill(0)],
  ['cancelled too late', book(1e6), [cancelBooking], 'Annulée, Total 5000', online(1500)],
  [
    'cashed in, taken back and cancelled',
    book(),
    [takeRest, takeBack, cancelBooking],
    'Annulée, Total 5000',
    inTill(0),
  ],
])('%s: buyer and seller read the same', async (_, order, deeds, card, money) => {
  const before = await readBooks();
  const trade = await order();
  // The buyer looks after the order and again after each deed, so the same order is booked
  // repeatedly and its expense has to follow the latest state. The wholesaler exchanges first, or
  // there would be nothing new to see.
  await look(trade);
  for (const deed of deeds) {
    await deed(trade);
    await exchange(wholesaler);
    await look(trade);
  }
  const { data } = await shop.phones[1].app.getOrderById(trade.orderId);
  const read = data!.order;
  // The order is shown without lines, so its label and amount come from the total and the state of
  // payment.
  const shown = { lines: [], total: read.total_amount! };
  const { label, amount } = orderedGoods(shown, read, true);
  // Whatever follows the first " · " in the badge is cut off before comparing.
  const badge = orderBadge({ mode: 'ON_DELIVERY' }, read, read.created_at)!.label.replace(/ · .*/, '');
  expect(`${badge}, ${label} ${amount}`).toBe(card);
  const after = await readBooks();
  // Differences only: what earlier rows have left in the tills and accounts falls away.
  const changed = Object.entries(after).map(([name, sum]) => [
    name,
    sum - before[name as keyof typeof after],
  ]);
  expect(Object.fromEntries(changed)).toEqual(money);
  // Money only moves between accounts, so all entries of the ledger together stay at zero,
  // including what the service keeps and what beforeAll gave.
  expect(service.db.prepare('SELECT sum(hundredths) FROM entries').pluck().get()).toBe(0);
});
