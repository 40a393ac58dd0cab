import { isInFront, onFrontChange } from '@/platform/front';

/** Calls back after a time. Returns how to end the wait. */
type Wait = (milliseconds: number, then: () => void) => () => void;

const wait: Wait = (milliseconds, then) => {
  const timer = setTimeout(then, milliseconds);
  return () => clearTimeout(timer);
};

/** For work that goes on behind another app, where timers stand still: there, the wait is over at once. */
export const waitInFront: Wait = (milliseconds, then) => {
  if (!isInFront()) {
    then();
    return () => {};
  }
  const end = () => {
    clearTimeout(timer);
    stopListening();
  };
  const over = () => {
    end();
    then();
  };
  const timer = setTimeout(over, milliseconds);
  const stopListening = onFrontChange((isShown) => {
    if (!isShown) over();
  });
  return end;
};

/** What the work brings, or `late` when that takes longer than somebody waits for it. The work itself goes on. */
export async function inTime<Outcome>(
  work: Promise<Outcome>,
  longestWaitMs: number,
  waitFor = wait,
): Promise<Outcome | 'late'> {
  let stopWaiting = () => {};
  const tooLong = new Promise<'late'>((resolve) => {
    stopWaiting = waitFor(longestWaitMs, () => resolve('late'));
  });
  try {
    return await Promise.race([work, tooLong]);
  } finally {
    stopWaiting();
  }
}
