import { getDatabase, type Tx } from '@/db/connection';
import { FIRST_FILE, findCurrentFile } from '@/db/files';
import { wasUpdated } from '@/db/newColumns';
import { deleteNotes, listNotes, readNote, writeNote } from '@/db/notes';
import { OF_NOBODY, PULL_TIMES } from '@/db/pullTimes';
import { getLocalDeviceId } from '@/db/readableNumbers';
import { deleteItem, readItem } from '@/platform/storage';
import { findSender } from './sender';

// Up to when, by the service's clock, the phone has a business's records. It holds for one person: favourites belong to
// people, and a colleague's pull doesn't bring them. Whoever has no time gets everything with the next pull. The times lie
// beside the records, as they are worth nothing without them: a rescue forgets them all. An update of the tables leaves the
// latest as nobody's, with which a shop still opens at a sign-in.

const timesOf = (businessId: string): string => `${PULL_TIMES}${businessId} `;

const keyOf = async (businessId: string, userId?: string): Promise<string> =>
  timesOf(businessId) + (userId ?? (await findSender()) ?? '');

/** Of the person who is signed in, unless another is named. */
export async function getLastPullTime(businessId: string, userId?: string): Promise<string | null> {
  const key = await keyOf(businessId, userId);
  const db = await getDatabase();
  return (await readNote(db, key)) ?? takeCommonTime(db, businessId, key);
}

export async function setLastPullTime(businessId: string, time: string, userId?: string): Promise<void> {
  await writeNote(await getDatabase(), await keyOf(businessId, userId), time);
}

/** Of whoever has pulled last: up to then, the phone has all that doesn't belong to one person alone. */
export async function getLatestPullTime(businessId: string): Promise<string | null> {
  const times = await listNotes(await getDatabase(), timesOf(businessId));
  return times.reduce<string | null>((last, { value }) => (last && last > value ? last : value), null);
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

/** Notes it as nobody's, and as that of the person where nobody else has moved it. */
async function takeCommonTime(db: Tx, businessId: string, personsKey: string): Promise<string | null> {
  const time = await readItem(commonKeyOf(businessId));
  if (time === null) return null;
  await dropCommonTime(businessId);
  const isRescued = (await findCurrentFile()) !== FIRST_FILE;
  if (isRescued) return null;
  await writeNote(db, timesOf(businessId) + OF_NOBODY, time);
  const { people } = (await db.first<{ people: number }>(
    'SELECT count(DISTINCT user_id) AS people FROM user_devices WHERE device_identifier = ?',
    [await getLocalDeviceId()],
  ))!;
  if (people > 1 || (await wasUpdated(db))) return null;
  await writeNote(db, personsKey, time);
  return time;
}
