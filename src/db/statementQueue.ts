import type { SqliteConnection, SqlValue } from '@/platform/sqliteTypes';

/** What statements run on: the shared connection, or the handle of a block that has its turn. */
export interface Tx {
  /** Runs a script of one or more statements. */
  exec(sql: string): Promise<void>;
  run(sql: string, params?: readonly SqlValue[]): Promise<{ changes: number }>;
  first<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row | null>;
  all<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row[]>;
}

export interface Database extends Tx {
  /** Runs the block as one transaction: all of its statements count, or none. */
  transaction<T>(work: (tx: Tx) => Promise<T>): Promise<T>;
  /** A transaction during which references are not checked: they can't be switched off inside one. */
  transactionWithoutForeignKeys<T>(work: (tx: Tx) => Promise<T>): Promise<T>;
  /**
   * Goes through a transaction that is likely to come: it reads, but what it would write is only made ready. A cheap phone
   * takes as long for the first of each statement as for the work itself.
   */
  rehearse(work: (tx: Tx) => Promise<unknown>): Promise<void>;
  /** Whether somebody waits for their turn: whoever has it for long should end it. */
  isAwaited(): boolean;
  /** When somebody last asked for a turn, on the clock of `performance.now()`. */
  lastAskedAt(): number;
  /** Lets go of the file at its turn. Whoever still asks afterwards gets an error. */
  close(): Promise<void>;
}

/** The work that has its turn. */
interface Block {
  /** Ends once its transaction is open. */
  begun: Promise<void>;
  /** Ends once all is answered that it has asked for until now. */
  answered: Promise<void>;
}

const STUCK_MS = 10_000;
/** A statement that changes nothing. */
const IS_QUESTION = /^\s*select\b/i;
/** On a slow phone a block may really need that long: there, waiting is only logged. */
const failsWhenStuck = typeof __DEV__ === 'undefined' || __DEV__;

/**
 * Gives statements and blocks of one connection their turns, first come, first served, so that no
 * statement lands in a transaction it does not belong to.
 */
export function queueStatements(connection: SqliteConnection, onError: (error: unknown) => void): Database {
  let last: Promise<unknown> = Promise.resolve();
  let runningBlock: Block | null = null;
  let waiting = 0;
  let askedAt = performance.now();

  async function attempt<T>(operation: () => Promise<T>): Promise<T> {
    try {
      return await operation();
    } catch (error) {
      onError(error);
      throw error;
    }
  }

  function turn<T>(name: string, work: () => Promise<T>): Promise<T> {
    const before = last;
    const myTurn = runningBlock ? Promise.race([before, stuck(name, runningBlock, before)]) : before;
    waiting++;
    askedAt = performance.now();
    const result = myTurn
      .finally(() => {
        waiting--;
      })
      .then(work);
    last = before.then(() => result.catch(() => {}));
    return result;
  }

  /** A statement sent from inside a block to the shared handle waits for itself: say so. */
  function stuck(name: string, block: Block, before: Promise<unknown>): Promise<never> {
    return new Promise((_, reject) => {
      const timer = setTimeout(() => {
        if (runningBlock !== block) return;
        const message = `[DB] 10 s behind one block; from inside it, use its own handle: ${name}`;
        if (failsWhenStuck) reject(new Error(message));
        else console.warn(message);
      }, STUCK_MS);
      void before.then(() => clearTimeout(timer));
    });
  }

  const direct = statementsOn((_sql, operation) => attempt(operation));

  function statementsOn(send: <T>(sql: string, operation: () => Promise<T>) => Promise<T>): Tx {
    return {
      exec: (sql) => send(sql, () => connection.exec(sql)),
      run: (sql, params = []) => send(sql, () => connection.run(sql, [...params])),
      first: (sql, params = []) => send(sql, () => connection.first(sql, [...params])),
      all: (sql, params = []) => send(sql, () => connection.all(sql, [...params])),
    };
  }

  function exclusive<T>(work: (tx: Tx, block: Block) => Promise<T>): Promise<T> {
    return turn('a block', async () => {
      const block: Block = { begun: Promise.resolve(), answered: Promise.resolve() };
      runningBlock = block;
      const tx = statementsOn(async (sql, operation) => {
        if (runningBlock !== block) throw new Error(`The block of this statement has ended: ${sql}`);
        // Nobody else writes meanwhile, so the answer is the same: one trip to the other thread less to wait for.
        const ready = IS_QUESTION.test(sql) ? Promise.resolve() : block.begun;
        const answer = ready.then(() => attempt(operation));
        const { answered } = block;
        block.answered = answer.then(
          () => answered,
          () => answered,
        );
        return answer;
      });
      try {
        return await work(tx, block);
      } finally {
        runningBlock = null;
      }
    });
  }

  async function allOrNothing<T>(tx: Tx, block: Block, work: (tx: Tx) => Promise<T>): Promise<T> {
    block.begun = direct.exec('BEGIN');
    try {
      // Whatever the work does, it isn't over before this is.
      const [result] = await Promise.all([work(tx), block.begun]);
      await direct.exec('COMMIT');
      return result;
    } catch (error) {
      // What the work has asked for side by side, or still asks for, would count after all.
      runningBlock = null;
      await block.begun.catch(() => {});
      await block.answered;
      // SQLite has already rolled back after some errors; the first error is the one to report.
      await direct.exec('ROLLBACK').catch(() => {});
      throw error;
    }
  }

  const shared = statementsOn((sql, operation) => turn(sql, () => attempt(operation)));

  return {
    ...shared,
    transaction: (work) => exclusive((tx, block) => allOrNothing(tx, block, work)),
    transactionWithoutForeignKeys: (work) =>
      exclusive(async (tx, block) => {
        await direct.exec('PRAGMA foreign_keys = OFF');
        try {
          return await allOrNothing(tx, block, work);
        } finally {
          await direct.exec('PRAGMA foreign_keys = ON');
        }
      }),
    async rehearse(work) {
      const run = async (sql: string) => {
        await turn(sql, () => attempt(() => connection.prepare(sql)));
        return { changes: 0 };
      };
      await work({ ...shared, run, exec: async () => {} });
    },
    isAwaited: () => waiting > 0,
    lastAskedAt: () => askedAt,
    close: () => turn('closing', () => connection.close()),
  };
}
