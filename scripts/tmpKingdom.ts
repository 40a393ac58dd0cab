import { addDemoShop } from '../local-service/demo/shop';
import { DEMO_OWNER } from '../local-service/demo/people';
import { addManyMembers } from '../local-service/kingdom/demo';
import { findAccount } from '../local-service/accounts/accounts';
import prepareJourneys from '../tests/journeys/support/build';
import { signIn } from '../tests/journeys/support/people';
import { closeWorld, openPhone, openRoute, openService, photograph } from '../tests/journeys/support/world';

async function main() {
  prepareJourneys();
  const { db } = await openService();
  await addDemoShop(db);
  const count = Number(process.argv[2] ?? 0);
  if (count) { const a = performance.now(); addManyMembers(db, count); console.log('added in', performance.now() - a); }
  const userId = findAccount(db, 'pseudo', DEMO_OWNER.pseudo)!.user_id;
  const phone = await openPhone({ deviceScaleFactor: 2, viewport: { width: 360, height: Number(process.argv[4] ?? 844) } });
  const { page } = phone;
  page.on('console', (m) => { if (m.type() === 'error') console.log('[console]', m.text()); });
  await signIn(phone, DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await page.getByRole('button', { name: /^(Vendre|Sell)/ }).waitFor();
  await openRoute(phone, 'MonPedigree', { userId });
  await page.getByRole('button', { name: 'Awa Mensah' }).waitFor();
  await page.waitForTimeout(800);
  await photograph(phone, 'tree-0');
  await page.evaluate('globalThis.__name = (f) => f');
  const cdp = await page.context().newCDPSession(page);
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: Number(process.argv[3] ?? 1) });
  await page.evaluate(() => {
    const tasks: number[] = [];
    Object.assign(globalThis, { tasks });
    new PerformanceObserver((list) => { for (const e of list.getEntries()) tasks.push(Math.round(e.startTime), e.duration); }).observe({ entryTypes: ['longtask'] });
    let last = performance.now(); const frames: number[] = []; Object.assign(globalThis, { frames });
    const tick = () => { const n = performance.now(); frames.push(n - last); last = n; requestAnimationFrame(tick); }; requestAnimationFrame(tick);
  });
  const box = (await page.getByTestId('pedigree-window').boundingBox())!;
  const touch = (type: string, x: number, y: number) => cdp.send('Input.dispatchTouchEvent', { type: type as 'touchStart', touchPoints: type === 'touchEnd' ? [] : [{ x, y }] });
  const now = (what: string) => page.evaluate('performance.now()').then((at) => console.log(what, Math.round(Number(at))));
  const drag = async (dx: number, dy: number, steps = 30) => {
    const [x, y] = [box.x + box.width / 2 - dx / 2, box.y + box.height / 2 - dy / 2];
    await touch('touchStart', x, y);
    for (let i = 1; i <= steps; i++) { await touch('touchMove', x + (dx * i) / steps, y + (dy * i) / steps); await page.waitForTimeout(16); }
    await touch('touchEnd', 0, 0);
  };
  const scrollTop = () => page.evaluate(() => Math.max(...[...document.querySelectorAll('*')].map((e) => e.scrollTop)));
  await now('first');
  await cdp.send('Profiler.enable'); await cdp.send('Profiler.start');
  await drag(-300, 0); await now('end'); await page.waitForTimeout(300); await photograph(phone, 'tree-1');
  await now('second'); await drag(0, -200); await now('end'); await page.waitForTimeout(300); await photograph(phone, 'tree-2');
  console.log('scrolled', await scrollTop());
  await now('many');
  for (let i = 0; i < 5; i++) await drag(-320, 0, 40);
  await page.waitForTimeout(500); await photograph(phone, 'tree-3');
  console.log(await page.evaluate(() => { const g = globalThis as any; return { tasks: g.tasks, worst: g.frames.sort((a: number, b: number) => b - a).slice(0, 8) }; }));
  const { profile } = await cdp.send('Profiler.stop');
  require('fs').writeFileSync('/tmp/prof.json', JSON.stringify(profile));
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await closeWorld();
}
main().catch(async (e) => { console.error(e); await closeWorld(); process.exit(1); });
