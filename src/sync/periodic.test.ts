import { saveActiveBusinessId, saveSession } from '@/api/sessionStorage';
import { enqueueSync } from '@/db/syncQueue';
import { comeBack, putAway } from '@/platform/front.node';
import { createShop, emptyDatabase } from '../../tests/support/database';
import { withScriptedServer } from '../../tests/support/scriptedServer';
import { httpTransport } from './httpTransport';
import { startPeriodicSync } from './periodic';

// Its waits would stand still with the clock of this test.
jest.mock('@/platform/replyFile', () => ({ receiveIntoFile: () => null, removeReplyFiles: () => false }));

const server = withScriptedServer();

/** The requests that the server gets until nothing more comes. */
async function requestsAfter(action: () => void): Promise<string[]> {
  server.requests.length = 0;
  action();
  for (let quiet = 0, seen = 0; quiet < 500; quiet++) {
    await new Promise((resolve) => setImmediate(resolve));
    if (server.requests.length !== seen) quiet = 0;
    seen = server.requests.length;
  }
  return server.requests.map((request) => request.path.split('?')[0]!);
}

test('a cycle every minute, at each return to the foreground, and 15 s after a dead line', async () => {
  const db = await emptyDatabase();
  const { businessId } = await createShop();
  await saveSession('token', '+22890112233');
  await saveActiveBusinessId(businessId);
  await enqueueSync(db, {
    businessId,
    entityType: 'BUSINESS',
    entityId: businessId,
    operationType: 'UPDATE',
  });
  const serving = () => ({
    body: { success: true, entities: {}, serverTime: '2026-01-01T00:00:00.000Z', isOwner: true },
  });
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });

  const pull = [`/businesses/${businessId}/my-permissions`, '/sync/pull'];
  server.answer = () => null;
  expect(await requestsAfter(() => startPeriodicSync(httpTransport))).toEqual([]);
  startPeriodicSync(httpTransport);
  expect(await requestsAfter(() => jest.advanceTimersByTime(60_000))).toEqual(['/sync/push', ...pull]);
  server.answer = serving;
  expect(await requestsAfter(() => jest.advanceTimersByTime(15_000))).toEqual(['/sync/push', ...pull]);
  expect(await requestsAfter(() => jest.advanceTimersByTime(15_000))).toEqual([]);
  expect(await requestsAfter(putAway)).toEqual([]);
  expect(await requestsAfter(comeBack)).toEqual(pull);
  jest.useRealTimers();
});
