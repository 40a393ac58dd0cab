import Supercluster from 'supercluster';
import type { DiscoveredBusiness } from '@/api/discovery';
import type { TextKey } from '@/i18n/texts';
import type { GeoPoint, MapArea } from '@/platform/mapTypes';
import { isIn, widen } from './areas';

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
  count: number;
  /** How close one has to come for it to part. */
  findPartingZoom: () => number;
}

export interface ShownPins {
  alone: DiscoveredBusiness[];
  groups: PinGroup[];
}

/** Gives what a map of these businesses marks in the area that it shows. */
export function pinFinder(
  businesses: readonly DiscoveredBusiness[],
): (area: MapArea, zoom: number) => ShownPins {
  // Kept while only the area changes: on a cheap phone the groups of a large town take a while.
  let grouped: Grouped | null = null;
  return (area, zoom) => {
    // The label of a pin stands away from its point.
    const around = widen(area, (area.maxLatitude - area.minLatitude) / 10);
    const shown = businesses.filter((business) => isIn(around, business));
    if (shown.length <= MOST_ALONE) return { alone: shown, groups: [] };
    const level = Math.max(0, Math.floor(zoom));
    // All of them, so that a group stays the same while the map moves over it.
    if (grouped?.level !== level) grouped = groupAt(businesses, level);
    return readGroups(grouped, around);
  };
}

interface Grouped {
  level: number;
  index: Supercluster<{ business: DiscoveredBusiness }>;
}

/** The groups of one zoom alone: those of all others would take several times as long. */
function groupAt(businesses: readonly DiscoveredBusiness[], level: number): Grouped {
  const index: Grouped['index'] = new Supercluster({ radius: GROUP_RADIUS, minZoom: level, maxZoom: level });
  index.load(
    businesses.map((business) => ({
      type: 'Feature',
      geometry: { type: 'Point', coordinates: [business.longitude, business.latitude] },
      properties: { business },
    })),
  );
  return { level, index };
}

function readGroups({ index, level }: Grouped, area: MapArea): ShownPins {
  const pins: ShownPins = { alone: [], groups: [] };
  const { minLongitude, minLatitude, maxLongitude, maxLatitude } = area;
  const found = index.getClusters([minLongitude, minLatitude, maxLongitude, maxLatitude], level);
  for (const { properties, geometry } of found) {
    if (!('cluster' in properties)) {
      pins.alone.push(properties.business);
      continue;
    }
    const { cluster_id: id, point_count: count } = properties;
    const [longitude, latitude] = geometry.coordinates as [number, number];
    const findPartingZoom = () => {
      const members = index.getLeaves(id, count).map((leaf) => leaf.properties.business);
      let closer = level + 1;
      while (closer < CLOSEST_ZOOM && countGroups(members, closer) === 1) closer++;
      return closer;
    };
    pins.groups.push({ latitude, longitude, count, findPartingZoom });
  }
  return pins;
}

const countGroups = (businesses: readonly DiscoveredBusiness[], level: number): number =>
  groupAt(businesses, level).index.getClusters([-180, -90, 180, 90], level).length;
