import { type Place, type Point, SLOT } from './treeLayout';

/** A part of the canvas. */
export interface Frame extends Point {
  width: number;
  height: number;
}

export interface DrawnPart {
  frame: Frame;
  places: Place[];
  /** All lines in one, from the frame's own corner. */
  lines: string;
}

/**
 * What stands in the window and one slot around it, so that a drag of a slot shows no empty place. Whoever the finger
 * came down on stays: with them the phone would lose the finger, and never hear that it is lifted.
 */
export function drawnPart(
  places: readonly Place[],
  { x, y, width, height }: Frame,
  touchedId: string | null = null,
): DrawnPart {
  const frame = { x: x - SLOT, y: y - SLOT, width: width + 2 * SLOT, height: height + 2 * SLOT };
  // A circle with its name and its badge reaches less than a slot beyond its centre.
  const isNear = (place: Point) =>
    place.x > frame.x - SLOT &&
    place.x < frame.x + frame.width + SLOT &&
    place.y > frame.y - SLOT &&
    place.y < frame.y + frame.height + SLOT;
  return {
    frame,
    places: places.filter((place) => place.id === touchedId || isNear(place)),
    lines: cutLines(places, frame),
  };
}

/**
 * The lines inside the frame. Thousands can cross it, to children far away, on few different pixels: each pixel gets one.
 * It runs while a finger drags, over all lines: plain numbers, no records.
 */
function cutLines(places: readonly Place[], { x, y, width, height }: Frame): string {
  const known = new Set<number>();
  let last = -1;
  let path = '';
  for (const { x: x2, y: y2, sponsor } of places) {
    if (!sponsor) continue;
    const { x: x1, y: y1 } = sponsor;
    if (y2 < y || y1 > y + height) continue;
    // The part of the line, from 0 to 1, that lies inside; a child always stands below its sponsor.
    let from = Math.max(0, (y - y1) / (y2 - y1));
    let to = Math.min(1, (y + height - y1) / (y2 - y1));
    const way = x2 - x1;
    if (way !== 0) {
      const left = (x - x1) / way;
      const right = (x + width - x1) / way;
      from = Math.max(from, Math.min(left, right));
      to = Math.min(to, Math.max(left, right));
    } else if (x1 < x || x1 > x + width) continue;
    if (from > to) continue;
    const startX = Math.round(x1 + way * from - x);
    const startY = Math.round(y1 + (y2 - y1) * from - y);
    const endX = Math.round(x1 + way * to - x);
    const endY = Math.round(y1 + (y2 - y1) * to - y);
    const line = ((startX * 4096 + startY) * 4096 + endX) * 4096 + endY;
    // Neighbours mostly share theirs.
    if (line === last || known.has(line)) continue;
    last = line;
    known.add(line);
    path += `M${startX} ${startY}L${endX} ${endY}`;
  }
  return path;
}
