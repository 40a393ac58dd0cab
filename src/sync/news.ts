import { loadSession, loadToken } from '@/api/sessionStorage';
import { IS_CHANGE_NOTE, NOTED_ENTRY } from '@/db/changedColumns';
import type { Tx } from '@/db/connection';
import { wasUpdated } from '@/db/newColumns';
import type { SyncQueueRow } from '@/db/rows';
import { IS_UNSENT } from '@/db/syncQueue';
import { inTime, waitInFront } from '@/services/inTime';
import { isResting } from './brokenPulls';
import { getLastPullTime, getLatestPullTime } from './lastPull';
import { type Moment, msSince, SAME_MOMENT_MS, thisMoment } from './moments';
import { pullAnew } from './pull';
import { UNREACHABLE } from './request';
import { findSender, IS_SENDERS, WITH_SENDER } from './sender';
import { IS_WAITING, updateSyncStatus } from './status';

/** On a slow line the news of some days take minutes: new records don't wait for them. */
const LONGEST_WAIT_MS = 10_000;

/** By business, when its news had come. */
export type News = ReadonlyMap<string, Moment>;

/** Those for which a pass couldn't wait. The next one begins with them: on a slow line it would otherwise wait in vain too. */
const late = new Map<string, Moment>();

/**
 * Brings what others have written, if there are changes to send: each goes up as a whole row, and would take that back.
 * Calls back for news that come too late.
 */
export async function hearNews(db: Tx, onLateNews: () => void): Promise<News> {
  const news = new Map<string, Moment>();
  const sender = (await loadToken()) && (await findSender());
  if (!sender) return news;
  const hear = async (businessId: string) => {
    const lateAt = late.get(businessId);
    late.delete(businessId);
    if (lateAt !== undefined && isRecent(lateAt)) return news.set(businessId, lateAt);
    const pull = pullAll(businessId, sender);
    const outcome = await inTime(pull, LONGEST_WAIT_MS, waitInFront);
    if (outcome === 'heard') news.set(businessId, thisMoment());
    if (outcome !== 'late') return;
    void pull.then((lateOutcome) => {
      if (lateOutcome !== 'heard') return;
      late.set(businessId, thisMoment());
      onLateNews();
    });
  };
  const { changes } = await findChanges(db, sender);
  await Promise.all([...new Set(changes.values())].filter((businessId) => businessId !== NONE).map(hear));
  return news;
}

const isRecent = (moment: Moment): boolean => (msSince(moment) ?? SAME_MOMENT_MS) < SAME_MOMENT_MS;

/** Whether changes may have been held back only because the pass has lasted too long. */
export const hasGrownOld = (news: News): boolean => [...news.values()].some((heardAt) => !isRecent(heardAt));

/**
 * Tells which entries may leave: changes wait for the news of their business, and for others once these are old. Call it
 * after the entries were read, as somebody may be changing something right now.
 */
export async function checkAgainst(news: News, db: Tx): Promise<(entry: SyncQueueRow) => boolean> {
  const sender = (await loadToken()) && (await findSender());
  if (!sender) return () => true;
  const { changes, outdated } = await findChanges(db, sender);
  const open = (await loadSession())?.businessId;
  // What belongs to the sender alone may have yet to come: a colleague's pull leaves it out.
  const lacksOwn = Boolean(open) && (await getLastPullTime(open!, sender)) === null;
  return (entry) => {
    const business = changes.get(entry.entity_id);
    if (business === undefined || takesNothingBack(entry, outdated.has(business))) return true;
    const heardAt = news.get(business);
    const isIncomplete = outdated.has(business) || (lacksOwn && entry.business_id === sender);
    return !isIncomplete && heardAt !== undefined && isRecent(heardAt);
  };
}

/**
 * What is new is known here alone; but offers are sent as new ones time and again, and a new line changes its quote. Of a
 * sale nothing ever changes but that it is cancelled, for good: only new columns can be missing in it.
 */
const takesNothingBack = ({ operation_type, entity_type }: SyncQueueRow, isOutdated: boolean): boolean =>
  (entity_type === 'SALE' && !isOutdated) ||
  (operation_type === 'CREATE' && entity_type !== 'OPPORTUNITY' && entity_type !== 'QUOTE_ITEM');

async function pullAll(businessId: string, userId: string): Promise<'heard' | 'failed'> {
  for (let round = 0; round < 2; round++) {
    const begun = thisMoment();
    const { success, errorMessage } = await pullAnew(businessId, userId);
    if (errorMessage === UNREACHABLE) updateSyncStatus({ offline: true });
    // A large shop may never come whole on a bad line: then its news will do.
    if (!success && round === 0 && isResting(businessId, userId)) continue;
    if (!success) return 'failed';
    // Null when the service's clock was set back: it has told nothing of what it has received since.
    const isWhole = (await getLatestPullTime(businessId)) !== null;
    // Where the phone has slept over the reply, others have written since.
    if (isWhole && msSince(begun) !== null) return 'heard';
  }
  return 'failed';
}

interface Changes {
  /** The records of which the sender has changes to send, with the business whose news they wait for. */
  changes: Map<string, string>;
  /** The businesses that the sender has yet to pull whole after an update: their rows here lack what it brought. */
  outdated: Set<string>;
}

/** In place of a business while none is open. */
const NONE = '';

/**
 * Among the changes are the lines of quotes that others know: somebody may have sold the quote without them. What belongs
 * to a person comes with the business that is open.
 */
async function findChanges(db: Tx, sender: string): Promise<Changes> {
  const open = (await loadSession())?.businessId ?? NONE;
  const businessOf = (ownerId: string) => (ownerId === sender ? open : ownerId);
  const rows = await db.all<{ id: string; ownerId: string }>(
    `${WITH_SENDER} SELECT q.entity_id AS id, q.business_id AS ownerId
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND ${IS_WAITING} AND ${IS_SENDERS}
     UNION SELECT q.entity_id, q.business_id FROM sync_queue q JOIN quote_items ON quote_items.id = q.entity_id
     WHERE ${IS_WAITING} AND ${IS_SENDERS} AND q.entity_type = 'QUOTE_ITEM' AND quote_id NOT IN (
       SELECT entity_id FROM sync_queue WHERE ${IS_UNSENT} AND entity_type = 'QUOTE' AND operation_type = 'CREATE')`,
    [sender],
  );
  const changes = new Map(rows.map(({ id, ownerId }) => [id, businessOf(ownerId)]));
  for (const [id, businessId] of changes) if (businessId === NONE) changes.delete(id);
  const outdated = new Set<string>();
  if (!(await wasUpdated(db))) return { changes, outdated };

  // Also what is sent again without a change.
  const known = await db.all<{ id: string; ownerId: string }>(
    `${WITH_SENDER} SELECT entity_id AS id, business_id AS ownerId FROM sync_queue
     WHERE ${IS_WAITING} AND ${IS_SENDERS} AND (operation_type <> 'CREATE' OR entity_type = 'OPPORTUNITY')`,
    [sender],
  );
  for (const businessId of new Set(known.map(({ ownerId }) => businessOf(ownerId)))) {
    if ((await getLastPullTime(businessId, sender)) === null) outdated.add(businessId);
  }
  for (const { id, ownerId } of known) {
    if (outdated.has(businessOf(ownerId))) changes.set(id, businessOf(ownerId));
  }
  return { changes, outdated };
}
