import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

/** For what a screen that stays open can't hear of otherwise, such as the next day. */
export function useReturnToApp(onReturn: () => void): void {
  const returned = useEffectEvent(onReturn);
  useEffect(() => {
    const changes = AppState.addEventListener('change', (state) => {
      if (state === 'active') returned();
    });
    return () => changes.remove();
  }, []);
}
