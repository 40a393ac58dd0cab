import { getDatabase, type Tx } from '@/db/connection';
import { SCHEMA_VERSION } from '@/db/migrations';
import { deleteNotes, readNote, writeNote } from '@/db/notes';
import { findSender } from './sender';

// Up to when, by the service's clock, the phone has a business's records. It holds for one person, as favourites belong
// to people and a colleague's pull doesn't bring them; and for the tables as they were then: what was pulled before an
// update lacks what only its new columns and tables hold. The time lies beside the records, so that it is lost with them.
// Whoever has none gets everything with the next pull.

const BEGINNING = 'last_pull:';
const timesOf = (businessId: string): string => `${BEGINNING}${businessId} `;

/** Of the person who is signed in, unless another is named. */
export async function getLastPullTime(businessId: string, userId?: string): Promise<string | null> {
  const note = await readNote(await getDatabase(), timesOf(businessId) + (await personOf(userId)));
  const [version, time] = note?.split(' ') ?? [];
  return time && Number(version) === SCHEMA_VERSION ? time : null;
}

export async function setLastPullTime(businessId: string, time: string, userId?: string): Promise<void> {
  const key = timesOf(businessId) + (await personOf(userId));
  await writeNote(await getDatabase(), key, `${SCHEMA_VERSION} ${time}`);
}

const personOf = async (userId?: string): Promise<string> => userId ?? (await findSender()) ?? '';

/** The next pull brings every record again: that of each person, unless one is named. */
export const clearLastPullTime = async (businessId: string, userId = ''): Promise<void> =>
  deleteNotes(await getDatabase(), timesOf(businessId) + userId);

/** For a file that lacks records of any business. */
export const clearAllPullTimes = (db: Tx): Promise<void> => deleteNotes(db, BEGINNING);
