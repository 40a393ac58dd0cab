import { openPhone, openRoute, photograph } from './support/world';

test('the app opens on a new phone', async () => {
  const phone = await openPhone();
  await phone.page.waitForTimeout(2500);
  await photograph(phone, 'start');
  await openRoute(phone, 'LoginPseudo');
  await phone.page.waitForTimeout(800);
  await photograph(phone, 'login');
  await openRoute(phone, 'Phone');
  await phone.page.waitForTimeout(800);
  await photograph(phone, 'phone');
  await openRoute(phone, 'Gallery');
  await phone.page.waitForTimeout(1500);
  await photograph(phone, 'gallery');
});
