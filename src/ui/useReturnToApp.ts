import { useEffect, useEffectEvent } from 'react';
import { onFrontChange } from '@/platform/front';

/** For what a screen that stays open can't hear of otherwise, such as the next day. */
export function useReturnToApp(onReturn: () => void): void {
  const returned = useEffectEvent(onReturn);
  useEffect(
    () =>
      onFrontChange((isShown) => {
        if (isShown) returned();
      }),
    [],
  );
}
