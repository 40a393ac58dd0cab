import type { Page } from 'playwright-core';

const CONTROLS = '[tabindex="0"], button, a, input, textarea';

/** Waits until no control has moved or grown for a while: a busy machine draws few pictures in half a second. */
const settle = (page: Page): Promise<void> =>
  page.evaluate(async (controls) => {
    const measure = () =>
      JSON.stringify(Array.from(document.querySelectorAll(controls), (each) => each.getBoundingClientRect()));
    let shown = measure();
    let since = performance.now();
    for (let pictures = 0; pictures < 10 || performance.now() - since < 500; pictures++) {
      await new Promise(requestAnimationFrame);
      const now = measure();
      if (now === shown) continue;
      shown = now;
      since = performance.now();
      pictures = 0;
    }
  }, CONTROLS);

/** What can be pressed or typed into on the page but has no name, or is smaller than a finger: 44 points each way. */
export async function unfitControls(page: Page): Promise<string[]> {
  await settle(page);
  return page.evaluate((controls) => {
    // Browsers ignore `hitSlop`, by which the phone lets a press reach past what is drawn. React still knows it.
    const hitSlopOf = (element: Element) => {
      const key = Object.keys(element).find((name) => name.startsWith('__reactFiber'));
      // biome-ignore lint/suspicious/noExplicitAny: React's own record of the element has no type.
      let fiber = key && (element as any)[key];
      for (let level = 0; fiber && level < 12; level++, fiber = fiber.return) {
        const slop = fiber.memoizedProps?.hitSlop;
        if (typeof slop === 'number') return { top: slop, bottom: slop, left: slop, right: slop };
        if (slop) return slop;
      }
      return {};
    };
    return Array.from(document.querySelectorAll(controls)).flatMap((element) => {
      const name = element.getAttribute('aria-label') ?? element.textContent?.trim();
      const { top = 0, bottom = 0, left = 0, right = 0 } = hitSlopOf(element);
      const box = element.getBoundingClientRect();
      // Screens below the one on top, and the ends of a dialog that only keep the focus inside.
      if (!box.width || !box.height) return [];
      const [width, height] = [box.width + left + right, box.height + top + bottom];
      if (name && Math.min(width, height) >= 44) return [];
      return [`${element.getAttribute('role') ?? element.tagName} "${name}", ${width} × ${height}`];
    });
  }, CONTROLS);
}

/** What can be pressed but lies under the phone's own clock or buttons, even when the page is scrolled clear of them. */
export const coveredControls = (page: Page, ownBars: { top: number; bottom: number }): Promise<string[]> =>
  page.evaluate(
    async ({ top, bottom, controls }) => {
      const scroll = async (place: 'start' | 'end') => {
        // A long list has its last rows only once it is there.
        for (let round = 0; round < 2; round++) {
          for (const list of Array.from(document.querySelectorAll('*')))
            if (list.scrollHeight > list.clientHeight)
              list.scrollTop = place === 'start' ? 0 : list.scrollHeight;
          await new Promise((resolve) => setTimeout(resolve, 30));
        }
      };
      const find = (isCovered: (box: DOMRect) => boolean) =>
        Array.from(document.querySelectorAll(controls))
          .filter((element) => {
            const box = element.getBoundingClientRect();
            // Not what lies behind a sheet and fills the screen.
            return box.width && box.height && box.height < innerHeight / 2 && isCovered(box);
          })
          .map(
            (element) => element.getAttribute('aria-label') ?? element.textContent?.trim() ?? element.tagName,
          );
      await scroll('end');
      const below = find((box) => box.bottom > innerHeight - bottom + 1 && box.top < innerHeight);
      await scroll('start');
      return [...below, ...find((box) => box.top < top - 1 && box.bottom > 0)];
    },
    { ...ownBars, controls: CONTROLS },
  );
