import Supercluster from 'supercluster';
import type { DiscoveredBusiness } from '@/api/discovery';
import type { TextKey } from '@/i18n/texts';
import type { GeoPoint, MapArea } from '@/platform/mapTypes';

interface PinKind {
  color: string;
  size: number;
  legend: TextKey;
}

/** In the order in which a business is tried for them, and of the legend. */
export const PIN_KINDS = {
  certified: { color: '#0F6E56', size: 30, legend: 'decouverteCarte.legendCertified' },
  active: { color: '#5DCAA5', size: 26, legend: 'decouverteCarte.legendActive' },
  other: { color: '#9C9A94', size: 22, legend: 'decouverteCarte.legendInactive' },
} satisfies Record<string, PinKind>;

function kindOf({ badges }: DiscoveredBusiness): PinKind {
  if (badges?.certified) return PIN_KINDS.certified;
  return badges?.boutiqueActive ? PIN_KINDS.active : PIN_KINDS.other;
}

export const pinColor = (business: DiscoveredBusiness): string => kindOf(business).color;
export const pinSize = (business: DiscoveredBusiness): number => kindOf(business).size;

/** So many pins can still be told apart, and cost a cheap phone little. */
const MOST_ALONE = 50;
/** Pins nearer to each other than this, in points, go into one group. */
const GROUP_RADIUS = 80;
const CLOSEST_ZOOM = 20;

/** Businesses too many or too close to each other to be shown one by one. */
export interface PinGroup extends GeoPoint {
  key: string;
  members: DiscoveredBusiness[];
}

export interface ShownPins {
  alone: DiscoveredBusiness[];
  groups: PinGroup[];
}

/** What a map that shows this area marks there. */
export function findPins(businesses: readonly DiscoveredBusiness[], area: MapArea, zoom: number): ShownPins {
  const around = widen(area);
  const shown = businesses.filter((business) => isIn(around, business));
  if (shown.length <= MOST_ALONE) return { alone: shown, groups: [] };

  // All of them, so that a group stays the same while the map moves over it.
  const { index, level } = groupAt(businesses, zoom);
  const { minLongitude, minLatitude, maxLongitude, maxLatitude } = around;
  const pins: ShownPins = { alone: [], groups: [] };
  for (const { id, properties, geometry } of index.getClusters(
    [minLongitude, minLatitude, maxLongitude, maxLatitude],
    level,
  )) {
    if (!('cluster' in properties)) {
      pins.alone.push(properties.business);
      continue;
    }
    const [longitude, latitude] = geometry.coordinates as [number, number];
    const leaves = index.getLeaves(properties.cluster_id, Number.POSITIVE_INFINITY);
    const members = leaves.map((leaf) => leaf.properties.business);
    pins.groups.push({ key: `${level} ${id}`, latitude, longitude, members });
  }
  return pins;
}

/** How close one has to come for a group to part. */
export function findPartingZoom({ members }: PinGroup, zoom: number): number {
  let closer = Math.floor(zoom) + 1;
  while (closer < CLOSEST_ZOOM && countGroups(members, closer) === 1) closer++;
  return closer;
}

function countGroups(members: readonly DiscoveredBusiness[], zoom: number): number {
  const { index, level } = groupAt(members, zoom);
  return index.getClusters([-180, -90, 180, 90], level).length;
}

/** The groups of one zoom alone: those of all others would take several times as long. */
function groupAt(businesses: readonly DiscoveredBusiness[], zoom: number) {
  const level = Math.max(0, Math.floor(zoom));
  const index = new Supercluster<{ business: DiscoveredBusiness }>({
    radius: GROUP_RADIUS,
    minZoom: level,
    maxZoom: level,
  });
  index.load(
    businesses.map((business) => ({
      type: 'Feature',
      geometry: { type: 'Point', coordinates: [business.longitude, business.latitude] },
      properties: { business },
    })),
  );
  return { index, level };
}

export const isIn = (area: MapArea, { latitude, longitude }: GeoPoint): boolean =>
  latitude >= area.minLatitude &&
  latitude <= area.maxLatitude &&
  longitude >= area.minLongitude &&
  longitude <= area.maxLongitude;

/** A little more than what is seen: the label of a pin stands away from its point. */
function widen({ minLatitude, maxLatitude, minLongitude, maxLongitude }: MapArea): MapArea {
  const [high, wide] = [(maxLatitude - minLatitude) / 10, (maxLongitude - minLongitude) / 10];
  return {
    minLatitude: minLatitude - high,
    maxLatitude: maxLatitude + high,
    minLongitude: minLongitude - wide,
    maxLongitude: maxLongitude + wide,
  };
}
