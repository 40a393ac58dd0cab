import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';
import { LONGEST_PAUSE } from '@/ui/strayTap';

/** The first half of a double press has often left a screen or a step: the second would leave the sale behind it too. */
let firstHalf = 0;

/** What the phone's back key does on this screen; without a handler it leaves the screen. */
export function useBackKey(handler: (() => void) | null): void {
  const handle = useEffectEvent(() => {
    const isSecondHalf = Date.now() - firstHalf < LONGEST_PAUSE;
    firstHalf = isSecondHalf ? 0 : Date.now();
    if (isSecondHalf) return true;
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
