import { getDatabase, type Tx } from '@/db/connection';

/** How long one turn may hold the database: a sale made meanwhile waits no longer. */
const TURN_MS = 40;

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
  while (!next.done) {
    await transaction(async (tx) => {
      await check();
      const end = Date.now() + TURN_MS;
      while (!next.done && Date.now() < end) {
        await next.value(tx);
        next = remaining.next();
      }
    });
    await letOthersWork();
  }
}

/** Touches, timers and drawing wait for the end of the running task. */
const letOthersWork = () => new Promise((resolve) => setTimeout(resolve, 0));
