/** Calls back after a time. Returns how to cancel it. */
type Wait = (milliseconds: number, then: () => void) => () => void;

const wait: Wait = (milliseconds, then) => {
  const timer = setTimeout(then, milliseconds);
  return () => clearTimeout(timer);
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
