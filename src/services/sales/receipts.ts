import type { Tx } from '@/db/connection';
import { generateId } from '@/db/ids';
import { nextReadableNumber } from '@/db/readableNumbers';
import type { ReceiptRow } from '@/db/rows';
import { addRecord } from '@/db/syncedRecords';

export interface NewReceipt {
  businessId: string;
  type: ReceiptRow['receipt_type'];
  /** The sale, the payment of a debt or the return of change that the receipt is for. */
  sourceId: string;
  userId: string;
  at: string;
}

/** All kinds share one series of numbers. */
export const RECEIPT_NUMBERS = ['R', 'receipts'] as const;

/** Issues the receipt of what the same transaction records. */
export async function addReceipt(tx: Tx, receipt: NewReceipt): Promise<ReceiptRow> {
  const number = await nextReadableNumber(tx, receipt.businessId, ...RECEIPT_NUMBERS, true);
  const row = newReceipt(receipt, number);
  await addRecord(tx, receipt.businessId, 'RECEIPT', row);
  return row;
}

/** The receipt, still to be added in the transaction that has taken its number. */
export const newReceipt = (receipt: NewReceipt, number: string): ReceiptRow => ({
  id: generateId(),
  business_id: receipt.businessId,
  receipt_type: receipt.type,
  source_entity_id: receipt.sourceId,
  receipt_number: number,
  generated_at: receipt.at,
  created_by_user_id: receipt.userId,
});
