import type { GestureResponderEvent } from 'react-native';

/** How far apart the two halves of a double tap can be, in milliseconds and in points. */
const LONGEST_PAUSE = 300;
const LONGEST_WAY = 24;

let last = { label: '', x: 0, y: 0, time: 0 };

/**
 * Whether a press is the second half of a double tap and falls on another button than the first half, which has just
 * changed the screen. Nobody has read that button yet: it could take an article out of the cart, or record a sale.
 */
export function isStrayTap(label: string, event?: GestureResponderEvent): boolean {
  const touch = event?.nativeEvent as
    | (GestureResponderEvent['nativeEvent'] & { pointerType?: string })
    | undefined;
  // Screen readers and keyboards press without a place, and a mouse doesn't tremble.
  if (!event || !touch?.pageX || touch.pointerType === 'mouse') return false;
  const { pageX: x, pageY: y, timestamp: time = event.timeStamp } = touch;
  const isStray =
    label !== last.label &&
    Math.abs(time - last.time) < LONGEST_PAUSE &&
    Math.hypot(x - last.x, y - last.y) < LONGEST_WAY;
  last = { label: isStray ? last.label : label, x, y, time };
  return isStray;
}
