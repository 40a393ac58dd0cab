import { onQueued } from '@/db/syncQueue';
import { isInFront, onFrontChange } from '@/platform/front';
import { millisecondsSincePass, type SyncTransport, startPass } from './pushPass';

/** What belongs together is written within moments, and leaves in one pass. */
const QUIET_MS = 300;
/** Two phones that correct each other would otherwise do so without a pause. */
const LEAST_PAUSE_MS = 10_000;

/** Sends by itself what is written from now on. */
export function sendWhatIsWritten(transport: SyncTransport, quietMs = QUIET_MS): void {
  let written: ReturnType<typeof setTimeout> | undefined;
  let corrected: ReturnType<typeof setTimeout> | undefined;

  const send = () => {
    clearTimeout(written);
    clearTimeout(corrected);
    corrected = undefined;
    startPass(transport);
  };
  const sendCorrections = () => {
    const pause = LEAST_PAUSE_MS - millisecondsSincePass();
    if (pause > 0) corrected = setTimeout(sendCorrections, pause);
    else send();
  };

  onQueued((by) => {
    if (by === 'sync') {
      corrected ??= setTimeout(sendCorrections, quietMs);
    } else if (isInFront()) {
      clearTimeout(written);
      written = setTimeout(send, quietMs);
    } else send();
  });
  // Whoever records a sale and pockets the phone may lose it.
  onFrontChange((isShown) => {
    if (!isShown) send();
  });
}
