import { useState } from 'react';

type SubmitGuard = (task: () => Promise<unknown>) => Promise<void>;

/** Runs one submission at a time: a second tap while the first still runs is dropped. A failure reaches the caller. */
export function useSubmitGuard(): SubmitGuard {
  const [guard] = useState(createSubmitGuard);
  return guard;
}

function createSubmitGuard(): SubmitGuard {
  let running = false;
  return async (task) => {
    if (running) return;
    running = true;
    try {
      await task();
    } finally {
      running = false;
    }
  };
}
