/*
 * Fills the phone's storage through the browser's developer protocol in the middle of recording an
 * article, then frees it and finishes the sale. The counts in the service's database show whether
 * the refused attempt left anything behind.
 */
import { signUp, typeNewArticle } from './support/people';
import { press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openService, photograph, syncNow } from './support/world';

test('on a full phone nothing is half recorded, and work goes on once there is room again', async () => {
  const service = await openService();
  const phone = await openPhone();
  const { page } = phone;
  await signUp(phone);
  // The browser lets a file grow by a megabyte before it looks at what is left.
  await typeNewArticle(phone, 'Riz parfumé '.repeat(200_000));
  await syncNow(phone);

  const devtools = await page.context().newCDPSession(page);
  const { origin } = new URL(page.url());
  await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1000 });
  await press(phone, 'Ajouter à la vente');
  await read(phone, 'Le téléphone est plein. Libérez de la place, puis réessayez.');
  await photograph(phone, 'full-phone');
  // Leaving out quotaSize lifts the limit set above.
  await devtools.send('Storage.overrideQuotaForOrigin', { origin });
  await page.getByRole('textbox', { name: 'Nom' }).fill('Riz parfumé');
  await press(phone, 'Ajouter à la vente');
  await payAtTill(phone, '1500');
  await read(phone, 'Paiement complet');
  await syncNow(phone);
  const count = service.db.prepare<string, number>('SELECT count(*) FROM records WHERE type = ?').pluck();
  // One article, not two: the refused attempt must leave no record beside the one made after room
  // was freed.
  expect([count.get('ARTICLE'), count.get('SALE')]).toEqual([1, 1]);
});
