import type { PedigreeNode } from '@/api/kingdom';
import { type Branches, layoutTree, type Place, type Point } from './treeLayout';

/** The tree as far as it has been opened, and where its canvas begins in the window before anybody drags it. */
export interface PedigreeTree extends Branches {
  places: Place[];
  origin: Point;
}

/** What the user sees of the canvas while the tree changes. */
export interface View {
  /** How far the canvas has been dragged. */
  pan: Point;
  width: number;
  height: number;
}

export function plantTree(rootId: string): PedigreeTree {
  const branches = { rootId, records: new Map(), open: new Set([rootId]) };
  return { ...branches, places: layoutTree(branches), origin: { x: 0, y: 0 } };
}

export const addRecord = (tree: PedigreeTree, id: string, record: PedigreeNode, view: View): PedigreeTree =>
  change(tree, id, { records: new Map(tree.records).set(id, record) }, view);

export function toggleBranch(tree: PedigreeTree, id: string, view: View): PedigreeTree {
  const open = new Set(tree.open);
  if (!open.delete(id)) open.add(id);
  return change(tree, id, { open }, view);
}

function change(tree: PedigreeTree, id: string, news: Partial<Branches>, view: View): PedigreeTree {
  const branches = { ...tree, ...news };
  const next = { ...branches, places: layoutTree(branches) };
  const isOpening = id === tree.rootId && tree.records.size === 0;
  return { ...next, origin: keepInSight(tree, next, id, { ...view, isOpening }) };
}

/**
 * A large branch pushes its sponsor far to the right. When that would leave the window, the canvas goes along: the root
 * opens in the middle, anybody else stays where they were.
 */
function keepInSight(
  before: PedigreeTree,
  after: PedigreeTree,
  id: string,
  { pan, width, height, isOpening }: View & { isOpening: boolean },
): Point {
  const { origin } = before;
  const from = find(before, id);
  const to = find(after, id);
  if (!from || !to) return origin;
  const x = to.x + origin.x + pan.x;
  const y = to.y + origin.y + pan.y;
  if (x >= 0 && x <= width && y >= 0 && y <= height) return origin;
  return isOpening
    ? { x: width / 2 - to.x - pan.x, y: origin.y }
    : { x: origin.x + from.x - to.x, y: origin.y + from.y - to.y };
}

const find = ({ places }: PedigreeTree, id: string): Place | undefined =>
  places.findLast((place) => place.id === id);
