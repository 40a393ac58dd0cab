import { useState, useSyncExternalStore } from 'react';
import { newListeners } from '@/db/listeners';

let received = 0;
const listeners = newListeners();

/** Called by the pull for the records that it has stored. */
export function noteReceived(count: number): void {
  received += count;
  listeners.tell();
}

/** How many records have come since the component that asks was first drawn. */
export function useReceivedRecords(): number {
  const [before] = useState(() => received);
  return useSyncExternalStore(listeners.add, () => received) - before;
}
