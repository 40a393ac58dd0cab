/** A run of which nothing was heard for this long counts as stuck, and the next caller no longer waits for it. */
const LONGEST_SILENCE_MS = 10 * 60_000;

interface Run {
  heardAt: number;
  result: Promise<unknown>;
}

const runs = new Map<string, Run>();

const timeLeft = (run: Run): number => run.heardAt + LONGEST_SILENCE_MS - performance.now();

/**
 * Does the work once at a time for each key: who comes while it runs gets that run's result. What may take longer than ten
 * minutes says from time to time that it gets on.
 */
export function shareRun<Result>(
  key: string,
  work: (getsOn: () => void) => Promise<Result>,
): Promise<Result> {
  const running = runs.get(key);
  if (running && timeLeft(running) > 0) return running.result as Promise<Result>;
  const run = { heardAt: performance.now() } as Run;
  const getsOn = () => {
    run.heardAt = performance.now();
  };
  const result = work(getsOn).finally(() => {
    if (runs.get(key) === run) runs.delete(key);
  });
  run.result = result;
  runs.set(key, run);
  return result;
}

/** Waits for the work that runs now under keys that begin like this, whatever becomes of it. */
export async function whenOver(keyStart: string): Promise<void> {
  const running = [...runs].filter(([key]) => key.startsWith(keyStart));
  await Promise.all(running.map(([, run]) => untilOver(run)));
}

const untilOver = (run: Run): Promise<void> =>
  new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout>;
    const look = () => {
      if (timeLeft(run) <= 0) return resolve();
      timer = setTimeout(look, timeLeft(run));
    };
    look();
    const end = () => {
      clearTimeout(timer);
      resolve();
    };
    run.result.then(end, end);
  });
