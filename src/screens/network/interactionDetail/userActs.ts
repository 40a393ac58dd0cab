export type UserActs = ReturnType<typeof createUserActs>;

/**
 * Keeps what the user has just done on the screen. An answer that was asked for before knows nothing of it: shown, it
 * would take the sent message away again, or offer a step that has been made.
 */
export function createUserActs() {
  let changes = 0;
  let running = 0;
  return {
    isRunning: () => running > 0,
    /** Everything that the user changes on the service goes through here. */
    act: async <Result>(task: () => Promise<Result>): Promise<Result> => {
      changes += 1;
      running += 1;
      try {
        return await task();
      } finally {
        changes += 1;
        running -= 1;
      }
    },
    /** Asks the service, and shows the answer unless the user has changed something since. */
    read: async <Answer>(
      ask: () => Promise<Answer>,
      show: (answer: Answer) => Promise<void> | void,
    ): Promise<void> => {
      const before = changes;
      const answer = await ask();
      if (changes === before) await show(answer);
    },
  };
}
