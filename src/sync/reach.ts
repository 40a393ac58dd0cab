import { PLACEHOLDER_TIMESTAMP } from '@/db/placeholders';
import { getBusinessById } from '@/services/accounts/businesses';
import type { EffectivePermissions } from '@/services/accounts/permissions';
import { isResting } from './brokenPulls';
import { clearLastPullTime, getLastPullTime, getLatestPullTime, setLastPullTime } from './lastPull';
import { missingRights } from './purge';
import { hasEverything, NO_RIGHTS, notePuller, seesMoreThanPulled } from './rights';

// From when on a pull asks, and what it notes about that once all has come.

/** Rows that reach the server while it answers are asked for again. */
const OVERLAP_MS = 10_000;

/** Who pulls what. */
export interface Puller {
  businessId: string;
  /** The person's; empty while the phone doesn't know them. */
  id: string;
  rights: EffectivePermissions;
  /** The service hasn't said which rights a seller has: nobody knows what it leaves out for want of one. */
  isUnsure: boolean;
}

export interface Reach {
  /** From when on to ask; null for everything. */
  since: string | null;
  /** The person's own last pull. Where `since` is a colleague's, what belongs to the person alone is yet to come. */
  ownTime: string | null;
  /** Whether news would do in place of everything: somebody has pulled all that the person may see. */
  newsWouldDo: boolean;
}

/** Call it before anything is noted about this pull. `isToOpen`: somebody waits for the business to open. */
export async function findReach(puller: Puller, isToOpen: boolean): Promise<Reach> {
  const { businessId, id, rights, isUnsure } = puller;
  const seesMore = await seesMoreThanPulled(businessId, id, isUnsure ? NO_RIGHTS : rights);
  if (!(await holdsBusiness(businessId))) await clearLastPullTime(businessId);
  else if (seesMore) await clearLastPullTime(businessId, id);
  const ownTime = await getLastPullTime(businessId, id);
  const latest = seesMore ? null : await getLatestPullTime(businessId);
  const isContent = isResting(businessId, id) || (isToOpen && (await hasEverything(businessId)));
  return { since: ownTime ?? (isContent ? latest : null), ownTime, newsWouldDo: latest !== null };
}

/** A phone that has lost the business itself lacks what belongs to it, whatever it has pulled before. */
async function holdsBusiness(businessId: string): Promise<boolean> {
  const business = await getBusinessById(businessId);
  return business !== null && business.updated_at !== PLACEHOLDER_TIMESTAMP;
}

/** Call it once all is stored that the service has sent at that time. */
export async function noteReach(
  puller: Puller,
  { since, ownTime }: Reach,
  serverTime: string,
): Promise<void> {
  const { businessId, id, rights, isUnsure } = puller;
  const isOwn = since === ownTime;
  // Another pull may have found meanwhile that everything has to come again.
  const isLast = (await getLastPullTime(businessId, id)) === ownTime;
  if ((isLast && isOwn) || missingRights(rights).length > 0) {
    // Everything doesn't come every minute until somebody answers, but once more when they do.
    const seen = isUnsure && !since ? NO_RIGHTS : rights;
    await notePuller(businessId, id, seen, isLast && !since);
  }
  if (!isLast || (isUnsure && since)) return;
  const answered = Date.parse(serverTime);
  // When the service's clock was set back, what it has received since would lie before the last pull for hours.
  if (since && answered < Date.parse(since)) await clearLastPullTime(businessId);
  else if (isOwn) await setLastPullTime(businessId, new Date(answered - OVERLAP_MS).toISOString(), id);
}
