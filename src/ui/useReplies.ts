import type { ApiResult } from '@/api/client';
import { nowISO } from '@/db/ids';
import { useCachedLoad } from './useCachedLoad';

type Reads<Replies> = { [Name in keyof Replies]: () => Promise<ApiResult<Replies[Name]>> };

interface Known<Data> {
  data: Data;
  /** When the service said so. */
  readAt: string;
}

interface Shown<Replies> {
  known: { [Name in keyof Replies]?: Known<Replies[Name]> };
  /** Not all of it is what the server says now. */
  isStale: boolean;
}

/** The oldest of several times; null when there is none. */
export const oldestOf = (times: readonly (string | null | undefined)[]): string | null =>
  times.filter((time) => time != null).sort()[0] ?? null;

/**
 * Asks the server several things at once whenever the screen comes into view. What can't be read now stays as the
 * screen held it, or missing.
 */
export function useReplies<Replies extends object>(key: string, reads: Reads<Replies>) {
  const { data, loading, reload } = useCachedLoad(key, async (): Promise<Shown<Replies>> => {
    const names = Object.keys(reads) as (keyof Replies)[];
    const answers = await Promise.all(names.map((name) => reads[name]()));
    const now = nowISO();
    const known = names.flatMap((name, index) => {
      const { data: read, cachedAt } = answers[index]!;
      const one = read == null ? data?.known[name] : { data: read, readAt: cachedAt ?? now };
      return one ? [[name, one]] : [];
    });
    return {
      known: Object.fromEntries(known) as Shown<Replies>['known'],
      isStale: answers.some((answer) => answer.data == null || answer.offline),
    };
  });
  const known = Object.entries<Known<unknown> | undefined>(data?.known ?? {});
  return {
    replies: Object.fromEntries(known.map(([name, one]) => [name, one?.data])) as Partial<Replies>,
    isStale: data?.isStale ?? false,
    /** When the oldest of them was read. */
    readAt: oldestOf(known.map(([, one]) => one?.readAt)),
    loading,
    reload,
  };
}
