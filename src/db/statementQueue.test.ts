import type { SqliteConnection } from '@/platform/sqliteTypes';
import { getDatabase } from './connection';
import { queueStatements } from './statementQueue';

beforeEach(async () => {
  const db = await getDatabase();
  await db.exec('DROP TABLE IF EXISTS notes; CREATE TABLE notes (text TEXT)');
});

const texts = async () =>
  (await (await getDatabase()).all<{ text: string }>('SELECT text FROM notes')).map((row) => row.text);

test('a statement sent during a failing transaction is not rolled back with it', async () => {
  const db = await getDatabase();
  const sale = db.transaction(async (tx) => {
    await tx.run('INSERT INTO notes VALUES (?)', ['sale']);
    await new Promise((resolve) => setTimeout(resolve, 5));
    throw new Error('Vente introuvable.');
  });
  const pulled = db.run('INSERT INTO notes VALUES (?)', ['pulled']);
  await expect(sale).rejects.toThrow('Vente introuvable.');
  await pulled;
  expect(await texts()).toEqual(['pulled']);
});

test('blocks run one after another, in the order of the calls', async () => {
  const db = await getDatabase();
  const step = (name: string) =>
    db.transaction(async (tx) => {
      await tx.run('INSERT INTO notes VALUES (?)', [`${name} begins`]);
      await new Promise((resolve) => setTimeout(resolve, 5));
      await tx.run('INSERT INTO notes VALUES (?)', [`${name} ends`]);
    });
  await Promise.all([step('first'), step('second')]);
  expect(await texts()).toEqual(['first begins', 'first ends', 'second begins', 'second ends']);
});

test('a handle kept after its block has ended is refused', async () => {
  const db = await getDatabase();
  const tx = await db.transaction(async (handle) => handle);
  await expect(tx.run('INSERT INTO notes VALUES (?)', ['late'])).rejects.toThrow('has ended');
});

test('a statement that waits for its own block fails and names itself; later ones still wait', async () => {
  jest.useFakeTimers();
  try {
    const db = await getDatabase();
    const block = db.transaction(async (tx) => {
      await tx.run('INSERT INTO notes VALUES (?)', ['inside']);
      const own = db.run('INSERT INTO notes VALUES (?)', ['itself']);
      const failed = expect(own).rejects.toThrow('INSERT INTO notes');
      await jest.advanceTimersByTimeAsync(10_000);
      await failed;
      void db.run('INSERT INTO notes VALUES (?)', ['after']);
      throw new Error('undone');
    });
    await expect(block).rejects.toThrow('undone');
    expect(await texts()).toEqual(['after']);
  } finally {
    jest.useRealTimers();
  }
});

test('a question needn’t wait until the transaction is open, but a change does', async () => {
  const sent: string[] = [];
  let open = () => {};
  const note = async (sql: string) => {
    sent.push(sql);
    if (sql === 'BEGIN') await new Promise<void>((resolve) => (open = resolve));
    return { changes: 1 };
  };
  const connection = { exec: note, run: note, first: note } as unknown as SqliteConnection;
  const sale = queueStatements(connection, () => {}).transaction(async (tx) => {
    await tx.first('SELECT number');
    await tx.run('INSERT sale');
  });
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect(sent).toEqual(['BEGIN', 'SELECT number']);
  open();
  await sale;
  expect(sent).toEqual(['BEGIN', 'SELECT number', 'INSERT sale', 'COMMIT']);
});

test('a block that fails is undone behind all that it has asked for, and may ask for nothing more', async () => {
  const sent: string[] = [];
  const exec = async (sql: string) => void sent.push(sql);
  const run = async (sql: string) => {
    await new Promise((resolve) => setTimeout(resolve, 5));
    sent.push(sql);
    return { changes: 1 };
  };
  const db = queueStatements({ exec, run } as unknown as SqliteConnection, () => {});
  let counting: Promise<unknown> = Promise.resolve();
  const sale = db.transaction(async (tx) => {
    counting = tx.run('UPDATE counter').then(() => tx.run('INSERT sale'));
    await Promise.all([counting, Promise.reject(new Error('no such article'))]);
  });
  await expect(sale).rejects.toThrow('no such article');
  await expect(counting).rejects.toThrow('has ended');
  expect(sent).toEqual(['BEGIN', 'UPDATE counter', 'ROLLBACK']);
});
