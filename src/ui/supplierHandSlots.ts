/** Where a card of the hand lies: moved, turned, shrunk and faded by its distance from the front. */
export interface HandSlot {
  x: number;
  y: number;
  /** In degrees. */
  rotate: number;
  scale: number;
  /** Nearer cards cover farther ones. */
  z: number;
  opacity: number;
}

/** The slot at an offset from the front card: negative ones lie to its left. */
export function handSlot(offset: number): HandSlot {
  if (offset === 0) return { x: -1, y: -14, rotate: -1, scale: 1.07, z: 100, opacity: 1 };
  const side = Math.sign(offset);
  const distance = Math.abs(offset);
  const beyond = distance - 1;
  return {
    x: side * (78 + beyond * 16),
    y: 18 + beyond * 7,
    rotate: side * Math.min(11 + beyond * 4, 26),
    scale: Math.max(0.78, 0.93 - beyond * 0.06),
    z: 100 - distance,
    opacity: Math.max(0.45, 0.92 - beyond * 0.14),
  };
}

/** How far the card at `index` lies from the front one, the short way round. */
export function offsetFromFront(index: number, front: number, count: number): number {
  const after = wrap(index - front, count);
  return after > count / 2 ? after - count : after;
}

/** The front after a swipe of `dx` points; null when the swipe was too short or there is nothing to change. */
export function frontAfterSwipe(dx: number, front: number, count: number): number | null {
  if (count < 2 || Math.abs(dx) < 36) return null;
  return wrap(dx < 0 ? front + 1 : front - 1, count);
}

const wrap = (index: number, count: number): number => ((index % count) + count) % count;
