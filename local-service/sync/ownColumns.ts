import { SERVICE_COLUMNS } from '@/db/serviceColumns';
import type { EntityType } from '@/db/syncQueue';
import type { RecordRow } from '../records';

/** The columns of a pushed record that count. */
export function keepOwnColumns(
  type: EntityType,
  payload: RecordRow,
  stored: RecordRow | undefined,
): RecordRow {
  const row: RecordRow = { ...payload };
  const decidedHere: readonly string[] =
    type in SERVICE_COLUMNS ? SERVICE_COLUMNS[type as keyof typeof SERVICE_COLUMNS] : [];
  for (const column of decidedHere) delete row[column];
  if (type === 'USER' && !payload.first_name && stored) delete row.first_name;
  if (type === 'QUOTE' && !stored) row.lifecycle_status = 'OPEN';
  if (type === 'QUOTE' && stored?.lifecycle_status === 'LOCKED') {
    const { linked_article_id, visibility, updated_at } = row;
    return { ...stored, linked_article_id, visibility, updated_at };
  }
  if (type === 'BUSINESS') {
    if (stored) delete row.owner_user_id;
    if (!asksForCertification(payload, stored)) delete row.certification_status;
  }
  // What was taken off sale stays off: whoever has not heard of it sends it as it was.
  if (OFFERS.includes(type) && stored?.status === 'CANCELLED') row.status = 'CANCELLED';
  return row;
}

const OFFERS: readonly EntityType[] = ['OPPORTUNITY', 'OPPORTUNITY_ITEM'];

/** A phone only ever asks. Its question counts until it has been answered. */
const asksForCertification = (payload: RecordRow, stored: RecordRow | undefined): boolean =>
  payload.certification_status === 'PENDING' &&
  stored?.certification_status !== 'CERTIFIED' &&
  String(payload.certification_requested_at ?? '') > String(stored?.certification_reviewed_at ?? '');
