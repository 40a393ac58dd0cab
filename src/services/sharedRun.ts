/** After this long a run counts as stuck, and the next caller no longer waits for it. */
const LONGEST_RUN_MS = 10 * 60_000;

interface Run {
  startedAt: number;
  result: Promise<unknown>;
}

const runs = new Map<string, Run>();

const timeLeft = (run: Run): number => run.startedAt + LONGEST_RUN_MS - performance.now();

/** Does the work once at a time for each key: who comes while it runs gets that run's result. */
export function shareRun<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
  const running = runs.get(key);
  if (running && timeLeft(running) > 0) return running.result as Promise<Result>;
  const result = work().finally(() => {
    if (runs.get(key) === run) runs.delete(key);
  });
  const run: Run = { startedAt: performance.now(), result };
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
    const timer = setTimeout(resolve, timeLeft(run));
    const end = () => {
      clearTimeout(timer);
      resolve();
    };
    run.result.then(end, end);
  });
