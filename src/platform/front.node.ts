import type * as phone from './front';

let isShown = true;
const listeners = new Set<(isInFront: boolean) => void>();

export const isInFront: typeof phone.isInFront = () => isShown;

export const onFrontChange: typeof phone.onFrontChange = (listener) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};

/** Puts the app behind another one, as a test does it. */
export function putAway(): void {
  isShown = false;
  for (const listener of [...listeners]) listener(false);
}

export function comeBack(): void {
  isShown = true;
  for (const listener of [...listeners]) listener(true);
}
