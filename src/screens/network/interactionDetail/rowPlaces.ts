/** How high a row is taken to be as long as it has not been drawn. */
const USUAL_HEIGHT = 84;

/**
 * Where the rows of a long list stand whose heights differ. The list draws only what is in view, so most heights are
 * guessed; with them it can be sent to any row at once.
 */
export function createRowPlaces<Item extends { id: string }>() {
  const heights = new Map<string, number>();
  let known: { items: ArrayLike<Item>; ends: number[] } | null = null;

  const endsOf = (items: ArrayLike<Item>): number[] => {
    if (known?.items === items) return known.ends;
    const ends: number[] = [];
    let end = 0;
    for (let index = 0; index < items.length; index++) {
      end += heights.get(items[index]!.id) ?? USUAL_HEIGHT;
      ends.push(end);
    }
    known = { items, ends };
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
    getPlace: (items: ArrayLike<Item> | null | undefined, index: number) => {
      const ends = items ? endsOf(items) : [];
      const offset = ends[index - 1] ?? 0;
      return { index, offset, length: (ends[index] ?? offset + USUAL_HEIGHT) - offset };
    },
  };
}

export type RowPlaces = ReturnType<typeof createRowPlaces>;
