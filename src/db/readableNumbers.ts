import { getDatabase, type Tx } from './connection';
import { generateId } from './ids';

const DEVICE_ID_KEY = 'local_device_id';

/** The tables whose rows carry a number that people read aloud. */
const NUMBERED_TABLES = ['sales', 'receipts', 'quotes', 'customers'] as const;
export type NumberedTable = (typeof NUMBERED_TABLES)[number];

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
  if (!NUMBERED_TABLES.includes(table)) throw new Error(`No readable numbers for ${table}`);
  const year = withYear ? `${new Date().getFullYear()}-` : '';
  const counter = await nextCounter(tx, businessId, table);
  return `${prefix}-${year}${await getDeviceCode(tx)}-${String(counter).padStart(6, '0')}`;
}

async function nextCounter(tx: Tx, businessId: string, table: NumberedTable): Promise<number> {
  const rows = await tx.first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM ${table} WHERE business_id = ?`,
    [businessId],
  );
  const count = rows?.count ?? 0;
  const highest = await getHighestCounter(tx, businessId, table);
  if (highest === null) return count + 1;
  const next = Math.max(count, highest) + 1;
  await rememberCounter(tx, businessId, table, next);
  return next;
}

const counterKey = (businessId: string, table: NumberedTable) => `highest_counter:${businessId}:${table}`;

async function getHighestCounter(tx: Tx, businessId: string, table: NumberedTable): Promise<number | null> {
  const stored = await readMeta(tx, counterKey(businessId, table));
  return stored === null ? null : Number(stored);
}

/**
 * Remembers a counter that was given out; a lower one changes nothing. The count of rows alone repeats
 * numbers once rows have left the phone: whoever removes rows stores their highest counter first.
 */
export async function rememberCounter(
  tx: Tx,
  businessId: string,
  table: NumberedTable,
  counter: number,
): Promise<void> {
  await tx.run(
    `INSERT INTO schema_meta (key, value) VALUES (?, ?)
     ON CONFLICT (key) DO UPDATE SET value = excluded.value
     WHERE CAST(excluded.value AS INTEGER) > CAST(schema_meta.value AS INTEGER)`,
    [counterKey(businessId, table), String(counter)],
  );
}

async function readMeta(tx: Tx, key: string): Promise<string | null> {
  const row = await tx.first<{ value: string }>('SELECT value FROM schema_meta WHERE key = ?', [key]);
  return row?.value ?? null;
}
