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
 * Asks the user once, then reads where the phone is now. The usual search takes an area for a place: enough for what is
 * near. `quick` tells them apart, and `exact` looks once more where there is only an area, which takes up to twice as long.
 * `best` is good to a few metres.
 */
export async function findPosition(
  wanted: 'usual' | 'quick' | 'exact' | 'best' = 'usual',
): Promise<PositionFix> {
  try {
    const { granted, android } = await requestForegroundPermissionsAsync();
    if (!granted) return { outcome: 'refused' };
    // Whoever allows only this gets no other place, however long the phone looks, and whatever accuracy it claims.
    const isApproximate = android?.accuracy === 'coarse';
    let coords = await locate(wanted === 'best' ? Accuracy.BestForNavigation : Accuracy.Balanced);
    if (wanted === 'exact' && coords && isRough(coords) && !isApproximate) {
      coords = (await locate(Accuracy.BestForNavigation)) ?? coords;
    }
    if (!coords) return { outcome: 'missing' };
    const { latitude, longitude } = coords;
    const outcome = wanted !== 'usual' && (isApproximate || isRough(coords)) ? 'rough' : 'found';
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
