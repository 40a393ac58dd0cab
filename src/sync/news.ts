import { loadSession, loadToken } from '@/api/sessionStorage';
import { IS_CHANGE_NOTE, NOTED_ENTRY } from '@/db/changedColumns';
import type { Tx } from '@/db/connection';
import type { SyncQueueRow } from '@/db/rows';
import { IS_UNSENT } from '@/db/syncQueue';
import { SAME_MOMENT_MS } from './justSent';
import { getLastPullTime } from './lastPull';
import { pullAnew } from './pull';
import { UNREACHABLE } from './request';
import { findSender, IS_SENDERS, WITH_SENDER } from './sender';
import { IS_WAITING, updateSyncStatus } from './status';

/** On a slow line the news of some days take minutes: new records don't wait for them. */
const LONGEST_WAIT_MS = 10_000;

/** By business, when its news were asked for. */
export type News = ReadonlyMap<string, number>;

/**
 * Brings what others have written, if there are changes to send: each goes up as a whole row, and would take that back.
 */
export async function hearNews(db: Tx): Promise<News> {
  const news = new Map<string, number>();
  const sender = (await loadToken()) && (await findSender());
  if (!sender) return news;
  const businesses = new Set((await findChanges(db, sender)).values());
  await Promise.all(
    [...businesses].map(async (id) => {
      const askedAt = performance.now();
      if (await hears(id, sender)) news.set(id, askedAt);
    }),
  );
  return news;
}

/**
 * Tells which entries may leave: changes wait for the news of their business, and for others once these are old. Call it
 * after the entries were read, as somebody may be changing something right now.
 */
export async function checkAgainst(news: News, db: Tx): Promise<(entry: SyncQueueRow) => boolean> {
  const sender = (await loadToken()) && (await findSender());
  const changes = sender ? await findChanges(db, sender) : new Map<string, string>();
  return (entry) => {
    const business = changes.get(entry.entity_id);
    if (!business || isNew(entry)) return true;
    return performance.now() - (news.get(business) ?? Number.NEGATIVE_INFINITY) < SAME_MOMENT_MS;
  };
}

/**
 * What is new is known here alone. But offers are sent as new ones time and again, and a new line changes its quote.
 */
const isNew = ({ operation_type, entity_type }: SyncQueueRow): boolean =>
  operation_type === 'CREATE' && entity_type !== 'OPPORTUNITY' && entity_type !== 'QUOTE_ITEM';

async function hears(businessId: string, userId: string): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLong = new Promise<false>((resolve) => {
    timer = setTimeout(resolve, LONGEST_WAIT_MS, false);
  });
  try {
    return await Promise.race([pullAll(businessId, userId), tooLong]);
  } finally {
    clearTimeout(timer);
  }
}

async function pullAll(businessId: string, userId: string): Promise<boolean> {
  const { success, errorMessage } = await pullAnew(businessId, userId);
  if (errorMessage === UNREACHABLE) updateSyncStatus({ offline: true });
  // The service's clock was set back: it has told nothing of what it has received since.
  const isToComeAgain = success && (await getLastPullTime(businessId)) === null;
  return isToComeAgain ? (await pullAnew(businessId, userId)).success : success;
}

/**
 * The records of which the sender has changes to send, with their business. Among them are the lines of quotes that
 * others know: somebody may have sold the quote without them. What belongs to a person comes with the business that is
 * open.
 */
async function findChanges(db: Tx, sender: string): Promise<Map<string, string>> {
  const changes = await db.all<{ id: string; ownerId: string }>(
    `${WITH_SENDER} SELECT q.entity_id AS id, q.business_id AS ownerId
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND ${IS_WAITING} AND ${IS_SENDERS}
     UNION SELECT q.entity_id, q.business_id FROM sync_queue q JOIN quote_items ON quote_items.id = q.entity_id
     WHERE ${IS_WAITING} AND ${IS_SENDERS} AND q.entity_type = 'QUOTE_ITEM' AND quote_id NOT IN (
       SELECT entity_id FROM sync_queue WHERE ${IS_UNSENT} AND entity_type = 'QUOTE' AND operation_type = 'CREATE')`,
    [sender],
  );
  const open = (await loadSession())?.businessId;
  const businesses = changes.map(({ id, ownerId }) => [id, ownerId === sender ? open : ownerId] as const);
  return new Map(businesses.filter((change): change is [string, string] => Boolean(change[1])));
}
