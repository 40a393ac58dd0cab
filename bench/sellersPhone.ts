import type { BrowserContext, CDPSession, Page } from 'playwright-core';
import { createAccount, hashPassword } from '../local-service/accounts/accounts';
import type { RecordRow } from '../local-service/records';
import { ENTITY_TABLE_MAP, type EntityType } from '../src/db/syncQueue';
import prepareJourneys from '../tests/journeys/support/build';
import { PASSWORD, signIn } from '../tests/journeys/support/people';
import { closeWorld, openPhone, openRoute, openService, type Phone } from '../tests/journeys/support/world';
import { median } from '../tests/support/median';
import type { FullShop } from './fullShop';

/** How many times slower than this machine the phone is. Only its first minute is: the filling would take ten. */
const SLOWNESS = Number(process.env.SLOW ?? 6);
const SLOW_FILLING_MS = 60_000;
const FILLED_WITHIN_MS = 480_000;
/** How long a finger rests on a button: the wait begins as it is lifted. */
const PRESS_MS = 80;
/** One sale alone can take twice as long as the next: the browser does other things too. */
const SALES_TIMED = 5;
export const OWNER = 'awa.pleine';

/** The types in which a shop of many years has most of its records. `SALES=…` fills the phone with fewer. */
const TYPES: [type: EntityType, condition?: string][] = [
  ['BUSINESS'],
  ['BUSINESS_USER'],
  ['BUSINESS_SETTINGS'],
  ['ARTICLE_CATEGORY'],
  ['ARTICLE'],
  ['CUSTOMER'],
  ['SALE', 'id IN SOLD'],
  ['SALE_ITEM', 'sale_id IN SOLD'],
  ['SALE_PAYMENT', 'sale_id IN SOLD'],
  [
    'STOCK_MOVEMENT',
    `movement_type <> 'SALE' OR source_entity_id IN (SELECT id FROM sale_items WHERE sale_id IN SOLD)`,
  ],
  ['CUSTOMER_DEBT', 'sale_id IN SOLD'],
  ['FINANCIAL_MOVEMENT', 'source_entity_id IN (SELECT id FROM sale_payments WHERE sale_id IN SOLD)'],
  ['RECEIPT', 'source_entity_id IN SOLD'],
  ['AUDIT_LOG', 'entity_id IN SOLD'],
];

/** Prints what the owner of the full shop waits for on a cheap phone: the built app, page and database slowed. */
export async function measureSellersPhone(shop: FullShop): Promise<void> {
  await openFullService(shop);
  const phone = await openPhone();
  const { page } = phone;
  await slowDatabase(page.context());
  // The tool that runs this script marks its functions with their names, also those for the page.
  await page.context().addInitScript('globalThis.__name = (f) => f');
  await page.context().addInitScript(watch);
  await phone.restart();

  await setSlowness(page, SLOWNESS);
  const memory = watchMemory(page);
  const start = performance.now();
  await signIn(phone, OWNER);
  const fullSpeed = setTimeout(() => setSlowness(page, 1), SLOW_FILLING_MS);
  await page.getByRole('button', { name: /^Vendre/ }).waitFor({ timeout: FILLED_WITHIN_MS });
  clearTimeout(fullSpeed);
  print('Sign-in: memory of the page at its highest', await memory.highest(), 'MB');
  print('Sign-in: longest moment in which nothing reacts', await page.evaluate(() => phoneWatch.longestMs));
  print('Sign-in: all of it, mostly at full speed', performance.now() - start);

  const sales: Awaited<ReturnType<typeof timeFirstSale>>[] = [];
  while (sales.length < SALES_TIMED) sales.push(await timeFirstSale(phone));
  const letters = sales.flatMap((sale) => sale.letters);
  print('Start until "Vendre" can be pressed', median(sales.map(({ start }) => start)));
  print('A letter in the sale’s search: usual', median(letters));
  print('A letter in the sale’s search: slowest', Math.max(...letters));
  for (const [name, wait] of [
    ['"Vendre" until the articles stand', 'articles'],
    ['"Encaisser" until the receipt', 'receipt'],
  ] as const) {
    print(name, median(sales.map((sale) => sale[wait])));
    print('  as long as so many letters', median(sales.map((sale) => sale[wait] / median(sale.letters))), '');
  }

  const params = { userId: shop.userId, businessId: shop.businessId };
  const opening = async (name: string, route: string, isThere: () => boolean) => {
    await page.evaluate(() => (phoneWatch.pressedAt = performance.now()));
    await openRoute(phone, route, params);
    print(name, await page.evaluate(waitUntil, `(${isThere})()`));
  };
  await opening('Stock list, first opening after a start', 'Stock', () =>
    /\d\s*Unité/.test(document.body.textContent!),
  );
  await opening('Catalogue with its figures, likewise', 'Catalogue', () =>
    /\d+ ventes?/.test(document.body.textContent!),
  );
  await closeWorld();
}

/** The first sale after a start. */
async function timeFirstSale(phone: Phone) {
  const { page } = phone;
  await setSlowness(page, 1);
  // What the app still sends or fetches is not part of the next start.
  await page.waitForTimeout(5_000);
  await page.goto('about:blank');
  await setSlowness(page, SLOWNESS);
  await phone.restart();
  await page.getByRole('button', { name: /^Vendre/ }).waitFor();
  const start = await page.evaluate(() => phoneWatch.sellAt);
  const articles = await press(phone, /^Vendre/, () => {
    const search = document.querySelector('[placeholder="Rechercher un article"]');
    const rows = Array.from(document.querySelectorAll('[aria-label^="Article "]'));
    return rows.some((row) => search && search.compareDocumentPosition(row) & 4);
  });

  await page.getByPlaceholder('Rechercher un article').click();
  await page.waitForTimeout(2_000);
  for (const letter of 'article 12') {
    await page.keyboard.press(letter === ' ' ? 'Space' : letter);
    await page.waitForTimeout(900);
  }
  const letters = await page.evaluate(() => phoneWatch.letters);

  const article = page.getByRole('button', { name: /^Article 12\d*, / }).first();
  const [, price = ''] = (await article.getAttribute('aria-label'))!.split(',');
  await article.click();
  await page.getByRole('button', { name: 'Valider la vente' }).click();
  await page.getByRole('textbox', { name: 'Montant reçu' }).fill(price.replace(/\D/g, ''));
  const receipt = await press(phone, 'Encaisser', () =>
    /Paiement complet|Nouvelle vente/.test(document.body.textContent!),
  );
  return { start, articles, letters, receipt };
}

/** By touch: a mouse moves the focus when it is pressed, a finger only once it is lifted. */
async function press({ page }: Phone, name: string | RegExp, isThere: () => boolean): Promise<number> {
  const { x, y, width, height } = (await page.getByRole('button', { name }).boundingBox())!;
  // Another session would end the slowness when it is detached.
  const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    slowing!.send('Input.dispatchTouchEvent', { type, touchPoints });
  // The finger doesn't wait for the page.
  const down = touch('touchStart', [{ x: x + width / 2, y: y + height / 2 }]);
  await page.waitForTimeout(PRESS_MS);
  await Promise.all([down, touch('touchEnd', [])]);
  return page.evaluate(waitUntil, `(${isThere})()`);
}

/** The service with the owner and all records of the shop. */
export async function openFullService(shop: FullShop): Promise<void> {
  prepareJourneys();
  const { db } = await openService();
  const account = { firstName: 'Awa', pseudo: OWNER, password: hashPassword(PASSWORD) };
  createAccount(db, { userId: shop.userId, ...account });
  console.log(`${fillService(db, shop)} records`);
}

function fillService(service: FullShop['bare'], { bare, businessId }: FullShop): number {
  const sales = `(SELECT id FROM sales ORDER BY rowid LIMIT ${Number(process.env.SALES ?? -1)})`;
  const insert = service.prepare('INSERT OR REPLACE INTO records VALUES (?, ?, ?, ?, ?)');
  let count = 0;
  service.transaction(() => {
    for (const [type, condition = 'true'] of TYPES) {
      const rows = bare.prepare(
        `SELECT * FROM ${ENTITY_TABLE_MAP[type]} WHERE ${condition.replace('SOLD', sales)}`,
      );
      for (const row of rows.iterate() as IterableIterator<RecordRow>) {
        insert.run(type, row.id, businessId, '2026-01-01T00:00:00.000Z', JSON.stringify(row));
        count++;
      }
    }
  })();
  return count;
}

/** The browser's own slowing leaves other threads as they are: the database answers late by itself. */
async function slowDatabase(context: BrowserContext): Promise<void> {
  const slow = () => `{
    let slowness = ${slownessNow}, asked = 0;
    new BroadcastChannel('slowness').onmessage = (event) => { slowness = event.data; };
    self.addEventListener('message', () => { asked = performance.now(); });
    const answer = self.postMessage.bind(self);
    self.postMessage = (...reply) => {
      const until = performance.now() + (performance.now() - asked) * (slowness - 1);
      while (performance.now() < until);
      answer(...reply);
    };
  }\n`;
  await context.route(/\/worker-[^/]*\.js/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: slow() + (await response.text()) });
  });
}

let slownessNow = 1;
let slowing: CDPSession | undefined;

async function setSlowness(page: Page, slowness: number): Promise<void> {
  slownessNow = slowness;
  // One session at a time, as each has a rate of its own; a page in a new process needs a new one.
  await slowing?.detach().catch(() => {});
  slowing = await page.context().newCDPSession(page);
  await slowing.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  await page.evaluate((rate) => phoneWatch.setSlowness(rate), slowness).catch(() => {});
}

interface Watch {
  longestMs: number;
  sellAt: number;
  pressedAt: number;
  letters: number[];
  setSlowness(rate: number): void;
}
declare const phoneWatch: Watch;

/** Runs in the page from its start. */
function watch(): void {
  const channel = new BroadcastChannel('slowness');
  const setSlowness = (rate: number) => channel.postMessage(rate);
  const state: Watch = { longestMs: 0, sellAt: 0, pressedAt: 0, letters: [], setSlowness };
  (globalThis as unknown as { phoneWatch: Watch }).phoneWatch = state;
  let last = performance.now();
  const onClick = ({ timeStamp }: Event) => Object.assign(state, { longestMs: 0, pressedAt: timeStamp });
  addEventListener('click', onClick, { capture: true });
  const onKey = ({ timeStamp }: Event) =>
    requestAnimationFrame(() => setTimeout(() => state.letters.push(performance.now() - timeStamp)));
  addEventListener('keydown', onKey, { capture: true });
  setInterval(() => {
    const now = performance.now();
    // Drawing the home screen afterwards is not part of the sign-in.
    if (document.querySelector('[placeholder="awa.mensah"]'))
      state.longestMs = Math.max(state.longestMs, now - last);
    last = now;
    if (!state.sellAt && document.querySelector('[aria-label^="Vendre"]')) state.sellAt = now;
  }, 5);
}

/** From the last press until what is awaited has been drawn. */
function waitUntil(condition: string): Promise<number> {
  return new Promise((resolve) => {
    const look = () => {
      // What never comes must not keep the other measures away.
      if (performance.now() - phoneWatch.pressedAt > 60_000) return resolve(Number.POSITIVE_INFINITY);
      // biome-ignore lint/security/noGlobalEval: the condition is written above.
      if (!eval(condition)) return requestAnimationFrame(look);
      return setTimeout(() => resolve(performance.now() - phoneWatch.pressedAt));
    };
    requestAnimationFrame(look);
  });
}

function watchMemory(page: Page) {
  let highest = 0;
  let isOver = false;
  const watching = (async () => {
    const browser = await page.context().newCDPSession(page);
    await browser.send('Performance.enable');
    while (!isOver) {
      const { metrics } = await browser.send('Performance.getMetrics');
      highest = Math.max(highest, metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value);
      await new Promise((resolve) => setTimeout(resolve, 200));
    }
  })();
  return {
    highest: async () => {
      isOver = true;
      await watching;
      return highest / 1e6;
    },
  };
}

const print = (name: string, value: number, unit = 'ms') =>
  console.log(name.padEnd(52) + `${value.toFixed(unit ? 0 : 1)} ${unit}`.padStart(12));
