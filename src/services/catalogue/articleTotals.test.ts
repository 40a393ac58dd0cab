import { createShop, emptyDatabase } from '../../../tests/support/database';
import { getSalesTotals, getStockTotals } from './articleTotals';

test('the first count of many years is what all rows add up to', async () => {
  const db = await emptyDatabase();
  const { businessId, userId } = await createShop();
  // Article 0 was sold in the oldest sale only, article 1 in cancelled ones only, article 2 in none.
  await db.exec(`
    INSERT INTO articles (id, business_id, article_type, name, selling_price, created_by_user_id, created_at, updated_at)
    SELECT 'a' || value, '${businessId}', 'PRODUCT', value, 5, '${userId}', '', '' FROM json_each('[0,1,2,3,4]');
    WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 12000)
    INSERT INTO sales (id, business_id, sale_number, sale_date, total_amount, sale_status, created_by_user_id, created_at, updated_at)
    SELECT 's' || n, '${businessId}', n, printf('2026-%06d', n * 7919 % 12007), 5, iif(n % 9, 'ACTIVE', 'CANCELLED'),
      '${userId}', '', '' FROM numbers;
    INSERT INTO sale_items (id, sale_id, article_id, article_name, article_type, quantity, unit_price, line_total, created_at)
    SELECT 'i' || id, id, iif(sale_date = (SELECT MIN(sale_date) FROM sales WHERE sale_status = 'ACTIVE'), 'a0', iif(sale_status = 'CANCELLED', 'a1', 'a' || (3 + rowid % 2))),
      '', 'PRODUCT', 1, 5, 5, '' FROM sales;
    INSERT INTO sale_items SELECT 'more' || id AS id, sale_id, 'a3' AS article_id, article_name, article_type, quantity,
      unit_price, line_total, created_at FROM sale_items WHERE article_id = 'a1';
    INSERT INTO stock_movements (id, business_id, article_id, movement_date, movement_type, direction, quantity,
      source_entity_type, source_entity_id, movement_status, created_by_user_id, created_at)
    SELECT 'm' || id, '${businessId}', article_id, '', iif(rowid % 5, 'SALE', 'RESTOCK'), iif(rowid % 5, 'OUT', 'IN'), 3,
      'SALE_ITEM', id, 'ACTIVE', '${userId}', '' FROM sale_items;`);
  const sales = await db.all<{ id: string }>(
    `SELECT article_id AS id, COUNT(*) AS lines, MAX(sale_date) AS lastSaleDate
     FROM sale_items JOIN sales s ON s.id = sale_id WHERE sale_status = 'ACTIVE' GROUP BY article_id`,
  );
  const stock = await db.all<{ id: string }>(
    `SELECT article_id AS id, SUM(iif(direction = 'IN', 3, -3)) AS balance, MAX(movement_type = 'RESTOCK') AS tracked
     FROM stock_movements GROUP BY article_id`,
  );
  expect(sales.map(({ id }) => id)).toEqual(['a0', 'a3', 'a4']);
  const byId = (rows: { id: string }[]) => new Map(rows.map(({ id, ...total }) => [id, total]));
  expect(await getSalesTotals()).toEqual(byId(sales));
  expect(await getStockTotals()).toEqual(byId(stock));
});
