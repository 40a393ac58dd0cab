import { existsSync } from 'node:fs';
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { API_BASE_URL } from '@/api/config';
import { clearStoredSession, saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import * as lostEntries from '@/db/lostEntries';
import * as start from '@/db/start';
import { enqueueSync, IS_UNSENT } from '@/db/syncQueue';
import type * as replyFile from '@/platform/replyFile.node';
import * as storage from '@/platform/storage';
import * as recovery from '@/sync/recoverShop';
import { findMainTabs, findSignUp, getStack, startApp } from '../tests/support/app';
import { createShop, emptyDatabase } from '../tests/support/database';
import { withScriptedServer } from '../tests/support/scriptedServer';

const server = withScriptedServer();

beforeEach(async () => {
  await emptyDatabase();
  await createShop();
  await saveSession('token', '+22890112233');
  server.answer = () => null;
});
afterEach(() => jest.restoreAllMocks());

test('sends at once what was recorded without a network, for those who only look in', async () => {
  const db = await getDatabase();
  const shop = (await db.first<{ id: string }>('SELECT id FROM businesses'))!;
  await enqueueSync(db, {
    businessId: shop.id,
    entityType: 'BUSINESS',
    entityId: shop.id,
    operationType: 'UPDATE',
  });
  startApp();
  await waitFor(() =>
    expect(server.requests).toContainEqual(
      expect.objectContaining({ path: '/sync/push', body: expect.objectContaining({ entityId: shop.id }) }),
    ),
  );
});

test('opens the shop of whoever is signed in', async () => {
  startApp();
  await findMainTabs();
});

test('opens it on a full phone too, to be read', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(storage, 'writeItem').mockRejectedValue(new Error('QuotaExceededError'));
  const db = await getDatabase();
  await db.exec('PRAGMA query_only = ON');
  startApp();
  await findMainTabs();
  screen.unmount();
  await db.exec('PRAGMA query_only = OFF');
});

test('opens it also after another phone has given the person a new number', async () => {
  startApp();
  await findMainTabs();
  screen.unmount();
  await (await getDatabase()).run(`UPDATE users SET phone_number = '+22890999999'`);
  startApp();
  await findMainTabs();
});

test.each([
  ['nobody is signed in', clearStoredSession],
  ['the phone does not hold the person', () => saveSession('token', '+22800000000')],
  [
    'the person works nowhere any more',
    async () => (await getDatabase()).run(`UPDATE business_users SET status = 'INACTIVE'`),
  ],
])('leads to the sign-up when %s', async (_, change) => {
  await change();
  startApp();
  await findSignUp();
});

test.each([
  ['no such table: users', 'no such table: users'],
  ['database or disk is full', 'Le téléphone est plein. Libérez de la place, puis réessayez.'],
])('says why the records cannot be opened: %s', async (failure, said) => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  jest.spyOn(start, 'initDatabase').mockRejectedValue(new Error(failure));
  startApp();
  await screen.findByText("Erreur d'initialisation");
  screen.getByText(said);
});

test('what an earlier start has left of a long reply is gone before the records are opened', () => {
  jest.isolateModules(() => {
    const { receiveIntoFile, REPLY_FOLDER }: typeof replyFile = require('@/platform/replyFile');
    receiveIntoFile(API_BASE_URL, {});
    expect(existsSync(REPLY_FOLDER)).toBe(true);
    require('./App');
    expect(existsSync(REPLY_FOLDER)).toBe(false);
  });
});

test('what a recovery has lost is read once, and holds up nobody on a full phone', async () => {
  await lostEntries.noteLoss(await getDatabase(), 2);
  jest.spyOn(lostEntries, 'forgetLoss').mockRejectedValue(new Error('database or disk is full'));
  startApp();
  await screen.findByText(/^2 enregistrements qui n'étaient pas encore envoyés/);
  fireEvent.press(screen.getByRole('button', { name: "J'ai compris" }));
  await findMainTabs();
});

test('a damaged file is answered with the way back, at the start and at any later statement', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const recover = jest
    .spyOn(recovery, 'recoverShop')
    .mockRejectedValueOnce(new Error('database or disk is full'));
  jest.spyOn(start, 'initDatabase').mockRejectedValueOnce(new Error('file is not a database'));
  startApp();
  await screen.findByText(/^Les données de ce téléphone sont abîmées\./);
  fireEvent.press(screen.getByRole('button', { name: 'Récupérer mon commerce' }));
  await screen.findByText('Le téléphone est plein. Libérez de la place, puis réessayez.');
  recover.mockResolvedValue(true);
  fireEvent.press(screen.getByRole('button', { name: 'Récupérer mon commerce' }));
  await findMainTabs();

  const db = await getDatabase();
  await expect(db.first(`SELECT json('{')`)).rejects.toThrow('malformed JSON');
  await findMainTabs();
  await db.exec(`CREATE TEMP TABLE broken (x);
    CREATE TEMP TRIGGER breaks BEFORE INSERT ON broken
    BEGIN SELECT RAISE(ABORT, 'database disk image is malformed'); END`);
  await db.run('INSERT INTO broken VALUES (1)').catch(() => {});
  await screen.findByText(/^Les données de ce téléphone sont abîmées\./);
});

test.each([
  ['was ended from another phone closes the shop', { sessionEnded: true }, 'Phone'],
  ['the service does not know leaves the shop open', {}, 'MainTabs'],
])('a session that %s, and what waits stays', async (_, body, opened) => {
  const db = await getDatabase();
  const { id } = (await db.first<{ id: string }>('SELECT id FROM businesses'))!;
  const entry = { businessId: id, entityType: 'BUSINESS', entityId: id, operationType: 'UPDATE' } as const;
  await enqueueSync(db, entry);
  server.answer = () => ({ status: 401, body: { code: 'NOT_SIGNED_IN', ...body } });
  startApp();
  // A push may come first, and then a session that has ended pulls no more.
  await waitFor(() => expect(server.requests.some(({ path }) => path.startsWith('/sync/'))).toBe(true));
  await new Promise((resolve) => setTimeout(resolve, 200));
  await waitFor(() => expect(getStack()?.[0]?.[0]).toBe(opened));
  const waiting = `SELECT entity_id FROM sync_queue WHERE entity_type = 'BUSINESS' AND ${IS_UNSENT} AND retry_count = 0`;
  expect(await db.all(waiting)).toEqual([{ entity_id: id }]);
});
