import { type RefObject, useRef } from 'react';
import type { FlatList, LayoutChangeEvent } from 'react-native';

const WAIT_MS = 150;
const SETTLE_MS = 1000;

/**
 * Brings the top of what stands at the end of a long list into view. The rows above it get their real heights only as
 * they are drawn, so for a moment each change of the list's height scrolls again.
 */
export function useRevealedEnd(list: RefObject<FlatList | null>) {
  const place = useRef({ listHeight: 0, endHeight: 0, until: 0 });
  const scroll = () => {
    const { listHeight, endHeight, until } = place.current;
    if (Date.now() < until) list.current?.scrollToOffset({ offset: listHeight - endHeight, animated: false });
  };
  return {
    reveal: () => {
      place.current.until = Date.now() + WAIT_MS + SETTLE_MS;
      setTimeout(scroll, WAIT_MS);
    },
    onListSize: (_width: number, height: number) => {
      place.current.listHeight = height;
      scroll();
    },
    onEndLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      place.current.endHeight = nativeEvent.layout.height;
      scroll();
    },
  };
}
