// Photographs screens in the demo shop, at phone size, into .local/screens:
//   npm run screens -- Vente Payment --theme nuit --language en --size 360x640
// All built screens when none is named; `--theme` and `--language` take several, with commas, or "all". With `--buttons` the
// phone has three buttons of its own below, and what lies under them is named.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { findAccount } from '../local-service/accounts/accounts';
import { DEMO_OWNER } from '../local-service/demo/people';
import { addDemoShop } from '../local-service/demo/shop';
import { changeRecord } from '../local-service/records';
import type { MainTabParams } from '../src/navigation/params';
import { routes, SIGN_IN_ROUTES } from '../src/navigation/routes';
import prepareJourneys from '../tests/journeys/support/build';
import { coveredControls } from '../tests/journeys/support/controls';
import { signIn } from '../tests/journeys/support/people';
import {
  closeWorld,
  openPhone,
  openRoute,
  openService,
  THREE_BUTTONS,
} from '../tests/journeys/support/world';
import { screenParams } from './screenParams';

type Theme = 'clair' | 'nuit' | 'eco';

const folder = join(__dirname, '../.local/screens');
const tabs: (keyof MainTabParams)[] = ['Accueil', 'Messagerie', 'Dashboard', 'Clients', 'More'];
const beforeSignIn: string[] = SIGN_IN_ROUTES;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    theme: { type: 'string', default: 'clair' },
    language: { type: 'string', default: 'fr' },
    size: { type: 'string', default: '390x844' },
    buttons: { type: 'boolean', default: false },
  },
});

async function main(): Promise<void> {
  const fullScreens = Object.keys(routes).filter((name) => !['Bootstrap', 'MainTabs'].includes(name));
  const allScreens: string[] = [...fullScreens, ...tabs];
  // The app would stay where it is, and the last screen be photographed under another's name.
  const unknown = positionals.filter((name) => ![...allScreens, 'Gallery'].includes(name));
  if (unknown.length > 0) throw new Error(`No such screen: ${unknown.join(', ')}`);
  mkdirSync(folder, { recursive: true });
  prepareJourneys();
  const { db } = await openService();
  await addDemoShop(db);
  const names = positionals.length ? positionals : allScreens;
  for (const language of choices(values.language, ['fr', 'en'])) {
    for (const theme of choices(values.theme, ['clair', 'nuit', 'eco']))
      await photographAll(names, theme, language);
  }
  await closeWorld();

  async function photographAll(screens: string[], theme: string, language: string): Promise<void> {
    const [width, height] = values.size.split('x').map(Number) as [number, number];
    changeRecord(db, 'USER', findAccount(db, 'pseudo', DEMO_OWNER.pseudo)!.user_id, {
      preferred_language: language,
    });
    const phone = await openPhone({
      theme: theme as Theme,
      viewport: { width, height },
      deviceScaleFactor: 2,
      locale: language === 'fr' ? 'fr-FR' : 'en-GB',
      ownBars: values.buttons ? THREE_BUTTONS : undefined,
    });
    const { page } = phone;
    // The runner names each inner function with a helper that the page doesn't have.
    await page.context().addInitScript('globalThis.__name = (named) => named');
    await phone.restart();
    async function photograph(name: string): Promise<void> {
      const tab = (tabs as string[]).includes(name);
      await openRoute(phone, tab ? 'MainTabs' : name, tab ? { screen: name } : screenParams(db, name));
      await page.waitForTimeout(1200);
      const path = join(folder, `${[name, theme, language, values.size].join('-')}.png`);
      await page.screenshot({ path });
      const covered = values.buttons ? await coveredControls(page, THREE_BUTTONS) : [];
      console.log(path, ...covered.map((control) => `\n  covered: ${control}`));
    }

    for (const name of screens.filter((screen) => beforeSignIn.includes(screen))) await photograph(name);
    await phone.restart();
    await signIn(phone, DEMO_OWNER.pseudo, DEMO_OWNER.password);
    await page.getByRole('button', { name: /^(Vendre|Sell)/ }).waitFor();
    for (const name of screens.filter((screen) => !beforeSignIn.includes(screen))) await photograph(name);
    await phone.close();
  }
}

const choices = (given: string, all: string[]): string[] => (given === 'all' ? all : given.split(','));

main().catch((error) => {
  console.error(error);
  process.exit(1);
});
