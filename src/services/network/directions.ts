import { openAddress } from '@/platform/links';
import type { GeoPoint } from '@/platform/mapTypes';

/** The page of an outside map service with the way to a place; null when the app was built without such a service. */
export function directionsTo({ latitude, longitude }: GeoPoint): string | null {
  const service = process.env.EXPO_PUBLIC_DIRECTIONS_URL;
  return service ? `${service}/maps/dir/?api=1&destination=${latitude},${longitude}` : null;
}

/** Shows the way in whatever app of the phone does that; without one nothing happens. */
export function openDirections(point: GeoPoint): void {
  const place = `${point.latitude},${point.longitude}`;
  openAddress(directionsTo(point) ?? `geo:${place}?q=${place}`).catch(() => {});
}
