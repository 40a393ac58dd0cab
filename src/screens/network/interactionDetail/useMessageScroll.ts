import { useEffectEvent, useRef, useState } from 'react';
import type { FlatList, LayoutChangeEvent } from 'react-native';
import type { InteractionMessage } from '@/api/conversations';
import { createRowPlaces } from './rowPlaces';

/** What is left free above a message that is brought into view. */
const SPACE_ABOVE = 100;
/** How often to look whether the rows round a message have been drawn, and after how many looks to give up. */
const LOOK_MS = 80;
const MOST_LOOKS = 40;
/** Drawn rows put others in their right place, so only a place that stays for so many looks is the right one. */
const STILL_LOOKS = 3;

/** Moves a list of messages that begins with the newest one, at the bottom. */
export function useMessageScroll(newestFirst: readonly InteractionMessage[]) {
  const list = useRef<FlatList<InteractionMessage>>(null);
  const [places] = useState(createRowPlaces);
  const height = useRef(0);
  /** Counts the moves, so that a new one ends the one before. */
  const moves = useRef(0);

  /** Whoever has scrolled or begun to write is no longer brought back to the message that was opened. */
  const hasMovedOn = useRef(false);

  const toEnd = (animated: boolean) => {
    moves.current += 1;
    list.current?.scrollToOffset({ offset: 0, animated });
  };

  /** Gives the place to which the list has been sent. */
  const goTo = useEffectEvent((id: string, animated: boolean): number => {
    const index = newestFirst.findIndex((message) => message.id === id);
    if (index < 0) return 0;
    const { offset: below, length } = places.getPlace(newestFirst, index);
    const offset = Math.max(0, below + length + SPACE_ABOVE - height.current);
    list.current?.scrollToOffset({ offset, animated });
    return offset;
  });

  /** A message that was never drawn has only a guessed place: the list goes there, draws, and is then put right. */
  const reach = async (id: string) => {
    moves.current += 1;
    const move = moves.current;
    if (places.isDrawn(id)) {
      goTo(id, true);
      return;
    }
    let place = goTo(id, false);
    for (let look = 0, still = 0; look < MOST_LOOKS && still < STILL_LOOKS; look++) {
      await new Promise((resolve) => setTimeout(resolve, LOOK_MS));
      if (move !== moves.current) return;
      const next = goTo(id, false);
      still = places.isDrawn(id) && next === place ? still + 1 : 0;
      place = next;
    }
  };

  return {
    list,
    places,
    toEnd,
    /** To what is being written. */
    toComposer: () => {
      hasMovedOn.current = true;
      setTimeout(() => toEnd(true), 100);
    },
    reach,
    reachTarget: (id: string) => {
      if (!hasMovedOn.current) void reach(id);
    },
    onScrollBeginDrag: () => {
      hasMovedOn.current = true;
      moves.current += 1;
    },
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      height.current = nativeEvent.layout.height;
    },
  };
}

export type MessageScroll = ReturnType<typeof useMessageScroll>;
