import { nowISO } from '@/db/ids';
import { isInFront } from '@/platform/front';

/** For so long after a push, another phone may push without knowing of it. */
export const SAME_MOMENT_MS = 10_000;

/** A moment from which to count. */
export interface Moment {
  measured: number;
  timeOfDay: number;
  returns: number;
}

let returns = 0;

/** Call it whenever the app comes to the foreground, before anything else: nobody knows how long the phone has slept. */
export function noteReturn(): void {
  returns++;
}

export const thisMoment = (): Moment => ({
  measured: performance.now(),
  timeOfDay: Date.parse(nowISO()),
  returns,
});

/**
 * How long ago it was; null where the phone may have slept since, for then `performance.now()` stands still. While the app
 * is open it doesn't sleep, and a time of day that jumps by hours was set: so does a phone that finds a line again.
 */
export function msSince(moment: Moment): number | null {
  if (moment.returns !== returns) return null;
  const now = thisMoment();
  const measured = now.measured - moment.measured;
  const mayHaveSlept = !isInFront() && now.timeOfDay - moment.timeOfDay > measured + SAME_MOMENT_MS;
  return mayHaveSlept ? null : measured;
}
