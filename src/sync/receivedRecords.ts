import { useState, useSyncExternalStore } from 'react';

let received = 0;
const listeners = new Set<() => void>();

/** Called by the pull for the records that it has stored. */
export function noteReceived(count: number): void {
  received += count;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** How many records have come since the component that asks was first drawn. */
export function useReceivedRecords(): number {
  const [before] = useState(() => received);
  return useSyncExternalStore(subscribe, () => received) - before;
}
