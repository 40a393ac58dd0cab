import { getDatabase, type Tx } from '@/db/connection';
import { writeAsSync } from '@/db/syncQueue';
import { waitInFront } from '@/services/inTime';

/** How long one turn should hold the database: a sale made meanwhile waits no longer. */
const TURN_MS = 50;
/** The part of it that goes into the steps; the rest goes into the commit, by how slow the storage is. */
const LEAST_STEPS_MS = 15;
/** The same while nobody waits, as during a first sign-in: most of the time would otherwise go into commits. */
const ALONE_MS = 200;

export type Step = (tx: Tx) => Promise<void>;

/** Asked inside each turn, before it writes; it throws when the work has lost its reason. */
type Check = () => Promise<void>;

/**
 * Runs small steps in transactions that each take as many as fit in a short time. Every commit waits for the
 * phone's storage, so one step per transaction would be as wrong as all of them in one. References are not checked: some
 * rows name what comes or goes after them.
 */
export async function inShortTurns(steps: Iterable<Step>, check: Check): Promise<void> {
  const db = await getDatabase();
  const remaining = steps[Symbol.iterator]();
  let next = remaining.next();
  let stepsMs = TURN_MS / 2;
  while (!next.done) {
    // Never by the time of day: a phone that finds a line again may set its clock back by hours.
    let start = 0;
    let spent = 0;
    await db.transactionWithoutForeignKeys(async (tx) => {
      await check();
      writeAsSync(tx);
      start = performance.now();
      for (let until = stepsMs; !next.done; ) {
        await next.value(tx);
        next = remaining.next();
        spent = performance.now() - start;
        if (spent < until) continue;
        await letOthersWork();
        if (db.isAwaited() || spent > ALONE_MS) return;
        until = spent + stepsMs;
      }
    });
    const commitMs = performance.now() - start - spent;
    stepsMs = Math.max(LEAST_STEPS_MS, TURN_MS - commitMs);
  }
}

/** Touches, timers and drawing wait for the end of the running task. */
export const letOthersWork = () => new Promise<void>((resolve) => waitInFront(0, resolve));
