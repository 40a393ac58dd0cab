import { createShop, emptyDatabase, holdDatabase, type Shop } from '../../tests/support/database';
import { type Database, whileClosed } from './connection';
import { generateId, nowISO } from './ids';
import {
  countAhead,
  getDeviceCode,
  getLocalDeviceId,
  keepHighestCounters,
  type NumberedTable,
  nextReadableNumber,
} from './readableNumbers';
import { insertRow } from './writeRow';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const nextCustomer = () =>
  db.transaction((tx) => nextReadableNumber(tx, shop.businessId, 'CLI', 'customers'));

async function addCustomer(): Promise<string> {
  const customer_reference = await nextCustomer();
  const times = { created_at: nowISO(), updated_at: nowISO() };
  await insertRow(db, 'customers', {
    id: generateId(),
    customer_reference,
    business_id: shop.businessId,
    full_name: 'Kofi',
    created_by_user_id: shop.userId,
    ...times,
  });
  return customer_reference;
}

test('the device id made in an undone transaction is not kept', async () => {
  await db.run(`DELETE FROM schema_meta WHERE key = 'local_device_id'`);
  const undone = db.transaction(async (tx) => {
    await nextReadableNumber(tx, shop.businessId, 'V', 'sales', true);
    throw new Error('undone');
  });
  await expect(undone).rejects.toThrow('undone');
  const ids = await Promise.all([getLocalDeviceId(), getLocalDeviceId()]);
  const stored = await db.first<{ value: string }>(
    `SELECT value FROM schema_meta WHERE key = 'local_device_id'`,
  );
  expect(ids).toEqual([stored?.value, stored?.value]);
});

test('numbers carry the device code, the local year where asked, and count the rows of the business', async () => {
  const code = await getDeviceCode();
  expect(code).toMatch(/^[0-9A-F]{4}$/);
  expect([await addCustomer(), await addCustomer()]).toEqual([`CLI-${code}-000001`, `CLI-${code}-000002`]);
  const sale = await db.transaction((tx) => nextReadableNumber(tx, shop.businessId, 'V', 'sales', true));
  expect(sale).toBe(`V-${new Date().getFullYear()}-${code}-000001`);

  shop = await createShop();
  expect(await addCustomer()).toBe(`CLI-${code}-000001`);
});

test('no number repeats after rows have left the phone', async () => {
  const code = await getDeviceCode();
  for (let count = 0; count < 3; count++) await addCustomer();
  const leave = () =>
    db.transaction(async (tx) => {
      await keepHighestCounters(tx, shop.businessId);
      await tx.run('DELETE FROM customers');
    });
  await leave();
  expect([await addCustomer(), await addCustomer()]).toEqual([`CLI-${code}-000004`, `CLI-${code}-000005`]);
  await leave();
  expect(await addCustomer()).toBe(`CLI-${code}-000006`);
});

test('a long table is counted right, also after its last rows have left', async () => {
  const code = await getDeviceCode();
  const [first, other] = [shop, await createShop()];
  const fill = (count: number) =>
    db.run(
      `INSERT INTO receipts (id, business_id, receipt_type, source_entity_id, receipt_number, generated_at, created_by_user_id)
       WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?)
       SELECT lower(hex(randomblob(16))), iif(i % 3 = 1, ?, ?), 'SALE', 'x', 'R-' || i, '', ? FROM n`,
      [count, other.businessId, first.businessId, shop.userId],
    );
  const next = (of: Shop) => db.transaction((tx) => nextReadableNumber(tx, of.businessId, 'R', 'receipts'));

  await fill(900);
  expect([await next(first), await next(other)]).toEqual([`R-${code}-000601`, `R-${code}-000301`]);
  await fill(600);
  expect([await next(first), await next(other)]).toEqual([`R-${code}-001001`, `R-${code}-000501`]);

  await db.transaction(async (tx) => {
    await keepHighestCounters(tx, first.businessId);
    await tx.run('DELETE FROM receipts WHERE business_id = ?', [first.businessId]);
  });
  await fill(1);
  expect(await next(other)).toBe(`R-${code}-000502`);
});

test('numbers of other phones don’t count, and a million keeps its digits', async () => {
  const code = await getDeviceCode();
  await addCustomer();
  await db.run('UPDATE customers SET customer_reference = ?', [`CLI-${code}-999999`]);
  await addCustomer();
  await db.run(
    `UPDATE customers SET customer_reference = 'CLI-ZZZZ-5000000' WHERE customer_reference LIKE '%2'`,
  );
  await keepHighestCounters(db, shop.businessId);
  expect(await nextCustomer()).toBe(`CLI-${code}-1000000`);
});

test('counting ahead changes no number', async () => {
  const code = await getDeviceCode();
  await countAhead(shop.businessId);
  expect(await addCustomer()).toBe(`CLI-${code}-000001`);
  await countAhead(shop.businessId);
  expect(await addCustomer()).toBe(`CLI-${code}-000002`);
});

test('a table without numbers is refused', async () => {
  const table = 'users; DROP TABLE sales' as NumberedTable;
  await expect(nextReadableNumber(db, shop.businessId, 'V', table)).rejects.toThrow('No readable numbers');
});

test('what waits for its number when the file is about to be closed gets it first', async () => {
  const letGo = await holdDatabase();
  const number = nextCustomer();
  const closed = whileClosed(async () => {});
  await letGo();
  expect(await number).toMatch(/^CLI-[0-9A-F]{4}-000001$/);
  await closed;
}, 5_000);
