import { loadSession, loadToken } from '@/api/sessionStorage';
import { IS_CHANGE_NOTE, NOTED_ENTRY } from '@/db/changedColumns';
import type { Tx } from '@/db/connection';
import type { SyncQueueRow } from '@/db/rows';
import { SAME_MOMENT_MS } from './ownChanges';
import { pullAnew } from './pull';
import { UNREACHABLE } from './request';
import { findSender, IS_SENDERS, WITH_SENDER } from './sender';
import { IS_WAITING, updateSyncStatus } from './status';

/** On a slow line the news of some days take minutes: new records don't wait for them. */
const LONGEST_WAIT_MS = 10_000;

/** Whether an entry may leave now. */
export type Gate = (entry: SyncQueueRow) => boolean;

interface Change {
  recordId: string;
  ownerId: string;
}

/**
 * Brings what others have written, if there are changes to send: each goes up as a whole row, and would take that back.
 * Changes of a business whose news don't come stay here, and so do those that would leave too long after them.
 */
export async function hearNews(db: Tx): Promise<Gate> {
  const sender = (await loadToken()) && (await findSender());
  const changes = sender ? await listChanges(db, sender) : [];
  if (!sender || changes.length === 0) return () => true;
  const open = (await loadSession())?.businessId;
  // What belongs to a person comes with the business that is open.
  const businessOf = new Map(
    changes.map(({ recordId, ownerId }) => [recordId, ownerId === sender ? open : ownerId]),
  );
  const heardAt = new Map<string, number>();
  const businesses = [...new Set(businessOf.values())].filter((id) => typeof id === 'string');
  await Promise.all(
    businesses.map(async (id) => {
      const askedAt = performance.now();
      if (await hears(id, sender)) heardAt.set(id, askedAt);
    }),
  );
  return (entry) => {
    const business = businessOf.get(entry.entity_id);
    if (!business || isNew(entry)) return true;
    return performance.now() - (heardAt.get(business) ?? Number.NEGATIVE_INFINITY) < SAME_MOMENT_MS;
  };
}

/** What is new is known here alone. But offers are sent as new ones time and again. */
const isNew = ({ operation_type, entity_type }: SyncQueueRow): boolean =>
  operation_type === 'CREATE' && entity_type !== 'OPPORTUNITY';

async function hears(businessId: string, userId: string): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLong = new Promise<false>((resolve) => {
    timer = setTimeout(resolve, LONGEST_WAIT_MS, false);
  });
  const news = pullAnew(businessId, userId).then(({ success, errorMessage }) => {
    if (errorMessage === UNREACHABLE) updateSyncStatus({ offline: true });
    return success;
  });
  try {
    return await Promise.race([news, tooLong]);
  } finally {
    clearTimeout(timer);
  }
}

/** The records of which the sender has changes to send, with the business or person that they belong to. */
const listChanges = (db: Tx, sender: string): Promise<Change[]> =>
  db.all(
    `${WITH_SENDER} SELECT DISTINCT q.entity_id AS recordId, q.business_id AS ownerId
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND ${IS_WAITING} AND ${IS_SENDERS}`,
    [sender],
  );
