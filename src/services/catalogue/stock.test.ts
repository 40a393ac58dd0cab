import type { Database } from '@/db/connection';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { createArticle, getArticleById, getCurrentStock, updateArticle } from './articles';
import {
  correctStock,
  getNotYetIntegratedProducts,
  getStockCardDetail,
  getStockList,
  getStockListStart,
  integrateIntoStock,
  receiveRestock,
} from './stock';
import { addStockMovement } from './stockLedger';

let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const newProduct = async (name = 'Riz'): Promise<string> =>
  (
    await createArticle({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      articleType: 'PRODUCT',
      name,
      sellingPrice: 100,
    })
  ).id;

const integrate = (
  articleId: string,
  initialQuantity: number | null,
  lowStockThreshold: number | null = null,
) =>
  integrateIntoStock({
    articleId,
    initialQuantity,
    unitOfMeasure: 'Kg',
    lowStockThreshold,
    actingUserId: shop.userId,
  });

let sales = 0;
const sell = (articleId: string, quantity: number, at = new Date().toISOString()) =>
  db.transaction((tx) =>
    addStockMovement(tx, {
      businessId: shop.businessId,
      articleId,
      type: 'SALE',
      direction: 'OUT',
      quantity,
      saleItemId: `line-${++sales}`,
      userId: shop.userId,
      at,
    }),
  );

const countMovements = async () =>
  (await db.first<{ count: number }>('SELECT COUNT(*) AS count FROM stock_movements'))!.count;

test.each([
  { threshold: 7, state: 'LOW' },
  { threshold: 6, state: 'NORMAL' },
  { threshold: null, state: 'NORMAL' },
])('10 less a sale of 3 with a threshold of $threshold is $state', async ({ threshold, state }) => {
  const rice = await newProduct();
  await integrate(rice, 10, threshold);
  await sell(rice, 3);
  expect(await getStockList(shop.businessId)).toMatchObject([
    { article: { id: rice }, currentStock: 7, state },
  ]);
});

test('stock shows no machine fractions, on the card, in the list and in a correction', async () => {
  const oil = await newProduct();
  await integrate(oil, 10.7);
  for (let i = 0; i < 3; i++) await sell(oil, 1);

  expect(await getCurrentStock(oil)).toBe(7.7);
  expect((await getStockList(shop.businessId))[0]?.currentStock).toBe(7.7);
  const card = await getStockCardDetail(oil);
  expect(card?.movements.map((movement) => movement.quantityAfter)).toEqual([7.7, 8.7, 9.7, 10.7]);

  await correctStock(oil, 7.7, shop.userId);
  expect(await countMovements()).toBe(4);
  await correctStock(oil, 7.4, shop.userId);
  expect((await getStockCardDetail(oil))?.movements[0]).toMatchObject({ direction: 'OUT', quantity: 0.3 });
});

describe('taking a product into stock', () => {
  test('with nothing on the shelf, it is followed and out of stock', async () => {
    const rice = await newProduct();
    expect(await getNotYetIntegratedProducts(shop.businessId)).toEqual([{ id: rice, name: 'Riz' }]);
    await integrate(rice, 0, 5);
    expect(await getNotYetIntegratedProducts(shop.businessId)).toEqual([]);
    expect(await getStockList(shop.businessId)).toMatchObject([{ currentStock: 0, state: 'OUT' }]);
    expect(await getArticleById(rice)).toMatchObject({ unit_of_measure: 'Kg', low_stock_threshold: 5 });
  });

  test('a negative quantity changes nothing', async () => {
    const rice = await newProduct();
    await expect(integrate(rice, -1, 5)).rejects.toThrow();
    expect(await getArticleById(rice)).toMatchObject({ unit_of_measure: 'UNIT', low_stock_threshold: null });
    expect(await countMovements()).toBe(0);
  });

  test('a service is refused', async () => {
    const { id } = await createArticle({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      articleType: 'SERVICE',
      name: 'Livraison',
      sellingPrice: 500,
    });
    await expect(integrate(id, 1)).rejects.toThrow(
      'Seul un produit peut être intégré au stock (§3.24.6 — jamais un service).',
    );
  });
});

describe('a count, in whichever form it is typed', () => {
  /** Stock that was noted before corrections put a product under stock control. */
  const noteUntracked = (articleId: string, quantity: number) =>
    db.transaction((tx) =>
      addStockMovement(tx, {
        businessId: shop.businessId,
        articleId,
        type: 'CORRECTION',
        direction: 'IN',
        quantity,
        userId: shop.userId,
        at: new Date().toISOString(),
      }),
    );
  const correct = (articleId: string, counted: number | null) =>
    correctStock(articleId, counted, shop.userId);

  test.each([
    { noted: 0, counted: 50, movements: ['INITIAL_STOCK IN 50'] },
    { noted: 0, counted: 0, movements: ['INITIAL_STOCK IN 0'] },
    { noted: 0, counted: null, movements: ['INITIAL_STOCK IN 0'] },
    { noted: 50, counted: 47, movements: ['INITIAL_STOCK IN 0', 'CORRECTION OUT 3'] },
    { noted: 50, counted: null, movements: ['INITIAL_STOCK IN 0'] },
  ])(
    'with $noted noted, a first count of $counted writes $movements',
    async ({ noted, counted, movements }) => {
      for (const count of [correct, integrate]) {
        const rice = await newProduct();
        if (noted > 0) await noteUntracked(rice, noted);
        await count(rice, counted);
        const card = await getStockCardDetail(rice);
        const written = card!.movements.slice(0, noted > 0 ? -1 : undefined).reverse();
        expect(written.map((one) => `${one.movement_type} ${one.direction} ${one.quantity}`)).toEqual(
          movements,
        );
        expect(card?.currentStock).toBe(counted ?? noted);
        await sell(rice, 1);
        await count(rice, 8);
        expect(await getStockList(shop.businessId)).toContainEqual(
          expect.objectContaining({ article: expect.objectContaining({ id: rice }), currentStock: 8 }),
        );
      }
    },
  );
});

describe('correcting a counted stock', () => {
  test.each([
    { actual: 4, movement: { direction: 'OUT', quantity: 3 }, delta: -3 },
    { actual: 9, movement: { direction: 'IN', quantity: 2 }, delta: 2 },
  ])('from 7 to $actual', async ({ actual, movement, delta }) => {
    const rice = await newProduct();
    await integrate(rice, 7);
    await correctStock(rice, actual, shop.userId);
    const card = await getStockCardDetail(rice);
    expect(card?.movements[0]).toMatchObject({
      ...movement,
      movement_type: 'CORRECTION',
      quantityAfter: actual,
    });
    const audit = await db.first<{ new_data: string }>(
      'SELECT new_data FROM audit_log ORDER BY rowid DESC LIMIT 1',
    );
    expect(JSON.parse(audit!.new_data)).toEqual({ article_id: rice, delta, movement_type: 'CORRECTION' });
  });

  test('counts what is sold while it runs', async () => {
    const rice = await newProduct();
    await integrate(rice, 10);
    await Promise.all([sell(rice, 3), correctStock(rice, 5, shop.userId)]);
    expect(await getCurrentStock(rice)).toBe(5);
  });

  test('leaves no movement that would never be sent', async () => {
    const rice = await newProduct();
    await db.exec(
      `CREATE TEMP TRIGGER full_log BEFORE INSERT ON audit_log BEGIN SELECT RAISE(ABORT, 'disk full'); END`,
    );
    try {
      await expect(correctStock(rice, 4, shop.userId)).rejects.toThrow('disk full');
      await expect(receiveRestock(rice, 4, shop.userId)).rejects.toThrow('disk full');
    } finally {
      await db.exec('DROP TRIGGER full_log');
    }
    expect(await countMovements()).toBe(0);
  });
});

test('a delivery puts a product under stock control, and an empty one is refused', async () => {
  const rice = await newProduct();
  await expect(receiveRestock(rice, 0, shop.userId)).rejects.toThrow(
    'La quantité reçue doit être supérieure à zéro.',
  );
  await receiveRestock(rice, 12, shop.userId);
  expect(await getStockList(shop.businessId)).toMatchObject([{ currentStock: 12 }]);
});

test('the list answers a search in any letter case and a state', async () => {
  for (const [name, quantity] of [
    ['Riz', 9],
    ['Sucre', 2],
    ['Farine de riz', 0],
  ] as const) {
    await integrate(await newProduct(name), quantity, 3);
  }
  const names = async (filters: Parameters<typeof getStockList>[1]) =>
    (await getStockList(shop.businessId, filters)).map((entry) => entry.article.name);
  expect(await names({ search: ' RIZ ' })).toEqual(['Farine de riz', 'Riz']);
  expect(await names({ state: 'LOW' })).toEqual(['Sucre']);
  expect(await names({ state: 'OUT' })).toEqual(['Farine de riz']);
});

test('the list begins as the whole one does, without what is not in stock', async () => {
  for (const name of ['Savon', 'Bougie', 'Riz', 'Clou']) await integrate(await newProduct(name), 9.5, 10);
  await newProduct('Allumette');
  await sell((await getStockList(shop.businessId))[0]!.article.id, 2);
  const whole = await getStockList(shop.businessId);
  expect(whole[0]).toMatchObject({ article: { name: 'Bougie' }, currentStock: 7.5 });
  expect(await getStockListStart(shop.businessId, 3)).toEqual(whole.slice(0, 3));
});

test('the card shows the balance after each movement, newest first', async () => {
  const rice = await newProduct();
  await integrate(rice, 5);
  await sell(rice, 2, '2999-01-01T10:00:00.000Z');
  await sell(rice, 1, '2999-01-01T11:00:00.000Z');
  const card = await getStockCardDetail(rice);
  expect(card?.movements.map((movement) => movement.quantityAfter)).toEqual([2, 3, 5]);
  expect(card).toMatchObject({ currentStock: 2, state: 'NORMAL' });
  await updateArticle(rice, { lowStockThreshold: 2 }, shop.userId);
  expect((await getStockCardDetail(rice))?.state).toBe('LOW');
  expect(await getStockCardDetail('none')).toBeNull();
});
