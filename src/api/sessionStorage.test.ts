import * as storage from '@/platform/storage';
import { readCacheFile } from './readCacheFile';
import {
  clearStoredSession,
  dismissPasswordPrompt,
  isPasswordPromptDismissed,
  loadPendingPassword,
  loadSession,
  saveActiveBusinessId,
  savePendingPassword,
  saveSession,
} from './sessionStorage';

const AWA = '+22890112233';
const KOFI = '+22890445566';

beforeEach(clearStoredSession);

test('keeps who is signed in and the open business until sign-out', async () => {
  expect(await loadSession()).toBeNull();
  await saveSession('token-1', '', 'awa42');
  await saveActiveBusinessId('shop');
  expect(await loadSession()).toEqual({
    token: 'token-1',
    phoneNumber: '',
    pseudo: 'awa42',
    businessId: 'shop',
  });
  await saveSession(null, AWA);
  expect(await loadSession()).toEqual({ token: null, phoneNumber: AWA, businessId: 'shop' });

  await dismissPasswordPrompt('awa');
  await clearStoredSession();
  expect(await loadSession()).toBeNull();
  expect(await isPasswordPromptDismissed('awa')).toBe(true);
  expect(await isPasswordPromptDismissed('kofi')).toBe(false);
});

test('a token alone is no session', async () => {
  await saveSession('token', '');
  expect(await loadSession()).toBeNull();
});

test('whom a busy phone could not read is still signed in at the next look', async () => {
  await saveSession('token-1', AWA);
  let sessionOfNextStart = loadSession;
  jest.isolateModules(() => {
    jest.doMock('@/platform/storage', () => storage);
    sessionOfNextStart = require('./sessionStorage').loadSession;
  });
  const read = jest.spyOn(storage, 'readItem').mockResolvedValue(null);
  expect(await sessionOfNextStart()).toBeNull();
  read.mockRestore();
  expect(await sessionOfNextStart()).toMatchObject({ token: 'token-1', phoneNumber: AWA });
});

test('a sign-in that is cut short leaves either somebody with a token or nobody', async () => {
  await saveSession('token-1', AWA);
  const store = storage.writeItem;
  const write = jest.spyOn(storage, 'writeItem');
  for (const written of [0, 1, 2]) {
    let left = written;
    write.mockImplementation(async (key, value) => {
      if (left-- === 0) throw new Error('closed');
      await store(key, value);
    });
    await expect(saveSession('token-2', '', 'kofi7')).rejects.toThrow('closed');
    expect(await loadSession()).toBeNull();
  }
  write.mockRestore();
});

test('a waiting password belongs to the number it was typed for', async () => {
  await saveSession(null, AWA);
  await savePendingPassword(AWA, 'secret');
  await saveSession('token', AWA);
  expect(await loadPendingPassword(KOFI)).toBeNull();
  expect(await loadPendingPassword(AWA)).toBe('secret');

  await saveSession('token', KOFI);
  expect(await storage.readItem('sorimo_pending_password')).toBeNull();

  await savePendingPassword(KOFI, 'other');
  await clearStoredSession();
  expect(await storage.readItem('sorimo_pending_password')).toBeNull();
});

test('someone else who signs in finds no stored replies', async () => {
  const cache = await readCacheFile();
  const countReplies = async () => (await cache.all('SELECT k FROM read_cache', [])).length;
  await saveSession('token-1', '', 'awa42');
  await cache.run(`INSERT INTO read_cache VALUES ('|/me', '{}', '2026-01-01')`, []);
  await saveSession('token-2', '', 'awa42');
  expect(await countReplies()).toBe(1);
  await saveSession('token-3', '', 'kofi7');
  expect(await countReplies()).toBe(0);
});
