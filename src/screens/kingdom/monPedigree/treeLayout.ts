import type { PedigreeChild, PedigreeNode } from '@/api/kingdom';

const LEVEL_HEIGHT = 118;
const TOP = 40;
/** The room of a node without children below it; no node has less. */
export const SLOT = 84;
export const ROOT_DIAMETER = 68;
export const NODE_DIAMETER = 52;

export interface Point {
  x: number;
  y: number;
}

/** One identity at its place: the centre of its circle on the canvas. */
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

/** From the centre of a sponsor to that of whom they sponsored. */
export interface PedigreeEdge {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
}

export interface Branches {
  rootId: string;
  /** What has been read so far, by identity. */
  records: ReadonlyMap<string, PedigreeNode>;
  open: ReadonlySet<string>;
}

export interface TreeLayout {
  /** Children before their sponsor. */
  nodes: PedigreeNodeLayout[];
  edges: PedigreeEdge[];
}

/** Places everybody in the open branches. Whom the data name twice stands where they were met first. */
export function layoutTree({ rootId, records, open }: Branches): TreeLayout {
  const nodes: PedigreeNodeLayout[] = [];
  const edges: PedigreeEdge[] = [];
  const placed = new Set([rootId]);

  /** `entry` is what the sponsor's record says; nobody sponsored the root. Returns the width that the branch takes. */
  function place(id: string, entry: PedigreeChild | null, depth: number, left: number): number {
    const record = records.get(id);
    const isExpanded = open.has(id);
    let right = left;
    let firstCentre = left + SLOT / 2;
    let lastCentre = firstCentre;
    const children: PedigreeNodeLayout[] = [];
    for (const child of (isExpanded && record?.children) || []) {
      if (placed.has(child.identityId)) continue;
      placed.add(child.identityId);
      const width = place(child.identityId, child, depth + 1, right);
      lastCentre = right + width / 2;
      if (right === left) firstCentre = lastCentre;
      children.push(nodes[nodes.length - 1]!);
      right += width;
    }
    const x = (firstCentre + lastCentre) / 2;
    const y = depth * LEVEL_HEIGHT + TOP;
    for (const child of children) edges.push({ x1: x, y1: y, x2: child.x, y2: child.y });

    const known = entry ?? record;
    const godchildCount = record?.children.length ?? entry?.godchildCount ?? 0;
    nodes.push({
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
      isExpanded,
    });
    return Math.max(right - left, SLOT);
  }

  place(rootId, null, 0, 0);
  return { nodes, edges };
}
