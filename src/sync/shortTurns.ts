import { getDatabase, type Tx } from '@/db/connection';

/** How long one turn should hold the database: a sale made meanwhile waits no longer. */
const TURN_MS = 50;
/** The part of it that goes into the steps; the rest goes into the commit, by how slow the storage is. */
const LEAST_STEPS_MS = 15;

export type Step = (tx: Tx) => Promise<void>;

interface Turns {
  /** Asked inside each turn, before it writes; it throws when the work has lost its reason. */
  check: () => Promise<void>;
  foreignKeys?: boolean;
}

/**
 * Runs small steps in transactions that each take as many as fit in a short time. Every commit waits for the
 * phone's storage, so one step per transaction would be as wrong as all of them in one.
 */
export async function inShortTurns(
  steps: Iterable<Step>,
  { check, foreignKeys = true }: Turns,
): Promise<void> {
  const db = await getDatabase();
  const transaction = foreignKeys ? db.transaction : db.transactionWithoutForeignKeys;
  const remaining = steps[Symbol.iterator]();
  let next = remaining.next();
  let stepsMs = TURN_MS / 2;
  while (!next.done) {
    // Never by the time of day: a phone that finds a line again may set its clock back by hours.
    let start = 0;
    await transaction(async (tx) => {
      await check();
      start = performance.now();
      do {
        await next.value(tx);
        next = remaining.next();
      } while (!next.done && performance.now() < start + stepsMs);
    });
    const turnMs = performance.now() - start;
    stepsMs = Math.min(TURN_MS, Math.max(LEAST_STEPS_MS, (stepsMs * TURN_MS) / turnMs));
    await letOthersWork();
  }
}

/** Touches, timers and drawing wait for the end of the running task. */
export const letOthersWork = () => new Promise((resolve) => setTimeout(resolve, 0));
