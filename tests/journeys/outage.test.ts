import { signUp, typeNewArticle } from './support/people';
import { press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

// What a shop sells while the service is ill reaches it afterwards, however long that lasts.

const PASSES = 22;
const SALES = 13;

/** Comes back to the app again and again, each time a pass begins, until so many have been refused. */
async function failPasses({ page }: Phone, passes: number): Promise<void> {
  // A pass ends at the third refusal.
  let refusalsLeft = passes * 3;
  page.on('response', (reply) => {
    if (reply.url().endsWith('/sync/push') && reply.status() === 503) refusalsLeft--;
  });
  while (refusalsLeft > 0) {
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await page.waitForTimeout(100);
  }
}

test('thirteen sales of a long outage reach the service, and the banner goes away', async () => {
  const service = await openService();
  const phone = await openPhone();
  const { page } = phone;
  await signUp(phone);
  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  service.fail({ path: '/sync/*', status: 503 });
  for (let sale = 1; sale <= SALES; sale++) {
    if (sale > 1) await press(phone, /^Riz parfumé/);
    await payAtTill(phone, '1500');
    await read(phone, 'Paiement complet');
    await press(phone, 'Nouvelle vente');
  }
  await failPasses(phone, PASSES);
  await openRoute(phone, 'Accueil');
  const banner = page.getByText(/opérations?…|enregistrée?s? sur ce téléphone|bloquée/i);
  await banner.first().waitFor();
  await photograph(phone, 'outage-banner');

  const countSales = () =>
    service.db.prepare(`SELECT COUNT(*) FROM records WHERE type = 'SALE'`).pluck().get();
  expect(countSales()).toBe(0);
  service.recover();
  await syncNow(phone);
  expect(countSales()).toBe(SALES);
  await banner.first().waitFor({ state: 'hidden' });
  await photograph(phone, 'outage-over');
});
