import { AppState } from 'react-native';

// Behind another app, Android stops the timers of this one, and may end it at any moment.

export const isInFront = (): boolean => AppState.currentState !== 'background';

/** Returns how to stop listening. */
export function onLeavingFront(listener: () => void): () => void {
  const changes = AppState.addEventListener('change', (state) => {
    if (state === 'background') listener();
  });
  return () => changes.remove();
}

/** `setTimeout` for work that goes on behind another app: there, the wait is over at once. Returns how to end it. */
export function waitInFront(milliseconds: number, then: () => void): () => void {
  if (!isInFront()) {
    then();
    return () => {};
  }
  const end = () => {
    clearTimeout(timer);
    stopListening();
  };
  const over = () => {
    end();
    then();
  };
  const timer = setTimeout(over, milliseconds);
  const stopListening = onLeavingFront(over);
  return end;
}
