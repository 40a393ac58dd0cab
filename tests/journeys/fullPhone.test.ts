import { signUp } from './support/people';
import { openPhone, openService, type Phone, photograph, syncNow } from './support/world';

const press = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name }).click();

test('on a full phone a sale fails in so many words, and is recorded once when there is room again', async () => {
  const service = await openService();
  const phone = await openPhone();
  const { page } = phone;
  await signUp(phone);
  await page.getByRole('button', { name: /^Vendre/ }).click();
  await press(phone, '+ Nouvel article');
  await page.getByRole('textbox', { name: 'Nom' }).fill('Riz parfumé');
  await page.getByRole('textbox', { name: 'Prix de vente' }).fill('1500');
  await press(phone, 'Ajouter à la vente');
  await press(phone, 'Valider la vente');
  await page.getByRole('textbox', { name: 'Montant reçu' }).fill('1500');
  await syncNow(phone);

  const devtools = await page.context().newCDPSession(page);
  const { origin } = new URL(page.url());
  await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1000 });
  await press(phone, 'Encaisser');
  await page.getByText('Le téléphone est plein. Libérez de la place, puis réessayez.').waitFor();
  await photograph(phone, 'full-phone');
  await devtools.send('Storage.overrideQuotaForOrigin', { origin });
  await press(phone, 'Encaisser');
  await page.getByText('Paiement complet').waitFor();
  await syncNow(phone);
  expect(service.db.prepare(`SELECT COUNT(*) FROM records WHERE type = 'SALE'`).pluck().get()).toBe(1);
});
