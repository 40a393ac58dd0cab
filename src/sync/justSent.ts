import { nowISO } from '@/db/ids';

/** For so long after a push, another phone may push without knowing of it. */
export const SAME_MOMENT_MS = 10_000;

/** While the app is open. */
export const PULL_EVERY_MS = 60_000;

/** No pull lasts longer. */
const LONGEST_PULL_MS = 10 * 60_000;

/** By queue entry. Not by the time of day: a phone that finds a line again may set its clock by hours. */
const taken = new Map<string, number>();

/** Call it for what the service has just taken. */
export function noteSent(entryId: string): void {
  const now = performance.now();
  for (const [id, at] of taken) {
    if (at > now - LONGEST_PULL_MS) break;
    taken.delete(id);
  }
  taken.set(entryId, now);
}

export interface SentEntry {
  entryId: string;
  /** By the time of day. */
  sentAt: string;
}

/** Whether the service took the entry since a moment before that time. Of earlier starts, only the time of day tells. */
export function wasSentSince({ entryId, sentAt }: SentEntry, time: number): boolean {
  const longest = performance.now() - time + SAME_MOMENT_MS;
  const takenAt = taken.get(entryId);
  if (takenAt !== undefined) return performance.now() - takenAt < longest;
  const ageByDay = Date.parse(nowISO()) - Date.parse(sentAt);
  return ageByDay >= 0 && ageByDay < longest;
}
