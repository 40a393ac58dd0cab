import type { ApiResult } from '@/api/client';
import { useCachedLoad } from './useCachedLoad';

type Reads<Replies> = { [Name in keyof Replies]: () => Promise<ApiResult<Replies[Name]>> };

/**
 * Asks the server several things at once whenever the screen comes into view. What can't be read now stays as the
 * screen held it, or missing.
 */
export function useReplies<Replies extends object>(key: string, reads: Reads<Replies>) {
  const { data, loading, reload } = useCachedLoad(key, async (): Promise<Partial<Replies>> => {
    const names = Object.keys(reads) as (keyof Replies)[];
    const replies = await Promise.all(names.map((name) => reads[name]()));
    const read = names.map((name, index) => [name, replies[index]?.data ?? data?.[name]]);
    return Object.fromEntries(read) as Partial<Replies>;
  });
  return { replies: data ?? ({} as Partial<Replies>), loading, reload };
}
