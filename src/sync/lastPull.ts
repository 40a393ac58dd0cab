import { getDatabase } from '@/db/connection';
import { deleteNotes, PULL_TIMES, readNote, writeNote } from '@/db/notes';
import { findSender } from './sender';

// Up to when, by the service's clock, the phone has a business's records. It holds for one person: favourites belong to
// people, and a colleague's pull doesn't bring them. Whoever has no time gets everything with the next pull. The times lie
// beside the records, as they are worth nothing without them: an update of the tables and a rescue forget them all.

const timesOf = (businessId: string): string => `${PULL_TIMES}${businessId} `;

const keyOf = async (businessId: string, userId?: string): Promise<string> =>
  timesOf(businessId) + (userId ?? (await findSender()) ?? '');

/** Of the person who is signed in, unless another is named. */
export const getLastPullTime = async (businessId: string, userId?: string): Promise<string | null> =>
  readNote(await getDatabase(), await keyOf(businessId, userId));

export async function setLastPullTime(businessId: string, time: string, userId?: string): Promise<void> {
  await writeNote(await getDatabase(), await keyOf(businessId, userId), time);
}

/** The next pull brings every record again: that of each person, unless one is named. */
export const clearLastPullTime = async (businessId: string, userId = ''): Promise<void> =>
  deleteNotes(await getDatabase(), timesOf(businessId) + userId);
