/*
 * Checks the phone's database connection against a fake of the native library that runs on a real
 * SQLite in memory. The fake keeps two traits of the original: a query holds the connection until
 * its statement is reset or read to the end, and a text that begins with the native mark ends the
 * app. Each test opens its own shop, so no rows pass from one to the next.
 */
import type BetterSqlite from 'better-sqlite3';
import { openSqlite } from './sqlite';

/** As the native code hands over texts: one with its own mark is looked up among what it keeps, and ends the app. */
const mockHandOver = (row: unknown[]) => {
  // An error stands for the crash, so a test fails in place of the whole process.
  if (row.some((value) => String(value).startsWith('__expo_dynamic_extension__#')))
    throw new Error('The app has ended.');
  return row;
};

/** The library's own calls, on a file that refuses every other change while a row of a query is held. */
jest.mock('expo-sqlite', () => ({
  openDatabaseAsync: async () => {
    const file = new (jest.requireActual<typeof BetterSqlite>('better-sqlite3'))(':memory:');
    const prepare = (sql: string) => {
      const statement = file.prepare(sql);
      let rows: IterableIterator<unknown> | undefined;
      const reset = async () => void rows?.return?.();
      return {
        runAsync: async (_database: object, values: object) => {
          // Lets go of the rows of the run before, which would otherwise stay held once `rows` is
          // replaced.
          await reset();
          if (!statement.reader) return { ...statement.run(Object.values(values)), firstRowValues: [] };
          rows = statement.raw().iterate(Object.values(values));
          // Only the first row is taken here. The open iterator keeps the others for
          // `getAllAsync`, and holds the connection meanwhile.
          return { changes: 0, firstRowValues: mockHandOver(rows.next().value ?? []) };
        },
        getColumnNamesAsync: async () => statement.columns().map(({ name }) => name),
        getAllAsync: async () => [...rows!].map((row) => mockHandOver(row as unknown[])),
        resetAsync: reset,
        finalizeAsync: reset,
      };
    };
    return {
      prepareAsync: async (sql: string) => ({ nativeStatement: prepare(sql) }),
      execAsync: async (sql: string) => void file.exec(sql),
      closeAsync: async () => void file.close(),
    };
  },
}));

afterEach(() => jest.useRealTimers());

/**
 * Two rows, so that after a question for one row another is still waiting and the statement is not
 * at its end.
 */
const openShop = async () => {
  const file = await openSqlite('shop');
  await file.exec('CREATE TABLE sales (id TEXT)');
  await file.run('INSERT INTO sales VALUES (?), (?)', ['a', 'b']);
  return file;
};

test('what a question for one row holds is let go before a change of all, also behind another app, where timers stand still', async () => {
  const file = await openShop();
  // From here on timers stand still: a release that waited for one would not come, and `COMMIT`
  // would be refused or the test would run out of time.
  jest.useFakeTimers();
  await file.exec('BEGIN');
  expect(await file.first('SELECT * FROM sales', [])).toEqual({ id: 'a' });
  await file.exec('COMMIT');
  expect(await file.first('SELECT * FROM sales WHERE id = ?', ['c'])).toBeNull();
  await file.close();
}, 2_000);

test('a question that was asked before its table changed has the new columns', async () => {
  const file = await openShop();
  // The same text is asked before and after the change; column names kept from the first time
  // would leave out `total`.
  await file.first('SELECT * FROM sales', []);
  await file.exec('ALTER TABLE sales ADD total INTEGER DEFAULT 5');
  expect(await file.first('SELECT * FROM sales', [])).toEqual({ id: 'a', total: 5 });
  await file.close();
});

test('a name that the native code would take for its own reference can be stored, found and read', async () => {
  const file = await openShop();
  const mark = '__expo_dynamic_extension__#';
  // The second name has a mark inside a split one: if the inner mark were merely cut out, the
  // outer halves would join into a new mark. The third has two in a row, so replacing just the
  // first is not enough.
  const names = [`${mark}1`, `__expo_dynamic_${mark}extension__#2`, `${mark}${mark}`];
  // Here the marks lie inside a JSON text and become values of their own only within SQLite.
  await file.run("INSERT INTO sales SELECT value ->> '$.name' FROM json_each(?)", [
    JSON.stringify(names.map((name) => ({ name }))),
  ]);
  await file.run('INSERT INTO sales VALUES (?)', [`Awa ${mark}`]);
  for (const name of names) {
    expect(await file.first('SELECT id FROM sales WHERE id = ?', [name])).toEqual({
      id: name.replaceAll(mark, '__expo_dynamic_extension__-'),
    });
  }
  // Two rows from the shop, three names from the JSON and one with `Awa`.
  expect(await file.all('SELECT id FROM sales', [])).toHaveLength(6);
  // `Awa ` takes four characters, so the part from the fifth on begins where the mark stood: a
  // value that SQL cuts out must be harmless too.
  expect(await file.first('SELECT substr(id, 5) AS part FROM sales WHERE id LIKE ?', ['Awa%'])).toEqual({
    part: '__expo_dynamic_extension__-',
  });
  await file.close();
});
