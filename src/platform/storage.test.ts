import { newSecureStore } from '../../tests/support/secureStore';
import { deleteItem, readItem, writeItem } from './storage';

let mockStore: ReturnType<typeof newSecureStore>;
jest.mock('expo-secure-store', () => ({
  getItemAsync: (...asked: [string]) => mockStore.library.getItemAsync(...asked),
  setItemAsync: (...asked: [string, string]) => mockStore.library.setItemAsync(...asked),
  deleteItemAsync: (...asked: [string]) => mockStore.library.deleteItemAsync(...asked),
}));
beforeEach(async () => {
  mockStore = newSecureStore();
  await writeItem('token', 'old');
});

test('a phone that has lost its key forgets what it had, and keeps what comes', async () => {
  mockStore.turnKey('broken');
  expect(await readItem('token')).toBeNull();
  await writeItem('token', 'new');
  expect(await readItem('token')).toBe('new');
  await writeItem('token', 'newer');
  expect(await readItem('token')).toBe('newer');
});

test.each(['broken', 'whole', 'lost'] as const)(
  'what was written last counts, and what was removed stays away, with a key that is %s afterwards',
  async (state) => {
    mockStore.turnKey('broken');
    await writeItem('token', 'new');
    mockStore.turnKey(state);
    expect(await readItem('token')).toBe('new');
    await writeItem('token', 'newer');
    expect(await readItem('token')).toBe('newer');
    expect(mockStore.countStored()).toBe(1);
    await deleteItem('token');
    expect(mockStore.countStored()).toBe(0);
  },
);

test('a phone that is busy for a moment signs nobody out', async () => {
  mockStore.turnKey('broken');
  setTimeout(() => mockStore.turnKey('whole'), 50);
  expect(await readItem('token')).toBe('old');
});

test('where nothing can be written at all, the write fails and the old value stays', async () => {
  mockStore.failNext(2);
  await expect(writeItem('token', 'new')).rejects.toThrow('Keystore busy');
  expect(await readItem('token')).toBe('old');
});
