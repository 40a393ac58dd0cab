import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import type { Database } from './connection';
import { addRecord, addRecordOnce, changeRecord } from './syncedRecords';

let db: Database;
let shop: Shop;
const OLD = '2026-01-01T00:00:00.000Z';
const NEW = '2026-01-02T00:00:00.000Z';

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await addRecord(db, shop.businessId, 'ARTICLE', {
    id: 'rice',
    business_id: shop.businessId,
    article_type: 'PRODUCT',
    name: 'Riz',
    selling_price: 500,
    low_stock_threshold: 5,
    created_by_user_id: shop.userId,
    created_at: OLD,
    updated_at: OLD,
  });
  await db.run('DELETE FROM sync_queue');
});

const queued = () => db.all('SELECT entity_id, operation_type FROM sync_queue');
const change = (changes: object) =>
  changeRecord(db, shop.businessId, 'ARTICLE', 'rice', { ...changes, updated_at: NEW });

test('a change to what is stored already makes the record no newer and queues nothing', async () => {
  await change({ name: 'Riz', selling_price: '500.0', low_stock_threshold: 5, description: undefined });
  expect(await db.first('SELECT updated_at FROM articles')).toEqual({ updated_at: OLD });
  await changeRecord(db, shop.businessId, 'ARTICLE', 'unknown', { name: 'Riz' });
  expect(await queued()).toEqual([]);
});

test('a record that names a row no longer on the phone can still be changed', async () => {
  await db.transactionWithoutForeignKeys((tx) => tx.run(`UPDATE articles SET category_id = 'gone'`));
  await change({ category_id: 'gone', name: 'Riz parfumé', low_stock_threshold: undefined });
  expect(await db.first('SELECT category_id, name, low_stock_threshold, updated_at FROM articles')).toEqual({
    category_id: 'gone',
    name: 'Riz parfumé',
    low_stock_threshold: null,
    updated_at: NEW,
  });
  expect(await queued()).toEqual([{ entity_id: 'rice', operation_type: 'UPDATE' }]);
});

test('a record that another phone has written too stays as it came', async () => {
  const category = { business_id: shop.businessId, created_at: OLD, updated_at: OLD };
  for (const name of ['Épices', 'Boissons']) {
    await addRecordOnce(db, shop.businessId, 'ARTICLE_CATEGORY', { id: 'same', name, ...category });
  }
  expect(await db.all('SELECT name FROM article_categories')).toEqual([{ name: 'Épices' }]);
  expect(await queued()).toEqual([{ entity_id: 'same', operation_type: 'CREATE' }]);
});
