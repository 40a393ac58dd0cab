import { useRef } from 'react';
import type { GestureResponderEvent, ViewProps } from 'react-native';

/** A shorter movement is still a tap. */
const LEAST = 8;

interface SidewaysDrag {
  onStart?: () => void;
  /** With the way from where the finger came down; `pageX` is where it is now. */
  onMove?: (way: number, pageX: number) => void;
  onEnd?: (way: number) => void;
}

/**
 * Follows a finger that moves more sideways than up or down. Any other movement is the page's, which scrolls with it.
 */
export function useSidewaysDrag({ onStart, onMove, onEnd }: SidewaysDrag) {
  const from = useRef({ x: 0, y: 0 });
  const wayOf = ({ nativeEvent }: GestureResponderEvent) => ({
    across: nativeEvent.pageX - from.current.x,
    along: nativeEvent.pageY - from.current.y,
  });
  const follow = (event: GestureResponderEvent) => onMove?.(wayOf(event).across, event.nativeEvent.pageX);
  return {
    handlers: {
      onStartShouldSetResponderCapture: ({ nativeEvent }) => {
        from.current = { x: nativeEvent.pageX, y: nativeEvent.pageY };
        return false;
      },
      onMoveShouldSetResponder: (event) => {
        const { across, along } = wayOf(event);
        return Math.abs(across) >= LEAST && Math.abs(across) > Math.abs(along);
      },
      onResponderGrant: (event) => {
        onStart?.();
        follow(event);
        // From here on the page keeps still.
        return true;
      },
      onResponderTerminationRequest: () => false,
      onResponderMove: follow,
      onResponderRelease: (event) => onEnd?.(wayOf(event).across),
    } satisfies ViewProps,
    /** Whether a finger that is lifted has only tapped. */
    hasTapped: (event: GestureResponderEvent) => {
      const { across, along } = wayOf(event);
      return Math.hypot(across, along) < LEAST;
    },
  };
}
