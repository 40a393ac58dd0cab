import type { GeoPoint, MapArea } from '@/platform/mapTypes';

/** To the decimetre: sums of degrees aren't exact in binary, and 0.05 may come out as a little more. */
const rounded = (degrees: number): number => Number(degrees.toFixed(6));

/** The part of the world that reaches as far from a point on each side. */
export const areaAround = ({ latitude, longitude }: GeoPoint, high: number, wide = high): MapArea => ({
  minLatitude: rounded(latitude - high),
  maxLatitude: rounded(latitude + high),
  minLongitude: rounded(longitude - wide),
  maxLongitude: rounded(longitude + wide),
});

/** What a map of this size, in points, shows around a point. */
export function areaSeen(center: GeoPoint, zoom: number, size: { width: number; height: number }): MapArea {
  const degreesPerPoint = 360 / 512 / 2 ** zoom;
  const narrowing = Math.cos((center.latitude * Math.PI) / 180);
  return areaAround(
    center,
    (size.height / 2) * degreesPerPoint * narrowing,
    (size.width / 2) * degreesPerPoint,
  );
}

export const isIn = (area: MapArea, { latitude, longitude }: GeoPoint): boolean =>
  latitude >= area.minLatitude &&
  latitude <= area.maxLatitude &&
  longitude >= area.minLongitude &&
  longitude <= area.maxLongitude;

/** Whether a place is in the middle half of what the map shows, from its lower to its upper edge. */
export const isInMiddle = ({ minLatitude, maxLatitude }: MapArea, { latitude }: GeoPoint): boolean =>
  Math.abs(latitude - (minLatitude + maxLatitude) / 2) < (maxLatitude - minLatitude) / 4;

/** An area with a strip of so many degrees all around. */
export const widen = (area: MapArea, degrees: number): MapArea => ({
  minLatitude: rounded(area.minLatitude - degrees),
  maxLatitude: rounded(area.maxLatitude + degrees),
  minLongitude: rounded(area.minLongitude - degrees),
  maxLongitude: rounded(area.maxLongitude + degrees),
});

const EDGES = ['minLatitude', 'maxLatitude', 'minLongitude', 'maxLongitude'] as const;

export const isWhole = (area: MapArea): boolean => EDGES.every((edge) => Number.isFinite(area[edge]));

/** How far, in degrees, the map may drift before it asks again. */
export const FAR = 0.05;

/** Whether an edge has moved far. */
export const isElsewhere = (area: MapArea, before: MapArea): boolean =>
  EDGES.some((edge) => rounded(Math.abs(area[edge] - before[edge])) > FAR);

/** Whether a map shows just the place that it was opened at. */
export const isCenteredAt = (area: MapArea, { latitude, longitude }: GeoPoint): boolean =>
  Math.abs((area.minLatitude + area.maxLatitude) / 2 - latitude) < 0.001 &&
  Math.abs((area.minLongitude + area.maxLongitude) / 2 - longitude) < 0.001;
