/*
 * These tests grow trees from made-up records and compare the resulting positions, first on the
 * canvas, then in the window. The last two cut a frame out of a wide tree with drawnPart and look
 * at how many nodes and lines are left.
 */
import type { PedigreeChild, PedigreeNode } from '@/api/kingdom';
import { addRecord, type PedigreeTree, plantTree, toggleBranch } from './pedigreeTree';
import { drawnPart } from './treeWindow';

/**
 * With no drag, a point in the window is simply its place plus the tree's origin.
 */
const VIEW = { width: 350, height: 340, pan: { x: 0, y: 0 } };

const shown = { photoUri: null, isActive: true, sourceType: 'USER', commissionGenerated: 0 } as const;
const child = (identityId: string): PedigreeChild => ({
  ...shown,
  identityId,
  name: identityId,
  godchildCount: 0,
});
const sponsorOf = (...ids: string[]): PedigreeNode => ({
  ...shown,
  displayName: 'Awa',
  salesGenerated: null,
  isCertified: false,
  children: ids.map(child),
});
/**
 * many('a', 3) gives a0, a1 and a2, so ids under different prefixes do not collide.
 */
const many = (prefix: string, count: number) =>
  Array.from({ length: count }, (_, number) => `${prefix}${number}`);

/** Opens each branch in turn, as its record arrives. */
function grow(branches: Record<string, string[]>): PedigreeTree {
  // Branches grow in the order they are written, so a sponsor has to come before those below them.
  // The root is skipped in the toggling because it is open from planting, and a toggle would close
  // it.
  let tree = plantTree('R');
  for (const [id, children] of Object.entries(branches)) {
    if (id !== 'R') tree = toggleBranch(tree, id, VIEW);
    tree = addRecord(tree, id, sponsorOf(...children), VIEW);
  }
  return tree;
}

/**
 * The order counts as well: children are listed before their sponsor, which the expected lists
 * rely on.
 */
const placesOf = ({ places }: PedigreeTree) => places.map(({ id, x, y }) => `${id} ${x} ${y}`);

// In the third case A stands at 147, yet its slot is 252 wide with its centre at 126. B's slot
// centre is 252 + 42 = 294, so the root comes to (126 + 294) / 2 = 210, from the slots and not
// from where A stands. In the fourth, B is met below A first, so the root's own mention of B is
// passed over.
test.each<[string, Record<string, string[]>, string[]]>([
  ['a root whose record has not come', {}, ['R 42 40']],
  ['three closed children', { R: ['A', 'B', 'C'] }, ['A 42 158', 'B 126 158', 'C 210 158', 'R 126 40']],
  [
    'branches below branches, between the centres of their slots',
    { R: ['A', 'B'], A: ['A1', 'A2'], A1: ['A11', 'A12'] },
    ['A11 42 394', 'A12 126 394', 'A1 84 276', 'A2 210 276', 'A 147 158', 'B 294 158', 'R 210 40'],
  ],
  [
    'data that lead back to where they came from',
    { R: ['A', 'A', 'B'], A: ['R', 'B', 'A'], B: ['A'] },
    ['B 42 276', 'A 42 158', 'R 42 40'],
  ],
])('%s', (_case, branches, expected) => {
  expect(placesOf(grow(branches))).toEqual(expected);
});

const onScreen = (tree: PedigreeTree, id: string) => {
  const place = tree.places.find((one) => one.id === id)!;
  return { x: place.x + tree.origin.x, y: place.y + tree.origin.y };
};

// Eight children put the root at 8 * 84 / 2 = 336, still inside the width of 350. Nine put it at
// 378, so the canvas moves to show it at 350 / 2 = 175.
test('the root is in view when the tree opens, in the middle if it would not be', () => {
  expect(onScreen(grow({ R: many('a', 8) }), 'R')).toEqual({ x: 336, y: 40 });
  expect(onScreen(grow({ R: many('a', 9) }), 'R')).toEqual({ x: 175, y: 40 });
});

// B goes from 126 to 4284 on the canvas when its hundred children arrive, so the origin becomes
// 126 - 4284 = -4158. Closing B brings it back to 126 and the origin to 0. In the last check A
// only moves from 42 to 84, in view, and the origin is left alone.
test('who is opened or closed stays where they were, unless they stay in view anyway', () => {
  const tree = grow({ R: ['A', 'B'] });
  const opened = addRecord(toggleBranch(tree, 'B', VIEW), 'B', sponsorOf(...many('b', 100)), VIEW);
  expect(onScreen(opened, 'B')).toEqual(onScreen(tree, 'B'));
  expect(onScreen(toggleBranch(opened, 'B', VIEW), 'B')).toEqual(onScreen(tree, 'B'));
  expect(grow({ R: ['A', 'B'], A: ['A1', 'A2'] }).origin).toEqual({ x: 0, y: 0 });
});

// The row is 840,000 points wide and the window holds little more than four slots. The set proves
// that no line is drawn twice, and the loop that no end lies beyond the frame's right or lower
// edge.
test('of 10,000 members the window draws those in it, and one line for each pixel', () => {
  const { places, origin } = grow({ R: many('a', 10_000) });
  const part = drawnPart(places, { x: -origin.x, y: 0, width: VIEW.width, height: VIEW.height });
  expect(part.places.length).toBeLessThan(12);
  const lines = part.lines.split('M').slice(1);
  expect(lines.length).toBeLessThan(100);
  expect(new Set(lines).size).toBe(lines.length);
  for (const end of part.lines.match(/\d+ \d+/g)!) {
    const [x, y] = end.split(' ').map(Number) as [number, number];
    expect(x <= part.frame.width && y <= part.frame.height).toBe(true);
  }
});

test('a line shows between two people who are both out of sight', () => {
  // The root stands at 4200, 40 and its children at a height of 158, so a frame at 5000, 100
  // contains no node, only the line that passes between them.
  const { places } = grow({ R: many('a', 100) });
  // Under the root's right half, above its children.
  const lines = drawnPart(places, { x: 5000, y: 100, width: 10, height: 10 }).lines;
  expect(lines).toMatch(/^M0 \d+L/);
});
