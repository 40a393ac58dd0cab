import type { PedigreeChild, PedigreeNode } from '@/api/kingdom';

const LEVEL_HEIGHT = 118;
const TOP = 40;
/** The room of a node without children below it; no node has less. */
export const SLOT = 84;

export interface Point {
  x: number;
  y: number;
}

export interface Branches {
  rootId: string;
  /** What has been read so far, by identity. */
  records: ReadonlyMap<string, PedigreeNode>;
  open: ReadonlySet<string>;
}

/** Where somebody stands on the canvas. There can be thousands: what is drawn of them is told by `describeNode`. */
export interface Place extends Point {
  id: string;
  /** What the sponsor's record says of them; null for the root. */
  entry: PedigreeChild | null;
  /** A line leads there. */
  sponsor: Place | null;
}

const NOBODY: readonly PedigreeChild[] = [];

/** Places everybody in the open branches, children before their sponsor. Who is named twice is placed once. */
export function layoutTree({ rootId, records, open }: Branches): Place[] {
  const places: Place[] = [];
  const placed = new Set([rootId]);

  /** Returns the width that the branch takes. */
  function place(id: string, entry: PedigreeChild | null, sponsor: Place | null, left: number): number {
    const y = sponsor ? sponsor.y + LEVEL_HEIGHT : TOP;
    const here: Place = { id, entry, sponsor, x: left + SLOT / 2, y };
    let right = left;
    let firstCentre = here.x;
    let lastCentre = here.x;
    for (const child of (open.has(id) && records.get(id)?.children) || NOBODY) {
      if (placed.has(child.identityId)) continue;
      placed.add(child.identityId);
      const width = place(child.identityId, child, here, right);
      lastCentre = right + width / 2;
      if (right === left) firstCentre = lastCentre;
      right += width;
    }
    here.x = (firstCentre + lastCentre) / 2;
    places.push(here);
    return Math.max(right - left, SLOT);
  }

  place(rootId, null, null, 0);
  return places;
}

/** One identity as it is drawn; the point is the centre of its circle. */
export interface PedigreeNodeLayout extends Point {
  id: string;
  name: string;
  photoUri: string | null;
  isActive: boolean;
  sourceType: PedigreeNode['sourceType'];
  godchildCount: number;
  commissionGenerated: number;
  isRoot: boolean;
  hasChildrenToShow: boolean;
  isExpanded: boolean;
}

export function describeNode({ id, x, y, entry }: Place, { records, open }: Branches): PedigreeNodeLayout {
  const record = records.get(id);
  const known = entry ?? record;
  const godchildCount = record?.children.length ?? entry?.godchildCount ?? 0;
  return {
    id,
    x,
    y,
    name: entry?.name ?? record?.displayName ?? 'Toi',
    photoUri: known?.photoUri ?? null,
    isActive: known?.isActive ?? false,
    sourceType: known?.sourceType ?? 'USER',
    godchildCount,
    commissionGenerated: entry ? (record ?? entry).commissionGenerated : 0,
    isRoot: entry === null,
    hasChildrenToShow: godchildCount > 0,
    isExpanded: open.has(id),
  };
}
