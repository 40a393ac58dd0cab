/*
 * Measures how long the app takes until a sale can begin, and how much of that passes waiting for
 * the database. A script that runs before the app's own code replaces Worker with one that keeps
 * count, and after each restart the test reads the count from the page. The medians are printed;
 * the only check is that some database time was counted at all.
 */
import type { Page } from 'playwright-core';
import { median } from '../../support/median';
import { signUp } from '../support/people';
import { openPhone, type Phone } from '../support/world';

const STARTS = 5;

/** Adds up, in the page, how long at least one request to the database waits for its answer. */
function watchDatabase(): void {
  const watch = { waited: 0, since: 0, open: 0 };
  Object.assign(globalThis, { databaseWatch: watch });
  const PageWorker = globalThis.Worker;
  globalThis.Worker = class extends PageWorker {
    constructor(...parts: ConstructorParameters<typeof Worker>) {
      super(...parts);
      this.addEventListener('message', () => {
        watch.open--;
        if (watch.open === 0) watch.waited += performance.now() - watch.since;
      });
    }
    postMessage(message: unknown): void {
      // Requests that overlap count once: sent at 0 and 5 ms and answered at 10 and 20, they add
      // 20 ms, not 25. This relies on one reply for each message.
      if (watch.open++ === 0) watch.since = performance.now();
      super.postMessage(message);
    }
  };
}

/** From the opening of the app until the trader can sell. */
async function measureStart(phone: Phone): Promise<{ total: number; database: number }> {
  await phone.restart();
  await phone.page.getByRole('button', { name: 'Vendre' }).waitFor();
  return readWatch(phone.page);
}

const readWatch = (page: Page) =>
  page.evaluate(() => {
    const { databaseWatch } = globalThis as unknown as { databaseWatch: { waited: number } };
    // The page's clock starts when its document begins to load, so no starting time has to be
    // kept.
    return { total: performance.now(), database: databaseWatch.waited };
  });

test('a start on existing records', async () => {
  const phone = await openPhone();
  await phone.page.addInitScript(watchDatabase);
  await signUp(phone);
  await phone.page.getByRole('button', { name: 'Vendre' }).waitFor();
  const starts = [];
  for (let start = 0; start < STARTS; start++) starts.push(await measureStart(phone));
  const total = median(starts.map((start) => start.total));
  const database = median(starts.map((start) => start.database));
  console.info(
    `Cold start: ${total.toFixed(0)} ms until a sale can begin, ${database.toFixed(0)} ms of them database work`,
  );
  expect(database).toBeGreaterThan(0);
});
