import type { Tx } from '@/db/connection';
import { generateId } from '@/db/ids';
import type { FinancialMovementRow } from '@/db/rows';
import { addRecordOnce, type NewRecord } from '@/db/syncedRecords';

// The money of a business is never stored: it is the balance of its movements, to which rows are only added.

export interface MoneyMovement {
  /** Given for a movement that another phone may write too. */
  id?: string;
  businessId: string;
  type: FinancialMovementRow['movement_type'];
  direction: 'IN' | 'OUT';
  amount: number;
  /** The record that the money moved for. */
  source: { type: FinancialMovementRow['source_entity_type']; id: string };
  userId: string;
  /** The one time of the operation that moves the money. */
  at: string;
}

/** Appends a movement and queues it. */
export async function addMoneyMovement(tx: Tx, movement: MoneyMovement): Promise<void> {
  await addRecordOnce(tx, movement.businessId, 'FINANCIAL_MOVEMENT', toMoneyRow(movement));
}

export const newMoneyMovement = (movement: MoneyMovement): NewRecord => [
  'FINANCIAL_MOVEMENT',
  toMoneyRow(movement),
];

function toMoneyRow(movement: MoneyMovement) {
  return {
    id: movement.id ?? generateId(),
    business_id: movement.businessId,
    movement_date: movement.at,
    movement_type: movement.type,
    direction: movement.direction,
    amount: movement.amount,
    source_entity_type: movement.source.type,
    source_entity_id: movement.source.id,
    movement_status: 'ACTIVE',
    created_by_user_id: movement.userId,
    created_at: movement.at,
  } as const;
}
