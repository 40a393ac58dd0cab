/** Reads the colours or sizes of an article: entries between commas, blanks around them dropped. */
export const parseCommaList = (text: string | null): string[] =>
  (text ?? '')
    .split(',')
    .map((entry) => entry.trim())
    .filter((entry) => entry !== '');

/** What a list gains and loses. The rest stays, also what another phone has added meanwhile. */
export interface ListChange {
  added: readonly string[];
  removed: readonly string[];
}

/** Nothing when both hold the same entries. */
export function listChange(before: readonly string[], after: readonly string[]): ListChange | undefined {
  const added = after.filter((entry) => !before.includes(entry));
  const removed = before.filter((entry) => !after.includes(entry));
  return added.length + removed.length > 0 ? { added, removed } : undefined;
}

export function changeCommaList(text: string | null, { added, removed }: ListChange): string {
  const kept = parseCommaList(text).filter((entry) => !removed.includes(entry));
  return joinCommaList([...kept, ...added.filter((entry) => !kept.includes(entry))]);
}

export const joinCommaList = (entries: readonly string[]): string => entries.join(', ');
