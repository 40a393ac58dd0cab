/*
 * Checks the home screen from two sides: an owner who moves between businesses, and employees
 * whose role decides which tabs and entries they get. Each role is hired on the service and signs
 * in on its own phone, where the labels of the buttons present are compared with the expected
 * list.
 */
import type { Page } from 'playwright-core';
import { unfitControls } from './support/controls';
import { hire } from './support/employees';
import { signIn, signUp } from './support/people';
import { openPhone, photograph } from './support/world';

test('an owner opens a second business, and the first one again', async () => {
  const phone = await openPhone();
  const { page } = phone;
  await signUp(phone, 'Awa Mensah', 'Chez Awa');
  await page.getByRole('button', { name: 'Chez Awa' }).waitFor();
  await photograph(phone, 'home');
  expect(await unfitControls(page)).toEqual([]);

  // On a phone the keyboard now covers the place where the search stood.
  await page.getByPlaceholder('Chercher un produit ou un service').click();
  // The field may move after the tap, so this repeats until the focused element's top edge lies
  // within 60 pixels of the top of the window.
  await page.waitForFunction(() => document.activeElement!.getBoundingClientRect().top < 60);

  await page.getByRole('button', { name: 'Chez Awa' }).click();
  await page.getByRole('button', { name: '+ Créer un nouveau commerce' }).click();
  await page.getByLabel('Nom du nouveau commerce').fill('Boutique du port');
  await page.getByRole('button', { name: 'Créer et ouvrir' }).click();

  await page.getByRole('button', { name: 'Boutique du port' }).click();
  await page.getByRole('button', { name: 'Chez Awa' }).click();
  // Waiting for the second business's button to go ensures that the switch has happened before the
  // last line looks for the selling button.
  await page.getByRole('button', { name: 'Boutique du port' }).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Vendre' }).waitFor();
});

/**
 * Labels come back in document order. Nothing is waited for here: callers first wait for something
 * on the same screen, or they could read a list that is still empty.
 */
const namesOf = (page: Page, names: RegExp): Promise<(string | null)[]> =>
  page
    .getByRole('button', { name: names })
    .evaluateAll((buttons) => buttons.map((button) => button.getAttribute('aria-label')));

// Each row holds the exact tabs and entries in screen order, joined into one string, so an extra,
// missing or moved button fails.
test.each([
  { role: 'CASHIER', permissions: [], tabs: 'Accueil Messages Plus', entries: 'Ventes, Dettes clients' },
  {
    role: 'ACCOUNTANT',
    permissions: ['SOLDES_VOIR'],
    tabs: 'Accueil Messages Chiffres Plus',
    entries: 'Ventes, Dettes clients, Dépenses',
  },
  { role: 'DELIVERY', permissions: [], tabs: 'Accueil Messages Plus', entries: '' },
] as const)(
  '$role with $permissions sees only what the work needs',
  async ({ role, permissions, ...expected }) => {
    // The table is read-only because of "as const"; spreading gives hire() an ordinary array.
    const identifier = await hire('Chez Awa', { role, permissions: [...permissions] });
    const phone = await openPhone();
    const { page } = phone;
    await signIn(phone, identifier);
    await page.getByRole('button', { name: 'Chez Awa' }).waitFor();
    // The pattern also names Clients, which no row expects, so that tab turning up for one of
    // these roles fails the test.
    expect((await namesOf(page, /^(Accueil|Messages|Chiffres|Clients|Plus)$/)).join(' ')).toBe(expected.tabs);
    // The button is there for each role but can be pressed by the cashier alone.
    expect(await page.getByRole('button', { name: 'Vendre' }).isEnabled()).toBe(role === 'CASHIER');
    await photograph(phone, `home-${role}`);

    await page.getByRole('button', { name: 'Plus' }).click();
    await page.getByRole('heading', { name: 'Plus' }).waitFor();
    const entries = await namesOf(
      page,
      /^(Ventes|Devis|Dettes clients|Dépenses|Catalogue|Stock|Conseils SORIMO)$/,
    );
    expect(entries.join(', ')).toBe(expected.entries);
  },
);
