import { Accuracy, getCurrentPositionAsync, requestForegroundPermissionsAsync } from 'expo-location';
import type { GeoPoint } from './mapTypes';

export type PositionFix = { outcome: 'found'; point: GeoPoint } | { outcome: 'refused' | 'missing' };

/** Indoors, or with location turned off, a phone may look for ever. */
const LONGEST_SEARCH_MS = 15_000;

/** Asks the user once, then reads where the phone is now. `best` takes longer and is good to a few metres. */
export async function findPosition(accuracy: 'usual' | 'best' = 'usual'): Promise<PositionFix> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    const { granted } = await requestForegroundPermissionsAsync();
    if (!granted) return { outcome: 'refused' };
    const tooLong = new Promise<null>((resolve) => {
      timer = setTimeout(resolve, LONGEST_SEARCH_MS, null);
    });
    const search = getCurrentPositionAsync({
      accuracy: accuracy === 'best' ? Accuracy.BestForNavigation : Accuracy.Balanced,
    });
    const position = await Promise.race([search, tooLong]);
    if (!position) return { outcome: 'missing' };
    const { latitude, longitude } = position.coords;
    return { outcome: 'found', point: { latitude, longitude } };
  } catch {
    return { outcome: 'missing' };
  } finally {
    clearTimeout(timer);
  }
}
