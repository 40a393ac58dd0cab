import BetterSqlite from 'better-sqlite3';
import { allowedValues } from '../../scripts/rowTypes';
import { getDatabase } from './connection';
import { createFurtherIndexes, suspendIndexes } from './furtherIndexes';
import { MIGRATIONS, SCHEMA_VERSION } from './migrations';
import { listNewColumns, noteUpdate } from './newColumns';
import { CREATE_INDEX_STATEMENTS, CREATE_TABLE_STATEMENTS } from './schema';
import { initDatabase } from './start';

/** The file outlives each start of the app; a phone that dies takes no more than `statementsLeft`. */
const mockPhone = {
  file: new BetterSqlite(),
  statements: [] as string[],
  statementsLeft: Number.POSITIVE_INFINITY,
  /** Older versions of the app started without a transaction. */
  hasTransactions: true,
};

jest.mock('@/platform/sqlite', () => {
  const use = <T>(sql: string, work: (file: BetterSqlite.Database) => T) => {
    // The connection is dropped after this error, as it is when the process ends.
    if (mockPhone.statementsLeft-- <= 0) throw new Error('NullPointerException: the phone is off');
    mockPhone.statements.push(sql);
    return work(mockPhone.file);
  };
  const isLeftOut = (sql: string) => !mockPhone.hasTransactions && /^(BEGIN|COMMIT|ROLLBACK)$/.test(sql);
  return {
    openSqlite: async () => ({
      exec: async (sql: string) => use(sql, (file) => isLeftOut(sql) || file.exec(sql)),
      run: async (sql: string, params: unknown[]) => use(sql, (file) => file.prepare(sql).run(...params)),
      all: async (sql: string, params: unknown[]) => use(sql, (file) => file.prepare(sql).all(...params)),
      first: async (sql: string, params: unknown[]) =>
        use(sql, (file) => file.prepare(sql).get(...params) ?? null),
    }),
  };
});

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await switchOff();
  mockPhone.file = new BetterSqlite();
});

async function switchOff(): Promise<void> {
  mockPhone.statementsLeft = 0;
  await getDatabase().then(
    (db) => db.exec('SELECT 1').catch(() => {}),
    () => {},
  );
  if (mockPhone.file.inTransaction) mockPhone.file.exec('ROLLBACK');
  mockPhone.statementsLeft = Number.POSITIVE_INFINITY;
}

const tableNames = (file = mockPhone.file): string[] =>
  file.prepare(`SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY name`).pluck().all() as string[];

const indexCount = () =>
  mockPhone.file
    .prepare(`SELECT COUNT(*) FROM sqlite_master WHERE type = 'index' AND sql IS NOT NULL`)
    .pluck()
    .get();

const rowsOf = (table: string): object[] =>
  mockPhone.file.prepare(`SELECT * FROM ${table}`).all() as object[];

const contents = () => Object.fromEntries(tableNames().map((table) => [table, rowsOf(table)]));

const storedVersion = () =>
  mockPhone.file.prepare(`SELECT value FROM schema_meta WHERE key = 'schema_version'`).pluck().get();

/** A file as version 2 left it, with two rows in each table. */
function makeVersion2File(): void {
  const { file } = mockPhone;
  file.pragma('foreign_keys = OFF');
  file.exec([...CREATE_TABLE_STATEMENTS, ...CREATE_INDEX_STATEMENTS].join(';'));
  for (const later of ['quote_items', 'quotes', 'customer_notes', 'engine_settings_cache']) {
    file.exec(`DROP TABLE ${later}`);
  }
  const laterSteps = MIGRATIONS.filter(({ version }) => version > 2).flatMap(({ steps }) => steps);
  for (const step of laterSteps) {
    const [, table, column] = String(step).match(/^ALTER TABLE (\w+) ADD COLUMN (\w+)/) ?? [];
    if (table && columnsOf(table).some(({ name }) => name === column)) {
      file.exec(`ALTER TABLE ${table} DROP COLUMN ${column}`);
    }
  }
  for (const table of tableNames()) fill(table);
  file.exec(`INSERT INTO schema_meta VALUES ('schema_version', '2')`);
}

interface ColumnInfo {
  name: string;
  type: string;
}

const columnsOf = (table: string) => mockPhone.file.pragma(`table_info(${table})`) as ColumnInfo[];

function fill(table: string): void {
  const { file } = mockPhone;
  const sql = file.prepare('SELECT sql FROM sqlite_master WHERE name = ?').pluck().get(table) as string;
  const references = file.pragma(`foreign_key_list(${table})`) as { from: string; table: string }[];
  for (const number of [1, 2]) {
    const values = columnsOf(table).map(({ name, type }) => {
      if (name === 'quote_item_id') return 'NULL'; // A supplier is linked to an article or to a quote line.
      const parent = references.find((reference) => reference.from === name);
      if (parent) return `'${parent.table}.id ${number}'`;
      return allowedValues(sql, name)[0] ?? (type === 'TEXT' ? `'${table}.${name} ${number}'` : number);
    });
    file.exec(`INSERT INTO ${table} VALUES (${values.join(', ')})`);
  }
}

test('a new file gets the whole layout, and its last two indexes at the second start', async () => {
  expect(await initDatabase()).toMatchObject({ schemaVersion: SCHEMA_VERSION, alreadyInitialized: false });
  expect([tableNames().length, indexCount(), storedVersion()]).toEqual([54, 56, String(SCHEMA_VERSION)]);
  expect(await initDatabase()).toMatchObject({ schemaVersion: SCHEMA_VERSION, alreadyInitialized: true });
  expect([tableNames().length, indexCount()]).toEqual([54, 58]);
});

test('no index is left for the second start, when the tables are full', async () => {
  await initDatabase();
  await createFurtherIndexes();
  const made = indexCount();
  await initDatabase();
  await createFurtherIndexes();
  expect(indexCount()).toBe(made);
});

test('the indexes that a first pull has taken away come back with its end, or with the next start', async () => {
  const names = () =>
    mockPhone.file.prepare(`SELECT name FROM sqlite_master WHERE type = 'index' ORDER BY name`).pluck().all();
  const start = async () => {
    await initDatabase();
    await createFurtherIndexes();
  };
  await start();
  const all = names();
  const bringBack = await suspendIndexes();
  expect(names().length).toBeLessThan(all.length - 10);
  await start();
  expect(names()).toEqual(all);
  await bringBack();
  await (await suspendIndexes())();
  expect(names()).toEqual(all);
});

test('a file of version 2 keeps its rows', async () => {
  makeVersion2File();
  mockPhone.file.exec(`UPDATE expense_categories SET name = 'Électricité' WHERE id LIKE '%1'`);
  const old = contents();
  await initDatabase();
  const migrated = contents();
  for (const [table, rows] of Object.entries(old)) {
    const kept = rows.map((row) => ({ ...row }) as Record<string, unknown>);
    if (table === 'customers') for (const row of kept) delete row.notes;
    if (table !== 'schema_meta') expect(migrated[table]).toMatchObject(kept);
  }
  expect(migrated.expense_categories).toMatchObject([
    { default_code: 'ELECTRICITY' },
    { default_code: null },
  ]);
  expect(migrated.businesses).toMatchObject([{ link_expenses_to_cash: 1 }, { link_expenses_to_cash: 1 }]);
  expect(mockPhone.file.pragma('foreign_key_check')).toEqual([]);
});

test('a start repairs what one without a transaction left when it was cut short in a rebuild', async () => {
  makeVersion2File();
  const version2 = mockPhone.file.serialize();
  mockPhone.statements = [];
  await initDatabase();
  const migrated = contents();
  const rebuilding = [...mockPhone.statements.entries()].filter(([, sql]) => /^[A-Z].*_new\b/.test(sql));
  expect(rebuilding.length).toBeGreaterThan(20);

  for (const [position, sql] of rebuilding) {
    await switchOff();
    mockPhone.file = new BetterSqlite(version2);
    mockPhone.hasTransactions = false;
    mockPhone.statementsLeft = position;
    await initDatabase().catch(() => {});
    mockPhone.hasTransactions = true;
    await switchOff();
    await initDatabase();
    expect({ sql, ...contents() }).toEqual({ sql, ...migrated });
  }
});

test('every migration can run again on a file that has them all', async () => {
  makeVersion2File();
  await initDatabase();
  const migrated = contents();
  mockPhone.file.exec(`UPDATE schema_meta SET value = '2' WHERE key = 'schema_version'`);
  await initDatabase();
  expect(contents()).toEqual(migrated);
});

test.each([
  ['2', 'stock_movements'],
  ['77', 'article_supplier_links'],
  ['77', 'article_unit_cost_history'],
])('at version %s, the rows of %s come back from its new table alone', async (version, table) => {
  makeVersion2File();
  await initDatabase();
  if (rowsOf(table).length === 0) fill(table);
  const rows = rowsOf(table);
  mockPhone.file.exec(`ALTER TABLE ${table} RENAME TO ${table}_new`);
  mockPhone.file.exec(`UPDATE schema_meta SET value = '${version}'`);
  await initDatabase();
  expect(rowsOf(table)).toEqual(rows);
  expect(tableNames()).not.toContain(`${table}_new`);
});

test('of two updates, one after the other, both have brought columns', async () => {
  await initDatabase();
  const db = await getDatabase();
  for (const version of [70, 97]) await db.transaction((tx) => noteUpdate(tx, version));
  expect(await listNewColumns(db)).toMatchObject({
    articles: ['service_duration_minutes', 'deposit_startup_enabled'],
    users: ['pseudo', 'identity_verified'],
  });
});

test('a migration that fails for another reason stops the start and leaves the file as it was', async () => {
  makeVersion2File();
  mockPhone.file.exec(`UPDATE business_users SET user_id = 'same', business_id = 'same'`);
  const old = contents();
  // The driver's errors are no `Error` of this test file when another file of the process loaded it first.
  const failure = expect.objectContaining({ message: expect.stringContaining('UNIQUE constraint failed') });
  await expect(initDatabase()).rejects.toEqual(failure);
  expect(console.warn).toHaveBeenCalledWith('[MIGRATION ERREUR] version 22:', failure);
  expect(contents()).toEqual(old);
  expect(mockPhone.file.pragma('foreign_keys', { simple: true })).toBe(1);
});

test('only a device that the server refused as a duplicate stops being sent', async () => {
  await initDatabase();
  const entry = (id: string, type: string, message: string) =>
    `INSERT INTO sync_queue (id, business_id, entity_type, entity_id, operation_type, sync_status, error_message, created_at, updated_at)
     VALUES ('${id}', 'u', '${type}', 'e', 'CREATE', 'FAILED', '${message}', '', '');`;
  const duplicate = 'duplicate key value violates unique constraint';
  mockPhone.file.exec(
    entry('known', 'USER_DEVICE', duplicate) +
      entry('other', 'USER_DEVICE', 'timeout') +
      entry('sale', 'SALE', duplicate),
  );
  await initDatabase();
  expect(rowsOf('sync_queue')).toMatchObject([
    { id: 'known', sync_status: 'COMPLETED' },
    { id: 'other', sync_status: 'FAILED' },
    { id: 'sale', sync_status: 'FAILED' },
  ]);
});
