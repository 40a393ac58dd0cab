import type { Page } from 'playwright-core';
import { saveRecord } from '../../../local-service/records';
import { seeded } from '../../../local-service/seededRandom';
import { addShop } from '../support/employees';
import { signIn } from '../support/people';
import { timeOnSlowPhone } from '../support/slowdown';
import { openPhone, openRoute, openService } from '../support/world';

const BUSINESSES = 2_000;
const CENTER = { latitude: 6.3703, longitude: 2.3912 };
const LIMIT_MS = 50;

/** A town with most of its businesses around the middle. */
async function fillTown(): Promise<void> {
  const { db } = await openService();
  const random = seeded(7);
  const away = () => (random.upTo(1000) + random.upTo(1000) + random.upTo(1000) - 1500) / 8000;
  db.transaction(() => {
    for (let index = 0; index < BUSINESSES; index++) {
      const id = `00000000-0000-4000-8000-${String(index).padStart(12, '0')}`;
      const row = {
        id,
        business_name: `Commerce ${index}`,
        business_type: 'Commerce',
        latitude: CENTER.latitude + away(),
        longitude: CENTER.longitude + away(),
        boutique_active: index % 3 ? 1 : 0,
        boutique_slug: `commerce-${index}`,
        certification_status: index % 5 ? 'NONE' : 'CERTIFIED',
        status: 'ACTIVE',
      };
      saveRecord(db, 'BUSINESS', { ownerId: id, row });
    }
  })();
}

interface LongFrame extends PerformanceEntry {
  scripts: { invoker: string; duration: number }[];
}

/**
 * Runs in the page: notes the longest piece of the app's own work. The frames of the map itself are left out: a phone's
 * graphics chip draws them, here the processor does.
 */
function watchPauses(): void {
  const watch = { longest: 0 };
  Object.assign(globalThis, { pauseWatch: watch });
  new PerformanceObserver((list) => {
    for (const { scripts } of list.getEntries() as LongFrame[]) {
      for (const { invoker, duration } of scripts) {
        if (invoker !== 'FrameRequestCallback') watch.longest = Math.max(watch.longest, duration);
      }
    }
  }).observe({ type: 'long-animation-frame' });
}

/** Pushes the map so far that it asks again, and gives the longest pause until the new pins stand there. */
async function pushMap(page: Page, down: number): Promise<number> {
  await page.evaluate(watchPauses);
  const middle = 460;
  await page.mouse.move(195, middle - down / 2);
  await page.mouse.down();
  await page.mouse.move(195, middle + down / 2, { steps: 20 });
  const [reply] = await Promise.all([page.waitForResponse(/businesses\/discover/), page.mouse.up()]);
  await reply.finished();
  await page.waitForTimeout(1_500);
  return page.evaluate(
    () => (globalThis as unknown as { pauseWatch: { longest: number } }).pauseWatch.longest,
  );
}

test('with 2,000 businesses and a slow processor the map moves without a pause', async () => {
  await fillTown();
  const shop = await addShop('Chez Awa');
  const phone = await openPhone({ permissions: [] });
  const { page } = phone;
  await signIn(phone, shop.identifier);
  await page.getByRole('button', { name: /^Vendre/ }).waitFor();
  await openRoute(phone, 'DecouverteCarte');
  await page.getByText(/^2000 commerce/).waitFor();
  await page.waitForTimeout(3_000);
  const pauses: number[] = [];
  for (let push = 0; push < 7; push++) {
    pauses.push(await timeOnSlowPhone(page, () => pushMap(page, push % 2 ? 400 : -400)));
  }
  // Others use the machine too: a single push may wait for them.
  const [, , , usual] = pauses.sort((one, other) => one - other);
  console.info(`Longest pauses while the map moves: ${pauses.map(Math.round).join(', ')} ms`);
  expect(usual).toBeLessThan(LIMIT_MS);
});
