import type { Database } from '@/db/connection';
import { computeAverageOperationalCostPerSale } from '@/engine/costing/operationalCost';
import { getUnitCost } from '@/engine/costing/unitCost';
import { createArticle } from '@/services/catalogue/articles';
import { createExpenseCategory, renameExpenseCategory } from '@/services/catalogue/expenseCategories';
import { getExpenses, updateExpenseCategory } from '@/services/catalogue/expenses';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { addSale } from '../../../tests/support/sales';
import { bookPurchase } from './purchaseBooks';

let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await db.run(`UPDATE businesses SET created_at = '2020-01-01T00:00:00.000Z'`);
  for (const _ of ['first', 'second']) await addSale(shop, [], { date: new Date().toISOString() });
});

const buy = (orderId: string, isRestocking = false) =>
  bookPurchase({
    ...shop,
    ...{ orderId, isRestocking, kind: 'goods', amount: 32_000, paidAt: new Date().toISOString() },
    ...{ sellerId: 'wholesaler', sellerName: 'Grossiste', interactionId: 'talk' },
    lines: [
      { articleId: 'sugar-50', name: 'Sucre', quantity: 2, unitLabel: 'Sac', unitPrice: 15_000 },
      { articleId: 'bags', name: 'Sachets', quantity: 1, unitLabel: null, unitPrice: 2000 },
    ],
  });

const perSale = () => computeAverageOperationalCostPerSale(shop.businessId);

test('goods from the cart make no sale dearer, unless somebody says that they are no goods', async () => {
  // Each purchase after a renaming has a category of the old name made again.
  for (const order of ['first', 'second', 'third']) {
    await buy(order);
    for (const { category_id } of await getExpenses(shop.businessId))
      await renameExpenseCategory(shop.businessId, category_id!, 'Marchandises');
    expect(await perSale()).toBe(0);
  }
  const [expense] = await getExpenses(shop.businessId);
  // Also under the same name: this one was made by hand.
  for (const name of ['Fournitures', 'Achat réseau']) {
    const { id } = await createExpenseCategory(shop.businessId, name);
    await updateExpenseCategory(expense!.id, id, shop.userId);
    expect(await perSale()).toBe(16_000);
  }
});

test('goods that a link puts on the shelf are the cost of that article, once', async () => {
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const sugar = await createArticle({
    ...made,
    ...{ articleType: 'PRODUCT', name: 'Sucre', sellingPrice: 18_000, unitOfMeasure: 'Sac' },
  });
  await db.transaction((tx) =>
    addSupplierLink(tx, {
      ...{ businessId: shop.businessId, actingUserId: shop.userId, articleId: sugar.id },
      ...{ supplierBusinessId: 'wholesaler', supplierArticleId: 'sugar-50' },
    }),
  );
  await buy('order', true);
  await buy('order', true);
  expect((await getExpenses(shop.businessId)).map(({ amount }) => amount).sort()).toEqual([2000, 30_000]);
  expect(await getUnitCost(sugar.id)).toMatchObject({ unitCostValue: 15_000, lastQuantityObtained: 2 });
  expect(await perSale()).toBe(0);
});
