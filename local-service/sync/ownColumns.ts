import type { EntityType } from '@/db/syncQueue';
import type { RecordRow } from '../records';

/** Columns that the service alone decides: what a phone sends in them is out of date at best. */
const SERVICE_COLUMNS: Partial<Record<EntityType, string[]>> = {
  USER: ['password_hash', 'expo_push_token', 'payout_phone_number', 'payout_network'],
  BUSINESS: [
    'referred_by_code_id',
    'online_order_count',
    'referencing_active',
    'identity_id',
    'certification_reviewed_at',
    'certification_reviewed_by',
    'certification_rejection_reason',
    'boutique_active',
    'boutique_slug',
  ],
};

/** The columns of a pushed record that count. */
export function keepOwnColumns(
  type: EntityType,
  payload: RecordRow,
  stored: RecordRow | undefined,
): RecordRow {
  const row: RecordRow = { ...payload };
  for (const column of SERVICE_COLUMNS[type] ?? []) delete row[column];
  if (type === 'USER' && !payload.first_name && stored) delete row.first_name;
  if (type === 'BUSINESS') {
    if (stored) delete row.owner_user_id;
    if (!asksForCertification(payload, stored)) delete row.certification_status;
  }
  return row;
}

/** A phone only ever asks. Its question counts until it has been answered. */
const asksForCertification = (payload: RecordRow, stored: RecordRow | undefined): boolean =>
  payload.certification_status === 'PENDING' &&
  String(payload.certification_requested_at ?? '') > String(stored?.certification_reviewed_at ?? '');
