import type { Database } from '@/db/connection';
import type { ExpenseRow } from '@/db/rows';
import { computeAverageOperationalCostPerSale } from '@/engine/costing/operationalCost';
import { getUnitCost, getUnitCostHistory, recordUnitCostChange } from '@/engine/costing/unitCost';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { addSale } from '../../../tests/support/sales';
import { createArticle, getCurrentStock } from './articles';
import {
  createExpenseCategory,
  getOrCreateNetworkExpenseCategory,
  renameExpenseCategory,
} from './expenseCategories';
import { createExpense, getExpenses, getNetworkSourceForExpense, updateExpenseCategory } from './expenses';
import { getRecognizedReapproExpensesForArticle, recognizePaidReapproExpenses } from './reapproExpenses';
import {
  confirmReapproDelivery,
  getPendingReapproOrders,
  type OrderedGoods,
  trackReapproOrder,
} from './reapproOrders';
import { addSupplierLink, getSupplierLinksForArticle, removeSupplierLink } from './supplierLinks';

let db: Database;
let shop: Shop;
let rice: string;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  rice = (
    await createArticle({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      articleType: 'PRODUCT',
      name: 'Riz',
      sellingPrice: 600,
      unitOfMeasure: 'Sac',
      initialStock: 5,
    })
  ).id;
});

const link = (fields: object = {}) =>
  db.transaction((tx) =>
    addSupplierLink(tx, {
      businessId: shop.businessId,
      articleId: rice,
      supplierBusinessId: 'wholesaler',
      supplierName: 'Grossiste',
      supplierSlug: 'grossiste',
      supplierArticleId: 'rice-25',
      actingUserId: shop.userId,
      ...fields,
    }),
  );

const order = (
  orderId: string | null,
  quantity: number,
  unitPrice: number,
  more: Partial<OrderedGoods> = {},
) =>
  trackReapproOrder({
    businessId: shop.businessId,
    userId: shop.userId,
    supplierBusinessId: 'wholesaler',
    interactionId: 'talk',
    orderId,
    lines: [{ articleId: 'rice-25', quantity, unitLabel: 'Sac', unitPrice }],
    ...more,
  });

const recognize = (paid?: string[]) =>
  recognizePaidReapproExpenses('talk', shop.businessId, shop.userId, paid);
const expenses = () => db.all<ExpenseRow>('SELECT * FROM expenses ORDER BY rowid');

describe('supplier links', () => {
  test('a supplier that the phone has never heard of can be linked, and is known by name', async () => {
    await link();
    await link();
    const links = await getSupplierLinksForArticle(rice);
    expect(links).toHaveLength(2);
    expect(links[0]).toMatchObject({
      supplier_business_name: 'Grossiste',
      supplier_boutique_slug: 'grossiste',
      availability: 'INCONNU',
      quote_item_id: null,
    });
    await db.transaction((tx) => removeSupplierLink(tx, links[0]!.id, shop.businessId, shop.userId));
    expect((await getSupplierLinksForArticle(rice)).map(({ id }) => id)).toEqual([links[1]!.id]);
  });

  test.each([{ quoteItemId: 'line' }, { articleId: null }])('%j is refused', async (fields) => {
    await expect(link(fields)).rejects.toThrow(
      'addSupplierLink: exactement articleId OU quoteItemId doit etre fourni.',
    );
    expect(await db.all('SELECT id FROM article_supplier_links')).toEqual([]);
  });
});

describe('paid restocking', () => {
  test('becomes one expense for each order, and a unit cost by the quantities', async () => {
    await link();
    await link();
    await order('first', 10, 500);
    await order('first', 10, 500);
    await order('second', 30, 400);
    await order('unpriced', 5, 0);
    await recognize();
    await recognize();
    expect(await expenses()).toMatchObject([
      {
        amount: 5000,
        description: 'Réapprovisionnement — Riz',
        notes: 'Fournisseur : Grossiste · 10 Sac',
        network_order_id: 'first',
      },
      { amount: 12_000 },
    ]);
    expect(await db.all('SELECT amount, direction FROM financial_movements')).toEqual([
      { amount: 5000, direction: 'OUT' },
      { amount: 12_000, direction: 'OUT' },
    ]);
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 425, lastQuantityObtained: 40 });
    expect(await getUnitCostHistory(rice)).toHaveLength(1);
    expect(await getRecognizedReapproExpensesForArticle(rice)).toHaveLength(2);
  });

  test('tells each phone the same unit cost, until somebody types a quantity there', async () => {
    await link();
    await order('first', 10, 500);
    await recognize();
    // A new phone has the records alone.
    await db.run('DELETE FROM article_unit_cost');
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 500, lastQuantityObtained: 10 });
    const typed = { articleId: rice, businessId: shop.businessId, newValue: 50, lastQuantityObtained: 100 };
    await db.run(`UPDATE expenses SET created_at = '2026-01-01T00:00:00.000Z'`);
    await recordUnitCostChange({ ...typed, precisionLevel: 'INITIAL', reasonCode: 'NEW_QUANTITY' });
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 50, lastQuantityObtained: 100 });
    await db.run(`UPDATE expenses SET created_at = '2099-01-01T00:00:00.000Z'`);
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 500 });
    await db.run(`UPDATE expenses SET expense_status = 'CANCELLED'`);
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 50 });
  });

  test('in another unit than the article is sold in says nothing of its cost, until somebody types what it gave', async () => {
    await db.run(`UPDATE articles SET unit_of_measure = 'KG'`);
    await link();
    const buy = async (orderId: string, quantity: number, unitPrice: number, unitLabel: string | null) => {
      await order(orderId, quantity, unitPrice, {
        lines: [{ articleId: 'rice-25', quantity, unitLabel, unitPrice }],
      });
      await recognize();
      // Nothing falls into the same millisecond.
      await new Promise((resolve) => setTimeout(resolve, 2));
    };
    const type = (newValue: number, lastQuantityObtained: number) =>
      recordUnitCostChange({
        articleId: rice,
        businessId: shop.businessId,
        newValue,
        lastQuantityObtained,
        precisionLevel: 'INITIAL',
        reasonCode: 'NEW_QUANTITY',
      });
    await buy('sacks', 2, 15_000, 'BAG');
    expect(await getUnitCost(rice)).toBeNull();
    await type(600, 50);
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 600, lastQuantityObtained: 50 });
    await buy('more sacks', 1, 16_000, 'Sac');
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 600, lastQuantityObtained: null });
    await type(613, 75);
    await buy('kilos', 10, 650, 'Kg');
    await buy('kilos, as older versions note them', 10, 670, null);
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 660, lastQuantityObtained: null });
    await type(625, 95);
    expect(await getUnitCost(rice)).toMatchObject({ unitCostValue: 625, lastQuantityObtained: 95 });
  });

  test('is booked only for the orders that were paid', async () => {
    await link();
    await order('paid', 1, 500);
    await order('unpaid', 2, 500);
    await order(null, 3, 500);
    await recognize(['paid']);
    expect(await expenses()).toMatchObject([{ amount: 500 }]);
    await recognize();
    expect(await expenses()).toHaveLength(3);
  });

  test('that another phone has booked already gets its expense and nothing more', async () => {
    await link();
    await order('first', 10, 500);
    await recognize();
    const [booked] = await expenses();
    await db.run('UPDATE reappro_orders SET expense_id = NULL');
    await recognize();
    expect(await expenses()).toEqual([booked]);
    expect(await db.all('SELECT expense_id FROM reappro_orders')).toEqual([{ expense_id: booked!.id }]);
    expect(await db.all('SELECT id FROM financial_movements')).toHaveLength(1);
  });

  test('is in the stock once, however often the delivery is confirmed', async () => {
    await link();
    await order('first', 10, 500);
    const [pending] = await getPendingReapproOrders(shop.businessId);
    await expect(confirmReapproDelivery(pending!.id, 0, shop.userId)).rejects.toThrow(/supérieure à zéro/);
    await confirmReapproDelivery(pending!.id, 10, shop.userId);
    await confirmReapproDelivery(pending!.id, 10, shop.userId);
    expect(await getCurrentStock(rice)).toBe(15);
    await db.run(`UPDATE reappro_orders SET stock_update_status = 'EN_ATTENTE'`);
    await confirmReapproDelivery(pending!.id, 10, shop.userId);
    expect(await getCurrentStock(rice)).toBe(15);
  });

  test('counts in what the goods cost, not in what a sale costs', async () => {
    await db.run(`UPDATE businesses SET created_at = '2020-01-01T00:00:00.000Z'`);
    const article = { id: rice, name: 'Riz', article_type: 'PRODUCT' as const };
    for (const status of ['ACTIVE', 'ACTIVE', 'CANCELLED'] as const) {
      await addSale(shop, [article], { date: new Date().toISOString(), status });
    }
    await link();
    await order('first', 10, 500);
    await recognize();
    expect(await computeAverageOperationalCostPerSale(shop.businessId)).toBe(0);
    await spend({ amount: 3000 });
    const goods = await createExpenseCategory(shop.businessId, 'Marchandises', 'GOODS_PURCHASE');
    await spend({ amount: 7000, categoryId: goods.id });
    expect(await computeAverageOperationalCostPerSale(shop.businessId)).toBe(1500);
  });
});

const spend = (fields: object = {}) =>
  createExpense({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    amount: 100,
    label: 'Facture',
    expenseDate: new Date().toISOString(),
    ...fields,
  });

describe('expenses', () => {
  const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString();

  test('are found by a rolling period, and by words in label or category whatever the accents', async () => {
    for (const [label, hours] of [
      ['a', 23],
      ['b', 25],
      ['c', 30 * 24 + 23],
      ['d', 31 * 24 + 1],
    ] as const) {
      await spend({ label, expenseDate: hoursAgo(hours) });
    }
    await spend({ label: 'e', expenseDate: 'hier' });
    const found = async (filters: object) =>
      (await getExpenses(shop.businessId, filters))
        .map(({ description }) => description)
        .sort()
        .join('');
    expect(await found({ period: 'TODAY' })).toBe('a');
    expect(await found({ period: 'WEEK' })).toBe('ab');
    expect(await found({ period: 'MONTH' })).toBe('abc');
    expect(await found({})).toBe('abcde');

    const power = await createExpenseCategory(shop.businessId, 'Électricité');
    const [last] = await getExpenses(shop.businessId, { period: 'TODAY' });
    await updateExpenseCategory(last!.id, power.id, shop.userId);
    expect(await found({ search: ' electri' })).toBe('a');
    expect(await found({ categoryId: power.id })).toBe('a');
    await updateExpenseCategory(last!.id, null, shop.userId);
    expect(await found({ categoryId: power.id })).toBe('');
  });

  test('of nothing is not written at all', async () => {
    await db.run('DELETE FROM sync_queue');
    await expect(spend({ amount: 0 })).rejects.toThrow();
    expect(await expenses()).toEqual([]);
    expect(await db.all('SELECT id FROM sync_queue')).toEqual([]);
  });

  test('lead to the order that was paid, also by way of the restocking', async () => {
    await link();
    await order('first', 10, 500);
    await recognize();
    const [expense] = await expenses();
    await db.run('UPDATE expenses SET network_order_id = NULL');
    expect(await getNetworkSourceForExpense(expense!.id)).toEqual({
      interactionId: 'talk',
      orderId: 'first',
    });
    expect(await getNetworkSourceForExpense((await spend()).id)).toBeNull();
  });

  test('from the network share one category, until it gets another name', async () => {
    const first = await getOrCreateNetworkExpenseCategory(shop.businessId, 'Achat réseau');
    expect(await getOrCreateNetworkExpenseCategory(shop.businessId, 'Achat réseau')).toEqual(first);
    await renameExpenseCategory(shop.businessId, first.id, 'Fournisseurs');
    const second = await getOrCreateNetworkExpenseCategory(shop.businessId, 'Achat réseau');
    expect(second.id).not.toBe(first.id);
  });
});
