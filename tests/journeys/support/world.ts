import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { type Service, type ServiceOptions, startService } from '../../../local-service/service';
import { findChromium } from '../../../scripts/chromium';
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

let browser: Browser | undefined;
let pages: PageServer | undefined;
let service: Service | undefined;

/** The local service that this test file's phones talk to, started by the first call. */
export async function openService(options: ServiceOptions = {}): Promise<Service> {
  service ??= await startService(options);
  return service;
}

export async function openPhone(options: BrowserContextOptions = {}): Promise<Phone> {
  const { address } = await openService();
  pages ??= await servePages(address);
  browser ??= await launchBrowser();
  const start = pages.address;
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'fr-FR',
    timezoneId: 'Africa/Porto-Novo',
    ...options,
  });
  const page = await context.newPage();
  page.setDefaultTimeout(15_000);
  page.on('pageerror', (error) => console.error(`[page] ${error.stack ?? error.message}`));
  await page.goto(start);
  return {
    page,
    async setOnline(online) {
      if (online) await context.unroute(`${address}/**`);
      else await context.route(`${address}/**`, (route) => route.abort());
    },
    async restart() {
      await page.goto('about:blank');
      await page.goto(start);
    },
    close: () => context.close(),
  };
}

/** Returns to the app, which sends and fetches what is new, and waits until nothing is left to send. */
export async function syncNow({ page }: Phone): Promise<void> {
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.getByText(/^Envoi de|^Synchronisation|en attente/).waitFor({ state: 'hidden' });
}

interface Navigation {
  isReady(): boolean;
  getCurrentRoute(): { name: string };
  navigate(name: string, params?: object): void;
}

/** Opens a screen directly, as another screen would, once the app has found out who is signed in. */
export async function openRoute({ page }: Phone, name: string, params?: object): Promise<void> {
  await page.waitForFunction(() => {
    const { sorimo } = globalThis as unknown as { sorimo?: Navigation };
    return sorimo?.isReady() && sorimo.getCurrentRoute().name !== 'Bootstrap';
  });
  await page.evaluate(
    ([route, given]) => (globalThis as unknown as { sorimo: Navigation }).sorimo.navigate(route, given),
    [name, params] as const,
  );
}

/** Keeps a picture of what the phone shows in `.local/pictures`, to look at after the run. */
export async function photograph(phone: Phone, name: string): Promise<void> {
  const folder = join(__dirname, '../../../.local/pictures');
  mkdirSync(folder, { recursive: true });
  await phone.page.screenshot({ path: join(folder, `${name}.png`) });
}

export async function closeWorld(): Promise<void> {
  await browser?.close();
  pages?.close();
  await service?.close();
  browser = undefined;
  pages = undefined;
  service = undefined;
}

const launchBrowser = (): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--disable-gpu',
      '--disable-quic',
      '--no-first-run',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
    ],
  });
