/*
 * Walks one phone through sign-up, home, the till and six more routes, and gathers what
 * unfitControls reports on each screen. The list is compared with an empty one once, at the end,
 * so a single run names the unfit controls of the whole walk.
 */
import { unfitControls } from './support/controls';
import { signUp } from './support/people';
import { openPhone, openRoute } from './support/world';

test('every control has a name and fits a finger, also on a narrow phone', async () => {
  const phone = await openPhone({ viewport: { width: 360, height: 640 } });
  const { page } = phone;
  const unfit: string[] = [];
  const check = async (screen: string) => {
    // The prefix tells which of the nine screens a control belongs to.
    unfit.push(...(await unfitControls(page)).map((control) => `${screen}: ${control}`));
  };

  await page.getByRole('textbox', { name: 'Nom complet' }).waitFor();
  await check('EntreeSorimo');
  await signUp(phone);
  await page.getByRole('button', { name: 'Vendre' }).waitFor();
  await check('Accueil');
  await page.getByRole('button', { name: 'Vendre' }).click();
  await check('Vente');
  for (const route of ['Catalogue', 'Stock', 'LoginPseudo', 'Phone', 'CountryPicker', 'Gallery']) {
    await openRoute(phone, route);
    await check(route);
  }
  expect(unfit).toEqual([]);
});
