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
 * It runs while a finger drags, over all lines: plain numbers, no records.
 */
export function cutLines(edges: readonly PedigreeEdge[], { x, y, width, height }: Frame): string {
  const known = new Set<number>();
  let last = -1;
  let path = '';
  for (const { x1, y1, x2, y2 } of edges) {
    if (y2 < y || y1 > y + height) continue;
    // The part of the line, from 0 to 1, that lies inside; a child always stands below its sponsor.
    let from = Math.max(0, (y - y1) / (y2 - y1));
    let to = Math.min(1, (y + height - y1) / (y2 - y1));
    const way = x2 - x1;
    if (way !== 0) {
      const [left, right] = [(x - x1) / way, (x + width - x1) / way];
      from = Math.max(from, Math.min(left, right));
      to = Math.min(to, Math.max(left, right));
    } else if (x1 < x || x1 > x + width) continue;
    if (from > to) continue;
    const startX = Math.round(x1 + way * from - x);
    const startY = Math.round(y1 + (y2 - y1) * from - y);
    const endX = Math.round(x1 + way * to - x);
    const endY = Math.round(y1 + (y2 - y1) * to - y);
    const place = ((startX * 4096 + startY) * 4096 + endX) * 4096 + endY;
    // Neighbours mostly share theirs.
    if (place === last || known.has(place)) continue;
    last = place;
    known.add(place);
    path += `M${startX} ${startY}L${endX} ${endY}`;
  }
  return path;
}
