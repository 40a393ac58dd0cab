import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

/** What the phone's back key does on this screen; without a handler it leaves the screen. */
export function useBackKey(handler: (() => void) | null): void {
  const handle = useEffectEvent(() => {
    handler?.();
    return handler !== null;
  });
  useFocusEffect(
    useCallback(() => {
      const subscription = BackHandler.addEventListener('hardwareBackPress', () => handle());
      return () => subscription.remove();
    }, []),
  );
}
