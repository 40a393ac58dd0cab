// A large shop takes many megabytes. On a line that breaks again and again, a phone that asks for all of it every minute
// uses up its owner's data for nothing, and never hears what is new.

/** So many times as long as the last try has taken, the phone is content with the news. */
const REST = 10;

const restsUntil = new Map<string, number>();

const keyOf = (businessId: string, userId: string): string => `${businessId} ${userId}`;

/** Call it when everything was asked for and hasn't come. */
export function noteBrokenPull(businessId: string, userId: string, begunAt: number): void {
  const now = performance.now();
  restsUntil.set(keyOf(businessId, userId), now + REST * (now - begunAt));
}

export const isResting = (businessId: string, userId: string): boolean =>
  (restsUntil.get(keyOf(businessId, userId)) ?? 0) > performance.now();
