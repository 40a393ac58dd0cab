import { reversalId } from '@/db/ids';
import type {
  ChangeDueRow,
  CustomerDebtRow,
  FinancialMovementRow,
  SalePaymentRow,
  SaleRow,
  SyncQueueRow,
} from '@/db/rows';
import type { DoubleSale } from '@/services/sales/soldOrders';
import { changeRecord, saveRecord } from '../local-service/records';
import { withService } from './support/service';
import { CODE, nextMoment, openShop, type Shop, signIn } from './twoPhones/days';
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
  await nextMoment();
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

/** What the till holds for the sale. */
const heldOn = async ({ app }: Phone) => {
  const till = await (await app.getDatabase()).first<{ sum: number }>(
    `WITH sale (id) AS (SELECT ?), dues (id) AS (SELECT id FROM change_dues WHERE sale_id = (SELECT id FROM sale))
     SELECT sum(CASE direction WHEN 'IN' THEN amount ELSE -amount END) AS sum FROM financial_movements
     WHERE source_entity_id IN (SELECT id FROM sale_payments WHERE sale_id = (SELECT id FROM sale)
       UNION SELECT id FROM dues UNION SELECT id FROM change_returns WHERE change_due_id IN (SELECT id FROM dues))`,
    [saleId],
  );
  return till!.sum;
};

const duesOn = (phone: Phone) =>
  rows<ChangeDueRow>(phone, 'change_dues').filter((due) => due.sale_id === saleId);

test("what is collected while another phone takes the sale back is the customer's", async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  await first.app.cancelSale(saleId, userId);
  await collect(second, 100); // 10 too much
  await exchange();
  for (const phone of shop.phones) {
    expect(debtOn(phone).debt_status).not.toBe('OPEN');
    expect(await heldOn(phone)).toBe(100);
  }
  const dues = duesOn(first);
  expect(dues.map((due) => `${due.status} ${due.remaining_due}`).sort()).toEqual(['OPEN 10', 'OPEN 90']);

  for (const due of dues) await second.app.returnChange(due.id, due.remaining_due, userId);
  await exchange();
  for (const phone of shop.phones) {
    expect(duesOn(phone)).toMatchObject([{ status: 'RETURNED' }, { status: 'RETURNED' }]);
    expect(await heldOn(phone)).toBe(0);
  }
});

test('an older version that books late money as given back ends the matter', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  await first.app.cancelSale(saleId, userId);
  await collect(second, 50);
  await exchange();
  const [due] = duesOn(first);
  const payment = rows<SalePaymentRow>(first, 'sale_payments').find(({ amount }) => amount === 50)!;
  const movement = rows<FinancialMovementRow>(first, 'financial_movements').find(
    ({ source_entity_id }) => source_entity_id === payment.id,
  )!;
  const owner = { ownerId: shop.businessId };
  const source = { source_entity_type: 'SALE_PAYMENT', source_entity_id: payment.id } as const;
  saveRecord(service.db, 'FINANCIAL_MOVEMENT', {
    ...owner,
    row: { ...movement, ...source, id: reversalId(payment.id), direction: 'OUT' },
  });
  changeRecord(service.db, 'CHANGE_DUE', due!.id, { status: 'CANCELLED' });
  await exchange();
  for (const phone of shop.phones) {
    expect(duesOn(phone)).toMatchObject([{ status: 'CANCELLED' }]);
    expect(await heldOn(phone)).toBe(0);
  }
});

test('of an order that both phones cashed in one sale stays, when both people cancel the one that is named', async () => {
  for (const { app } of shop.phones) {
    await app.createSale({
      businessId: shop.businessId,
      createdByUserId: userId,
      items: [{ article: rows<never>(shop.phones[0]!, 'articles')[0]!, quantity: 1 }],
      encaissements: [],
      customerId: rows<{ id: string }>(shop.phones[0]!, 'customers')[0]!.id,
      sourceMessageId: 'order',
    });
  }
  await exchange();
  const ofOrder = (phone: Phone) =>
    rows<SaleRow>(phone, 'sales').filter((sale) => sale.source_message_id === 'order');
  for (const phone of shop.phones) {
    const [[, named]] = (await phone.app.findDoubleSales(shop.businessId)) as [DoubleSale];
    const { id } = ofOrder(phone).find((sale) => sale.sale_number === named)!;
    await phone.app.cancelSale(id, userId);
  }
  await exchange();
  for (const phone of shop.phones) {
    expect(ofOrder(phone).filter((sale) => sale.sale_status === 'ACTIVE')).toHaveLength(1);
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
  await nextMoment();
  await first.app.pullForUser(shop.businessId, userId);
  await exchange();
  for (const phone of shop.phones) {
    expect(debtOn(phone)).toMatchObject({ due_date: '2027-05-01', remaining_amount: 40 });
  }
});

/** Another sale, of 100, for which 150 were paid. Returns what is to be given back later. */
async function sellWithChange({ app }: Phone): Promise<ChangeDueRow> {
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
  saleId = sale.id;
  await exchange();
  return duesOn(shop.phones[0]!)[0]!;
}

test.each(['in cash', 'into a wallet'])(
  'change that was handed out %s while another phone takes the sale back stays so',
  async (way) => {
    const [first, second] = shop.phones as [Phone, Phone];
    const due = await sellWithChange(first);
    if (way === 'in cash') await second.app.returnChange(due.id, 50, userId);
    else await second.app.payChangeDueWallet(due.id, 50, 'key');
    await first.app.cancelSale(saleId, userId);
    await exchange();
    for (const phone of shop.phones) expect(await heldOn(phone)).toBe(way === 'in cash' ? -50 : 0);
  },
);

test('change paid into a wallet leaves the till as it was, also when the sale is cancelled', async () => {
  const [{ app }] = shop.phones as [Phone];
  const due = await sellWithChange(shop.phones[0]!);
  const inTill = async () => (await app.getDashboardSummary(shop.businessId, 'TODAY')).encaisse;
  const before = await inTill();
  expect(await app.payChangeDueWallet(due.id, 50, 'key')).toMatchObject({ success: true });
  await exchange();
  expect(await inTill()).toBe(before);
  // Of the 150, the customer gets the 100 that are not in the wallet.
  await app.cancelSale(saleId, userId);
  expect(await inTill()).toBe(before - 100);
});
