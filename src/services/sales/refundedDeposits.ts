import { getOrderByMessage, type NetworkOrder } from '@/api/orders';
import { getDatabase } from '@/db/connection';
import { BEGINS_SO, rangeOf, writeNote } from '@/db/notes';
import { tellPulledRecords } from '@/db/pulledRecords';
import { IS_UNSENT } from '@/db/syncQueue';
import { shareRun } from '@/services/sharedRun';
import { isCancelled } from '@/services/shop/orderState';

// A till without a line counts the deposit of a booking that its customer may have cancelled by then. Once the service
// has the sale, the booking can't be cancelled any more: each phone that has the sale asks once what has become of it,
// and notes how much went back.

const NOTE = 'refunded deposit:';
/** With the person who may not hear of the order: on a shared phone the next one may. */
const UNHEARD = 'unheard deposit:';
/** A week without a line leaves hundreds; one after the other they leave the line to the till. */
const IN_A_ROUND = 50;

/** For each round of the sync: asks about the sales that nobody has asked about. */
export const checkDeposits = (businessId: string, userId: string): Promise<void> =>
  shareRun(`deposits ${businessId} ${userId}`, async () => {
    const db = await getDatabase();
    const unheard = `${UNHEARD}${userId}:`;
    const sales = await db.all<{ id: string; message: string }>(
      // The signs keep SQLite from going through all sales of the business in place of the few orders. Any order: one that
      // the service fails at would hold up the others for good.
      `SELECT s.id, s.source_message_id AS message FROM sales s
       WHERE s.source_message_id IS NOT NULL AND +s.business_id = ? AND s.sale_status = 'ACTIVE' AND s.order_id IS NULL
         AND NOT EXISTS (SELECT 1 FROM schema_meta WHERE key IN ('${NOTE}' || s.id, ? || s.id))
         AND EXISTS (SELECT 1 FROM sale_payments WHERE sale_id = s.id AND payment_method = 'SORIMO_ONLINE')
         AND s.id NOT IN (SELECT entity_id FROM sync_queue WHERE ${IS_UNSENT} AND entity_type = 'SALE')
       ORDER BY random() LIMIT ${IN_A_ROUND}`,
      [businessId, unheard],
    );
    for (const { id, message } of sales) {
      const { success, data, offline, status } = await getOrderByMessage(message);
      if (offline) return;
      if (data?.order) {
        const amount = getRefund(data.order);
        await writeNote(db, NOTE + id, String(amount));
        if (amount > 0) tellPulledRecords();
      } else if (success || status === 403 || status === 404) await writeNote(db, unheard + id, '');
      else return;
    }
  });

/** A refund that the business has yet to confirm is owed all the same. */
function getRefund(order: NetworkOrder): number {
  if (!isCancelled(order)) return 0;
  return order.refund?.amount ?? (order.refund_status === 'PENDING' ? (order.reservation_price ?? 0) : 0);
}

/** A sale that counts money which the customer has back. */
export interface RefundedDeposit {
  saleId: string;
  saleNumber: string;
  amount: number;
}

export const findRefundedDeposits = async (businessId: string): Promise<RefundedDeposit[]> =>
  (await getDatabase()).all(
    `SELECT s.id AS saleId, s.sale_number AS saleNumber, CAST(note.value AS REAL) AS amount
     FROM schema_meta note CROSS JOIN sales s ON s.id = substr(note.key, ${NOTE.length + 1})
     WHERE ${BEGINS_SO} AND amount > 0
       AND s.business_id = ? AND s.sale_status = 'ACTIVE' ORDER BY s.sale_date`,
    [...rangeOf(NOTE), businessId],
  );
