import { NO_SESSION } from '@/api/replies';
import { loadSession, loadToken } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { suspendIndexes } from '@/db/furtherIndexes';
import { listNewColumns } from '@/db/newColumns';
import { tellPulledRecords } from '@/db/pulledRecords';
import { countAhead } from '@/db/readableNumbers';
import { followAccess, getAccess } from '@/services/accounts/access';
import {
  cacheBusinessPermissions,
  getCachedBusinessPermissions,
  handleBusinessAccessRevoked,
  hasGrantedPermission,
} from '@/services/accounts/permissions';
import { isSomeoneElseSignedIn } from '@/services/accounts/users';
import { shareRun, whenOver } from '@/services/sharedRun';
import { type Intake, openIntake, type PulledEntities } from './applyRows';
import { noteBrokenPull } from './brokenPulls';
import { findHeldRecords } from './heldRecords';
import { clearLastPullTime } from './lastPull';
import { thisMoment } from './moments';
import { bringOwedIntoLine } from './owedInLine';
import { forgetSentChanges } from './ownChanges';
import { missingRights, purgeOutOfScopeLocalData } from './purge';
import { findReach, noteReach, type Puller } from './reach';
import { receiveEverything, receiveRecords } from './receiveRecords';
import { UNREACHABLE } from './request';
import { askRights, isLeftOut, notePuller } from './rights';
import { findSender } from './sender';
import { noteSession, refreshSyncStatus } from './status';
import { bringStockIntoLine } from './stockInLine';

export interface PullResult {
  success: boolean;
  entitiesReceived?: number;
  sinceUsed?: string;
  serverTimeReceived?: string;
  /** One text for each row that could not be stored. */
  rowFailures?: string[];
  errorMessage?: string;
}

/**
 * Brings a business up to date for the user who works in it, with that user's rights. Whoever knows the
 * user pulls with this.
 */
export async function pullForUser(businessId: string, userId: string): Promise<PullResult> {
  if (await isSomeoneElseSignedIn(userId)) return { success: false, errorMessage: NO_SESSION };
  return pullFromServer(businessId, userId);
}

/**
 * The same for somebody who waits for the business to open. Where colleagues have brought it to this phone, its news are
 * enough; a person who is new here gets everything with the next pull.
 */
export async function pullToOpen(businessId: string, userId: string): Promise<PullResult> {
  if (await isSomeoneElseSignedIn(userId)) return { success: false, errorMessage: NO_SESSION };
  return pullFromServer(businessId, userId, true);
}

/** The same for what the server has just done: a pull that runs already may have asked before that. */
export async function pullAnew(businessId: string, userId: string): Promise<PullResult> {
  await whenOver(pullKey(businessId));
  return pullForUser(businessId, userId);
}

/** Brings every record of the business again that the user may see. */
export const forceFullResync = (businessId: string, userId: string): Promise<PullResult> =>
  shareRun(`resync ${businessId} ${userId}`, async () => {
    await clearLastPullTime(businessId);
    // One that runs already may have asked for the latest changes only.
    return pullAnew(businessId, userId);
  });

const pullKey = (businessId: string): string => `pull ${businessId} `;

/**
 * Receives what changed in a business since its last pull. With a user id it also refreshes that user's
 * rights, and a 403 ends the membership; use `pullForUser` for that. Whoever asks while the same pull runs gets
 * its result.
 */
export async function pullFromServer(
  businessId: string,
  userId?: string,
  isToOpen = false,
): Promise<PullResult> {
  const token = (await loadSession())?.token;
  if (!token) return { success: false, errorMessage: NO_SESSION };
  // A pull begun before a new sign-in ends without success: it doesn't count for the new one.
  return shareRun(`${pullKey(businessId)}${userId} ${token}${isToOpen ? ' to open' : ''}`, (getsOn) =>
    userId
      ? followAccess(businessId, userId, () => pullWith(token, { businessId, userId, isToOpen, getsOn }))
      : pullWith(token, { businessId, getsOn }),
  );
}

interface WantedPull {
  businessId: string;
  userId?: string;
  isToOpen?: boolean;
  /** A large shop takes long: on a slow line, another pull beside this one would only slow down both. */
  getsOn: () => void;
}

async function pullWith(
  token: string,
  { businessId, userId, isToOpen = false, getsOn }: WantedPull,
): Promise<PullResult> {
  /** What was asked for in one person's name is not written once another has signed in. */
  const check = async () => {
    getsOn();
    if ((await loadToken()) !== token) throw new Error('[pullSync] la session a changé');
  };
  const begun = thisMoment();
  let bringIndexesBack = async () => {};
  let intake: Intake | undefined;
  let hasRemoved = false;
  try {
    const asked = userId ? await askRights(businessId) : null;
    await check();
    const id = userId ?? (await findSender()) ?? '';
    const findPuller = async (): Promise<Puller> => {
      const rights = asked ?? (await getAccess(businessId, id));
      return { businessId, id, rights, isUnsure: Boolean(userId) && !asked && !rights.isOwner };
    };
    let puller = await findPuller();
    const reach = await findReach(puller, isToOpen);
    const { since } = reach;
    /** Where everything was asked for and hasn't come. */
    const rest = () => {
      if (!since && reach.newsWouldDo) noteBrokenPull(businessId, id, begun.measured);
    };

    if (asked && userId && missingRights(asked).length > 0) {
      // Whatever becomes of the rest: somebody who sees more may have used the phone before, and then gets it again.
      await notePuller(businessId, userId, asked);
      hasRemoved = await purge(businessId, userId, asked, check);
    }

    const newColumns = since ? {} : await listNewColumns(await getDatabase());
    const taking = openIntake(businessId, id, check, newColumns);
    intake = taking;
    let isLong = false;
    const take = async (records: PulledEntities) => {
      if (!isLong && !since) bringIndexesBack = await suspendIndexes();
      isLong = true;
      await taking.take(records);
    };
    const mayLack = puller.isUnsure || missingRights(puller.rights).length > 0;
    const held = mayLack ? await findHeldRecords(businessId, id) : [];
    const path = pullPath({ businessId, since, held: held.join() });
    const { reply, lastRecords } = since
      ? await receiveRecords(path, token, take)
      : await receiveEverything(path, token, take, taking.beginAnew).catch((error) => {
          // Without a line, nothing was used up: everything comes as soon as there is one.
          if (asked || taking.hasStored()) rest();
          throw error;
        });
    await check();
    if (!reply.accepted) {
      // A gateway may have given up on a large shop.
      if (!reply.isReadable || reply.status >= 500) rest();
      if (reply.status === 401) await noteSession('expired');
      // Any box on the way can say 403; only the service says it in its own form.
      if (reply.status === 403 && reply.isReadable && userId) await endMembership(businessId, userId);
      return { success: false, errorMessage: reply.refusal };
    }
    const serverTime = reply.body.serverTime as string;
    await taking.take(lastRecords);
    const { received, collected, failures, ...moved } = await taking.finish();
    await bringIndexesBack();
    // Among everything, each sale is found by its products.
    await bringStockIntoLine(
      since ? { ...moved, collected } : { ...moved, collected: [], takenOff: [] },
      check,
    );
    // A first pull has brought the business, which the stored rights name, and with it who owns it.
    if (asked) await cacheBusinessPermissions(businessId, id, asked);
    puller = await findPuller();
    await noteReach(puller, reach, serverTime);
    const owners = since === reach.ownTime ? [businessId, id] : [businessId];
    await forgetSentChanges(await getDatabase(), owners, begun);
    if (userId) {
      hasRemoved = (await purge(businessId, userId, puller.rights, check)) || hasRemoved;
      if (received > 0 || !broughtIntoLine.has(businessId)) await settleOwed(businessId, collected, check);
    }
    if (!since || hasRemoved) await countAhead(businessId);
    return {
      success: true,
      entitiesReceived: received,
      sinceUsed: since ?? '(aucune - pull complet)',
      serverTimeReceived: serverTime,
      rowFailures: failures,
    };
  } catch (error) {
    console.warn('[pullSync] pull interrompu', error);
    return { success: false, errorMessage: UNREACHABLE };
  } finally {
    // Those that are back already are no work.
    await bringIndexesBack().catch((error) => console.warn('[pullSync] index', error));
    if (hasRemoved || intake?.hasStored()) tellPulledRecords();
  }
}

/** The rows are there whatever becomes of this; the next pull tries again. */
async function purge(...wanted: Parameters<typeof purgeOutOfScopeLocalData>): Promise<boolean> {
  try {
    return await purgeOutOfScopeLocalData(...wanted);
  } catch (error) {
    console.warn('[pullSync] echec rafraichissement permissions', error);
    return true;
  }
}

/** The next pull that is allowed then brings everything, the membership too. */
async function endMembership(businessId: string, userId: string): Promise<void> {
  if (!(await handleBusinessAccessRevoked(businessId, userId))) return;
  await clearLastPullTime(businessId);
  // What waited to be sent there no longer does.
  await refreshSyncStatus();
}

const pullPath = (wanted: Record<string, string | null>): string => {
  const given = Object.entries(wanted).filter(([, value]) => value);
  return `/sync/pull?${given.map(([name, value]) => `${name}=${encodeURIComponent(value!)}`).join('&')}`;
};

/** The businesses whose rows this start of the app has looked at: a pull that brings nothing changes nothing there. */
const broughtIntoLine = new Set<string>();

/** What others have collected in a business since that last succeeded. */
const unsettled = new Map<string, string[]>();

/** The next pull tries again what failed. */
async function settleOwed(
  businessId: string,
  newlyCollected: string[],
  check: () => Promise<void>,
): Promise<void> {
  const collected = [...(unsettled.get(businessId) ?? []), ...newlyCollected];
  unsettled.set(businessId, collected);
  try {
    const rights = await getCachedBusinessPermissions(businessId);
    // The stored rights may be from before the phone removed what others have paid.
    const seesAllMoney =
      hasGrantedPermission(rights, 'TRANSACTIONS_VOIR_TOUTES') &&
      !(await isLeftOut(businessId, 'TRANSACTIONS_VOIR_TOUTES'));
    await bringOwedIntoLine(businessId, { seesAllMoney, collected }, check);
    unsettled.delete(businessId);
    broughtIntoLine.add(businessId);
  } catch (error) {
    broughtIntoLine.delete(businessId);
    console.warn('[pullSync] dettes et monnaies non mises à jour', error);
  }
}
