/*
 * Buys from Awa's shop through the service's paths and compares what then lies in the accounts of
 * the buyer, the sponsor or recommender, the seller and the service. Before each test there are
 * new people, a new certified shop with one article of 10,000 francs, and money in the buyer's
 * wallet. buy pays a whole order at once; the booking tests turn the same article into a service,
 * where only a deposit is paid.
 */
import { randomUUID } from 'node:crypto';
import { estimateCashback } from '@/screens/shop/commander/orderText';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { changeRecord, saveRecord } from '../records';
import { type Account, accounts, balanceOf, giveMoney } from '../wallet/ledger';
import { takeCode } from './codes';

const service = withService();

let awa: ServicePerson;
let kofi: ServicePerson;
let buyer: ServicePerson;
let shop: string;
let articleId: string;

beforeEach(() => {
  awa = addPerson(service, 'Awa');
  kofi = addPerson(service, 'Kofi');
  buyer = addPerson(service, 'Sena');
  const open = { status: 'ACTIVE', boutique_active: 1, boutique_slug: `awa-${randomUUID()}` } as const;
  shop = addBusiness(service, awa, 'Chez Awa', { ...open, certification_status: 'CERTIFIED' });
  articleId = randomUUID();
  const shown = { boutique_visible: 1, status: 'ACTIVE', article_type: 'PRODUCT' };
  const row = { id: articleId, business_id: shop, name: 'Riz', selling_price: 10_000, ...shown };
  saveRecord(service.db, 'ARTICLE', { ownerId: shop, row });
  giveMoney(service.db, accounts.wallet(buyer.userId), 100_000);
});

const balance = (account: Account) => balanceOf(service.db, account);
/**
 * A movement takes from some accounts what it gives to others, so the sum over all entries has to
 * be 0. Anything else means that money was made or lost on the way.
 */
const everything = () => service.db.prepare<[], number>('SELECT sum(hundredths) FROM entries').pluck().get();

async function buy(): Promise<void> {
  const items = [{ articleId, quantity: 1 }];
  const { orderId } = await buyer.ask('POST', '/payments/purchase/initiate', { businessId: shop, items });
  // Each press sends a new key, so the second isn't a mere repeat of the first request, and still
  // the order may be charged only once.
  for (const _ of ['pressed', 'pressed again']) {
    await buyer.ask('POST', `/orders/${orderId}/pay-wallet`, {}, randomUUID());
  }
}

test('a purchase brings cashback to the buyer and the rest of it to their sponsor', async () => {
  await buy();
  // The service's part is 500 francs. The cashback is 1% of 10,000, so 100, of which the buyer
  // gets 90. Without a sponsor the other 10 stay: 500 - 90 = 410.
  expect(balance(accounts.cashback(buyer.userId))).toBe(90);
  expect(balance(accounts.service)).toBe(410);

  const code = `K${Math.random().toString(36).slice(2, 8)}`;
  takeCode(service.db, kofi.userId, code);
  takeCode(service.db, buyer.userId, `${code}2`, code);
  await buy();
  // 10 and not 20: the purchase from before the sponsorship brings Kofi nothing afterwards.
  expect(balance(accounts.wallet(kofi.userId))).toBe(10);
  expect(balance(accounts.business(shop))).toBe(19_000);
  expect(await kofi.ask('GET', '/me/network-purchases')).toMatchObject({
    purchases: [{ transactionAmount: 10_000, commissionAmount: 10 }],
  });
  expect((await kofi.ask('GET', '/wallet/history')).entries).toMatchObject([
    { amount: 10, trace: { headline: 'Chez Awa', lines: [{ value: 'Sena' }, { value: 'N° 0002' }, {}] } },
  ]);
  expect(everything()).toBe(0);
});

test('a program pays who has recommended the goods in a conversation, as long as it runs', async () => {
  const terms = { name: 'Amis', commissionRate: 0.05 };
  expect(await kofi.ask('POST', `/businesses/${shop}/commission-programs`, terms)).toMatchObject({
    status: 403,
  });
  expect(
    await awa.ask('POST', `/businesses/${shop}/commission-programs`, { ...terms, commissionRate: 1.5 }),
  ).toMatchObject({ status: 400 });
  // One key for both requests, unlike in buy: the list below must hold a single program.
  const key = randomUUID();
  for (const _ of ['sent', 'sent again']) {
    await awa.ask('POST', `/businesses/${shop}/commission-programs`, terms, key);
  }
  const { programs } = await awa.ask('GET', `/businesses/${shop}/commission-programs`);
  expect(programs).toMatchObject([{ name: 'Amis', commission_rate: 0.05, member_count: 0 }]);
  const path = `/commission-programs/${programs[0].id}`;
  await awa.ask('POST', `${path}/members`, { phoneNumber: kofi.phoneNumber });

  const link = () => kofi.ask('POST', `${path}/links`, { items: [{ articleId, quantity: 1 }] });
  expect(await link()).toMatchObject({ status: 404 });
  await kofi.ask('POST', `${path}/members/respond`, { accept: true });
  const { linkToken } = await link();
  await buy();
  // The link exists, but no message has brought it to the buyer, and findCommission looks for it
  // in conversations.
  expect(balance(accounts.wallet(kofi.userId))).toBe(0);

  const contact = {
    fromIdentityId: kofi.userId,
    toUserId: buyer.userId,
    content: `Regarde ?rec=${linkToken}`,
  };
  await kofi.ask('POST', '/network/interactions/contact-request', contact);
  await buy();
  // 5% of 10,000 francs, whole because Kofi has no sponsor. The seller bears it: after 500 for the
  // service and 500 for Kofi, 9,000 are left in the journal.
  expect(balance(accounts.wallet(kofi.userId))).toBe(500);
  expect(await kofi.ask('GET', '/me/referral-balance')).toMatchObject({ programBalance: 500 });
  const { entries } = await awa.ask('GET', `/businesses/${shop}/balance-journal?v=2`);
  expect(entries[0]).toMatchObject({ kind: 'ONLINE_SALE', amount: 9000, programCommission: 500 });

  await awa.ask('DELETE', path);
  await buy();
  // The program is archived: what was earned stays, and the new purchase adds nothing.
  expect(balance(accounts.wallet(kofi.userId))).toBe(500);
  expect(everything()).toBe(0);
});

/** Kofi takes part in a program of the shop; the function gives what he writes to somebody to recommend an article. */
function joinProgram(): () => Promise<void> {
  const id = randomUUID();
  service.db.prepare(`INSERT INTO programs VALUES (?, ?, 'Amis', 0.05, NULL)`).run(id, shop);
  service.db
    .prepare(`INSERT INTO program_members VALUES (?, ?, ?, 'ACTIVE')`)
    .run(randomUUID(), id, kofi.userId);
  // Handed back instead of sent at once, so that a test can choose whether the message comes
  // before or after the order.
  return async () => {
    const items = [{ articleId, quantity: 1 }];
    const { linkToken } = await kofi.ask('POST', `/commission-programs/${id}/links`, { items });
    const contact = { fromIdentityId: kofi.userId, toUserId: buyer.userId, content: `?rec=${linkToken}` };
    await kofi.ask('POST', '/network/interactions/contact-request', contact);
  };
}

describe('a booking', () => {
  // A booking is made about 72 hours ahead, inside the 200 of delayHours, so cancelling it gives
  // back only 25% of the deposit.
  const terms = { refundPercentage: 25, delayHours: 200, durationMinutes: 60 };

  beforeEach(() => {
    const { refundPercentage, delayHours, durationMinutes } = terms;
    changeRecord(service.db, 'ARTICLE', articleId, {
      article_type: 'SERVICE',
      reservation_price: 1000,
      service_duration_minutes: durationMinutes,
      cancellation_refund_percentage: refundPercentage,
      cancellation_delay_hours: delayHours,
    });
  });

  async function book(): Promise<string> {
    const { orderId } = await buyer.ask('POST', '/orders/reservation/create', {
      businessId: shop,
      serviceLines: [{ articleId, quantity: 1 }],
      requestedDate: new Date(Date.now() + 3 * 86_400_000).toISOString().slice(0, 10),
      acceptedTerms: { ...terms, depositAmount: 1000, totalAmount: 10_000 },
    });
    await buyer.ask('POST', `/orders/${orderId}/pay-wallet`, {}, randomUUID());
    return orderId;
  }
  const render = async (orderId: string) => {
    for (const step of ['accept-request', 'start-service', 'mark-service-done']) {
      await awa.ask('POST', `/orders/${orderId}/${step}`);
    }
  };

  test('pays who had recommended it, once the service is rendered', async () => {
    const recommend = joinProgram();
    const early = await book();
    await recommend();
    await render(early);
    // A message counts only if it was sent by the time of the order. This one came after the
    // booking, though before the service was rendered.
    expect(balance(accounts.wallet(kofi.userId))).toBe(0);
    const recommended = await book();
    expect(balance(accounts.wallet(kofi.userId))).toBe(0);
    await render(recommended);
    // 5% of the 1,000 francs paid as a deposit, not of the price of 10,000.
    expect(balance(accounts.wallet(kofi.userId))).toBe(50);
    expect(everything()).toBe(0);
  });

  test('that is cancelled is no sale: nobody earns by it, and the buyer is shown all that came back', async () => {
    await joinProgram()();
    giveMoney(service.db, accounts.cashback(buyer.userId), 1000);
    const orderId = await book();
    await buyer.ask('POST', `/orders/${orderId}/cancel-reservation`, { actor: 'CLIENT' }, randomUUID());
    expect(balance(accounts.wallet(kofi.userId))).toBe(0);
    // Of the deposit of 1,000, 250 go back. The service has 5% of the 750 that are kept, 37.5,
    // which leaves 712.5. The deposit was taken from the cashback before the wallet, so the refund
    // is cashback again.
    expect(balance(accounts.business(shop))).toBe(712.5);
    expect(balance(accounts.cashback(buyer.userId))).toBe(250);
    expect(await buyer.ask('GET', '/me/referral-balance')).toMatchObject({
      refundBalance: 250,
      accruedBalance: 250,
    });
  });
});

test.each([
  ['CERTIFIED', 3555],
  ['PENDING', 1105],
] as const)(
  'the cashback of a shop that is %s is what the checkout promises for %p francs',
  async (status, price) => {
    changeRecord(service.db, 'BUSINESS', shop, { certification_status: status });
    changeRecord(service.db, 'ARTICLE', articleId, { selling_price: price });
    await buy();
    expect(balance(accounts.cashback(buyer.userId))).toBe(estimateCashback(price, status));
  },
);
