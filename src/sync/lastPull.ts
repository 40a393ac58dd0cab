import { getDatabase } from '@/db/connection';
import { deleteItem, readItem, writeItem } from '@/platform/storage';

/** Up to when, by the server's clock, the phone has a business's records. */
const keyOf = (businessId: string): string => `sorimo_last_pull_${businessId}`;

export async function getLastPullTime(businessId: string): Promise<string | null> {
  const db = await getDatabase();
  if (await db.first('SELECT 1 FROM schema_meta WHERE key = ?', [`pull_anew:${businessId}`])) return null;
  return readItem(keyOf(businessId)).catch(() => null);
}

export async function setLastPullTime(businessId: string, time: string): Promise<void> {
  await writeItem(keyOf(businessId), time);
  const db = await getDatabase();
  await db.run('DELETE FROM schema_meta WHERE key = ?', [`pull_anew:${businessId}`]);
}

/** The next pull brings every record again. */
export const clearLastPullTime = (businessId: string): Promise<void> =>
  deleteItem(keyOf(businessId)).catch(() => {});
