import { getDatabase } from '@/db/connection';
import { isInFront } from '@/platform/front';
import { waitInFront } from './inTime';

interface Quiet {
  /** How long nobody has asked for records. */
  forMs: number;
  /** Some screens never stop asking. */
  atMostMs: number;
}

/** Whoever opens the app presses something within moments, and then the next thing. */
const CALM: Quiet = { forMs: 3_000, atMostMs: 10_000 };
/** Between two screens. */
const PAUSE: Quiet = { forMs: 300, atMostMs: 2_000 };
const LOOK_EVERY_MS = 100;

let calm: Promise<void> = Promise.resolve();

/**
 * For what nobody waits for: after a start, it begins once no screen has asked for records for a while. Later, and behind
 * another app, that is at once.
 */
export const whenCalm = (): Promise<void> => calm;

/** For what is wanted soon, but not before the screen that somebody is just opening. */
export const whenPaused = (): Promise<void> => untilQuiet(PAUSE).catch(() => {});

/** Call it when the app starts. */
export function noteStart(): void {
  calm = untilQuiet(CALM).catch(() => {});
}

async function untilQuiet({ forMs, atMostMs }: Quiet): Promise<void> {
  const db = await getDatabase();
  const latest = performance.now() + atMostMs;
  while (isInFront() && performance.now() < Math.min(latest, db.lastAskedAt() + forMs)) {
    await new Promise<void>((resolve) => waitInFront(LOOK_EVERY_MS, resolve));
  }
}
