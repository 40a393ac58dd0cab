import { getDatabase } from '@/db/connection';
import { isInFront } from '@/platform/front';
import { waitInFront } from './inTime';

/** Whoever opens the app presses something within moments, and then the next thing. */
const CALM_MS = 3_000;
const LONGEST_WAIT_MS = 10_000;
const LOOK_EVERY_MS = 250;

let calm: Promise<void> = Promise.resolve();

/**
 * For what nobody waits for: after a start, it begins once no screen has asked for records for a while. Later, and behind
 * another app, that is at once.
 */
export const whenCalm = (): Promise<void> => calm;

/** Call it when the app starts. */
export function noteStart(): void {
  calm = untilCalm().catch(() => {});
}

async function untilCalm(): Promise<void> {
  const db = await getDatabase();
  const latest = performance.now() + LONGEST_WAIT_MS;
  while (isInFront() && performance.now() < Math.min(latest, db.lastAskedAt() + CALM_MS)) {
    await new Promise<void>((resolve) => waitInFront(LOOK_EVERY_MS, resolve));
  }
}
