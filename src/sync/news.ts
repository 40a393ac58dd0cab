import { loadSession, loadToken } from '@/api/sessionStorage';
import { IS_CHANGE_NOTE, NOTED_ENTRY } from '@/db/changedColumns';
import type { Tx } from '@/db/connection';
import { pullForUser } from './pull';
import { UNREACHABLE } from './request';
import { findSender, IS_SENDERS, WITH_SENDER } from './sender';
import { IS_WAITING, updateSyncStatus } from './status';

/** On a slow line the news of some days take minutes: new records don't wait for them. */
const LONGEST_WAIT_MS = 10_000;

/**
 * Brings what others have written, if there are changes to send: each goes up as a whole row, and would take that back.
 * Returns whether they may go.
 */
export async function hearNews(db: Tx): Promise<boolean> {
  const sender = (await loadToken()) && (await findSender());
  const businesses = sender ? await findChangedBusinesses(db, sender) : [];
  if (!sender || businesses.length === 0) return true;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLong = new Promise<false>((resolve) => {
    timer = setTimeout(resolve, LONGEST_WAIT_MS, false);
  });
  const news = Promise.all(businesses.map((id) => pullForUser(id, sender)));
  const hasHeard = news.then((pulls) => {
    if (pulls.some(({ errorMessage }) => errorMessage === UNREACHABLE)) updateSyncStatus({ offline: true });
    return pulls.every(({ success }) => success);
  });
  try {
    return await Promise.race([hasHeard, tooLong]);
  } finally {
    clearTimeout(timer);
  }
}

/** Where the sender has changed something. What belongs to a person comes with the business that is open. */
async function findChangedBusinesses(db: Tx, sender: string): Promise<string[]> {
  const owners = await db.all<{ id: string }>(
    `${WITH_SENDER} SELECT DISTINCT q.business_id AS id
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND ${IS_WAITING} AND ${IS_SENDERS}`,
    [sender],
  );
  const open = (await loadSession())?.businessId;
  const businesses = owners.map(({ id }) => (id === sender ? open : id));
  return [...new Set(businesses)].filter((id) => typeof id === 'string');
}
