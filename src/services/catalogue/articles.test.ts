/*
 * Checks the article services against a database emptied and given a fresh shop before each test,
 * so what one test stores never reaches the next. Most tests create an article through the shared
 * helper, act on it through the exported functions, then read back the row, the history and the
 * sync queue. The queue matters as much as the row, because an edit has to leave both or neither.
 * Failures are provoked with a NOT NULL violation, a raising trigger and a mocked re-pricing.
 */
import type { Database } from '@/db/connection';
import type { ArticleHistoryRow } from '@/db/rows';
import * as quotePrices from '@/services/quotes/quotePrices';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { addSale } from '../../../tests/support/sales';
import { createArticleCategory } from './articleCategories';
import {
  createArticle,
  getArticleById,
  getArticlePhotos,
  getArticlesByBusiness,
  getCurrentStock,
  getFrequentlySoldArticles,
  setArticleBoutiqueVisible,
  setArticleDepositStartupEnabled,
  updateArticle,
  updateArticlePhoto,
} from './articles';

/**
 * Long and distinctive, so that finding it inside serialised rows can only mean that the photo
 * column was read.
 */
const PHOTO = `data:image/jpeg;base64,${'A'.repeat(5000)}`;

let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

/**
 * The changes are spread last and so win over the defaults, even when a value is explicitly
 * undefined. The shop is read at call time, because it is replaced before each test.
 */
const newArticle = (changes: Partial<Parameters<typeof createArticle>[0]> = {}) =>
  createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Sac de riz',
    sellingPrice: 1500,
    ...changes,
  });

/**
 * Ordering by rowid gives the entries as they were queued, for example "ARTICLE UPDATE", so tests
 * can check the sequence as well as the presence.
 */
const queued = () =>
  db
    .all<{ entry: string }>(
      `SELECT entity_type || ' ' || operation_type AS entry FROM sync_queue ORDER BY rowid`,
    )
    .then((rows) => rows.map((row) => row.entry));

describe('creating an article', () => {
  // The empty string falls back to the default just as undefined does, because the unit is chosen
  // with || and not with ??.
  test.each([
    ['PRODUCT', undefined, 'UNIT'],
    ['SERVICE', undefined, 'PRESTATION'],
    ['SERVICE', 'Jour', 'Jour'],
    ['PRODUCT', '', 'UNIT'],
  ] as const)('a %s with the unit %j is stored with %j', async (articleType, unitOfMeasure, stored) => {
    const { id } = await newArticle({ articleType, unitOfMeasure });
    expect((await getArticleById(id))?.unit_of_measure).toBe(stored);
  });

  // A count is written only for a product with a stock above zero. A service given 5 therefore
  // stays at 0, and a product given 0 queues no stock movement at all.
  test.each([
    ['PRODUCT', 5, 5],
    ['PRODUCT', 0, 0],
    ['SERVICE', 5, 0],
  ] as const)('a %s with an initial stock of %d has %d', async (articleType, initialStock, stock) => {
    const { id } = await newArticle({ articleType, initialStock });
    expect(await getCurrentStock(id)).toBe(stock);
    expect((await queued()).includes('STOCK_MOVEMENT CREATE')).toBe(stock > 0);
  });

  test('leaves nothing behind when a part of it fails', async () => {
    // The cast gets a null name past the type checker, so that the database itself refuses the row
    // inside the transaction.
    await expect(newArticle({ name: null as unknown as string })).rejects.toThrow(/NOT NULL/);
    expect(await db.all('SELECT id FROM articles')).toEqual([]);
    expect(await queued()).toEqual([]);
  });
});

describe('editing an article', () => {
  test('an absent field keeps its value, null clears it, and a unit stays', async () => {
    const { id } = await newArticle({
      description: 'Parfumé',
      availableColors: 'Rouge',
      unitOfMeasure: 'Kg',
    });
    // The price equals the stored 1500 and drops out of the changes, while the description isn't
    // named and must survive.
    await updateArticle(id, { name: 'Riz', sellingPrice: 1500, lowStockThreshold: 4 }, shop.userId);
    expect(await getArticleById(id)).toMatchObject({
      name: 'Riz',
      description: 'Parfumé',
      low_stock_threshold: 4,
    });
    // Null empties the description but leaves the unit at "Kg", since a null unit is turned into
    // undefined and skipped. An empty string is a value of its own and is stored as such, not as
    // null.
    await updateArticle(
      id,
      { description: null, unitOfMeasure: null, availableColors: '', requiresGps: true },
      shop.userId,
    );
    expect(await getArticleById(id)).toMatchObject({
      name: 'Riz',
      selling_price: 1500,
      description: null,
      unit_of_measure: 'Kg',
      low_stock_threshold: 4,
      available_colors: '',
      requires_gps: 1,
    });
  });

  test('each change keeps the values before it; what is stored already is not written again', async () => {
    const { id } = await newArticle();
    await updateArticle(id, { name: 'Riz', sellingPrice: 1600 }, shop.userId);
    await updateArticle(id, { sellingPrice: 1700 }, shop.userId);
    // Each value here equals the stored one, null description included, so the edit returns before
    // writing anything. A third history row, or a queue that no longer ends with the two earlier
    // edits, would show otherwise.
    await updateArticle(id, { name: 'Riz', sellingPrice: 1700, description: null }, shop.userId);
    const history = await db.all('SELECT name, selling_price FROM article_history ORDER BY rowid');
    expect(history).toEqual([
      { name: 'Sac de riz', selling_price: 1500 },
      { name: 'Riz', selling_price: 1600 },
    ]);
    expect((await queued()).slice(-6)).toEqual([
      'ARTICLE_HISTORY CREATE',
      'ARTICLE UPDATE',
      'AUDIT_LOG CREATE',
      'ARTICLE_HISTORY CREATE',
      'ARTICLE UPDATE',
      'AUDIT_LOG CREATE',
    ]);
  });

  test('the history keeps all that an edit can change', async () => {
    const { id } = await newArticle({ unitOfMeasure: 'Kg', availableColors: 'Rouge', availableSizes: 'M' });
    const category = await createArticleCategory(shop.businessId, 'Céréales');
    const asked = ['Date', 'Time', 'Gps', 'PeopleCount', 'Duration', 'Comment'];
    // Builds requiresDate, requiresTime and so on, all true. With each editable column moved off
    // its default first, a column forgotten in the history would come back as null or 0 and fail
    // the comparison.
    const requires = Object.fromEntries(asked.map((what) => [`requires${what}`, true]));
    const more = { description: 'Parfumé', lowStockThreshold: 4, categoryId: category.id };
    await updateArticle(id, { ...requires, ...more }, shop.userId);
    const before = await getArticleById(id);
    await updateArticle(id, { name: 'Riz' }, shop.userId);
    // Drops the columns that belong to the history row itself; the rest must equal the article as
    // it stood before the rename.
    const {
      id: _,
      article_id,
      changed_by_user_id,
      changed_at,
      created_at,
      ...kept
    } = (await db.first<ArticleHistoryRow>('SELECT * FROM article_history ORDER BY rowid DESC'))!;
    expect(before).toMatchObject(kept);
  });

  test('no row is written when the queue cannot take its entry', async () => {
    const { id } = await newArticle();
    // Only entries of type ARTICLE are refused. An edit queues its history entry before that, so
    // the history row has already been written when the failure comes and must be rolled back with
    // the rest.
    await db.exec(`CREATE TEMP TRIGGER full_queue BEFORE INSERT ON sync_queue
      WHEN NEW.entity_type = 'ARTICLE' BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
    try {
      await expect(updateArticle(id, { name: 'Riz' }, shop.userId)).rejects.toThrow('disk full');
      await expect(updateArticlePhoto(id, PHOTO)).rejects.toThrow('disk full');
      await expect(setArticleBoutiqueVisible(id, false)).rejects.toThrow('disk full');
    } finally {
      // Dropped in a finally block, so the trigger goes even when an expectation above it fails.
      await db.exec('DROP TRIGGER full_queue');
    }
    expect(await getArticleById(id)).toMatchObject({
      name: 'Sac de riz',
      photo_uri: null,
      boutique_visible: 1,
    });
    expect(await db.all('SELECT id FROM article_history')).toEqual([]);
  });

  test('only a new price re-prices quotes, after the article is stored', async () => {
    const { id } = await newArticle();
    // Rejecting shows the order of the steps: the new price is committed first and the quotes are
    // refreshed afterwards, so a failure there reaches the caller but leaves 1600 stored.
    const reprice = jest
      .spyOn(quotePrices, 'refreshQuoteLivePricesForArticle')
      .mockRejectedValue(new Error('Devis introuvable.'));
    await updateArticle(id, { name: 'Riz', sellingPrice: 1500 }, shop.userId);
    expect(reprice).not.toHaveBeenCalled();
    await expect(updateArticle(id, { sellingPrice: 1600 }, shop.userId)).rejects.toThrow(
      'Devis introuvable.',
    );
    expect(reprice).toHaveBeenCalledWith(id, shop.userId);
    expect((await getArticleById(id))?.selling_price).toBe(1600);
    reprice.mockRestore();
  });

  test('an unknown article is refused', async () => {
    await expect(updateArticle('none', { name: 'Riz' }, shop.userId)).rejects.toThrow('Article introuvable.');
    expect(await queued()).toEqual([]);
  });
});

test('photos stay out of the lists and out of the audit log', async () => {
  const { id } = await newArticle();
  const { id: plain } = await newArticle({ name: 'Savon' });
  await updateArticlePhoto(id, PHOTO);
  await updateArticle(id, { name: 'Riz' }, shop.userId);

  expect(JSON.stringify(await getArticlesByBusiness(shop.businessId))).not.toContain(PHOTO);
  // An article without a photo and an unknown id are both absent from the map, rather than present
  // with null.
  expect(await getArticlePhotos([id, plain, 'none'])).toEqual(new Map([[id, PHOTO]]));
  const audits = await db.all<{ previous_data: string; new_data: string }>('SELECT * FROM audit_log');
  // Looks for the column name, so even a null photo in the logged data would fail.
  expect(JSON.stringify(audits)).not.toContain('photo_uri');
  expect((await getArticleById(id))?.photo_uri).toBe(PHOTO);
});

test('a deposit needs an open quote, and can always be switched off', async () => {
  const { id } = await newArticle({ articleType: 'SERVICE' });
  await expect(setArticleDepositStartupEnabled(id, shop.businessId, true)).rejects.toThrow(/^Reliez d'abord/);
  // Switching off skips the search for a quote, so it succeeds while none is linked.
  await setArticleDepositStartupEnabled(id, shop.businessId, false);
  // The insert names no lifecycle status; the quote counts as open through what the table gives by
  // default.
  await db.run(
    `INSERT INTO quotes (id, business_id, quote_number, quote_date, linked_article_id, created_by_user_id, created_at, updated_at)
     VALUES ('q', ?, 'D-1', '2026', ?, ?, '2026', '2026')`,
    [shop.businessId, id, shop.userId],
  );
  await setArticleDepositStartupEnabled(id, shop.businessId, true);
  expect((await getArticleById(id))?.deposit_startup_enabled).toBe(1);
});

test('the most sold articles come first, and cancelled sales do not count', async () => {
  const [rice, soap, oil] = [
    await newArticle(),
    await newArticle({ name: 'Savon' }),
    await newArticle({ name: 'Huile' }),
  ];
  await addSale(shop, [soap, rice]);
  await addSale(shop, [soap]);
  // If this sale counted, rice would reach 2 and oil would appear with 1.
  await addSale(shop, [oil, rice], { status: 'CANCELLED' });
  const sold = await getFrequentlySoldArticles(shop.businessId);
  expect(sold.map((article) => [article.name, article.sales_count])).toEqual([
    ['Savon', 2],
    ['Sac de riz', 1],
  ]);
  expect(await getFrequentlySoldArticles(shop.businessId, 1)).toHaveLength(1);
});
