import type { InteractionMessage } from '@/api/conversations';

/**
 * Where the rows of a conversation stand. The list draws only what is in view, so most heights are guessed; with them it
 * can be sent to any row at once.
 */
export function createRowPlaces() {
  const heights = new Map<string, number>();
  let known: { messages: ArrayLike<InteractionMessage>; ends: number[] } | null = null;

  const endsOf = (messages: ArrayLike<InteractionMessage>): number[] => {
    if (known?.messages === messages) return known.ends;
    const ends: number[] = [];
    let end = 0;
    for (let index = 0; index < messages.length; index++) {
      const message = messages[index]!;
      end += heights.get(message.id) ?? guessHeight(message);
      ends.push(end);
    }
    known = { messages, ends };
    return ends;
  };

  return {
    isDrawn: (id: string): boolean => heights.has(id),
    setHeight: (id: string, height: number): void => {
      if (heights.get(id) === height) return;
      heights.set(id, height);
      known = null;
    },
    /** In the form in which lists ask for it. */
    getPlace: (messages: ArrayLike<InteractionMessage> | null | undefined, index: number) => {
      const ends = messages ? endsOf(messages) : [];
      const offset = ends[index - 1] ?? 0;
      return { index, offset, length: (ends[index] ?? offset) - offset };
    },
  };
}

const LETTERS_IN_LINE = 33;

/** Near enough for the rows not to move much when they are drawn. */
function guessHeight(message: InteractionMessage): number {
  const { content, card_data: card, attachment_id, review_data, location_data } = message;
  const lines = (content ?? '')
    .split('\n')
    .reduce((sum, line) => sum + Math.max(1, Math.ceil(line.length / LETTERS_IN_LINE)), 0);
  return (
    (card ? 200 + 22 * (card.lines?.length ?? 0) : 51 + 22 * lines) +
    (attachment_id ? 48 : 0) +
    (review_data ? 52 : 0) +
    (location_data ? 130 : 0)
  );
}
