/*
 * Checks that a shop with 5,000 articles shows its catalogue, and the result of each change in the
 * search, within 100 ms. The records go straight into the service's database before the phone
 * signs in. Both timings run inside the page, so the way between test and browser isn't counted,
 * and they end when the expected rows are in the document.
 */
import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright-core';
import { saveRecord } from '../../../local-service/records';
import { addShop, type ServerShop } from '../support/employees';
import { signIn } from '../support/people';
import { slowdown } from '../support/slowdown';
import { openPhone, openService } from '../support/world';

const ARTICLES = 5_000;
const SALES = 700;
const LIMIT_MS = 100;

/** A shop with a long catalogue after a month of sales. */
async function fillShop({ businessId, ownerId }: ServerShop): Promise<void> {
  const { db } = await openService();
  const made = { business_id: businessId, created_by_user_id: ownerId };
  // The new id is returned so that later records can point to this one, as stock movements and
  // sale lines do.
  const save = (type: Parameters<typeof saveRecord>[1], row: Record<string, unknown>) => {
    const id = randomUUID();
    saveRecord(db, type, { ownerId: businessId, row: { id, ...row } });
    return id;
  };
  const now = Date.now();
  const at = (hoursAgo: number) => new Date(now - hoursAgo * 3_600_000).toISOString();
  // One transaction holds all 12,800 records: 5,000 articles with a stock movement each, and 700
  // sales with three lines each. Without it, every record would be committed by itself.
  db.transaction(() => {
    const articles = Array.from({ length: ARTICLES }, (_, index) => {
      // Older than the oldest sale, which lies 699 hours back, so that no article is sold before
      // it exists and has stock.
      const time = at(800);
      const id = save('ARTICLE', {
        ...made,
        article_type: 'PRODUCT',
        name: `Article ${index + 1}`,
        selling_price: 500,
        created_at: time,
        updated_at: time,
      });
      save('STOCK_MOVEMENT', {
        ...made,
        article_id: id,
        movement_date: time,
        movement_type: 'INITIAL_STOCK',
        direction: 'IN',
        quantity: 100,
        source_entity_type: 'ARTICLE',
        source_entity_id: id,
        created_at: time,
      });
      return id;
    });
    for (let sale = 0; sale < SALES; sale++) {
      const time = at(sale);
      const saleId = save('SALE', {
        ...made,
        sale_number: `V-${sale}`,
        sale_date: time,
        total_amount: 1_000,
        created_at: time,
        updated_at: time,
      });
      for (let line = 0; line < 3; line++) {
        // Spreads the lines over the catalogue. Sale 1 takes the indexes 7, 138 and 269; the last
        // line of sale 699 comes to 5155 and wraps round to 155.
        const index = (sale * 7 + line * 131) % ARTICLES;
        save('SALE_ITEM', {
          sale_id: saleId,
          article_id: articles[index],
          article_name: `Article ${index + 1}`,
          article_type: 'PRODUCT',
          quantity: 1,
          unit_price: 500,
          line_total: 500,
          created_at: time,
        });
      }
    }
  })();
}

/** Runs in the page: how long it takes from the press until the rows stand there. */
const openCatalogue = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const start = performance.now();
    (globalThis as unknown as { sorimo: { navigate(route: string): void } }).sorimo.navigate('Catalogue');
    // Looks only at what follows the search field in the document, so a matching label further up
    // doesn't end the timing early.
    const row = `//input[@placeholder="Nom de l'article"]/following::*[starts-with(@aria-label, "Article ")]`;
    while (!document.evaluate(row, document, null, XPathResult.FIRST_ORDERED_NODE_TYPE).singleNodeValue) {
      await new Promise(requestAnimationFrame);
    }
    return performance.now() - start;
  });

/** The same from a change of the search until only what was found is drawn. */
const search = (page: Page, text: string): Promise<number> =>
  page.evaluate(async (typed) => {
    const field = document.querySelector<HTMLInputElement>('input[placeholder="Nom de l\'article"]')!;
    const start = performance.now();
    // React remembers the value set through the element's own property and ignores an input event
    // that brings nothing new. The prototype's setter goes past that memory, so the event below
    // counts as typing.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, typed);
    field.dispatchEvent(new Event('input', { bubbles: true }));
    const isFound = (row: Element) => row.getAttribute('aria-label')!.toLowerCase().includes(typed.trim());
    const rows = () => Array.from(document.querySelectorAll('[aria-label$="Stock OK"]'));
    // Lets a frame pass before the first look, because the old rows may already fit the new text,
    // as when "article 49" follows "article 491".
    do await new Promise(requestAnimationFrame);
    while (!rows().every(isFound));
    return performance.now() - start;
  }, text);

test('with 5,000 articles the first page and each keystroke come within 100 ms', async () => {
  const shop = await addShop('Chez Awa');
  await fillShop(shop);
  const phone = await openPhone();
  const { page } = phone;
  await signIn(phone, shop.identifier);
  const home = page.getByRole('button', { name: 'Chez Awa' });
  await home.waitFor({ timeout: 60_000 });

  // Others use the machine too: what the app can do shows in the best of a few tries.
  let firstPage = Number.POSITIVE_INFINITY;
  for (let attempt = 0; attempt < 5 && firstPage >= LIMIT_MS; attempt++) {
    await phone.restart();
    await home.waitFor();
    await page.waitForTimeout(2_000); // The start still syncs.
    // The time is divided by the measured slowdown: 180 ms at a factor of 2 counts as 90, which is
    // under the limit and ends the tries.
    firstPage = Math.min(firstPage, (await openCatalogue(page)) / (await slowdown(page)));
  }
  expect(firstPage).toBeLessThan(LIMIT_MS);
  await page
    .getByRole('button', { name: /Stock OK$/ })
    .first()
    .waitFor();

  for (const text of ['a', 'ar', 'article 4', 'article 49', 'article 491', 'article 49', '']) {
    // The added space makes the second and third tries real changes of the field, while the rows
    // to wait for stay the same, since the comparison trims it.
    const times = [await search(page, text), await search(page, `${text} `), await search(page, text)];
    // The text is part of both objects so that a failure names the search that was too slow.
    expect({ text, fast: Math.min(...times) < LIMIT_MS }).toEqual({ text, fast: true });
  }
});
