import type { Database } from '@/db/connection';
import type { ChangeDueRow, CustomerDebtRow } from '@/db/rows';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { getChangeDueDetail, returnChange } from './changeReturns';
import { createCustomer, getCustomerEngagements, getCustomersWithStats } from './customers';
import { getDebtDetail, getOpenDebts, recordDebtPayment, updateDebtDueDate } from './debts';
import { getSaleDetail } from './saleDetail';
import { cancelSale, createSale, getCollectedAmount } from './sales';
import { countSales, getSalesHistory } from './salesHistory';

let db: Database;
let shop: Shop;
let saleId: string;
let debtId: string;

/** A sale of 20,000 on which 5,000 were paid. */
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({
    ...made,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 20_000,
  });
  const customer = await createCustomer({ ...made, fullName: 'Kofi', phoneNumber: '+22890112233' });
  const { sale } = await createSale({
    ...made,
    items: [{ article, quantity: 1 }],
    encaissements: [{ amount: 5000, method: 'CASH' }],
    customerId: customer.id,
  });
  saleId = sale.id;
  debtId = (await db.first<CustomerDebtRow>('SELECT * FROM customer_debts'))!.id;
});

const collect = (amountReceived: number) =>
  recordDebtPayment({ debtId, amountReceived, paymentMethod: 'CASH', createdByUserId: shop.userId });

const readDebt = async () => (await getDebtDetail(debtId))!.debt;
const till = () => getCollectedAmount(shop.businessId);

test('a repayment in parts, the last one too large, then the change returned', async () => {
  expect(await collect(4000)).toMatchObject({ appliedAmount: 4000, remainingDue: 11_000 });
  expect(await getOpenDebts(shop.businessId)).toMatchObject([
    {
      customer_name: 'Kofi',
      articles_summary: 'Riz',
      remaining_amount: 11_000,
      debt_status: 'PARTIALLY_PAID',
    },
  ]);

  const { rowid } = (await db.first<{ rowid: number }>('SELECT MAX(rowid) AS rowid FROM sync_queue'))!;
  expect(await collect(16_000)).toMatchObject({
    appliedAmount: 11_000,
    changeExcess: 5000,
    remainingDue: 0,
    debtStatus: 'PAID',
  });
  const queued = await db.all<{ type: string }>(
    'SELECT entity_type AS type FROM sync_queue WHERE rowid > ? ORDER BY rowid',
    [rowid],
  );
  expect(queued.map(({ type }) => type)).toEqual([
    'SALE_PAYMENT',
    'FINANCIAL_MOVEMENT',
    'CUSTOMER_DEBT',
    'CHANGE_DUE',
    'FINANCIAL_MOVEMENT',
    'RECEIPT',
    'AUDIT_LOG',
  ]);
  expect(await till()).toBe(25_000);
  expect(await getOpenDebts(shop.businessId)).toEqual([]);

  const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
  await returnChange(due.id, 2000, shop.userId);
  expect(await returnChange(due.id, 9000, shop.userId)).toMatchObject({
    amountReturned: 3000,
    remainingDue: 0,
    status: 'RETURNED',
  });
  expect((await getChangeDueDetail(due.id))!.previousReturns).toHaveLength(2);
  expect(await till()).toBe(20_000);

  const detail = (await getSaleDetail(saleId))!;
  expect(detail).toMatchObject({ situationSummary: 'DEBT_PAID', moneyToGiveBack: 20_000 });
  expect(detail.events.map(({ kind, amount }) => `${kind} ${amount}`)).toEqual([
    'SALE 20000',
    'DEBT_PAYMENT 4000',
    'DEBT_PAYMENT 11000',
    'CHANGE_RETURN 2000',
    'CHANGE_RETURN 3000',
  ]);
  await cancelSale(saleId, shop.userId);
  expect(await till()).toBe(0);
});

test.each([
  [0, 'Le montant encaissé doit être supérieur à zéro.'],
  [0.004, 'Le montant encaissé doit être supérieur à zéro.'],
  [Number.NaN, 'Le montant encaissé doit être supérieur à zéro.'],
])('%s is no repayment', async (amount, message) => {
  const { count } = (await db.first<{ count: number }>('SELECT COUNT(*) AS count FROM sync_queue'))!;
  await expect(collect(amount)).rejects.toThrow(message);
  expect(await db.first('SELECT COUNT(*) AS count FROM sync_queue')).toEqual({ count });
});

test('nothing is taken on what is closed, also by a double tap', async () => {
  const taps = await Promise.allSettled([collect(15_000), collect(15_000)]);
  expect(taps.map((tap) => tap.status)).toEqual(['fulfilled', 'rejected']);
  await expect(collect(100)).rejects.toThrow('Cette dette est déjà entièrement remboursée.');
  await db.run(`UPDATE customer_debts SET debt_status = 'CANCELLED'`);
  await expect(collect(100)).rejects.toThrow('Cette dette a été annulée avec la vente.');
  expect(await till()).toBe(20_000);
});

test('a fraction of a cent keeps no debt open', async () => {
  await collect(14_999.999);
  expect(await readDebt()).toMatchObject({ remaining_amount: 0, debt_status: 'PAID' });
});

test('on a phone whose clock is behind, a repayment still counts as one', async () => {
  await db.run(`UPDATE customer_debts SET created_at = '2099-01-01T00:00:00.000Z'`);
  await collect(5000);
  expect((await getDebtDetail(debtId))!.payments).toMatchObject([
    { amount: 5000, payment_date: '2099-01-01T00:00:00.001Z' },
  ]);
});

test('who does not have the sale can collect', async () => {
  await db.transactionWithoutForeignKeys(async (tx) => {
    for (const table of ['sale_items', 'sale_payments', 'sales']) await tx.run(`DELETE FROM ${table}`);
  });
  await collect(16_000);
  const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
  await returnChange(due.id, 1000, shop.userId);
  expect(await getDebtDetail(debtId)).toMatchObject({ saleNumber: '—', debt: { debt_status: 'PAID' } });
});

test('every reader takes off what another phone collected, though its row lost', async () => {
  await collect(6000);
  await db.run(`UPDATE customer_debts SET remaining_amount = 15000, debt_status = 'OPEN'`);
  const [customer] = await getCustomersWithStats(shop.businessId);
  expect(customer!.currentDebt).toBe(9000);
  expect(await getCustomerEngagements(customer!.id)).toMatchObject([{ remainingAmount: 9000 }]);
  expect(await getOpenDebts(shop.businessId)).toMatchObject([{ remaining_amount: 9000 }]);
  expect(await readDebt()).toMatchObject({ remaining_amount: 9000, debt_status: 'PARTIALLY_PAID' });
  expect(await collect(9000)).toMatchObject({ debtStatus: 'PAID' });
});

test('a due date moves with its queue and audit entries, or not at all', async () => {
  await db.exec(
    `CREATE TRIGGER full BEFORE INSERT ON audit_log BEGIN SELECT RAISE(ABORT, 'disk is full'); END`,
  );
  const move = () => updateDebtDueDate(debtId, '2027-01-01T00:00:00.000Z', shop.userId);
  await expect(move()).rejects.toThrow('disk is full');
  await db.exec('DROP TRIGGER full');
  expect((await readDebt()).due_date).toBeNull();
  await move();
  expect((await readDebt()).due_date).toBe('2027-01-01T00:00:00.000Z');
});

test.each([
  ['RETURNED', 'Cette monnaie a déjà été entièrement restituée.'],
  ['CANCELLED', 'Cette monnaie a été annulée avec la vente.'],
  ['OPEN', 'Le montant à rendre doit être supérieur à zéro.'],
])('no change is returned on what is %s, or for nothing', async (status, message) => {
  await collect(16_000);
  await db.run('UPDATE change_dues SET status = ?', [status]);
  const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
  await expect(returnChange(due.id, status === 'OPEN' ? -5 : 5, shop.userId)).rejects.toThrow(message);
  expect(await till()).toBe(21_000);
});

test('the receipt of the sale, of a repayment and of returned change all lead to the sale behind them', async () => {
  const { receipt: repaid } = await collect(16_000);
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({ ...made, articleType: 'SERVICE', name: 'Coupe', sellingPrice: 1000 });
  const other = await createSale({
    ...made,
    items: [{ article, quantity: 1 }],
    encaissements: [{ amount: 1000, method: 'CASH' }],
  });
  const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
  const { receipt: returned } = await returnChange(due.id, 1000, shop.userId);
  const { receiptNumber: sold } = (await getSaleDetail(saleId))!;

  const find = async (search: string) =>
    (await getSalesHistory(shop.businessId, { search })).map(({ id, foundNumber }) => [id, foundNumber]);
  for (const number of [sold, repaid.receipt_number, returned.receipt_number]) {
    expect(await find(` ${number.toLowerCase()} `)).toEqual([[saleId, number]]);
    expect(await countSales(shop.businessId, { search: number })).toBe(1);
  }
  // The other sale ends in the same digits as the receipt of the repayment: the list names both numbers.
  expect(await find('000002')).toEqual([
    [other.sale.id, other.sale.sale_number],
    [saleId, repaid.receipt_number],
  ]);
});
