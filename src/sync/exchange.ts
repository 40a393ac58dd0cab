import { httpTransport } from './httpTransport';
import { pullAnew } from './pull';
import { runSyncCycle } from './pushPass';

/** Sends what waits and receives what others wrote, after the server was asked to write something itself. Never throws. */
export async function exchange(businessId: string, userId: string): Promise<void> {
  await runSyncCycle(httpTransport).catch(() => {});
  await pullAnew(businessId, userId).catch(() => {});
}
