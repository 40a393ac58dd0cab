import { useEffect, useEffectEvent } from 'react';
import { isInFront } from '@/platform/front';

/**
 * Does something every so many milliseconds. A turn is left out while the one before still runs, as on a slow line, and
 * while the app is in the background.
 */
export function useTicks(period: number, tick: () => Promise<unknown>, isOn = true): void {
  const run = useEffectEvent(tick);
  useEffect(() => {
    if (!isOn) return;
    let running = false;
    const timer = setInterval(async () => {
      if (running || !isInFront()) return;
      running = true;
      try {
        await run();
      } catch (error) {
        console.warn('[ticks]', error);
      } finally {
        running = false;
      }
    }, period);
    return () => clearInterval(timer);
  }, [period, isOn]);
}
