// `npm run bench -- phone`: what a buyer waits for in an online shop of 5,000 articles, on a processor slowed six times.
import type { CDPSession, Page } from 'playwright-core';
import { saveRecord } from '../local-service/records';
import { stillLife } from '../local-service/shop/stillLife';
import prepareJourneys from '../tests/journeys/support/build';
import { addShop } from '../tests/journeys/support/employees';
import { signIn } from '../tests/journeys/support/people';
import { closeWorld, openPhone, openRoute, openService } from '../tests/journeys/support/world';
import { median } from '../tests/support/median';

const ARTICLES = 5_000;
const SLUG = 'grand-marche';
/**
 * Article names take these in turn, so index 0 becomes "Riz 0", the tile that openShop and
 * scrollToEnd look for. Another first word would leave them without it.
 */
const WORDS = ['Riz', 'Huile', 'Savon', 'Pagne', 'Sucre', 'Café', 'Lait', 'Farine', 'Cahier', 'Bassine'];
/** Bytes a second on a line of 1 Mbit/s. */
export const SLOW_LINE = 125_000;

/**
 * Runs as one session whose order matters: the shop is filled before the phone opens, the first
 * opening comes before anything of the shop has been seen, and the last one depends on it having
 * been seen. The processor stays slowed throughout, the line only for the first opening.
 */
export async function measurePhone(): Promise<void> {
  prepareJourneys();
  const buyer = await addShop('Chez Awa');
  await openLargeShop();
  const phone = await openPhone();
  const { page } = phone;
  await signIn(phone, buyer.identifier);
  await page.getByRole('button', { name: 'Chez Awa' }).waitFor();
  await page.waitForTimeout(3_000); // The start still syncs.
  // The runner names each inner function with a helper that the page doesn't have.
  await page.evaluate('globalThis.__name = (named) => named');

  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  await limitLine(devtools, SLOW_LINE);
  const first = await openShop(page, () => openRoute(phone, 'Boutique', { slug: SLUG }));
  // Lifts the limit again, so that searching, scrolling and the second opening don't wait for the
  // slow line.
  await limitLine(devtools, -1);
  report('First opening, 1 Mbit/s', 5_000, first.whole);
  report('From the whole reply to the first tiles', 500, first.afterReply);

  await page.waitForTimeout(3_000);
  // Narrows the search and widens it again, as deleting does. The texts are in lower case because
  // type() lowers only the labels before comparing: "riz 12" finds "Riz 120" and "Riz 1200".
  const letters = await type(page, [
    'r',
    'ri',
    'riz',
    'riz 1',
    'riz 12',
    'riz 1',
    'riz',
    'ri',
    'r',
    '',
    'c',
    'ca',
    '',
  ]);
  const typed = letters.map((letter) => letter.typed);
  const found = letters.map((letter) => letter.found);
  report('A letter in its search, until it stands there', 50, median(typed));
  report('the slowest', 130, Math.max(...typed));
  report('and until what was found is drawn', 50, median(found));
  report('the slowest', 130, Math.max(...found));
  await page.waitForTimeout(1_000);
  report('Scrolling fast to the end, longest pause', 100, await scrollToEnd(page));

  // The list was left at its end; every element is put back to the top, whichever of them scrolls.
  await page.evaluate(() => {
    for (const list of Array.from(document.querySelectorAll('*'))) list.scrollTop = 0;
  });
  await page.waitForTimeout(1_000);
  await page.getByRole('button', { name: 'Retour' }).last().click();
  await page.waitForTimeout(2_000);
  // Only the whole time is reported here: without a long reply to parse, afterReply would be NaN.
  const again = await openShop(page, () => openRoute(phone, 'Boutique', { slug: SLUG }));
  report('A shop already seen', 300, again.whole);
  await closeWorld();
}

const report = (name: string, aim: number, milliseconds: number): void =>
  console.log(`${name.padEnd(48)}${milliseconds.toFixed(0).padStart(8)} ms   aim ${aim} ms`);

/**
 * Takes bytes a second for both directions. A value of -1 turns the throttling off, and the added
 * 100 ms of latency goes with it.
 */
export const limitLine = (devtools: CDPSession, downloadThroughput: number) =>
  devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: downloadThroughput > 0 ? 100 : 0,
    downloadThroughput,
    uploadThroughput: downloadThroughput,
  });

async function openLargeShop(): Promise<void> {
  const { db } = await openService();
  const { businessId, ownerId } = await addShop('Grand marché', {
    status: 'ACTIVE',
    boutique_active: 1,
    boutique_slug: SLUG,
  });
  const photos = [0, 1, 2].map(stillLife);
  // One transaction for all 5,012 records spares a commit for each; the call at the end is what
  // runs it.
  db.transaction(() => {
    for (let category = 0; category < 12; category++) {
      const row = {
        id: `category-${category}`,
        business_id: businessId,
        name: `Rayon ${category}`,
        status: 'ACTIVE',
      };
      saveRecord(db, 'ARTICLE_CATEGORY', { ownerId: businessId, row });
    }
    for (let index = 0; index < ARTICLES; index++) {
      // Index 7 gives "Farine 7" in category-7 at 507 with photos[1]; index 12 gives "Savon 12" in
      // category-0 without a photo, as even ones have none. The padded index keeps each id unique
      // and in the form of a UUID.
      const row = {
        id: `00000000-0000-4000-8000-${String(index).padStart(12, '0')}`,
        business_id: businessId,
        article_type: 'PRODUCT',
        name: `${WORDS[index % WORDS.length]} ${index}`,
        description: `Un article du rayon ${index % 12}, choisi avec soin, emballé et livré dans la journée.`,
        selling_price: 500 + index,
        unit_of_measure: 'Unité',
        category_id: `category-${index % 12}`,
        photo_uri: index % 2 ? photos[index % 3] : null,
        boutique_visible: 1,
        status: 'ACTIVE',
        created_by_user_id: ownerId,
      };
      saveRecord(db, 'ARTICLE', { ownerId: businessId, row });
    }
  })();
}

/** From the press until the first tiles stand there, and how much of it comes after the reply. */
async function openShop(
  page: Page,
  open: () => Promise<void>,
): Promise<{ whole: number; afterReply: number }> {
  // Not awaited yet: the clock has to run in the page before open() is called, and awaiting it
  // here would wait for a tile that nothing has opened.
  const shown = page.evaluate(async () => {
    const start = performance.now();
    // The browser holds a long reply back for a while once it is there: what the app takes begins with its reading.
    let replyAt = Number.NaN;
    const parse = JSON.parse;
    // Stands in for the page's own JSON.parse until the tile is there. Only a text of more than a
    // million characters counts as the shop's reply, so smaller ones parsed meanwhile don't move
    // replyAt.
    JSON.parse = (text, ...rest) => {
      if (text.length > 1_000_000) replyAt = performance.now();
      return parse(text, ...rest);
    };
    const tile = () => document.querySelector('[aria-label^="Riz 0,"]');
    // A tile left from an earlier opening has to go first, or the second loop would end at once.
    while (tile()) await new Promise(requestAnimationFrame);
    while (!tile()) await new Promise(requestAnimationFrame);
    const end = performance.now();
    JSON.parse = parse;
    return { whole: end - start, afterReply: end - replyAt };
  });
  await open();
  return shown;
}

/** How long the page takes to show each text in the search, and then what was found. */
const type = (page: Page, texts: string[]): Promise<{ typed: number; found: number }[]> =>
  page.evaluate(async (typed) => {
    const field = document.querySelector<HTMLInputElement>('input[placeholder^="Rechercher un article"]')!;
    // The prototype's setter goes past a value property that a framework such as React puts on the
    // field itself. Set through that one, the text could already count as known and the input
    // event be ignored.
    const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!;
    const times: { typed: number; found: number }[] = [];
    for (const text of typed) {
      const start = performance.now();
      setValue.call(field, text);
      field.dispatchEvent(new Event('input', { bubbles: true }));
      // The empty text is part of every label, so clearing the search counts as found after the
      // first frame.
      const isFound = (tile: Element) => tile.getAttribute('aria-label')!.toLowerCase().includes(text);
      const tiles = () => Array.from(document.querySelectorAll('[aria-label*=" F"][role="button"]'));
      await new Promise(requestAnimationFrame);
      const letterShown = performance.now() - start;
      while (!tiles().every(isFound)) await new Promise(requestAnimationFrame);
      times.push({ typed: letterShown, found: performance.now() - start });
      // Lets work that is still running for this text end before the next one is timed.
      await new Promise((resolve) => setTimeout(resolve, 400));
    }
    return times;
  }, texts);

const scrollToEnd = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // Climbs from the first tile to the nearest ancestor that is taller inside than outside and
    // doesn't let its content overflow visibly: the one that scrolls.
    let list = document.querySelector('[aria-label^="Riz 0,"]')!.parentElement!;
    while (list.scrollHeight <= list.clientHeight || getComputedStyle(list).overflowY === 'visible') {
      list = list.parentElement!;
    }
    const pointsPerSecond = 20_000; // One fling after the other.
    let longest = 0;
    let before = performance.now();
    // The one point of tolerance is for fractional scroll positions, which may stop just short of
    // the full height.
    while (list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
      await new Promise(requestAnimationFrame);
      const pause = performance.now() - before;
      longest = Math.max(longest, pause);
      before += pause;
      // The step follows the time that passed, so the speed stays the same when frames are late:
      // 16 ms moves 320 points, 50 ms moves 1,000.
      list.scrollTop += (pause * pointsPerSecond) / 1_000;
    }
    return longest;
  });
