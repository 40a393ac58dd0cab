import { saveRecord } from '../../../local-service/records';
import { seeded } from '../../../local-service/seededRandom';
import { addShop } from '../support/employees';
import { signIn } from '../support/people';
import { openPhone, openRoute, openService, photograph } from '../support/world';

const BUSINESSES = 2_000;
const CENTER = { latitude: 6.3703, longitude: 2.3912 };
const LIMIT_MS = 50;

/** A town with most of its businesses around the middle. */
async function fillTown(): Promise<void> {
  const { db } = await openService();
  const random = seeded(7);
  const away = () => (random.upTo(1000) + random.upTo(1000) + random.upTo(1000) - 1500) / 8000;
  db.transaction(() => {
    for (let index = 0; index < BUSINESSES; index++) {
      const id = `00000000-0000-4000-8000-${String(index).padStart(12, '0')}`;
      const row = {
        id,
        business_name: `Commerce ${index}`,
        business_type: 'Commerce',
        latitude: CENTER.latitude + away(),
        longitude: CENTER.longitude + away(),
        boutique_active: index % 3 ? 1 : 0,
        boutique_slug: `commerce-${index}`,
        certification_status: index % 5 ? 'NONE' : 'CERTIFIED',
        status: 'ACTIVE',
      };
      saveRecord(db, 'BUSINESS', { ownerId: id, row });
    }
  })();
}

test('with 2,000 businesses and a slow processor the map moves without a pause', async () => {
  await fillTown();
  const shop = await addShop('Chez Awa');
  const phone = await openPhone({ permissions: [] });
  const { page } = phone;
  await signIn(phone, shop.identifier);
  await page.getByRole('button', { name: /^Vendre/ }).waitFor();
  await openRoute(phone, 'DecouverteCarte');
  await page
    .getByRole('button', { name: /commerces$/ })
    .first()
    .waitFor();
  await page.waitForTimeout(2_000);
  await photograph(phone, 'crowded-map');

  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  await page.waitForTimeout(1_000);
  await page.evaluate(() => {
    const tasks: [number, number][] = [];
    Object.assign(globalThis, { tasks });
    new PerformanceObserver((list) => {
      for (const { startTime, duration } of list.getEntries()) tasks.push([Math.round(startTime), duration]);
    }).observe({ entryTypes: ['longtask'] });
  });
  for (const [right, down] of [
    [-150, 0],
    [0, -200],
    [150, 100],
    [0, 200],
  ] as const) {
    await page.mouse.move(195, 450);
    await page.mouse.down();
    await page.mouse.move(195 + right, 450 + down, { steps: 20 });
    await page.mouse.up();
    await page.waitForTimeout(2_500);
  }
  await photograph(phone, 'crowded-map-moved');
  const tasks = await page.evaluate(() => (globalThis as unknown as { tasks: [number, number][] }).tasks);
  console.info(JSON.stringify(tasks));
  expect(Math.max(0, ...tasks.map(([, duration]) => duration))).toBeLessThan(LIMIT_MS);
});
