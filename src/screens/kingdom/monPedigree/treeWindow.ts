import { type PedigreeEdge, type PedigreeNodeLayout, type Point, SLOT, type TreeLayout } from './treeLayout';

/** A part of the canvas. */
export interface Frame extends Point {
  width: number;
  height: number;
}

export interface DrawnPart {
  frame: Frame;
  nodes: PedigreeNodeLayout[];
  /** All lines in one, from the frame's own corner. */
  lines: string;
}

/** What stands in the window and one slot around it, so that a drag of a slot shows no empty place. */
export function drawnPart({ nodes, edges }: TreeLayout, { x, y, width, height }: Frame): DrawnPart {
  const frame = { x: x - SLOT, y: y - SLOT, width: width + 2 * SLOT, height: height + 2 * SLOT };
  // A name and a badge reach beyond the circle's centre by less than a slot.
  const isNear = (node: Point) =>
    node.x > frame.x - SLOT &&
    node.x < frame.x + frame.width + SLOT &&
    node.y > frame.y - SLOT &&
    node.y < frame.y + frame.height + SLOT;
  return { frame, nodes: nodes.filter(isNear), lines: cutLines(edges, frame) };
}

/**
 * The lines inside the frame. Thousands can cross it, to children far away, on few different pixels: each pixel gets one.
 */
export function cutLines(edges: readonly PedigreeEdge[], { x, y, width, height }: Frame): string {
  const known = new Set<number>();
  let path = '';
  for (const edge of edges) {
    if (Math.max(edge.y1, edge.y2) < y || Math.min(edge.y1, edge.y2) > y + height) continue;
    const [dx, dy] = [edge.x2 - edge.x1, edge.y2 - edge.y1];
    // The part of the line, from 0 to 1, that lies between each two opposite sides.
    const acrossX = between(x - edge.x1, dx, width);
    const acrossY = between(y - edge.y1, dy, height);
    const from = Math.max(0, acrossX[0], acrossY[0]);
    const to = Math.min(1, acrossX[1], acrossY[1]);
    if (from > to) continue;
    const ends = [
      Math.round(edge.x1 + dx * from - x),
      Math.round(edge.y1 + dy * from - y),
      Math.round(edge.x1 + dx * to - x),
      Math.round(edge.y1 + dy * to - y),
    ] as const;
    const name = ends.reduce((sum, end) => sum * 4096 + end, 0);
    if (known.has(name)) continue;
    known.add(name);
    path += `M${ends[0]} ${ends[1]}L${ends[2]} ${ends[3]}`;
  }
  return path;
}

/** Where a line that begins at 0 and goes `way` far is between `start` and `start + room`. */
function between(start: number, way: number, room: number): [from: number, to: number] {
  if (way === 0) return start <= 0 && start + room >= 0 ? [0, 1] : [1, 0];
  const [first, second] = [start / way, (start + room) / way];
  return first < second ? [first, second] : [second, first];
}
