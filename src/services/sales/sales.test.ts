import type { Database } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { onQueued } from '@/db/syncQueue';
import { insertRow, updateRow } from '@/db/writeRow';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { createCustomer } from './customers';
import { addMoneyMovement } from './moneyLedger';
import {
  type CreateSaleInput,
  cancelSale,
  createSale,
  getCollectedAmount,
  getSalesCountToday,
  isBusinessFirstSale,
  rehearseSale,
} from './sales';
import { findDoubleSales, findSoldOrders } from './soldOrders';

let db: Database;
let shop: Shop;
let customerId: string;
let rice: Awaited<ReturnType<typeof createArticle>>;
let repair: Awaited<ReturnType<typeof createArticle>>;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  const article = { businessId: shop.businessId, createdByUserId: shop.userId };
  rice = await createArticle({
    ...article,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 1000,
    initialStock: 10,
  });
  repair = await createArticle({
    ...article,
    articleType: 'SERVICE',
    name: 'Réparation',
    sellingPrice: 500,
  });
  customerId = (
    await createCustomer({ businessId: shop.businessId, fullName: 'Kofi', createdByUserId: shop.userId })
  ).id;
});

const saleOf = (input: Partial<CreateSaleInput> = {}): CreateSaleInput => ({
  businessId: shop.businessId,
  createdByUserId: shop.userId,
  items: [{ article: rice, quantity: 2 }],
  encaissements: [{ amount: 2000, method: 'CASH' }],
  ...input,
});

const sell = (input?: Partial<CreateSaleInput>) => createSale(saleOf(input));

const rowsOf = <Row = Record<string, unknown>>(table: string) =>
  db.all<Row>(`SELECT * FROM ${table} ORDER BY rowid`);

const queuedSince = async (rowid: number) =>
  (
    await db.all<{ entity: string }>(
      `SELECT entity_type || ' ' || operation_type AS entity FROM sync_queue WHERE rowid > ? ORDER BY rowid`,
      [rowid],
    )
  ).map((entry) => entry.entity);

const lastQueued = async () =>
  (await db.first<{ last: number }>('SELECT MAX(rowid) AS last FROM sync_queue'))!.last;

test('a sale writes all its records at one time and queues each', async () => {
  const before = await lastQueued();
  const { sale, receipt, lines } = await sell({
    items: [
      { article: rice, quantity: 2 },
      { article: repair, quantity: 1 },
    ],
    encaissements: [{ amount: 2000, method: 'MOBILE_MONEY' }],
    customerId,
    debtDueDate: '2027-01-10T23:00:00.000Z',
  });

  expect(sale.sale_number).toMatch(/^V-\d{4}-[0-9A-F]{4}-000001$/);
  expect(receipt.receipt_number).toMatch(/^R-\d{4}-[0-9A-F]{4}-000001$/);
  expect(lines.map((line) => line.line_total)).toEqual([2000, 500]);
  expect(await queuedSince(before)).toEqual([
    'SALE CREATE',
    'SALE_ITEM CREATE',
    'STOCK_MOVEMENT CREATE',
    'SALE_ITEM CREATE',
    'SALE_PAYMENT CREATE',
    'FINANCIAL_MOVEMENT CREATE',
    'CUSTOMER_DEBT CREATE',
    'RECEIPT CREATE',
    'AUDIT_LOG CREATE',
  ]);
  const at = sale.sale_date;
  expect(await rowsOf('sales')).toMatchObject([
    { total_amount: 2500, paid_amount: 2000, remaining_amount: 500, payment_status: 'PARTIALLY_PAID' },
  ]);
  expect(await rowsOf('sale_items')).toMatchObject([{ created_at: at }, { created_at: at }]);
  expect(await rowsOf('sale_payments')).toMatchObject([{ payment_date: at, amount: 2000 }]);
  expect(await rowsOf('financial_movements')).toMatchObject([{ movement_date: at, direction: 'IN' }]);
  expect(await rowsOf('customer_debts')).toMatchObject([
    { created_at: at, remaining_amount: 500, due_date: '2027-01-10T23:00:00.000Z', debt_status: 'OPEN' },
  ]);
  expect(await rowsOf('receipts')).toMatchObject([{ generated_at: at, source_entity_id: sale.id }]);
  const [, exit] = await rowsOf('stock_movements');
  expect(exit).toMatchObject({ movement_date: at, direction: 'OUT', quantity: 2, article_id: rice.id });
});

test.each([
  { name: 'no article', input: { items: [] }, message: 'Une vente doit contenir au moins un article' },
  { name: 'a debt of nobody', input: { encaissements: [] }, message: 'Un client doit être identifié' },
  {
    name: 'change owed to nobody',
    input: {
      encaissements: [{ amount: 2500, method: 'CASH' as const }],
      changeHandling: 'TO_RETURN_LATER' as const,
    },
    message: 'Un client doit être identifié',
  },
])('$name is refused', async ({ input, message }) => {
  await expect(sell(input)).rejects.toThrow(message);
  expect(await rowsOf('sales')).toEqual([]);
});

test('a sale that fails on its last line leaves nothing behind', async () => {
  const before = await lastQueued();
  const items = [
    { article: rice, quantity: 1 },
    { article: rice, quantity: 0 },
  ];
  await expect(sell({ items })).rejects.toThrow();
  for (const table of ['sales', 'sale_items', 'sale_payments', 'receipts']) {
    expect(await rowsOf(table)).toEqual([]);
  }
  expect(await lastQueued()).toBe(before);
});

test('sales made at the same moment have numbers of their own', async () => {
  const sold = await Promise.all([sell(), sell(), sell()]);
  expect(sold.map(({ sale }) => sale.sale_number.slice(-1))).toEqual(['1', '2', '3']);
  expect(sold.map(({ receipt }) => receipt.receipt_number.slice(-1))).toEqual(['1', '2', '3']);
});

test('the receipt tells what was handed over, the records what is in the till', async () => {
  const { payments } = await sell({ encaissements: [{ amount: 5000, method: 'CASH' }] });
  expect(payments).toEqual([{ amount: 5000, method: 'CASH' }]);
  expect(await rowsOf('sale_payments')).toMatchObject([{ amount: 2000 }]);
  expect(await getCollectedAmount(shop.businessId)).toBe(2000);
});

test('a rehearsed sale writes nothing, takes no number and leaves nothing to send', async () => {
  const countChanges = () => db.first('SELECT total_changes() AS changes');
  const before = await countChanges();
  const hearQueued = jest.fn();
  const stopHearing = onQueued(hearQueued);
  await rehearseSale(saleOf());
  expect(await countChanges()).toEqual(before);
  expect(hearQueued).not.toHaveBeenCalled();
  expect((await sell()).sale.sale_number).toMatch(/-000001$/);
  expect(hearQueued).toHaveBeenCalledTimes(1);
  stopHearing();
});

test('questions about sales', async () => {
  expect(await isBusinessFirstSale(shop.businessId)).toBe(true);
  const { sale } = await sell({ sourceMessageId: 'order-message' });
  await expect(sell({ sourceMessageId: 'order-message' })).rejects.toThrow('déjà encaissée');
  await sell();
  await cancelSale(sale.id, shop.userId);
  expect(await isBusinessFirstSale(shop.businessId)).toBe(false);
  expect(await getSalesCountToday(shop.businessId)).toBe(1);
});

test('an order counts as sold until its sale is cancelled, and can then be cashed in anew', async () => {
  const order = { sourceMessageId: 'order-message' };
  const asked = () => findSoldOrders(['another message', 'order-message']);
  const { sale } = await sell(order);
  expect(await asked()).toEqual({ sold: ['order-message'], takenBack: [] });
  await cancelSale(sale.id, shop.userId);
  expect(await asked()).toEqual({ sold: [], takenBack: ['order-message'] });
  await db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
  expect(await asked()).toEqual({ sold: [], takenBack: [] });
  await sell(order);
  expect(await asked()).toEqual({ sold: ['order-message'], takenBack: [] });
});

test('an order that two phones have cashed in is named until one of its sales is cancelled', async () => {
  const [first, second] = [await sell({ sourceMessageId: 'order-message' }), await sell()];
  await sell();
  expect(await findDoubleSales(shop.businessId)).toEqual([]);
  await updateRow(db, 'sales', second.sale.id, { source_message_id: 'order-message' });
  const numbers = [first.sale.sale_number, second.sale.sale_number];
  expect(await findDoubleSales(shop.businessId)).toEqual([numbers]);
  await cancelSale(first.sale.id, shop.userId);
  expect(await findDoubleSales(shop.businessId)).toEqual([]);
});

test.each([
  { name: 'the rest in cash, with change', rest: 2000, kept: 1200, debt: 0 },
  { name: 'a part of the rest', rest: 1000, kept: 1000, debt: 200 },
  { name: 'nothing, the deposit being the whole price', paidOnline: 2000, rest: 0, kept: 0, debt: 0 },
])('a deposit paid online never lies in the till: $name', async ({ paidOnline = 800, rest, kept, debt }) => {
  const encaissements = rest ? [{ amount: rest, method: 'CASH' as const }] : [];
  const { sale, payments } = await sell({ paidOnline, encaissements, customerId });
  const online = { amount: paidOnline, method: 'SORIMO_ONLINE' };
  expect(payments).toEqual([online, ...encaissements]);
  expect(sale).toMatchObject({ total_amount: 2000, paid_amount: 2000 - debt, remaining_amount: debt });
  expect(await getCollectedAmount(shop.businessId)).toBe(kept);
  expect(await cancelSale(sale.id, shop.userId)).toMatchObject({ reversedAmount: kept });
  expect(await getCollectedAmount(shop.businessId)).toBe(0);
});

test("a booking is not sold for less than its deposit: the difference would be nobody's", async () => {
  await expect(sell({ paidOnline: 2500, encaissements: [] })).rejects.toThrow(/^L'acompte déjà payé dépasse/);
  expect(await db.all('SELECT id FROM sales')).toEqual([]);
});

/** Hands back part of an owed change, as the change screen records it. */
async function giveChange(changeDueId: string, amount: number, status: string): Promise<void> {
  const record = { businessId: shop.businessId, userId: shop.userId, at: nowISO() };
  const id = generateId();
  await db.transaction(async (tx) => {
    await insertRow(tx, 'change_returns', {
      id,
      business_id: shop.businessId,
      change_due_id: changeDueId,
      amount,
      return_date: record.at,
      created_by_user_id: shop.userId,
      created_at: record.at,
    });
    await updateRow(tx, 'change_dues', changeDueId, { status });
    await addMoneyMovement(tx, {
      ...record,
      type: 'CHANGE_RETURN',
      direction: 'OUT',
      amount,
      source: { type: 'CHANGE_RETURN', id },
    });
  });
}

describe('a cancelled sale', () => {
  const owedChange = {
    customerId: '',
    encaissements: [{ amount: 2500, method: 'CASH' as const }],
    changeHandling: 'TO_RETURN_LATER' as const,
  };

  test('gives back money and stock and cancels the debt', async () => {
    const { sale } = await sell({ customerId, encaissements: [{ amount: 1500, method: 'CASH' }] });
    const before = await lastQueued();
    expect(await cancelSale(sale.id, shop.userId)).toEqual({
      reversedAmount: 1500,
      stockRestoredCount: 1,
      debtCancelled: true,
      changeDueCancelled: false,
    });
    expect(await getCollectedAmount(shop.businessId)).toBe(0);
    expect(await rowsOf('customer_debts')).toMatchObject([
      { debt_status: 'CANCELLED', remaining_amount: 500 },
    ]);
    expect((await rowsOf('stock_movements')).at(-1)).toMatchObject({
      movement_type: 'SALE_CANCELLATION',
      direction: 'IN',
      quantity: 2,
    });
    expect(await queuedSince(before)).toEqual([
      'SALE UPDATE',
      'FINANCIAL_MOVEMENT CREATE',
      'STOCK_MOVEMENT CREATE',
      'CUSTOMER_DEBT UPDATE',
      'AUDIT_LOG CREATE',
    ]);
  });

  test.each([
    { returned: 500, status: 'RETURNED', stillOwed: false },
    { returned: 200, status: 'PARTIALLY_RETURNED', stillOwed: true },
  ])(
    'leaves the till even when $returned of 500 change were given',
    async ({ returned, status, stillOwed }) => {
      const { sale } = await sell({ ...owedChange, customerId });
      const [due] = await rowsOf<{ id: string }>('change_dues');
      await giveChange(due!.id, returned, status);
      expect(await cancelSale(sale.id, shop.userId)).toMatchObject({
        reversedAmount: 2500,
        changeDueCancelled: stillOwed,
      });
      expect(await getCollectedAmount(shop.businessId)).toBe(0);
    },
  );

  test('owes no change any more, however often it was overpaid', async () => {
    const { sale } = await sell({ ...owedChange, customerId });
    const [due] = await rowsOf<{ id: string }>('change_dues');
    await db.transaction((tx) => insertRow(tx, 'change_dues', { ...due, id: generateId() }));
    await cancelSale(sale.id, shop.userId);
    expect(await rowsOf('change_dues')).toMatchObject([{ status: 'CANCELLED' }, { status: 'CANCELLED' }]);
  });

  test('is cancelled once, also by a double tap', async () => {
    const { sale } = await sell();
    const taps = await Promise.allSettled([
      cancelSale(sale.id, shop.userId),
      cancelSale(sale.id, shop.userId),
    ]);
    expect(taps.map((tap) => tap.status)).toEqual(['fulfilled', 'rejected']);
    expect(await getCollectedAmount(shop.businessId)).toBe(0);
    await expect(cancelSale(generateId(), shop.userId)).rejects.toThrow('Vente introuvable.');
  });

  test.each([
    ['its receipt', 'DELETE FROM receipts'],
    ['a payment', 'DELETE FROM sale_payments'],
  ])('waits for %s to arrive from the other phone', async (_part, missing) => {
    const { sale } = await sell();
    await db.run(missing);
    await expect(cancelSale(sale.id, shop.userId)).rejects.toThrow('pas encore arrivée en entier');
    await db.run(`UPDATE sales SET order_id = 'online'`);
    await cancelSale(sale.id, shop.userId);
  });

  test.each([
    ['the debt', () => ({ encaissements: [] }), 'customer_debts'],
    ['the change due', () => owedChange, 'change_dues'],
  ])('is not cancelled by somebody who may not see %s', async (_what, owed, hidden) => {
    const { sale } = await sell({ ...owed(), customerId });
    await db.run(`DELETE FROM ${hidden}`);
    await expect(cancelSale(sale.id, shop.userId)).rejects.toThrow('que vous ne pouvez pas voir');
    expect(await rowsOf('sales')).toMatchObject([{ sale_status: 'ACTIVE' }]);
  });

  test('gets the same reversal rows from every phone', async () => {
    const { sale } = await sell({ ...owedChange, customerId });
    const [due] = await rowsOf<{ id: string }>('change_dues');
    await giveChange(due!.id, 500, 'RETURNED');
    await cancelSale(sale.id, shop.userId);
    const money = await rowsOf('financial_movements');
    const stock = await rowsOf('stock_movements');

    // Another phone's rows have arrived, but not yet the sale's new status.
    await db.run(`UPDATE sales SET sale_status = 'ACTIVE'`);
    await cancelSale(sale.id, shop.userId);
    expect(await rowsOf('financial_movements')).toEqual(money);
    expect(await rowsOf('stock_movements')).toEqual(stock);
    expect(money.at(-1)!.id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  });
});
