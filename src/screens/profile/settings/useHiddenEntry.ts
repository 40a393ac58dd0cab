import { useRef } from 'react';

const TAPS = 7;
const LONGEST_PAUSE_MS = 2000;

/** Opens what has no button: by seven taps in a row. The taps go on to whatever they meet. */
export function useHiddenEntry(open: () => void): () => false {
  const taps = useRef({ count: 0, last: 0 });
  return () => {
    const now = Date.now();
    const count = now - taps.current.last > LONGEST_PAUSE_MS ? 1 : taps.current.count + 1;
    taps.current = { count: count === TAPS ? 0 : count, last: now };
    if (count === TAPS) open();
    return false;
  };
}
