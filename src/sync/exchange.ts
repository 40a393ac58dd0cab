import { httpTransport } from './httpTransport';
import { pullAnew } from './pull';
import { runSyncCycle } from './pushPass';

/**
 * Sends what waits and receives what others wrote, after the server was asked to write something itself. Never throws:
 * resolves to whether the records are now as they were at the server when this was called, or later.
 */
export async function exchange(businessId: string, userId: string): Promise<boolean> {
  await runSyncCycle(httpTransport).catch(() => {});
  return pullAnew(businessId, userId).then(
    ({ success }) => success,
    () => false,
  );
}
