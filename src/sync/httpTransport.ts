import { NO_SESSION } from '@/api/replies';
import { ForeignPage } from '@/api/replyBody';
import { loadSession } from '@/api/sessionStorage';
import { LARGE_BODY, timeToSend, withTimeLimit } from '@/api/timeLimit';
import { shorten } from '@/db/changedColumns';
import { getDatabase } from '@/db/connection';
import { idFor } from '@/db/ids';
import { readNote, writeNote } from '@/db/notes';
import { getEntityRow } from '@/db/syncQueue';
import type { SyncPushResult, SyncTransport } from './pushPass';
import { requestSync, type SyncReply, UNREACHABLE } from './request';

const TIMEOUT_MS = 20_000;

/** Sends one queue entry with the current content of its record. */
export const httpTransport: SyncTransport = {
  async push(entry) {
    const token = (await loadSession())?.token;
    if (!token) return { success: false, errorMessage: NO_SESSION, cause: 'signedOut' };
    const db = await getDatabase();
    const payload = await getEntityRow(db, entry.entity_type, entry.entity_id);
    if (!payload) return { success: true, unasked: true };
    const content = JSON.stringify(payload);
    // Of all but the pictures: news of another phone can change a record and leave it its time.
    const mark = content.length > LARGE_BODY ? idFor('content', JSON.stringify(shorten(payload))) : null;
    const place = ACCEPTED + entry.entity_id;
    if (mark && (await readNote(db, place)) === mark) return { success: true, unasked: true };
    const head = JSON.stringify({
      syncQueueId: entry.id,
      businessId: entry.business_id,
      entityType: entry.entity_type,
      entityId: entry.entity_id,
      operationType: entry.operation_type,
    });
    const result = await send(`${head.slice(0, -1)},"payload":${content}}`, token);
    // Without the note it is only sent once more.
    if (result.success && mark) await writeNote(db, place, mark).catch(() => {});
    // A pull may have taken the record from the phone meanwhile: then its refusal concerns nobody.
    const isGone =
      result.permanent && !(await getEntityRow(db, entry.entity_type, entry.entity_id).catch(() => payload));
    return isGone ? { success: true, unasked: true } : result;
  },
};

/**
 * The large records that the service has taken, so that five new prices don't send one picture five times, nor each look
 * at the offers all of their pictures.
 */
const ACCEPTED = 'accepted:';

async function send(body: string, token: string): Promise<SyncPushResult> {
  const init = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body };
  try {
    const reply = await withTimeLimit(timeToSend(TIMEOUT_MS, body), (signal) =>
      requestSync('/sync/push', token, { ...init, signal }),
    );
    if (reply.accepted) return { success: true };
    return {
      success: false,
      permanent: (reply.status === 403 && reply.isReadable) || reply.body.permanent === true,
      errorMessage: reply.refusal,
      cause: causeOf(reply),
    };
  } catch (error) {
    // A line or a gateway may break off at a picture alone, or answer one record with its own page: the next entry tells.
    const mayBeEntry = body.length > LARGE_BODY || error instanceof ForeignPage;
    return { success: false, errorMessage: UNREACHABLE, cause: mayBeEntry ? 'service' : undefined };
  }
}

/** A service that is busy, ill or not the one that answered says nothing about the record. */
function causeOf({ status, isReadable, body }: SyncReply): SyncPushResult['cause'] {
  if (body.permanent === true) return undefined;
  if (status === 401) return 'expired';
  return status === 408 || status === 429 || status >= 500 || !isReadable ? 'service' : undefined;
}
