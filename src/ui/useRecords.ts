import { getDatabase } from '@/db/connection';
import { keepOrder } from './keepOrder';
import { useAfterPull } from './useAfterPull';
import { useCachedLoad } from './useCachedLoad';

interface Reading<Value> {
  key: string;
  /** How much had been written on this phone when it was read. */
  writes: number;
  value: Value;
}

/**
 * `useCachedLoad` for what is read from the phone's records alone. A list that takes long to read is not read again
 * when the user only comes back to it: something must have been written since. What others have written shows once it
 * has arrived, without a touch.
 */
export function useRecords<Value>(key: string, read: () => Promise<Value>) {
  const { data, ...load } = useCachedLoad<Reading<Value>>(key, async (shown): Promise<Reading<Value>> => {
    const writes = await countWrites();
    if (data?.key === key && data.writes === writes) return data;
    const value = await read();
    return { key, writes, value: shown?.key === key ? keepOrder(value, shown.value) : value };
  });
  useAfterPull(load.reload);
  return { data: data?.value, ...load };
}

async function countWrites(): Promise<number> {
  const db = await getDatabase();
  return (await db.first<{ count: number }>('SELECT total_changes() AS count'))!.count;
}
