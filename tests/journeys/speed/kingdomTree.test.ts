/*
 * Drags a tree of 10,000 members left and right on a slowed page and checks how long the page
 * stands still meanwhile. An observer, set up once, keeps the longest pause in a global of the
 * page; each drag clears it, moves the finger and reads it. The touches go through the browser's
 * DevTools session, spaced out in time as a finger's would be.
 */
import type { CDPSession } from 'playwright-core';
import { DEMO_OWNER } from '../../../local-service/demo/people';
import { addDemoShop } from '../../../local-service/demo/shop';
import { addManyMembers } from '../../../local-service/kingdom/demo';
import { openDemoOwner } from '../support/employees';
import { timeOnSlowPhone } from '../support/slowdown';
import { openRoute, openService } from '../support/world';

const MEMBERS = 10_000;
const LIMIT_MS = 50;
/**
 * More than half of the drags must stay within the limit, so at least 5 of these 8.
 */
const DRAGS = 8;

/** Keeps the longest time in which the page answers nobody. */
function watchPauses(): void {
  Object.assign(globalThis, { longestPause: 0 });
  // Browsers report a long task only above 50 ms, so a drag without one leaves the value at 0.
  new PerformanceObserver((list) => {
    const pauses = list.getEntries().map(({ duration }) => duration);
    const watch = globalThis as unknown as { longestPause: number };
    watch.longestPause = Math.max(watch.longestPause, ...pauses);
  }).observe({ entryTypes: ['longtask'] });
}

async function drag(finger: CDPSession, from: { x: number; y: number }, way: number): Promise<void> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [from]);
  // For a way of 200 each move covers just under 7 pixels, and the whole drag takes about half a
  // second.
  for (let step = 1; step <= 30; step++) {
    await touch('touchMove', [{ x: from.x + (way * step) / 30, y: from.y }]);
    await new Promise((resolve) => setTimeout(resolve, 16));
  }
  await touch('touchEnd', []);
}

test('a tree of 10,000 members follows the finger on a slow phone', async () => {
  const { db } = await openService();
  await addDemoShop(db);
  addManyMembers(db, MEMBERS);
  const phone = await openDemoOwner();
  const { page } = phone;
  const userId = db.prepare('SELECT user_id FROM accounts WHERE pseudo = ?').pluck().get(DEMO_OWNER.pseudo);
  await openRoute(phone, 'MonPedigree', { userId });
  const root = page.getByRole('button', { name: 'Awa Mensah' });
  await root.waitFor();
  const { x, y } = (await root.boundingBox())!;

  await page.evaluate(watchPauses);
  const finger = await page.context().newCDPSession(page);
  const pauses: number[] = [];
  for (let turn = 0; turn < DRAGS; turn++) {
    const pause = await timeOnSlowPhone(page, async () => {
      // Without this, a long pause in one drag would count again in all that follow.
      await page.evaluate(() => Object.assign(globalThis, { longestPause: 0 }));
      await drag(finger, { x, y: y + 150 }, turn % 2 ? 200 : -200);
      return page.evaluate(() => (globalThis as unknown as { longestPause: number }).longestPause);
    });
    pauses.push(pause);
  }
  console.info(`Longest pause of each drag: ${pauses.map((pause) => `${pause.toFixed(0)} ms`).join(', ')}`);
  // Whatever else the machine does falls on some of the drags; what the tree itself does, on each.
  expect(pauses.filter((pause) => pause <= LIMIT_MS).length).toBeGreaterThan(DRAGS / 2);
});
