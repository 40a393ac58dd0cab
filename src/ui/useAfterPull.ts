import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useSyncExternalStore } from 'react';
import { onPulledRecords } from '@/db/pulledRecords';

/**
 * Reads again what a screen shows of the phone's records once others' have arrived. Only the screen in view does: the
 * others read when they come into view.
 */
export function useAfterPull(read: () => unknown): void {
  const readAgain = useEffectEvent(read);
  useFocusEffect(useCallback(() => onPulledRecords(() => void readAgain()), []));
}

let pulls = 0;
onPulledRecords(() => {
  pulls += 1;
});

/** The same for a focus effect that reads with `showAnswer`: a dependency that changes when others' records have arrived. */
export const usePulls = (): number => useSyncExternalStore(onPulledRecords, () => pulls);
