import { signIn } from '../tests/journeys/support/people';
import { closeWorld, openPhone } from '../tests/journeys/support/world';
import type { FullShop } from './fullShop';
import { limitLine, SLOW_LINE } from './phone';
import { OWNER, openFullService } from './sellersPhone';

/** On the slow line most of the time goes into the records' way. */
const HOUR_MS = 3_600_000;

/** Prints how long the owner of the full shop waits on a new phone until they can sell, at full speed. */
export async function measureFirstSignIn(shop: FullShop): Promise<void> {
  await openFullService(shop);
  for (const [line, bytesPerSecond] of [
    ['a fast line', -1],
    ['1 Mbit/s', SLOW_LINE],
  ] as const) {
    const phone = await openPhone();
    const devtools = await phone.page.context().newCDPSession(phone.page);
    await limitLine(devtools, bytesPerSecond);
    const start = performance.now();
    await signIn(phone, OWNER);
    await phone.page.getByRole('button', { name: /^Vendre/ }).waitFor({ timeout: HOUR_MS });
    const seconds = (performance.now() - start) / 1000;
    console.log(`${`First sign-in on ${line}`.padEnd(48)}${seconds.toFixed(1).padStart(8)} s`);
    await phone.close();
  }
  await closeWorld();
}
