import { NO_SESSION } from '@/api/replies';
import { loadSession } from '@/api/sessionStorage';
import { withTimeLimit } from '@/api/timeLimit';
import { getDatabase } from '@/db/connection';
import { getEntityRow } from '@/db/syncQueue';
import type { SyncPushResult, SyncTransport } from './pushPass';
import { requestSync, UNREACHABLE } from './request';

const TIMEOUT_MS = 20_000;
/** A record with a picture takes minutes on a slow line: each 10,000 characters beyond these get a second more. */
const PATIENCE_FROM_LENGTH = 100_000;
const EXTRA_MS_PER_CHARACTER = 0.1;

/** Sends one queue entry with the current content of its record. */
export const httpTransport: SyncTransport = {
  async push(entry) {
    const token = (await loadSession())?.token;
    if (!token) return { success: false, errorMessage: NO_SESSION };
    const payload = await getEntityRow(await getDatabase(), entry.entity_type, entry.entity_id);
    if (!payload) return { success: true };
    const body = JSON.stringify({
      syncQueueId: entry.id,
      businessId: entry.business_id,
      entityType: entry.entity_type,
      entityId: entry.entity_id,
      operationType: entry.operation_type,
      payload,
    });
    return send(body, token);
  },
};

async function send(body: string, token: string): Promise<SyncPushResult> {
  const init = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body };
  try {
    const reply = await withTimeLimit(timeoutFor(body), (signal) =>
      requestSync('/sync/push', token, { ...init, signal }),
    );
    if (reply.accepted) return { success: true };
    return {
      success: false,
      permanent: reply.status === 403 || reply.body.permanent === true,
      errorMessage: reply.refusal,
    };
  } catch {
    return { success: false, errorMessage: UNREACHABLE };
  }
}

const timeoutFor = (body: string): number =>
  TIMEOUT_MS + Math.max(0, body.length - PATIENCE_FROM_LENGTH) * EXTRA_MS_PER_CHARACTER;
