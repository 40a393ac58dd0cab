import { mkdirSync, mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page, type Route } from 'playwright-core';
import { type Service, type ServiceOptions, startService } from '../../../local-service/service';
import { TIME_ZONE } from './build';
import { type PageServer, servePages } from './pageServer';

/** One phone in a test: a browser page of its own, with its own storage and database. */
export interface Phone {
  page: Page;
  /** Cuts or restores the line to the service; the app itself stays there, as on a phone. */
  setOnline(online: boolean): Promise<void>;
  /** Closes the app and opens it again with everything it had stored. */
  restart(): Promise<void>;
  close(): Promise<void>;
}

const phones = new Set<Phone>();
// Kept from the first call on: two phones opened at once share them.
let pages: Promise<PageServer> | undefined;
let service: Promise<Service> | undefined;

/** The local service that this test file's phones talk to, started by the first call. */
export async function openService(options: ServiceOptions = {}): Promise<Service> {
  service ??= startService(options);
  return service;
}

interface PhoneOptions extends BrowserContextOptions {
  /** `eco` when absent: without animations many phones run side by side. */
  theme?: 'clair' | 'nuit' | 'eco';
  /** How many points of the screen the phone uses itself: its clock above, its buttons below. None when absent. */
  ownBars?: { top: number; bottom: number };
}

/** Android's three buttons. */
export const THREE_BUTTONS = { top: 24, bottom: 48 };

export async function openPhone({ theme = 'eco', ownBars, ...options }: PhoneOptions = {}): Promise<Phone> {
  const { address } = await openService();
  pages ??= servePages(address);
  const start = (await pages).address;
  // A profile on disk: in a private window each access to the database would go through another process.
  const profile = mkdtempSync(join(tmpdir(), 'sorimo-phone-'));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: process.env.CHROMIUM_PATH,
    args: [
      '--disable-gpu',
      '--disable-quic',
      '--no-first-run',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
    ],
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'fr-FR',
    timezoneId: TIME_ZONE,
    ...options,
  });
  const close = async () => {
    phones.delete(phone);
    await context.close();
    // The browser may still be writing its last files.
    await rm(profile, { recursive: true, force: true, maxRetries: 10 });
  };
  await context.addInitScript((mode) => {
    if (location.protocol === 'about:' || origin === 'null') return;
    const key = 'sorimo.apparence.v1';
    if (!localStorage.getItem(key)) localStorage.setItem(key, JSON.stringify({ mode, followSystem: false }));
  }, theme);
  const page = context.pages()[0] ?? (await context.newPage());
  // A step that hangs fails here; one that is slow on a busy machine does not.
  page.setDefaultTimeout(30_000);
  page.on('pageerror', (error) => console.error(`[page] ${error.stack ?? error.message}`));
  if (ownBars) {
    const devtools = await context.newCDPSession(page);
    await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: ownBars });
  }
  let isOnline = true;
  let hasBarrier = false;
  const phone: Phone = {
    page,
    async setOnline(online) {
      isOnline = online;
      if (online || hasBarrier) return;
      // It stays from now on and lets everything pass, as in `meetNextPost`.
      hasBarrier = true;
      await context.route(`${address}/**`, (route) => (isOnline ? route.fallback() : route.abort()));
    },
    async restart() {
      await page.goto('about:blank');
      await page.goto(start);
    },
    close,
  };
  phones.add(phone);
  await page.goto(start);
  return phone;
}

/**
 * Takes in hand what is read from a path next, or posted to it: a conversation does both under the same one. The way there
 * stays watched and lets the others pass: what is loading while a watch is given up would never arrive.
 */
async function meetNext(
  { page }: Phone,
  kind: 'read' | 'post',
  path: string,
  meet: (route: Route) => Promise<void>,
): Promise<void> {
  let isMet = false;
  await page.route(`**${path}`, (route) => {
    const isRead = route.request().method() === 'GET';
    if (isMet || isRead !== (kind === 'read')) return route.fallback();
    isMet = true;
    return meet(route);
  });
}

export const meetNextPost = (
  phone: Phone,
  path: string,
  meet: (route: Route) => Promise<void>,
): Promise<void> => meetNext(phone, 'post', path, meet);

/** What is read from a path next never reaches the service. */
export const cutNextRead = (phone: Phone, path: string): Promise<void> =>
  meetNext(phone, 'read', path, (route) => route.abort());

/**
 * The service does what is posted to a path next, but the phone never hears of it. Cutting the line would not do: the
 * browser then repeats the request by itself.
 */
export const loseNextReply = (phone: Phone, path: string): Promise<void> =>
  meetNextPost(phone, path, async (route) => {
    await route.fetch();
    await route.abort();
  });

/** The key that goes back counts from the moment that a menu or a dialog has appeared whole. */
export async function closeMenu({ page }: Phone): Promise<void> {
  const menu = page.getByRole('dialog');
  await menu.waitFor();
  await page.keyboard.press('Escape');
  await menu.waitFor({ state: 'detached' });
}

/** A test that ends by its time limit would leave its browser open and the whole run waiting. */
const PATIENCE_MS = 40_000;

/** Looks again and again at what the page can't be asked to wait for. */
export async function waitUntil(isSo: () => boolean | Promise<boolean>): Promise<void> {
  const giveUpAt = Date.now() + PATIENCE_MS;
  while (!(await isSo())) {
    if (Date.now() > giveUpAt) throw new Error(`It never came to this: ${isSo}`);
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

/** Returns to the app, which sends and fetches what is new, until nothing is left to send: as long as some still leaves. */
export async function syncNow({ page }: Phone): Promise<void> {
  const countUnsent = () => (globalThis as unknown as { sorimo: AppHandle }).sorimo.countUnsent();
  const returnToApp = () => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')));
  let unsent = await page.evaluate(countUnsent);
  // What was written last may be on its way: the count tells nothing yet.
  if (unsent === 0) await returnToApp();
  while (unsent > 0) {
    const before = unsent;
    let returnedAt = 0;
    await waitUntil(async () => {
      // A pass that has begun needs its time: each return tells it that the phone may have slept.
      if (Date.now() - returnedAt > 5000) {
        await returnToApp();
        returnedAt = Date.now();
      }
      unsent = await page.evaluate(countUnsent);
      return unsent < before;
    });
  }
}

/** Also fetches what others have changed until now, and waits until the phone has stored it. */
export async function pullNow(phone: Phone): Promise<void> {
  await syncNow(phone);
  const isDone = await phone.page.evaluate(() =>
    (globalThis as unknown as { sorimo: AppHandle }).sorimo.bringUpToDate(),
  );
  if (!isDone) throw new Error('The phone can’t fetch what others have changed');
}

/** What the app lets its journeys reach. */
interface AppHandle {
  isReady(): boolean;
  getCurrentRoute(): { name: string };
  navigate(name: string, params?: object): void;
  countUnsent(): Promise<number>;
  bringUpToDate(): Promise<boolean>;
}

/** Opens a screen directly, as another screen would, once the app has found out who is signed in. */
export async function openRoute({ page }: Phone, name: string, params?: object): Promise<void> {
  await page.waitForFunction(() => {
    const { sorimo } = globalThis as unknown as { sorimo?: AppHandle };
    return sorimo?.isReady() && sorimo.getCurrentRoute().name !== 'Bootstrap';
  });
  await page.evaluate(
    ([route, given]) => (globalThis as unknown as { sorimo: AppHandle }).sorimo.navigate(route, given),
    [name, params] as const,
  );
}

/** Keeps a picture of what the phone shows in `.local/pictures`, to look at after the run: no test fails for want of it. */
export async function photograph(phone: Phone, name: string): Promise<void> {
  const folder = join(__dirname, '../../../.local/pictures');
  mkdirSync(folder, { recursive: true });
  await phone.page
    .screenshot({ path: join(folder, `${name}.png`) })
    .catch((error) => console.warn(`No picture of ${name}: ${error.message}`));
}

/** What each phone shows, for whoever reads why a journey failed: a picture wouldn't be in the printed report. */
export async function describePhones(): Promise<string> {
  const shown = [...phones].map(({ page }) =>
    page
      .locator('body')
      .ariaSnapshot({ timeout: 5_000 })
      .catch((error: Error) => error.message),
  );
  return (await Promise.all(shown)).map((text, index) => `Phone ${index + 1}:\n${text}`).join('\n\n');
}

export async function closeWorld(): Promise<void> {
  await Promise.all([...phones].map((phone) => phone.close()));
  (await pages)?.close();
  await (await service)?.close();
  pages = undefined;
  service = undefined;
}
