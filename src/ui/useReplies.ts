import type { ApiResult } from '@/api/client';
import { useCachedLoad } from './useCachedLoad';

type Reads<Replies> = { [Name in keyof Replies]: () => Promise<ApiResult<Replies[Name]>> };

interface Shown<Replies> {
  replies: Partial<Replies>;
  /** Not all of it is what the server says now. */
  isStale: boolean;
}

/**
 * Asks the server several things at once whenever the screen comes into view. What can't be read now stays as the
 * screen held it, or missing.
 */
export function useReplies<Replies extends object>(key: string, reads: Reads<Replies>) {
  const { data, loading, reload } = useCachedLoad(key, async (): Promise<Shown<Replies>> => {
    const names = Object.keys(reads) as (keyof Replies)[];
    const answers = await Promise.all(names.map((name) => reads[name]()));
    const read = names.map((name, index) => [name, answers[index]?.data ?? data?.replies[name]]);
    return {
      replies: Object.fromEntries(read) as Partial<Replies>,
      isStale: answers.some((answer) => answer.data == null || answer.offline),
    };
  });
  return {
    replies: data?.replies ?? ({} as Partial<Replies>),
    isStale: data?.isStale ?? false,
    loading,
    reload,
  };
}
