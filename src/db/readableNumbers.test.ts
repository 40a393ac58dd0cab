import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { type Database, getDatabase } from './connection';
import { generateId, nowISO } from './ids';
import {
  getDeviceCode,
  getLocalDeviceId,
  type NumberedTable,
  nextReadableNumber,
  rememberCounter,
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
});

test('no number repeats after rows have left the phone', async () => {
  const code = await getDeviceCode();
  for (let count = 0; count < 3; count++) await addCustomer();
  await db.transaction(async (tx) => {
    await rememberCounter(tx, shop.businessId, 'customers', 3);
    await tx.run('DELETE FROM customers');
    await rememberCounter(tx, shop.businessId, 'customers', 1);
  });
  expect([await addCustomer(), await addCustomer()]).toEqual([`CLI-${code}-000004`, `CLI-${code}-000005`]);
  await rememberCounter(await getDatabase(), shop.businessId, 'customers', 999_999);
  expect(await nextCustomer()).toBe(`CLI-${code}-1000000`);
});

test('a table without numbers is refused', async () => {
  const table = 'users; DROP TABLE sales' as NumberedTable;
  await expect(nextReadableNumber(db, shop.businessId, 'V', table)).rejects.toThrow('No readable numbers');
});
