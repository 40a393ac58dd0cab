import { loadSession } from '@/api/sessionStorage';
import { queueFromBeginning } from '@/db/lostEntries';
import { rescueRecords } from '@/db/rescue';
import { getBusinessesForUser } from '@/services/accounts/businesses';
import { getSignedInUser } from '@/services/accounts/users';
import { askMyBusinesses, bringBusinesses } from './myBusinesses';

/**
 * Brings a shop back from a damaged file: what can still be read, then everything that the service has. Without a line
 * the rest comes with a later pull. Resolves to whether the phone holds the person with a business; throws when there is
 * no room.
 */
export async function recoverShop(): Promise<boolean> {
  const session = await loadSession();
  await rescueRecords(async (db) => {
    if (session?.userId && !session.token) await queueFromBeginning(db, session.userId);
  });
  if (!session) return false;
  const userId = (await getSignedInUser(session))?.id ?? session.userId;
  if (!userId) return false;
  await bringBusinesses((await askMyBusinesses()) ?? [], userId);
  return (await getSignedInUser(session)) !== null && (await getBusinessesForUser(userId)).length > 0;
}
