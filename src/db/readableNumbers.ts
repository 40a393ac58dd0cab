import { type Database, getDatabase, type Tx } from './connection';
import { generateId } from './ids';
import { readNote, writeNote } from './notes';

const DEVICE_ID_KEY = 'local_device_id';

/** The tables whose rows carry a number that people read aloud. */
const NUMBER_COLUMNS = {
  sales: 'sale_number',
  receipts: 'receipt_number',
  quotes: 'quote_number',
  customers: 'customer_reference',
} as const;
export type NumberedTable = keyof typeof NUMBER_COLUMNS;

let known: { db: Database; deviceId: string } | null = null;

/** The identifier of this installation, made on first use. Inside a transaction, pass its handle. */
export async function getLocalDeviceId(tx?: Tx): Promise<string> {
  // Not remembered, as it may still be undone. Nor may a transaction ask for the connection: a rescue gives out none before
  // all transactions have ended.
  if (tx) return findDeviceId(tx);
  const db = await getDatabase();
  if (known?.db === db) return known.deviceId;
  const deviceId = await findDeviceId(db);
  known = { db, deviceId };
  return deviceId;
}

const findDeviceId = async (tx: Tx): Promise<string> =>
  (await readNote(tx, DEVICE_ID_KEY)) ?? (await makeDeviceId(tx));

async function makeDeviceId(tx: Tx): Promise<string> {
  let id = generateId();
  // After a rescue the phone holds numbers that it gave under another identifier.
  while (await isCodeTaken(tx, codeOf(id))) id = generateId();
  await tx.run('INSERT OR IGNORE INTO schema_meta (key, value) VALUES (?, ?)', [DEVICE_ID_KEY, id]);
  return (await readNote(tx, DEVICE_ID_KEY))!;
}

const codeOf = (id: string): string => id.replaceAll('-', '').slice(0, 4).toUpperCase();

async function isCodeTaken(tx: Tx, code: string): Promise<boolean> {
  for (const [table, column] of Object.entries(NUMBER_COLUMNS)) {
    if (await tx.first(`SELECT 1 FROM ${table} WHERE ${column} LIKE ? LIMIT 1`, [`%-${code}-%`])) return true;
  }
  return false;
}

/** Four characters that tell the numbers of two phones of one business apart. */
export const getDeviceCode = async (tx?: Tx): Promise<string> => codeOf(await getLocalDeviceId(tx));

/** What the numbers of a table begin with. */
type Series = readonly [prefix: string, table: NumberedTable];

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
  const [number] = await nextReadableNumbers(tx, businessId, [[prefix, table]], withYear);
  return number;
}

/** The same for rows that are written together. */
export async function nextReadableNumbers<const All extends readonly Series[]>(
  tx: Tx,
  businessId: string,
  series: All,
  withYear: boolean,
): Promise<{ [Place in keyof All]: string }> {
  const year = withYear ? `${new Date().getFullYear()}-` : '';
  const tables = series.map(([, table]) => table);
  const { counted, deviceId } = await countRows(tx, businessId, tables);
  const counters = counted.map(({ count, highest }) => Math.max(count, highest ?? 0) + 1);
  for (const [place, { highest }] of counted.entries()) {
    if (highest !== null) await storeHighestCounter(tx, businessId, tables[place]!, counters[place]!);
  }
  const code = codeOf(deviceId ?? (await makeDeviceId(tx)));
  const numbers = series.map(
    ([prefix], place) => `${prefix}-${year}${code}-${String(counters[place]).padStart(6, '0')}`,
  );
  return numbers as { [Place in keyof All]: string };
}

const COUNTED_ROWS = 'counted_rows:';
const ROWS_COUNTED_AGAIN = 500;

interface Counted {
  count: number;
  /** The highest number that was noted before rows left the phone. */
  highest: number | null;
}

interface Noted {
  /** The last place in the table when it was counted. */
  place: number;
  count: number;
}

/**
 * Every sale waits for this, and not every table is indexed by business. So the phone notes now and then how many
 * rows of the business there were up to a place in the table, and counts only those behind it. All in one statement, as
 * each is a trip to another thread: the identifier of the installation comes along.
 */
async function countRows(
  tx: Tx,
  businessId: string,
  tables: readonly NumberedTable[],
): Promise<{ counted: Counted[]; deviceId: string | undefined }> {
  for (const table of tables) {
    if (!Object.hasOwn(NUMBER_COLUMNS, table)) throw new Error(`No readable numbers for ${table}`);
  }
  const noteKey = (table: NumberedTable) => `${COUNTED_ROWS}${businessId}:${table}`;
  const keys = [DEVICE_ID_KEY, ...tables.flatMap((table) => [noteKey(table), counterKey(businessId, table)])];
  const row = await tx.first<Record<string, number | null> & { notes: string }>(
    `SELECT ${tables.map(countOf).join(', ')},
       (SELECT json_group_object(key, value) FROM schema_meta WHERE key IN (${keys.map(() => '?').join(', ')})) AS notes`,
    [...tables.flatMap((table) => [businessId, noteKey(table)]), ...keys],
  );
  const notes: Record<string, string | undefined> = JSON.parse(row!.notes);
  const counted: Counted[] = [];
  for (const table of tables) {
    const noted: Noted = JSON.parse(notes[noteKey(table)] ?? '{ "place": 0, "count": 0 }');
    const place = row![`${table}_place`] ?? 0;
    const count = noted.count + row![`${table}_added`]!;
    if (place - noted.place >= ROWS_COUNTED_AGAIN) {
      await writeNote(tx, noteKey(table), JSON.stringify({ place, count } satisfies Noted));
    }
    const highest = notes[counterKey(businessId, table)];
    counted.push({ count, highest: highest === undefined ? null : Number(highest) });
  }
  return { counted, deviceId: notes[DEVICE_ID_KEY] };
}

const countOf = (table: NumberedTable): string =>
  `(SELECT MAX(rowid) FROM ${table}) AS ${table}_place,
   (SELECT COUNT(*) FROM ${table} WHERE business_id = ? AND rowid > coalesce(
     (SELECT value ->> 'place' FROM schema_meta WHERE key = ?), 0)) AS ${table}_added`;

/**
 * The first number after a sign-in or a purge needs a count of the whole table, which takes half a second in a full shop.
 * Called while nobody waits, it leaves the next numbers only the latest rows to count.
 */
export async function countAhead(businessId: string): Promise<void> {
  const db = await getDatabase();
  for (const table of Object.keys(NUMBER_COLUMNS) as NumberedTable[]) {
    await db.transaction((tx) => countRows(tx, businessId, [table]));
  }
}

/** The notes by which this installation numbers. In another file, with some rows missing, they would be wrong. */
export const IS_NUMBERING = `(key = '${DEVICE_ID_KEY}' OR key LIKE '${COUNTED_ROWS}%' OR key LIKE 'highest_counter:%')`;

const counterKey = (businessId: string, table: NumberedTable) => `highest_counter:${businessId}:${table}`;

async function getHighestCounter(tx: Tx, businessId: string, table: NumberedTable): Promise<number | null> {
  const stored = await readNote(tx, counterKey(businessId, table));
  return stored === null ? null : Number(stored);
}

const storeHighestCounter = (tx: Tx, businessId: string, table: NumberedTable, counter: number) =>
  writeNote(tx, counterKey(businessId, table), String(counter));

/** Call it whenever rows are about to leave the phone: a count of those that remain would give their numbers again. */
export async function keepHighestCounters(tx: Tx, businessId: string): Promise<void> {
  // Of every business: the places that become free in a table are taken by new rows of any.
  await tx.run(`DELETE FROM schema_meta WHERE key LIKE '${COUNTED_ROWS}%'`);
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
