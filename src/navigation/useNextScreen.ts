import { useEffect } from 'react';

/** Loads the code of the screen that most people open next, once this one `isShown` with what they look at first. */
export function useNextScreen(load: () => unknown, isShown = true): void {
  useEffect(() => {
    if (!isShown) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const frame = requestAnimationFrame(() => {
      // Not before this one has been drawn.
      timer = setTimeout(load);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [load, isShown]);
}
