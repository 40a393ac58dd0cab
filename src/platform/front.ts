import { AppState } from 'react-native';

// Behind another app, Android stops the timers of this one, and may end it at any moment.

export const isInFront = (): boolean => AppState.currentState !== 'background';

/** Calls back when the app gets behind another one, and when it comes back. Returns how to stop. */
export function onFrontChange(listener: (isInFront: boolean) => void): () => void {
  const changes = AppState.addEventListener('change', (state) => {
    if (state !== 'inactive') listener(state !== 'background');
  });
  return () => changes.remove();
}
