import { getDatabase } from '@/db/connection';
import { comeBack, putAway } from '@/platform/front.node';
import { noteStart, whenCalm, whenPaused } from './calm';

beforeEach(async () => {
  await getDatabase();
  jest.useFakeTimers();
});
afterEach(() => {
  comeBack();
  jest.useRealTimers();
});

interface Questions {
  everyMs: number;
  times: number;
}

/** The app starts, and a screen asks for records every so often. Returns after how many milliseconds others may begin. */
async function startAndAsk({ everyMs, times }: Questions, whenQuiet = whenCalm): Promise<number> {
  const db = await getDatabase();
  await db.exec('SELECT 1');
  const start = performance.now();
  noteStart();
  let calmAt: number | undefined;
  void whenQuiet().then(() => {
    calmAt = performance.now() - start;
  });
  for (let asked = 0; asked < times; asked++) {
    await jest.advanceTimersByTimeAsync(everyMs);
    await db.exec('SELECT 1');
  }
  await jest.advanceTimersByTimeAsync(5_000);
  return calmAt!;
}

test.each([
  ['three seconds after the start when nobody does anything', { everyMs: 0, times: 0 }, 3_000],
  ['three seconds after the last question', { everyMs: 2_000, times: 2 }, 7_000],
  ['in the end also when questions never stop', { everyMs: 1_000, times: 20 }, 10_000],
])('what nobody waits for begins %s', async (_, questions, calmAt) => {
  expect(await startAndAsk(questions)).toBe(calmAt);
});

test.each([
  ['in the first pause', { everyMs: 200, times: 3 }, 900],
  ['after two seconds also without one', { everyMs: 100, times: 30 }, 2_000],
])('what is wanted soon begins %s', async (_, questions, pausedAt) => {
  expect(await startAndAsk(questions, whenPaused)).toBe(pausedAt);
});

test('behind another app it begins at once', async () => {
  noteStart();
  putAway();
  await expect(whenCalm()).resolves.toBeUndefined();
});
