import type { CustomerDebtRow, SyncQueueRow } from '@/db/rows';
import { withService } from './support/service';
import { CODE, openShop, type Shop, signIn } from './twoPhones/days';
import type { Phone } from './twoPhones/phone';

const service = withService({ code: CODE });

jest.setTimeout(600_000);

let shop: Shop;
let userId: string;
let saleId: string;

/** Two phones of the owner, with a sale of 100 on which 90 are owed. */
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  shop = await openShop(service, 5);
  const [first, second] = shop.phones as [Phone, Phone];
  for (const phone of shop.phones) phone.clockAheadMs = 0;
  await signIn(second, shop.owner);
  userId = rows<{ owner_user_id: string }>(first, 'businesses')[0]!.owner_user_id;
  const { sale } = await first.app.createSale({
    businessId: shop.businessId,
    createdByUserId: userId,
    customerId: rows<{ id: string }>(first, 'customers')[0]!.id,
    items: [{ article: rows<never>(first, 'articles')[0]!, quantity: 1, unitPrice: 100 }],
    encaissements: [{ amount: 10, method: 'CASH' }],
    debtDueDate: '2027-01-01',
  });
  saleId = sale.id;
  await exchange();
});

const rows = <Row>(phone: Phone, table: string): Row[] =>
  phone.files.get('sorimo.db')!.prepare(`SELECT * FROM ${table}`).all() as Row[];

const debtOn = (phone: Phone): CustomerDebtRow =>
  rows<CustomerDebtRow>(phone, 'customer_debts').find((debt) => debt.sale_id === saleId)!;

const collect = async (phone: Phone, amountReceived: number) => {
  await new Promise((resolve) => setTimeout(resolve, 2));
  return phone.app.recordDebtPayment({
    debtId: debtOn(phone).id,
    amountReceived,
    paymentMethod: 'CASH',
    createdByUserId: userId,
  });
};

/** Both phones send and receive until neither has anything to say. */
async function exchange(): Promise<void> {
  for (let round = 0; round < 3; round++) {
    for (const { app } of shop.phones) {
      await app.runSyncCycle(app.httpTransport);
      await app.pullForUser(shop.businessId, userId);
    }
  }
}

test('what each phone collected counts, though only one of their rows wins', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  await collect(first, 30);
  await collect(second, 30);
  await exchange();
  for (const phone of shop.phones) {
    expect(debtOn(phone)).toMatchObject({ remaining_amount: 30, debt_status: 'PARTIALLY_PAID' });
  }
});

test('a debt that both phones collected whole is closed, and its sale can be cancelled', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  await collect(first, 90);
  await collect(second, 90);
  await exchange();
  expect(debtOn(first)).toMatchObject({ remaining_amount: 0, debt_status: 'PAID' });
  await expect(first.app.cancelSale(saleId, userId)).resolves.toMatchObject({ reversedAmount: 190 });
});

test.each([
  ['is still owed', false],
  ['was given back', true],
])('what both collected too much %s, and a cancelled sale gives it back once', async (_, isReturned) => {
  const [first, second] = shop.phones as [Phone, Phone];
  const inTill = async ({ app }: Phone) => (await app.getDashboardSummary(shop.businessId, 'TODAY')).encaisse;
  const before = await inTill(first);
  await collect(first, 90);
  await collect(second, 90);
  await exchange();
  const dues = rows<{ id: string; sale_id: string }>(first, 'change_dues').filter(
    (due) => due.sale_id === saleId,
  );
  expect(dues).toMatchObject([{ amount_due: 90, status: 'OPEN' }]);
  if (isReturned) await first.app.returnChange(dues[0]!.id, 90, userId);
  await exchange();
  await first.app.cancelSale(saleId, userId);
  await exchange();
  for (const phone of shop.phones) expect((await inTill(phone)) - before).toBe(-10);
});

test('what is collected while another phone cancels the sale goes back, and opens nothing', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  await first.app.cancelSale(saleId, userId);
  await collect(second, 100); // 10 too much
  await exchange();
  for (const phone of shop.phones) {
    expect(debtOn(phone).debt_status).not.toBe('OPEN');
    const change = rows<{ sale_id: string; status: string }>(phone, 'change_dues');
    expect(change.filter((due) => due.sale_id === saleId)).toMatchObject([{ status: 'CANCELLED' }]);
    const till = await (await phone.app.getDatabase()).first<{ sum: number }>(
      `SELECT SUM(CASE direction WHEN 'IN' THEN amount ELSE -amount END) AS sum FROM financial_movements
       WHERE source_entity_id IN (SELECT id FROM sale_payments WHERE sale_id = ?1
         UNION SELECT id FROM change_dues WHERE sale_id = ?1)`.replaceAll('?1', `'${saleId}'`),
    );
    expect(till!.sum).toBe(0);
  }
});

test('a due date that was moved survives a repayment of which only a part has arrived', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  await collect(second, 50);
  await second.app.updateDebtDueDate(debtOn(second).id, '2027-05-01', userId);
  const payment = rows<SyncQueueRow>(second, 'sync_queue').find(
    (entry) => entry.entity_type === 'SALE_PAYMENT' && entry.sync_status === 'PENDING',
  );
  await second.app.httpTransport.push(payment!); // And here the line breaks.
  await new Promise((resolve) => setTimeout(resolve, 5));
  await first.app.pullForUser(shop.businessId, userId);
  await exchange();
  for (const phone of shop.phones) {
    expect(debtOn(phone)).toMatchObject({ due_date: '2027-05-01', remaining_amount: 40 });
  }
});

test('change paid into a wallet leaves the till as it was, also when the sale is cancelled', async () => {
  const [{ app }] = shop.phones as [Phone];
  const { id: customerId } = await app.createCustomer({
    businessId: shop.businessId,
    createdByUserId: userId,
    fullName: 'Afi',
    phoneNumber: shop.owner.login,
  });
  const { sale } = await app.createSale({
    businessId: shop.businessId,
    createdByUserId: userId,
    customerId,
    items: [{ article: rows<never>(shop.phones[0]!, 'articles')[0]!, quantity: 1, unitPrice: 100 }],
    encaissements: [{ amount: 150, method: 'CASH' }],
    changeHandling: 'TO_RETURN_LATER',
  });
  await exchange();
  const due = rows<{ id: string; sale_id: string }>(shop.phones[0]!, 'change_dues').find(
    ({ sale_id }) => sale_id === sale.id,
  )!;
  const inTill = async () => (await app.getDashboardSummary(shop.businessId, 'TODAY')).encaisse;
  const before = await inTill();
  expect(await app.payChangeDueWallet(due.id, 50, 'key')).toMatchObject({ success: true });
  await exchange();
  expect(await inTill()).toBe(before);
  // Of the 150, the customer gets the 100 that are not in the wallet.
  await app.cancelSale(sale.id, userId);
  expect(await inTill()).toBe(before - 100);
});
