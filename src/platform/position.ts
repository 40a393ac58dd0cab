import { Accuracy, getCurrentPositionAsync, requestForegroundPermissionsAsync } from 'expo-location';
import type { GeoPoint } from './mapTypes';

/** `rough`: only the area is known. Whoever goes there would look for the door in vain. */
export type PositionFix =
  { outcome: 'found' | 'rough'; point: GeoPoint } | { outcome: 'refused' | 'missing' };

/** Indoors, or with location turned off, a phone may look for ever. */
const LONGEST_SEARCH_MS = 15_000;
/** Somebody who looks around still finds the place. */
const LARGEST_ERROR_M = 200;

/**
 * Asks the user once, then reads where the phone is now. `exact` looks once more where the usual search finds only the area.
 * `best` takes longer and is good to a few metres. The usual search takes an area for a place: enough for what is near.
 */
export async function findPosition(wanted: 'usual' | 'exact' | 'best' = 'usual'): Promise<PositionFix> {
  try {
    const { granted, android } = await requestForegroundPermissionsAsync();
    if (!granted) return { outcome: 'refused' };
    let coords = await locate(wanted === 'best' ? Accuracy.BestForNavigation : Accuracy.Balanced);
    // Whoever allows only the approximate place gets no other one, however long the phone looks.
    if (wanted === 'exact' && coords && isRough(coords) && android?.accuracy !== 'coarse') {
      coords = (await locate(Accuracy.BestForNavigation)) ?? coords;
    }
    if (!coords) return { outcome: 'missing' };
    const { latitude, longitude } = coords;
    const outcome = wanted !== 'usual' && isRough(coords) ? 'rough' : 'found';
    return { outcome, point: { latitude, longitude } };
  } catch {
    return { outcome: 'missing' };
  }
}

const isRough = ({ accuracy }: { accuracy: number | null }): boolean => (accuracy ?? 0) > LARGEST_ERROR_M;

/** Nothing when the phone can't tell in time. */
async function locate(accuracy: Accuracy) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLong = new Promise<null>((resolve) => {
    timer = setTimeout(resolve, LONGEST_SEARCH_MS, null);
  });
  const search = getCurrentPositionAsync({ accuracy }).catch(() => null);
  const position = await Promise.race([search, tooLong]);
  clearTimeout(timer);
  return position?.coords;
}
