import { httpTransport } from './httpTransport';
import { runSyncCycle } from './pushPass';

/** Sends what waits to the server, beside whatever the screen does next. What fails is sent again later. */
export function startPush(): void {
  runSyncCycle(httpTransport).catch(() => {});
}
