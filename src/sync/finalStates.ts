import type { Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { changeRecord } from '@/db/syncedRecords';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import type { PulledRow } from './references';

/** Where a cancellation stands. Nobody takes it back, but a phone that hasn't heard of it may send the row as it was. */
const STATES: Partial<Record<EntityType, string>> = {
  SALE: 'sale_status',
  CUSTOMER_DEBT: 'debt_status',
  CHANGE_DUE: 'status',
  EXPENSE: 'expense_status',
  OPPORTUNITY: 'status',
  OPPORTUNITY_ITEM: 'status',
};

/** Stores pulled rows and cancels again what was cancelled here. */
export async function keepingCancelled<Result>(
  tx: Tx,
  { type, rows, businessId }: { type: EntityType; rows: PulledRow[]; businessId: string },
  store: () => Promise<Result>,
): Promise<Result> {
  const state = STATES[type];
  if (!state) return store();
  const open = rows.filter((row) => row && row[state] !== 'CANCELLED').map(({ id }) => id);
  const cancelled = await tx.all<{ id: string }>(
    `SELECT id FROM ${ENTITY_TABLE_MAP[type]} WHERE ${state} = 'CANCELLED' AND id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(open)],
  );
  const result = await store();
  for (const { id } of cancelled) {
    await changeRecord(tx, businessId, type, id, { [state]: 'CANCELLED', updated_at: nowISO() });
  }
  return result;
}

/** What can still be changed in a quote that was sold. */
const FREE_IN_SOLD_QUOTE = ['linked_article_id', 'visibility'];

/** Whether a column holds what nobody can change any more. */
export const isFinal = (type: EntityType, row: Columns, column: string): boolean =>
  type === 'QUOTE'
    ? row.lifecycle_status === 'LOCKED' && !FREE_IN_SOLD_QUOTE.includes(column)
    : column === STATES[type] && row[column] === 'CANCELLED';
