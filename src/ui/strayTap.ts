import type { GestureResponderEvent } from 'react-native';

/** How far apart the two halves of a double tap can be, in milliseconds and in points. */
export const LONGEST_PAUSE = 300;
const LONGEST_WAY = 24;

let last = { label: '', repeats: false, x: 0, y: 0, time: 0 };

/**
 * Whether a press is the second half of a double tap. The first half has often changed the screen, and nobody has read
 * yet what stands under the finger now: another "Back" would leave the sale, another "Remove" takes the next payment.
 * A button that `repeats` is made to be pressed again at once, such as "+".
 */
export function isStrayTap(label: string, event?: GestureResponderEvent, repeats = false): boolean {
  const touch = event?.nativeEvent as
    | (GestureResponderEvent['nativeEvent'] & { pointerType?: string })
    | undefined;
  // Screen readers and keyboards press without a place, and a mouse doesn't tremble.
  if (!event || !touch?.pageX || touch.pointerType === 'mouse') return false;
  const { pageX: x, pageY: y, timestamp: time = event.timeStamp } = touch;
  const isStray =
    !(repeats && last.repeats && label === last.label) &&
    Math.abs(time - last.time) < LONGEST_PAUSE &&
    Math.hypot(x - last.x, y - last.y) < LONGEST_WAY;
  last = isStray ? { ...last, x, y, time } : { label, repeats, x, y, time };
  return isStray;
}
