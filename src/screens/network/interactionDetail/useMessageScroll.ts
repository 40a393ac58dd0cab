import { useEffectEvent, useRef, useState } from 'react';
import type { FlatList, LayoutChangeEvent } from 'react-native';
import type { InteractionMessage } from '@/api/conversations';
import { createRowPlaces } from './rowPlaces';

/** What is left free above a message that is brought into view. */
const SPACE_ABOVE = 100;
/** Time for the rows round a message to be drawn, and how often to look. */
const DRAWING_MS = 80;
const MOST_STEPS = 8;

/** Moves a list of messages that begins with the newest one, at the bottom. */
export function useMessageScroll(newestFirst: readonly InteractionMessage[]) {
  const list = useRef<FlatList<InteractionMessage>>(null);
  const [places] = useState(createRowPlaces<InteractionMessage>);
  const height = useRef(0);
  /** Counts the moves, so that a new one ends the one before. */
  const moves = useRef(0);

  const toEnd = (animated: boolean) => {
    moves.current += 1;
    list.current?.scrollToOffset({ offset: 0, animated });
  };

  const goNear = useEffectEvent((id: string, animated: boolean) => {
    const index = newestFirst.findIndex((message) => message.id === id);
    if (index < 0) return;
    const { offset, length } = places.getPlace(newestFirst, index);
    const top = offset + length + SPACE_ABOVE;
    list.current?.scrollToOffset({ offset: Math.max(0, top - height.current), animated });
  });

  /** A message that was never drawn has only a guessed place: the list goes there, draws, and is then put right. */
  const reach = async (id: string) => {
    moves.current += 1;
    const move = moves.current;
    const isKnown = places.isDrawn(id);
    goNear(id, isKnown);
    for (let step = 0; !isKnown && step < MOST_STEPS; step++) {
      await new Promise((resolve) => setTimeout(resolve, DRAWING_MS));
      if (move !== moves.current) return;
      goNear(id, false);
    }
  };

  return {
    list,
    places,
    toEnd,
    reach,
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      height.current = nativeEvent.layout.height;
    },
  };
}
