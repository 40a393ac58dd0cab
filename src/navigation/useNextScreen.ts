import { useEffect } from 'react';

/** Loads the code of the screen that most people open next, once this one `isShown` with what they look at first. */
export function useNextScreen(load: () => unknown, isShown = true): void {
  useEffect(() => {
    if (!isShown) return;
    const timer = setTimeout(load);
    return () => clearTimeout(timer);
  }, [load, isShown]);
}
