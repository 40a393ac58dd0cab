/**
 * What somebody is looking at stays in its order while others' changes come in: known rows take their new values where
 * they stand, and a row is where the finger expects it. New ones come to their own places.
 */
export function keepOrder<Value>(next: Value, shown: Value): Value {
  if (Array.isArray(next) && Array.isArray(shown)) return keepRowOrder(next, shown) as Value;
  if (!isPlain(next) || !isPlain(shown)) return next;
  const parts = Object.entries(next).map(([name, part]) => [
    name,
    Array.isArray(part) ? keepOrder<unknown>(part, shown[name]) : part,
  ]);
  return Object.fromEntries(parts) as Value;
}

/**
 * For what is put into a sale or a quote by a press: new ones come last, so that a finger on its way to one meets no
 * other.
 */
export function keepPlaces<Item extends { id: string }>(
  next: readonly Item[],
  shown: readonly { id: string }[],
): Item[] {
  const placeOf = new Map(shown.map(({ id }, place) => [id, place]));
  const last = shown.length;
  return [...next].sort((a, b) => (placeOf.get(a.id) ?? last) - (placeOf.get(b.id) ?? last));
}

function keepRowOrder(next: unknown[], shown: unknown[]): unknown[] {
  const rows = new Map(next.map((row) => [idOf(row), row]));
  const known = shown.map(idOf).filter((id) => id !== undefined && rows.has(id));
  const isKnown = new Set(known);
  if (isKnown.size < known.length || rows.size < next.length) return next;
  let place = 0;
  return next.map((row) => (isKnown.has(idOf(row)) ? rows.get(known[place++]) : row));
}

const idOf = (row: unknown): unknown => (row as { id?: unknown } | null | undefined)?.id;

const isPlain = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
