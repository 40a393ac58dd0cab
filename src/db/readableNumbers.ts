import { getDatabase, type Tx } from './connection';
import { generateId } from './ids';

const DEVICE_ID_KEY = 'local_device_id';

/** The tables whose rows carry a number that people read aloud. */
const NUMBER_COLUMNS = {
  sales: 'sale_number',
  receipts: 'receipt_number',
  quotes: 'quote_number',
  customers: 'customer_reference',
} as const;
export type NumberedTable = keyof typeof NUMBER_COLUMNS;

let deviceId: string | null = null;

/** The identifier of this installation, made on first use. Inside a transaction, pass its handle. */
export async function getLocalDeviceId(tx?: Tx): Promise<string> {
  if (deviceId) return deviceId;
  const id = await readOrMakeDeviceId(tx ?? (await getDatabase()));
  // What an open transaction has written may still be undone.
  if (!tx) deviceId = id;
  return id;
}

async function readOrMakeDeviceId(tx: Tx): Promise<string> {
  const stored = await readMeta(tx, DEVICE_ID_KEY);
  if (stored) return stored;
  await tx.run('INSERT OR IGNORE INTO schema_meta (key, value) VALUES (?, ?)', [DEVICE_ID_KEY, generateId()]);
  return (await readMeta(tx, DEVICE_ID_KEY))!;
}

/** Four characters that tell the numbers of two phones of one business apart. */
export const getDeviceCode = async (tx?: Tx): Promise<string> =>
  (await getLocalDeviceId(tx)).replaceAll('-', '').slice(0, 4).toUpperCase();

/**
 * The next number of a business's sales, receipts, quotes or customers, such as V-2026-0A1B-000005.
 * Write it with its row in the same transaction.
 */
export async function nextReadableNumber(
  tx: Tx,
  businessId: string,
  prefix: string,
  table: NumberedTable,
  withYear = false,
): Promise<string> {
  if (!Object.hasOwn(NUMBER_COLUMNS, table)) throw new Error(`No readable numbers for ${table}`);
  const year = withYear ? `${new Date().getFullYear()}-` : '';
  const counter = await nextCounter(tx, businessId, table);
  return `${prefix}-${year}${await getDeviceCode(tx)}-${String(counter).padStart(6, '0')}`;
}

async function nextCounter(tx: Tx, businessId: string, table: NumberedTable): Promise<number> {
  const count = await countRows(tx, businessId, table);
  const highest = await getHighestCounter(tx, businessId, table);
  if (highest === null) return count + 1;
  const next = Math.max(count, highest) + 1;
  await storeHighestCounter(tx, businessId, table, next);
  return next;
}

/** Every sale waits for this. Most phones hold one business, and all rows are counted faster than those of one. */
async function countRows(tx: Tx, businessId: string, table: NumberedTable): Promise<number> {
  const rows = await tx.first<{ count: number }>(
    `SELECT CASE (SELECT COUNT(*) FROM businesses)
       WHEN 1 THEN (SELECT COUNT(*) FROM ${table})
       ELSE (SELECT COUNT(*) FROM ${table} WHERE business_id = ?) END AS count`,
    [businessId],
  );
  return rows?.count ?? 0;
}

const counterKey = (businessId: string, table: NumberedTable) => `highest_counter:${businessId}:${table}`;

async function getHighestCounter(tx: Tx, businessId: string, table: NumberedTable): Promise<number | null> {
  const stored = await readMeta(tx, counterKey(businessId, table));
  return stored === null ? null : Number(stored);
}

async function storeHighestCounter(
  tx: Tx,
  businessId: string,
  table: NumberedTable,
  counter: number,
): Promise<void> {
  await tx.run('INSERT OR REPLACE INTO schema_meta (key, value) VALUES (?, ?)', [
    counterKey(businessId, table),
    String(counter),
  ]);
}

/** Call it before rows leave the phone: a count of those that remain would give their numbers again. */
export async function keepHighestCounters(tx: Tx, businessId: string): Promise<void> {
  const ownNumbers = `%-${await getDeviceCode(tx)}-`;
  for (const [table, column] of Object.entries(NUMBER_COLUMNS) as [NumberedTable, string][]) {
    if ((await getHighestCounter(tx, businessId, table)) !== null) continue;
    const beforeCounter = `rtrim(${column}, '0123456789')`;
    const highest = await tx.first<{ counter: number | null }>(
      `SELECT MAX(CAST(substr(${column}, length(${beforeCounter}) + 1) AS INTEGER)) AS counter
       FROM ${table} WHERE business_id = ? AND ${beforeCounter} LIKE ?`,
      [businessId, ownNumbers],
    );
    await storeHighestCounter(tx, businessId, table, highest?.counter ?? 0);
  }
}

async function readMeta(tx: Tx, key: string): Promise<string | null> {
  const row = await tx.first<{ value: string }>('SELECT value FROM schema_meta WHERE key = ?', [key]);
  return row?.value ?? null;
}
