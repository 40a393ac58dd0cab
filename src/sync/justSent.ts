/** For so long after a push, another phone may push without knowing of it. */
export const SAME_MOMENT_MS = 10_000;

/** No pull lasts longer. */
const LONGEST_PULL_MS = 10 * 60_000;

/** By queue entry. Never by the time of day: a phone that finds a line again may set its clock by hours. */
const sentAt = new Map<string, number>();

/** Call it for what the service has just taken. */
export function noteSent(entryId: string): void {
  const now = performance.now();
  for (const [id, at] of sentAt) {
    if (at > now - LONGEST_PULL_MS) break;
    sentAt.delete(id);
  }
  sentAt.set(entryId, now);
}

/** The entries that the service has taken since a moment before that time. */
export const listSentSince = (time: number): string[] =>
  [...sentAt].filter(([, at]) => at > time - SAME_MOMENT_MS).map(([id]) => id);
