import type { Locator } from 'playwright-core';
import type { Phone } from './world';

interface Way {
  across?: number;
  down?: number;
  /** Where the finger comes down, as a part of the target's width. */
  at?: number;
}

/** A finger that comes down on something, moves, and is lifted. */
export async function swipe(
  { page }: Phone,
  target: Locator,
  { across = 0, down = 0, at = 0.5 }: Way,
): Promise<void> {
  const box = (await target.boundingBox())!;
  const from = { x: box.x + box.width * at, y: box.y + box.height / 2 };
  const browser = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints });
  await send('touchStart', [from]);
  const steps = 12;
  for (let step = 1; step <= steps; step++) {
    const part = step / steps;
    await send('touchMove', [{ x: from.x + across * part, y: from.y + down * part }]);
    await page.waitForTimeout(16);
  }
  // Lifted from a movement, it would let the page run on.
  await page.waitForTimeout(100);
  await send('touchEnd', []);
  await browser.detach();
}

/** A finger that trembles: the same place again, so many milliseconds later. */
export async function tapTwice({ page }: Phone, target: Locator, pause: number): Promise<void> {
  await target.scrollIntoViewIfNeeded();
  const box = (await target.boundingBox())!;
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  const browser = await page.context().newCDPSession(page);
  const start = Date.now();
  /** Says itself when it happened: a busy machine would make the pause longer. */
  const tap = async (after: number) => {
    const timestamp = (start + after) / 1000;
    const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
      browser.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp });
    await Promise.all([touch('touchStart', [{ x, y }]), touch('touchEnd', [])]);
  };
  const first = tap(0);
  await page.waitForTimeout(pause);
  await Promise.all([first, tap(pause)]);
  await browser.detach();
}
