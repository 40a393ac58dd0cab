import { parseJson } from '@/api/replies';
import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { addRecord, type NewRecord } from '@/db/syncedRecords';
import type { EntityType } from '@/db/syncQueue';
import { insertRow } from '@/db/writeRow';

export type AuditAction = 'CREATE' | 'UPDATE' | 'CANCEL' | 'ARCHIVE';

export interface AuditEvent {
  businessId?: string | null;
  userId: string;
  entityType: EntityType;
  entityId: string;
  actionType: AuditAction;
  previousData?: object | null;
  newData?: object | null;
  deviceId?: string | null;
  actionResult?: 'SUCCESS' | 'FAILED';
}

type AuditData = Record<string, unknown> | null;

export interface AuditLogEntry {
  id: string;
  entity_type: string;
  entity_id: string;
  action_type: string;
  actor_name: string | null;
  action_date: string;
  new_data: AuditData;
  previous_data: AuditData;
  user_id: string;
}

export type EntityAuditEntry = Pick<
  AuditLogEntry,
  'id' | 'action_type' | 'previous_data' | 'new_data' | 'action_date'
>;

/** Records who did what. Runs on the caller's handle, so that it stands or falls with the rows. */
export async function logAction(tx: Tx, event: AuditEvent): Promise<void> {
  const row = toLogRow(event);
  const { business_id: businessId } = row;
  // What somebody did to their own account stays on the phone.
  await (businessId ? addRecord(tx, businessId, 'AUDIT_LOG', row) : insertRow(tx, 'audit_log', row));
}

/** The same entry, still to be added with the records that it is about. */
export const newLogEntry = (event: AuditEvent & { businessId: string }): NewRecord => [
  'AUDIT_LOG',
  toLogRow(event),
];

function toLogRow(event: AuditEvent) {
  const now = nowISO();
  return {
    id: generateId(),
    business_id: event.businessId || null,
    user_id: event.userId,
    entity_type: event.entityType,
    entity_id: event.entityId,
    action_type: event.actionType,
    previous_data: dataText(event.previousData),
    new_data: dataText(event.newData),
    action_date: now,
    device_id: event.deviceId ?? null,
    created_at: now,
    action_result: event.actionResult ?? 'SUCCESS',
  };
}

/** A picture would travel twice more with each change of its record: a mark tells one from another. */
const dataText = (data?: object | null): string | null =>
  data
    ? JSON.stringify(data, (_, value) =>
        typeof value === 'string' && value.startsWith('data:')
          ? `data:${value.length}:${value.slice(-16)}`
          : value,
      )
    : null;

type StoredData<Entry> = Omit<Entry, 'previous_data' | 'new_data'> & {
  previous_data: string | null;
  new_data: string | null;
};

/** The business's latest actions, newest first. */
export const getAuditLogForBusiness = (businessId: string, limit = 300): Promise<AuditLogEntry[]> =>
  readEntries('a.business_id = ?', [businessId], limit);

/**
 * All actions of some kinds since a moment, newest first, however much else was done meanwhile. A kind is "SALE CANCEL",
 * or "ROLE_CHANGE" for whatever that was done to.
 */
export const getActionsSince = (
  businessId: string,
  since: string,
  kinds: readonly string[],
): Promise<AuditLogEntry[]> =>
  readEntries(
    `a.business_id = ? AND a.action_date >= ?
     AND (a.action_type IN (SELECT value FROM json_each(?))
       OR a.entity_type || ' ' || a.action_type IN (SELECT value FROM json_each(?)))`,
    [businessId, since, JSON.stringify(kinds), JSON.stringify(kinds)],
  );

async function readEntries(condition: string, values: string[], limit = -1): Promise<AuditLogEntry[]> {
  const db = await getDatabase();
  const rows = await db.all<StoredData<AuditLogEntry>>(
    `SELECT a.id, a.entity_type, a.entity_id, a.action_type, u.first_name AS actor_name, a.action_date,
       a.new_data, a.previous_data, a.user_id
     FROM audit_log a LEFT JOIN users u ON u.id = a.user_id
     WHERE ${condition} ORDER BY a.action_date DESC LIMIT ?`,
    [...values, limit],
  );
  return rows.map((row) => ({
    ...withParsedData(row),
    actor_name: row.actor_name?.trim() ? row.actor_name : null,
  }));
}

/** How much each person has done since a moment. */
export async function countActionsSince(
  businessId: string,
  since: string,
): Promise<ReadonlyMap<string, number>> {
  const db = await getDatabase();
  const people = await db.all<{ userId: string; count: number }>(
    `SELECT user_id AS userId, COUNT(*) AS count FROM audit_log
     WHERE business_id = ? AND action_date >= ? GROUP BY user_id`,
    [businessId, since],
  );
  return new Map(people.map(({ userId, count }) => [userId, count]));
}

/** Every recorded change of one record, newest first. */
export async function getAuditLogForEntity(
  entityType: string,
  entityId: string,
): Promise<EntityAuditEntry[]> {
  const db = await getDatabase();
  const rows = await db.all<StoredData<EntityAuditEntry>>(
    `SELECT id, action_type, previous_data, new_data, action_date FROM audit_log
     WHERE entity_type = ? AND entity_id = ? ORDER BY action_date DESC`,
    [entityType, entityId],
  );
  return rows.map(withParsedData);
}

const withParsedData = <Row extends { previous_data: string | null; new_data: string | null }>(row: Row) => ({
  ...row,
  previous_data: parseData(row.previous_data),
  new_data: parseData(row.new_data),
});

/** Nothing for what is no record: one unreadable entry must not take the whole log with it. */
function parseData(text: string | null): AuditData {
  const data = text ? parseJson(text) : null;
  return typeof data === 'object' ? (data as AuditData) : null;
}
