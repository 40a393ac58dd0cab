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

const EDGES = ['minLatitude', 'maxLatitude', 'minLongitude', 'maxLongitude'] as const;

export const isWhole = (area: MapArea): boolean => EDGES.every((edge) => Number.isFinite(area[edge]));

/** Farther than this, in degrees, another part of the network may come into view. */
const FAR = 0.05;

/** Whether an edge has moved far. */
export const isElsewhere = (area: MapArea, before: MapArea): boolean =>
  EDGES.some((edge) => rounded(Math.abs(area[edge] - before[edge])) > FAR);

/** Whether a map shows just the place that it was opened at. */
export const isCenteredAt = (area: MapArea, { latitude, longitude }: GeoPoint): boolean =>
  Math.abs((area.minLatitude + area.maxLatitude) / 2 - latitude) < 0.001 &&
  Math.abs((area.minLongitude + area.maxLongitude) / 2 - longitude) < 0.001;
