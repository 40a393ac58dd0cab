import { nowISO } from '@/db/ids';
import { type Moment, msSince, SAME_MOMENT_MS, thisMoment } from './moments';

/** While the app is open. */
export const PULL_EVERY_MS = 60_000;

/** Longer than pulls last, but for the first one of a large shop. */
const LONGEST_PULL_MS = 10 * 60_000;

/** By queue entry, in the order in which they were sent. */
const taken = new Map<string, Moment>();

/** Call it for what the service has just taken. */
export function noteSent(entryId: string): void {
  for (const [id, moment] of taken) {
    if ((msSince(moment) ?? Number.POSITIVE_INFINITY) < LONGEST_PULL_MS) break;
    taken.delete(id);
  }
  taken.set(entryId, thisMoment());
}

export interface SentEntry {
  entryId: string;
  /** By the time of day. */
  sentAt: string;
}

/** Whether the service took the entry no longer ago than that, or a moment before. */
export function wasSentWithin({ entryId, sentAt }: SentEntry, milliseconds: number): boolean {
  const moment = taken.get(entryId);
  // Of what was before the phone slept, or before this start, only the time of day tells.
  const age = (moment && msSince(moment)) ?? Date.parse(nowISO()) - Date.parse(sentAt);
  return age >= 0 && age < milliseconds + SAME_MOMENT_MS;
}
