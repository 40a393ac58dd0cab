import { getDatabase } from './connection';

const mockOpenings: Array<'fails' | 'works'> = [];
let mockOpened = 0;
let mockIsFull = false;
jest.mock('@/platform/sqlite', () => ({
  openSqlite: async () => {
    mockOpened++;
    if (mockOpenings.shift() === 'fails') throw new Error(`attempt ${mockOpened}`);
    return {
      exec: async (sql: string) => {
        if (mockIsFull && !sql.startsWith('PRAGMA locking_mode = EXCLUSIVE'))
          throw new Error('disk I/O error');
      },
      close: async () => {},
      run: async (sql: string) => Promise.reject(new Error(sql)),
    };
  },
}));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('callers share one opening of three attempts, and a failed one is not remembered', async () => {
  mockOpenings.push('fails', 'fails', 'fails');
  const both = [getDatabase(), getDatabase()].map((opening) => expect(opening).rejects.toThrow('attempt 3'));
  await jest.advanceTimersByTimeAsync(900);
  await Promise.all(both);
  expect(await getDatabase()).toBe(await getDatabase());
  expect(mockOpened).toBe(4);
});

test('only an error that names a broken connection makes the next caller open another', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const first = await getDatabase();
  await expect(first.run('no such table')).rejects.toThrow('no such table');
  expect(await getDatabase()).toBe(first);
  await expect(first.run('java.lang.NullPointerException')).rejects.toThrow('NullPointer');
  const second = await getDatabase();
  expect(second).not.toBe(first);
  await expect(first.run('java.lang.NullPointerException')).rejects.toThrow('NullPointer');
  expect(await getDatabase()).toBe(second);
});

test('on a full phone the records are opened without what several connections would need', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const before = await getDatabase();
  await expect(before.run('java.lang.NullPointerException')).rejects.toThrow();
  mockIsFull = true;
  expect(await getDatabase()).not.toBe(before);
});
