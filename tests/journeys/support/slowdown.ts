import type { Page } from 'playwright-core';

/** How many times longer than alone a small piece of work takes while others use the machine. */
export const slowdown = (page: Page): Promise<number> =>
  page.evaluate(() => {
    const times = Array.from({ length: 200 }, () => {
      const start = performance.now();
      Array.from({ length: 20_000 }, (_, index) => index % 7).sort();
      return performance.now() - start;
    });
    return times.reduce((sum, time) => sum + time) / times.length / Math.min(...times);
  });

const SLOW_PHONE = 6;

/** How long something takes on a slow phone, less what others who use the machine add to it. */
export async function timeOnSlowPhone(page: Page, measure: () => Promise<number>): Promise<number> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', { rate: SLOW_PHONE });
  const time = await measure();
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await browser.detach();
  return time / (await slowdown(page));
}
