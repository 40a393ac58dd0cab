/*
 * Runs orders through the service from the first message to payment, delivery, cancellation and
 * complaint. Each test starts with a seller who owns a shop, a buyer in conversation with it and a
 * stranger to both. Most steps go through the same requests a phone makes, while prices, till
 * sales and deposits are written straight into the database to reach states quickly. Many tests
 * ask first as the wrong person, so that a refusal is seen before the permitted call changes
 * anything.
 */
import { randomUUID } from 'node:crypto';
import type { SaleRow } from '@/db/rows';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { fileComplaint } from '../network/complaints';
import { findConversation, findOrStartConversation } from '../network/conversations';
import { changeRecord, saveRecord } from '../records';
import { accounts, balanceOf, giveMoney } from '../wallet/ledger';
import { isFree } from './availability';
import { changeOrder, findOrder, type Order, placeOrder } from './orders';
import { holdDeposit } from './settlement';

const service = withService();

/**
 * Set anew before every test and read by the helpers below, so a helper works only inside a test.
 */
let seller: ServicePerson;
let buyer: ServicePerson;
let stranger: ServicePerson;
let shop: string;
let interactionId: string;

beforeEach(() => {
  seller = addPerson(service, 'Awa');
  buyer = addPerson(service, 'Kofi');
  stranger = addPerson(service, 'Sena');
  shop = addBusiness(service, seller, 'Chez Awa');
  // The buyer starts the conversation as a person, not for a business. Tests about buying for a
  // business start one of their own.
  interactionId = findOrStartConversation(service.db, { from: buyer.userId, to: shop }).id;
});

/**
 * Saved directly as a record of the shop. The price given here is the one an order has to use,
 * whatever the buyer sends.
 */
function addArticle(type: 'PRODUCT' | 'SERVICE' = 'PRODUCT', price = 700): string {
  const id = randomUUID();
  const row = { id, business_id: shop, name: 'Riz', selling_price: price, article_type: type };
  saveRecord(service.db, 'ARTICLE', { ownerId: shop, row });
  return id;
}

/**
 * Returns the service's answer as it is: the message when it was accepted, or a status to compare
 * when it was refused.
 */
const send = (orderData: object[]) =>
  buyer.ask('POST', `/network/interactions/${interactionId}/messages`, {
    content: 'Je voudrais du riz.',
    actingIdentityId: buyer.userId,
    orderData,
  });
/**
 * The order is looked up by its message, because sending does not return the order itself. Another
 * person can be given to see it from their side.
 */
const orderOf = async (messageId: string, person = buyer) =>
  (await person.ask('GET', `/orders/by-message/${messageId}`)).order;

test('a message with order lines is an order at the prices of the shop, for its two sides', async () => {
  // The buyer claims a unit price of 1, but the article costs 700: 2.5 times 700 gives the 1750
  // expected below.
  const message = await send([{ articleId: addArticle(), quantity: 2.5, unitPrice: 1 }]);
  expect(message.card_data).toMatchObject({
    kind: 'ORDER',
    total: 1750,
    mode: 'ON_DELIVERY',
    clientName: 'Kofi',
    lines: [{ name: 'Riz', quantity: 2.5, amount: 1750 }],
  });
  const order = await orderOf(message.id, seller);
  expect(order).toMatchObject({ business_id: shop, order_type: 'GOODS', payment_status: 'NON_PAYEE' });
  // The empty path is the order itself. All four readings must be closed to somebody who is on
  // neither side.
  for (const path of ['', '/events', '/contract', '/startup-budget-spends']) {
    expect(await stranger.ask('GET', `/orders/${order.id}${path}`)).toMatchObject({ status: 403 });
  }
});

// The right to look around in the network lets a clerk write, but the same message with order
// lines needs RESEAU_ACHETER.
test('who talks for a business orders in its name only with the right to buy', async () => {
  const [boss, clerk] = [addPerson(service, 'Ama'), addPerson(service, 'Yao')];
  const cafe = addBusiness(service, boss, 'Café');
  const { id } = findOrStartConversation(service.db, { from: cafe, to: shop });
  const articleId = addArticle();
  // The same call with or without order lines, so that the lines are the only difference between
  // what is allowed and what is refused.
  const write = (orderData?: object[]) =>
    clerk.ask('POST', `/network/interactions/${id}/messages`, {
      content: 'Du riz',
      actingIdentityId: cafe,
      orderData,
    });
  const order = [{ articleId, quantity: 1000 }];
  setMember(service.db, { businessId: cafe, person: clerk.userId, permissions: ['RESEAU_NAVIGUER'] });
  expect((await write()).status).toBe(200);
  expect((await write(order)).status).toBe(403);
  // Setting the member again changes the permissions, and the order refused a moment ago goes
  // through.
  setMember(service.db, { businessId: cafe, person: clerk.userId, permissions: ['RESEAU_ACHETER'] });
  expect((await write(order)).status).toBe(200);
});

test('who buys for a business, or brings its orders, need not be who writes with the other side', async () => {
  const [boss, clerk] = [addPerson(service, 'Ama'), addPerson(service, 'Yao')];
  const cafe = addBusiness(service, boss, 'Café');
  const { id } = findOrStartConversation(service.db, { from: cafe, to: shop });
  const path = `/network/interactions/${id}/messages`;
  const write = (person: ServicePerson, actingIdentityId: string, orderData?: object[]) =>
    person.ask('POST', path, { content: 'Du riz', actingIdentityId, orderData });
  setMember(service.db, { businessId: cafe, person: clerk.userId, permissions: ['RESEAU_ACHETER'] });
  setMember(service.db, { businessId: shop, person: stranger.userId, role: 'DELIVERY', permissions: [] });
  // The boss and the seller write first and so become the ones who hold the talk on either side.
  // Without these two messages the refusals below would not be put to the test.
  await write(boss, cafe);
  await write(seller, shop);
  // A plain message from the clerk is refused, while the next one, which carries an order, is
  // accepted from the same person.
  expect((await write(clerk, cafe)).status).toBe(403);
  const message = await write(clerk, cafe, [{ articleId: addArticle(), quantity: 1 }]);
  expect(message.status).toBe(200);
  expect((await clerk.ask('GET', path)).status).toBe(200);
  // The delivery person can't read the talk yet, although the order itself is open to them two
  // lines further down.
  expect((await stranger.ask('GET', path)).status).toBe(403);
  const order = await orderOf(message.id, stranger);
  expect((await stranger.ask('POST', `/orders/${order.id}/start-delivery`)).status).toBe(200);
  // Starting the delivery posted a message with this person as its writer, and from then on the
  // conversation can be read.
  expect((await stranger.ask('GET', path)).status).toBe(200);
});

// Each case replaces one field of a line that is otherwise good, so the refusal can come only from
// that field. The quantity given as the text '2' must fail too, rather than be converted.
test.each([
  ['an article of somebody else', { articleId: randomUUID(), quantity: 1 }, 404],
  ['no quantity', { quantity: 0 }, 400],
  ['a quantity that is no number', { quantity: '2' }, 400],
])('an order with %s is refused and leaves no message', async (_, line, status) => {
  expect(await send([{ articleId: addArticle(), unitPrice: 700, ...line }])).toMatchObject({ status });
  // The refusal has to come before the message is stored, or the seller would read of an order
  // that does not exist.
  expect((await buyer.ask('GET', `/network/interactions/${interactionId}/messages`)).messages).toEqual([]);
});

test('goods go out and arrive, one step after the other, by people who deliver for the shop', async () => {
  const { id: messageId } = await send([{ articleId: addArticle(), quantity: 1 }]);
  const { id } = await orderOf(messageId);
  const step = (person: ServicePerson, name: string) => person.ask('POST', `/orders/${id}/${name}`);
  // The buyer can open this order but may not deliver it, which is the second check in
  // openAsSeller.
  expect(await step(buyer, 'start-delivery')).toMatchObject({ status: 403 });
  // Being a member of the shop is not enough either: the role decides, and the next setMember
  // changes nothing else.
  setMember(service.db, { businessId: shop, person: stranger.userId, role: 'CASHIER' });
  expect(await step(stranger, 'start-delivery')).toMatchObject({ status: 403 });
  setMember(service.db, { businessId: shop, person: stranger.userId, role: 'DELIVERY' });

  // Arrival before departure skips a state, 2 - 0 = 2, and is refused.
  expect(await step(stranger, 'complete-delivery')).toMatchObject({ status: 409 });
  // An order for goods has no service request to accept, so this is refused although the person
  // has the right.
  expect(await step(stranger, 'accept-request')).toMatchObject({ status: 409 });
  expect(await step(stranger, 'start-delivery')).toMatchObject({ deliveryStatus: 'EN_COURS' });
  expect(await step(stranger, 'complete-delivery')).toMatchObject({ deliveryStatus: 'LIVREE' });
  // Starting again after arrival is no error: the state already reached comes back and the order
  // does not return to EN_COURS.
  expect(await step(seller, 'start-delivery')).toMatchObject({ deliveryStatus: 'LIVREE' });

  const { events } = await buyer.ask('GET', `/orders/${id}/events`);
  // Two events and no third: the refused steps and the repeated one leave no trace.
  expect(events.map((event: { event_type: string }) => event.event_type)).toEqual([
    'LIVRAISON_DEMARREE',
    'LIVRAISON_EFFECTUEE',
  ]);
  const { messages } = await buyer.ask('GET', `/network/interactions/${interactionId}/messages`);
  // The buyer hears of each real step exactly once, after the order's own message.
  expect(messages.map((message: { card_data: { kind: string } }) => message.card_data.kind)).toEqual([
    'ORDER',
    'DELIVERY_STARTED',
    'DELIVERED',
  ]);
});

test('an order is paid once the till of the seller has its whole price, and not after the sale is cancelled', async () => {
  const { id: messageId } = await send([{ articleId: addArticle(), quantity: 1 }]);
  // The id is built from the message and the business, so a second call for the same shop writes
  // to the same sale instead of adding one. The columns come last and override the defaults of an
  // active, paid sale.
  const sell = (businessId: string, columns: Partial<SaleRow>) => {
    const id = `sale-${messageId}-${businessId}`;
    const row = { id, business_id: businessId, source_message_id: messageId, sale_status: 'ACTIVE' as const };
    const sale = { sale_date: '2026-12-20T10:00:00.000Z', payment_status: 'PAID' as const };
    saveRecord(service.db, 'SALE', { ownerId: businessId, row: { ...row, ...sale, ...columns } });
    return id;
  };
  const statusOf = async () => (await orderOf(messageId)).payment_status;
  // A paid sale in another business names the same message, and must not make the order look paid.
  sell(addBusiness(service, stranger, 'Ailleurs'), {});
  expect(await statusOf()).toBe('NON_PAYEE');
  const saleId = sell(shop, { payment_status: 'PARTIALLY_PAID' });
  expect(await statusOf()).toBe('NON_PAYEE');
  // The customer settles the rest later: the sale stays PARTIALLY_PAID, but its debt is now PAID.
  const debt = {
    id: randomUUID(),
    sale_id: saleId,
    debt_status: 'PAID',
    updated_at: '2026-12-21T10:00:00.000Z',
  };
  saveRecord(service.db, 'CUSTOMER_DEBT', { ownerId: shop, row: debt });
  // The moment of payment is that of the debt, a day after the sale was made.
  expect(await orderOf(messageId)).toMatchObject({
    payment_status: 'PAYEE',
    paid_at: '2026-12-21T10:00:00.000Z',
  });
  // The sale still says PAID here, so it is the cancelled status alone that takes the payment
  // back.
  sell(shop, { sale_status: 'CANCELLED' });
  expect(await statusOf()).toBe('NON_PAYEE');
});

// The last column holds what returns to the wallet and to the cashback of a deposit of 1000, paid
// with 700 and 300. With 72 hours left the client is ahead of the 24 hours of notice and gets all
// of it. With 5 hours left it is 25 percent, 250, and all of that goes to the wallet. The shop
// gives everything back however late it cancels.
test.each([
  ['the customer in time', 72, 'CLIENT', [700, 300]],
  ['the customer too late', 5, 'CLIENT', [250, 0]],
  ['the shop', 5, 'PROFESSIONAL', [700, 300]],
] as const)('a reservation that %s cancels gives the deposit back once', async (_, hours, actor, parts) => {
  const refund = parts[0] + parts[1];
  // The appointment is cut out of an ISO time in UTC: 2026-03-05T14:30:00.000Z gives the day
  // 2026-03-05 and the hour 14:30.
  const when = new Date(Date.now() + hours * 3_600_000).toISOString();
  const contract = {
    terms: { appointment: { date: when.slice(0, 10), time: when.slice(11, 16) } },
    refundPercentage: 25,
    delayHours: 24,
  };
  const details: Partial<Order> = {
    reservation_price: 1000,
    payment_status: 'RESERVATION_PAYEE',
    contract: JSON.stringify(contract),
  };
  // Placed directly, because a message sent by the buyer can't set a contract or a paid deposit.
  const { id: messageId } = placeOrder(service.db, findConversation(service.db, interactionId)!, {
    senderId: buyer.userId,
    content: 'Réservation',
    orderLines: [{ articleId: addArticle('SERVICE', 4000), quantity: 1, unitPrice: 4000 }],
    details,
  });
  const { id } = await orderOf(messageId);
  // Wallet first and cashback second, the same order as in the expected parts.
  const purse = [accounts.wallet(buyer.userId), accounts.cashback(buyer.userId)] as const;
  // The money has to be there before holdDeposit takes it. Both accounts hold just the deposit, so
  // the balances at the end are exactly what came back.
  giveMoney(service.db, purse[0], 700);
  giveMoney(service.db, purse[1], 300);
  holdDeposit(service.db, findOrder(service.db, 'id', id)!);
  const cancel = (person: ServicePerson) =>
    person.ask('POST', `/orders/${id}/cancel-reservation`, { actor }, randomUUID());
  // Whoever claims to act for the other side is refused, in both directions.
  const [right, wrong] = actor === 'CLIENT' ? [buyer, seller] : [seller, buyer];
  expect(await cancel(wrong)).toMatchObject({ status: 403 });
  expect(await cancel(right)).toMatchObject({ status: 200 });
  // The second cancel succeeds as well but must pay nothing more, which the balances and the
  // single history entry below confirm.
  expect(await cancel(right)).toMatchObject({ status: 200 });
  expect(await orderOf(messageId)).toMatchObject({
    request_status: 'ANNULEE',
    cancelled_by: actor,
    refund: { amount: refund, grossAmount: 1000 },
  });
  // What was cashback stays cashback: it can't be withdrawn by way of a cancelled booking.
  expect(purse.map((account) => balanceOf(service.db, account))).toEqual(parts);
  expect((await buyer.ask('GET', '/me/coffre-history')).entries).toMatchObject([{ amount: refund }]);
});

test('who may not buy for a business gives up none of its deposits', async () => {
  const office = addBusiness(service, buyer, 'Bureau de Kofi');
  // A member of the office without any permission: able to see the order, as the lookup below
  // shows, but not to act for its purse.
  setMember(service.db, { businessId: office, person: stranger.userId, permissions: [] });
  const conversation = findOrStartConversation(service.db, { from: office, to: shop });
  const { id: messageId } = placeOrder(service.db, conversation, {
    ...{ senderId: office, content: 'Réservation' },
    orderLines: [{ articleId: addArticle('SERVICE', 4000), quantity: 1, unitPrice: 4000 }],
    details: { reservation_price: 1000, payment_status: 'RESERVATION_PAYEE' },
  });
  // The deposit of a business comes from the business's own account, not from the wallet of its
  // owner.
  giveMoney(service.db, accounts.business(office), 1000);
  const { id } = await orderOf(messageId, stranger);
  holdDeposit(service.db, findOrder(service.db, 'id', id)!);
  const cancel = (person: ServicePerson) =>
    person.ask('POST', `/orders/${id}/cancel-reservation`, { actor: 'CLIENT' }, randomUUID());
  expect(await cancel(stranger)).toMatchObject({ status: 403 });
  // The refused attempt has moved nothing: the whole deposit is still held for this order.
  expect(balanceOf(service.db, accounts.escrow(id))).toBe(1000);
  // The buyer owns the office and can therefore give the booking up in its name.
  expect(await cancel(buyer)).toMatchObject({ status: 200 });
});

test('the rest of a booking is cashed in at the till, which keeps it from being cancelled', async () => {
  const { id: messageId } = placeOrder(service.db, findConversation(service.db, interactionId)!, {
    ...{ senderId: buyer.userId, content: 'Réservation' },
    orderLines: [{ articleId: addArticle('SERVICE', 5000), quantity: 1, unitPrice: 5000 }],
    details: { reservation_price: 2000, payment_status: 'RESERVATION_PAYEE' },
  });
  const { id, ...booked } = await orderOf(messageId);
  // Before the till has any sale, the deposit is all that was paid, and there are no sold lines to
  // show.
  expect(booked).toMatchObject({ payment_status: 'RESERVATION_PAYEE', paid_amount: 2000, sold_lines: null });
  // Fills in the shop and the sale's id for the records that hang on the sale; a row can override
  // both.
  const save = (type: 'SALE' | 'SALE_ITEM' | 'SALE_PAYMENT', row: { id: string } & Record<string, unknown>) =>
    saveRecord(service.db, type, { ownerId: shop, row: { business_id: shop, sale_id: 'sale', ...row } });
  const sale = { id: 'sale', source_message_id: messageId, sale_status: 'ACTIVE', sale_date: '2026-12-20' };
  // The till sells for 4500 what was booked at 5000. From here on its sale decides the amounts,
  // not the booking.
  save('SALE', { ...sale, payment_status: 'PARTIALLY_PAID', total_amount: 4500 });
  save('SALE_ITEM', { id: 'item', article_id: 'cut', article_name: 'Coupe', quantity: 1, unit_price: 4500 });
  // The deposit is among the till's payments, so 2000 and 500 make 2500 paid, not 4500.
  save('SALE_PAYMENT', { id: 'deposit', amount: 2000 });
  save('SALE_PAYMENT', { id: 'cash', amount: 500 });
  // What somebody else's shop says of this sale.
  const forged = { id: 'forged', business_id: 'elsewhere', sale_id: 'sale', amount: 2000 };
  // Saved under another owner but pointing at the same sale. If it were counted, 2500 would become
  // 4500.
  saveRecord(service.db, 'SALE_PAYMENT', { ownerId: 'elsewhere', row: forged });
  const sold_lines = [{ article_id: 'cut', article_name: 'Coupe', quantity: 1, unit_price: 4500 }];
  const partly = { payment_status: 'RESERVATION_PAYEE', paid_amount: 2500, sold_lines };
  expect(await orderOf(messageId)).toMatchObject(partly);
  // Once the sale is PAID its total counts as the paid amount, although the recorded payments
  // still add up to 2500.
  save('SALE', { ...sale, payment_status: 'PAID', total_amount: 4500 });
  expect(await orderOf(messageId)).toMatchObject({ payment_status: 'PAYEE', paid_amount: 4500, sold_lines });

  const cancel = () =>
    buyer.ask('POST', `/orders/${id}/cancel-reservation`, { actor: 'CLIENT' }, randomUUID());
  // An active sale at the till blocks the cancellation, even for the right buyer.
  expect(await cancel()).toMatchObject({ status: 409 });
  // Cancelling the sale is enough to open the way again; its payment status stays PAID.
  save('SALE', { ...sale, sale_status: 'CANCELLED', payment_status: 'PAID', total_amount: 4500 });
  expect(await cancel()).toMatchObject({ status: 200 });
});

test('a complaint is filed once, by a side of the order', async () => {
  const { id: messageId } = await send([{ articleId: addArticle(), quantity: 1 }]);
  const order = await orderOf(messageId);
  const complaint = {
    businessId: shop,
    sourceType: 'ORDER',
    sourceEntityId: order.id,
    reasonCategory: 'PROBLEME_LIVRAISON',
    plaintiffIdentityId: buyer.userId,
  };
  // Both attempts of the buyer use this one key, as a phone does when it sends a request again.
  const key = randomUUID();
  // Asked before the buyer complains, and with the buyer named as plaintiff, so the stranger is
  // refused for speaking in another's name.
  expect(await stranger.ask('POST', '/complaints', complaint)).toMatchObject({ status: 403 });
  for (const _ of [1, 2]) await buyer.ask('POST', '/complaints', complaint, key);
  const mine = `/complaints/mine?identityId=${buyer.userId}`;
  expect((await buyer.ask('GET', mine)).complaints).toMatchObject([
    { businessName: 'Chez Awa', status: 'OUVERTE', reasonCategory: 'PROBLEME_LIVRAISON' },
  ]);
  // The shop complained about can't read the list of the one who complained.
  expect(await seller.ask('GET', mine)).toMatchObject({ status: 403 });
});

test('a shop is watched when three people complain, not when one does three times', async () => {
  const complain = (plaintiffIdentityId: string) =>
    fileComplaint(
      service.db,
      { id: randomUUID(), business_id: shop },
      { plaintiffIdentityId, reasonCategory: 'PROBLEME_LIVRAISON', reasonDetail: null },
    );
  const trust = async () => (await seller.ask('GET', `/identities/${shop}/trust-status`)).trustLevel;
  // Five complaints in all: three from the buyer and one from each of two businesses the buyer
  // owns. They still count as one person.
  for (const name of ['', 'Café', 'Maquis']) {
    complain(buyer.userId);
    if (name) complain(addBusiness(service, buyer, name));
  }
  complain(stranger.userId);
  // With the stranger there are two people behind six complaints, one too few.
  expect(await trust()).toBe('NONE');
  complain(addPerson(service, 'Ama').userId);
  expect(await trust()).toBe('WATCHED');
});

describe('the hour of a service', () => {
  // Far enough ahead that the wished hour does not fall into the past.
  const day = '2099-03-05';

  /** Wished for ten o'clock, and accepted. */
  async function accept(changes: Partial<Order> = {}): Promise<string> {
    const wish = { requestedDate: day, requestedTime: '10:00' };
    // The wish comes before the order, because the details are kept for the next order of the
    // conversation and handed over when it is placed.
    await buyer.ask('PATCH', `/network/interactions/${interactionId}/service-request-details`, wish);
    const { id: messageId } = await send([{ articleId: addArticle('SERVICE'), quantity: 1 }]);
    const { id } = await orderOf(messageId);
    // Changed directly in the order, so that the same helper serves a plain request and a booking
    // with a paid deposit.
    changeOrder(service.db, findOrder(service.db, 'id', id)!, { reservation_price: null, ...changes });
    // The calendar must still be empty at this point, or a slot found afterwards would not prove
    // that accepting made it.
    expect(await slots()).toEqual([]);
    await seller.ask('POST', `/orders/${id}/accept-request`);
    return id;
  }
  const slots = async () =>
    (await seller.ask('GET', `/businesses/${shop}/calendar-events?month=${day.slice(0, 7)}`)).events;
  // The same half hour as the slot made for ten o'clock, so any hold on it shows up here.
  const isTenFree = () => isFree(service.db, shop, day, { start: '10:00', end: '10:30' });

  test('is kept for an accepted request by its slot alone, which the seller can remove', async () => {
    await accept();
    const [slot] = await slots();
    expect(slot).toMatchObject({
      ...{ eventDate: day, startTime: '10:00', endTime: '10:30', title: 'Kofi' },
      ...{ sourceType: 'MANUAL', isBlocking: true },
    });
    expect(isTenFree()).toBe(false);
    // The seller takes the slot out of the calendar. Nothing else holds the hour of an unpaid
    // request, so it is free at once.
    changeRecord(service.db, 'BUSINESS_CALENDAR_EVENT', slot.id, { status: 'ARCHIVED' });
    expect(isTenFree()).toBe(true);
  });

  // The counterpart to the test above: the deposit makes the booking itself hold the hour,
  // whatever becomes of its slot.
  test('stays that of a paid booking, also when it is accepted later', async () => {
    await accept({ payment_status: 'RESERVATION_PAYEE', reservation_price: 300 });
    const [slot] = await slots();
    expect(slot).toMatchObject({ sourceType: 'ORDER' });
    changeRecord(service.db, 'BUSINESS_CALENDAR_EVENT', slot.id, { status: 'ARCHIVED' });
    // Still taken with the slot archived, so a seller can't give away an hour that somebody has
    // paid for.
    expect(isTenFree()).toBe(false);
  });

  // Run for a plain request and for a paid booking, since the hour is held in a different way in
  // each.
  test.each([{}, { payment_status: 'RESERVATION_PAYEE', reservation_price: 300 }] as const)(
    'is free once the service has ended, and the slot stays',
    async (changes) => {
      const id = await accept(changes);
      await seller.ask('POST', `/orders/${id}/start-service`);
      // Starting the service does not free the hour; only its end does.
      expect(isTenFree()).toBe(false);
      await seller.ask('POST', `/orders/${id}/mark-service-done`);
      expect(isTenFree()).toBe(true);
      // The slot remains in the calendar as a record of the visit, but it no longer blocks.
      expect(await slots()).toMatchObject([{ title: 'Kofi', isBlocking: false }]);
    },
  );
});
