import type { Page } from 'playwright-core';

/** How long a small piece of work takes, in milliseconds: when left alone, and as a rule. */
const timeWork = (page: Page): Promise<{ alone: number; usual: number }> =>
  page.evaluate(() => {
    const times = Array.from({ length: 200 }, () => {
      const start = performance.now();
      Array.from({ length: 20_000 }, (_, index) => index % 7).sort();
      return performance.now() - start;
    });
    return { alone: Math.min(...times), usual: times.reduce((sum, time) => sum + time) / times.length };
  });

/** How many times longer than alone a small piece of work takes while others use the machine. */
export async function slowdown(page: Page): Promise<number> {
  const { alone, usual } = await timeWork(page);
  return usual / alone;
}

/** What a slow phone takes for that work, so that it is the same phone on a fast machine and on a slow one. */
const SLOW_PHONE_MS = 10;

/** How long something takes on a slow phone, less what others who use the machine add to it. */
export async function timeOnSlowPhone(page: Page, measure: () => Promise<number>): Promise<number> {
  const { alone } = await timeWork(page);
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', { rate: Math.max(1, SLOW_PHONE_MS / alone) });
  const time = await measure();
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await browser.detach();
  return time / (await slowdown(page));
}
