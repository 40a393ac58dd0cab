import { loadSession } from '@/api/sessionStorage';
import { onFrontChange } from '@/platform/front';
import { getSignedInUser } from '@/services/accounts/users';
import { whenCalm } from '@/services/calm';
import { checkDeposits } from '@/services/sales/refundedDeposits';
import { bookOpenOrders } from '@/services/shop/boughtOrders';
import { PULL_EVERY_MS } from './justSent';
import { noteReturn } from './moments';
import { pullForUser, pullFromServer } from './pull';
import { runSyncCycle, type SyncTransport } from './pushPass';
import { getSyncStatus, refreshSyncStatus } from './status';
import { sendWhatIsWritten } from './written';

const OFFLINE_RETRY_MS = 15_000;

let started = false;
let offlineRetry: ReturnType<typeof setTimeout> | null = null;

/**
 * Keeps phone and server in step while the app runs: what is written here leaves by itself; what others have written
 * comes every minute, and whenever the app comes back to the foreground. Nothing runs at once, as the start pulls the
 * opened business itself.
 */
export function startPeriodicSync(transport: SyncTransport): void {
  if (started) return;
  started = true;
  setInterval(() => runFullCycle(transport), PULL_EVERY_MS);
  onFrontChange((isShown) => {
    if (!isShown) return;
    noteReturn();
    void runFullCycle(transport);
  });
  sendWhatIsWritten(transport);
  void whenCalm().then(refreshSyncStatus);
}

async function runFullCycle(transport: SyncTransport): Promise<void> {
  try {
    const pass = await runSyncCycle(transport);
    const worker = await pullActiveBusiness();
    if (worker) {
      await bookOpenOrders(worker.userId);
      await checkDeposits(worker.businessId, worker.userId);
    }
    if (pass.failed > 0 && getSyncStatus().offline) retrySoon(transport);
  } catch (error) {
    console.warn('[sync] cycle echoue', error);
  }
}

/** Returns for whom, when it has. */
async function pullActiveBusiness(): Promise<{ userId: string; businessId: string } | null> {
  const session = await loadSession();
  if (!session?.businessId || isStillPulling(session.token)) return null;
  const pull = { token: session.token, started: Date.now() };
  runningPulls.add(pull);
  try {
    const user = await getSignedInUser(session);
    const { businessId } = session;
    if (user) {
      return (await pullForUser(businessId, user.id)).success ? { userId: user.id, businessId } : null;
    }
    await pullFromServer(businessId);
    return null;
  } finally {
    runningPulls.delete(pull);
  }
}

const runningPulls = new Set<{ token: string | null; started: number }>();

/**
 * On a slow line a first pull outlasts the period. Another one would ask for the same again and take its share of
 * the line, and then the next. One that has not ended after ten minutes is given up.
 */
const isStillPulling = (token: string | null): boolean =>
  [...runningPulls].some((pull) => {
    const age = Date.now() - pull.started;
    return pull.token === token && age > 5_000 && age < 10 * PULL_EVERY_MS;
  });

function retrySoon(transport: SyncTransport): void {
  if (offlineRetry) return;
  offlineRetry = setTimeout(() => {
    offlineRetry = null;
    void runFullCycle(transport);
  }, OFFLINE_RETRY_MS);
}
