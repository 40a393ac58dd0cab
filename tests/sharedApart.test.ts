import type { ArticleRow, ChangeDueRow, CustomerDebtRow } from '@/db/rows';
import { changeRole } from '../local-service/profile/team';
import { findRecord } from '../local-service/records';
import { withService } from './support/service';
import { type Actor, read } from './twoPhones/area';
import {
  CODE,
  closeTheDay,
  nextMoment,
  openShop,
  type Shop,
  sendEverything,
  signIn,
  whoWorks,
} from './twoPhones/days';
import { type Phone, switchOn } from './twoPhones/phone';
import { rowsIn, serverRecords } from './twoPhones/serverRecords';

const service = withService({ code: CODE });

jest.setTimeout(120_000);

let shop: Shop;
let first: Phone;
let second: Phone;
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  shop = await openShop(service, 5);
  [first, second] = shop.phones as [Phone, Phone];
  for (const phone of shop.phones) phone.clockAheadMs = 0;
});
afterEach(() => service.recover());

async function minute(phone: Phone): Promise<void> {
  const { businessId, userId } = (await whoWorks(phone))!;
  await phone.app.pullForUser(businessId, userId);
  await phone.app.runSyncCycle(phone.app.httpTransport);
}

async function exchange(): Promise<void> {
  for (const phone of [first, second, first, second, first, second]) {
    await sendEverything(phone);
    await minute(phone);
  }
}

/** Afi pays 10 of 100. */
async function sellOnCredit(seller: Actor) {
  const made = { businessId: seller.businessId, createdByUserId: seller.userId };
  const customer = await second.app.createCustomer({ ...made, fullName: 'Afi' });
  const [article] = await read<ArticleRow>(seller, 'articles');
  const { sale } = await second.app.createSale({
    ...made,
    customerId: customer.id,
    items: [{ article: article!, quantity: 1, unitPrice: 100 }],
    encaissements: [{ amount: 10, method: 'CASH' }],
  });
  return { sale, article: article! };
}

async function repay(seller: Actor, saleId: string, amountReceived: number): Promise<void> {
  const [debt] = await read<CustomerDebtRow>(seller, 'customer_debts', `sale_id = '${saleId}'`);
  await second.app.recordDebtPayment({
    debtId: debt!.id,
    amountReceived,
    paymentMethod: 'CASH',
    createdByUserId: seller.userId,
  });
}

/** News come. Of everything, the line lets only the beginning through, up to the payments. */
const cutLine = () =>
  service.fail({
    path: '/sync/pull',
    rewrite: (text) => {
      const end = text.indexOf('"SALE_PAYMENT":');
      return end < 0 ? text : text.slice(0, end) + ' '.repeat(1_200_000);
    },
  });

test('what a customer is owed stays, on a phone from which a colleague with fewer rights has removed the payments', async () => {
  const { businessId, people, sellers } = shop;
  const role = { id: sellers[0]!.position.role_id, business_id: businessId };
  changeRole(service.db, role, ['TRANSACTIONS_VOIR_TOUTES']);
  await signIn(second, people[1]!);
  await exchange();
  const seller = (await whoWorks(second))!;
  const { sale, article } = await sellOnCredit(seller);
  await exchange();
  await first.app.cancelSale(sale.id, (await whoWorks(first))!.userId);
  await nextMoment();
  await repay(seller, sale.id, 90);
  await exchange();
  const owed = () =>
    rowsIn<ChangeDueRow>(serverRecords(shop), 'CHANGE_DUE').filter((due) => due.sale_id === sale.id);
  expect(owed()).toMatchObject([{ status: 'OPEN', remaining_due: 90 }]);

  await signIn(second, people[2]!);
  await exchange();
  service.db.exec(`UPDATE records SET received_at = datetime(received_at, '-1 day')`);
  await first.app.updateArticle(article.id, { sellingPrice: 777 }, (await whoWorks(first))!.userId);
  await sendEverything(first);
  cutLine();
  await signIn(second, people[1]!);
  for (let minutes = 0; minutes < 4; minutes++) await minute(second);
  expect(owed()).toMatchObject([{ status: 'OPEN', remaining_due: 90 }]);
});

test('a price that a colleague puts back stays so, though everything never comes through', async () => {
  const owner = (await whoWorks(first))!;
  const [article] = await read<ArticleRow>(owner, 'articles');
  const { id } = article!;
  await first.app.updateArticle(id, { sellingPrice: 100 }, owner.userId);
  await closeTheDay(shop);
  // Everything is there, and the colleague is new here.
  const file = second.files.get('sorimo.db')!;
  await signIn(second, shop.people[1]!);
  const { userId } = (await whoWorks(second))!;
  await minute(second);
  file.exec(`DELETE FROM schema_meta WHERE key LIKE 'last_pull:%${userId}'`);
  const price = () => findRecord(service.db, 'ARTICLE', id)!.row.selling_price;

  cutLine();
  second.clockAheadMs = -600_000;
  await second.app.updateArticle(id, { sellingPrice: 200 }, userId);
  second.clockAheadMs = 0;
  for (let minutes = 0; minutes < 2; minutes++) await minute(second);
  expect(price()).toBe(200);
  second.clockAheadMs = 60_000;
  await switchOn(second);
  for (let minutes = 0; minutes < 2; minutes++) await minute(second);

  service.recover();
  await minute(first);
  first.clockAheadMs = -300_000;
  await first.app.updateArticle(id, { sellingPrice: 100 }, owner.userId);
  await sendEverything(first);
  cutLine();
  for (let minutes = 0; minutes < 2; minutes++) await minute(second);
  expect(price()).toBe(100);
});

test('what was given back is not owed again, when a colleague may no longer see who gave it', async () => {
  const { businessId, people, sellers } = shop;
  await signIn(second, shop.owner);
  await exchange();
  await signIn(second, people[1]!);
  await exchange();
  const seller = (await whoWorks(second))!;
  const { sale, article } = await sellOnCredit(seller);
  await nextMoment();
  await repay(seller, sale.id, 40);
  await exchange();
  await first.app.cancelSale(sale.id, (await whoWorks(first))!.userId);
  await exchange();

  // Everything has never come for the colleague.
  second.files.get('sorimo.db')!.exec(`DELETE FROM schema_meta WHERE key LIKE 'last_pull:%${seller.userId}'`);
  service.db.exec(`UPDATE records SET received_at = datetime(received_at, '-1 day')`);
  const role = { id: sellers[0]!.position.role_id, business_id: businessId };
  changeRole(service.db, role, ['CLIENTS_VOIR_TOUS']);
  cutLine();
  await second.app.pullForUser(businessId, seller.userId);
  service.fail({ path: '/businesses/*', status: 500 });
  await first.app.updateArticle(article.id, { sellingPrice: 777 }, (await whoWorks(first))!.userId);
  await sendEverything(first);
  expect(await second.app.pullForUser(businessId, seller.userId)).toMatchObject({ success: true });
  await sendEverything(second);
  const owed = rowsIn<ChangeDueRow>(serverRecords(shop), 'CHANGE_DUE');
  expect(owed.filter((due) => due.sale_id === sale.id)).toEqual([]);
});

test('a colleague whose rights were cut unheard takes back nothing that others have changed', async () => {
  const { businessId, people, sellers } = shop;
  const owner = (await whoWorks(first))!;
  const made = { businessId, createdByUserId: owner.userId };
  const { id } = await first.app.createCustomer({ ...made, fullName: 'Afi' });
  await signIn(second, shop.owner);
  await exchange();
  await signIn(second, people[1]!);
  await exchange();
  const { userId } = (await whoWorks(second))!;
  // Everything has never come for the colleague.
  second.files.get('sorimo.db')!.exec(`DELETE FROM schema_meta WHERE key LIKE 'last_pull:%${userId}'`);
  service.db.exec(`UPDATE records SET received_at = datetime(received_at, '-1 day')`);
  await first.app.updateCustomer(id, { fullName: 'Afi', phoneNumber: '+22890999999' }, owner.userId);
  await sendEverything(first);
  await nextMoment();

  const role = { id: sellers[0]!.position.role_id, business_id: businessId };
  changeRole(service.db, role, ['TRANSACTIONS_VOIR_TOUTES']);
  cutLine();
  service.fail({ path: '/businesses/*', status: 500 });
  await second.app.updateCustomer(id, { fullName: 'Afi Mensah' }, userId);
  for (let minutes = 0; minutes < 4; minutes++) await minute(second);
  expect(findRecord(service.db, 'CUSTOMER', id)!.row).toMatchObject({
    full_name: 'Afi Mensah',
    phone_number: '+22890999999',
  });
});
