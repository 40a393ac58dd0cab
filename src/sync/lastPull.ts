import { deleteItem, readItem, writeItem } from '@/platform/storage';

/** Up to when, by the server's clock, the phone has a business's records. */
const keyOf = (businessId: string): string => `sorimo_last_pull_${businessId}`;

export const getLastPullTime = (businessId: string): Promise<string | null> =>
  readItem(keyOf(businessId)).catch(() => null);

export const setLastPullTime = (businessId: string, time: string): Promise<void> =>
  writeItem(keyOf(businessId), time);

/** The next pull brings every record again. */
export const clearLastPullTime = (businessId: string): Promise<void> =>
  deleteItem(keyOf(businessId)).catch(() => {});
