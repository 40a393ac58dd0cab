import { getDatabase, type Tx } from '@/db/connection';
import { FIRST_FILE, findCurrentFile } from '@/db/files';
import { wasUpdated } from '@/db/newColumns';
import { deleteNotes, PULL_TIMES, readNote, writeNote } from '@/db/notes';
import { getLocalDeviceId } from '@/db/readableNumbers';
import { deleteItem, readItem } from '@/platform/storage';
import { findSender } from './sender';

// Up to when, by the service's clock, the phone has a business's records. It holds for one person: favourites belong to
// people, and a colleague's pull doesn't bring them. Whoever has no time gets everything with the next pull. The times lie
// beside the records, as they are worth nothing without them: an update of the tables and a rescue forget them all.

const timesOf = (businessId: string): string => `${PULL_TIMES}${businessId} `;

const keyOf = async (businessId: string, userId?: string): Promise<string> =>
  timesOf(businessId) + (userId ?? (await findSender()) ?? '');

/** Of the person who is signed in, unless another is named. */
export async function getLastPullTime(businessId: string, userId?: string): Promise<string | null> {
  const key = await keyOf(businessId, userId);
  const db = await getDatabase();
  const time = await readNote(db, key);
  if (time !== null) return time;
  const common = await takeCommonTime(db, businessId);
  if (common !== null) await writeNote(db, key, common);
  return common;
}

export async function setLastPullTime(businessId: string, time: string, userId?: string): Promise<void> {
  await writeNote(await getDatabase(), await keyOf(businessId, userId), time);
}

/** The next pull brings every record again: that of each person, unless one is named. */
export async function clearLastPullTime(businessId: string, userId = ''): Promise<void> {
  await dropCommonTime(businessId);
  await deleteNotes(await getDatabase(), timesOf(businessId) + userId);
}

// Older versions of the app kept one time for everybody, in the secure storage. Where nobody else has signed in, the phone
// goes on from there: a large shop takes long to come anew.

const commonKeyOf = (businessId: string): string => `sorimo_last_pull_${businessId}`;

const dropCommonTime = (businessId: string) => deleteItem(commonKeyOf(businessId)).catch(() => {});

/** Gives it once, and null where it says nothing about the records that the phone holds. */
async function takeCommonTime(db: Tx, businessId: string): Promise<string | null> {
  const time = await readItem(commonKeyOf(businessId));
  if (time === null) return null;
  await dropCommonTime(businessId);
  const { people } = (await db.first<{ people: number }>(
    'SELECT count(DISTINCT user_id) AS people FROM user_devices WHERE device_identifier = ?',
    [await getLocalDeviceId()],
  ))!;
  const isRescued = (await findCurrentFile()) !== FIRST_FILE;
  return people > 1 || isRescued || (await wasUpdated(db)) ? null : time;
}
