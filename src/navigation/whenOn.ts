import { navigationRef } from './navigationRef';

/** Looks now, and whenever the person goes to another screen. */
export function whenTrue(isTrue: () => boolean): Promise<void> {
  return new Promise((resolve) => {
    const look = () => {
      if (!isTrue()) return;
      stop();
      resolve();
    };
    const stop = navigationRef.addListener('state', look);
    look();
  });
}

/** Waits until the person stands on one of these screens or tabs. */
export const whenOn = (screens: readonly string[]): Promise<void> =>
  whenTrue(() => navigationRef.isReady() && screens.includes(navigationRef.getCurrentRoute()?.name ?? ''));
