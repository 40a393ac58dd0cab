import type { ServiceDatabase } from '../database';
import { findRecord, listRecords, type RecordRow, type StoredRecord, saveRecord } from '../records';
import type { Push } from './family';

/** When a record that never changes says that it was made. */
const MADE_AT = ['created_at', 'generated_at', 'action_date'];

/**
 * Whether somebody who was removed from a business sends what they recorded there before: something new, or that they had
 * cancelled a sale.
 */
export function isLateWork(db: ServiceDatabase, userId: string, push: Push): boolean {
  const { businessId, entityType, operationType, payload } = push;
  const membership = listRecords(db, 'BUSINESS_USER', businessId).find((row) => row.user_id === userId);
  if (membership?.status !== 'INACTIVE') return false;
  if (!isCancelledSale(push) && (operationType !== 'CREATE' || entityType.startsWith('OPPORTUNITY')))
    return false;
  const doneAt = isCancelledSale(push)
    ? payload.updated_at
    : MADE_AT.map((column) => payload[column]).find(Boolean);
  return typeof doneAt === 'string' && doneAt < membership.updated_at && !isOfRefusedSale(db, payload);
}

const PARTS_OF_SALES = ['SALE', 'SALE_ITEM', 'SALE_PAYMENT', 'CHANGE_DUE', 'CHANGE_RETURN'] as const;
/** A repayment is a payment of its sale, or change that is due. */
const SOURCES: readonly unknown[] = [...PARTS_OF_SALES, 'DEBT_PAYMENT'];

/** A sale that was cancelled after the removal is refused: then neither money nor goods may move for it. */
function isOfRefusedSale(db: ServiceDatabase, row: RecordRow): boolean {
  const id = String(row.source_entity_id ?? row.entity_id);
  return (
    SOURCES.includes(row.source_entity_type ?? row.entity_type) &&
    !PARTS_OF_SALES.some((type) => findRecord(db, type, id))
  );
}

const isCancelledSale = ({ entityType, payload }: Push): boolean =>
  entityType === 'SALE' && payload.sale_status === 'CANCELLED';

/** Of a record that is known already, late work changes nothing but that a sale is cancelled. */
export function addLateWork(db: ServiceDatabase, push: Push, stored: StoredRecord): void {
  if (!isCancelledSale(push) || stored.row.sale_status === 'CANCELLED') return;
  const { sale_status, updated_at } = push.payload;
  const row: RecordRow = { ...stored.row, sale_status, updated_at };
  saveRecord(db, 'SALE', { ...stored, row });
}
