import { getDatabase, type Tx } from '@/db/connection';
import { IS_UNSENT } from '@/db/syncQueue';

// Orders that came as messages and were cashed in at the till. A sale that was cancelled leaves its order unsold.

export const ALREADY_SOLD = 'Cette commande est déjà encaissée.';

/** Another phone of the shop may have cashed the order in while this one stood at the till. */
export async function checkUnsold(tx: Tx, messageId: string): Promise<void> {
  const sale = await tx.first(`SELECT id FROM sales WHERE source_message_id = ? AND sale_status = 'ACTIVE'`, [
    messageId,
  ]);
  if (sale) throw new Error(ALREADY_SOLD);
}

export interface SoldOrders {
  /** The messages whose order is sold. */
  sold: string[];
  /** Those whose sale was taken back here, which the service hasn't heard yet: to it they are still paid. */
  takenBack: string[];
}

/** What the phone knows of the orders of these messages. */
export async function findSoldOrders(messageIds: readonly string[]): Promise<SoldOrders> {
  const db = await getDatabase();
  const sales = await db.all<{ id: string; isSold: 0 | 1; isTakenBack: 0 | 1 }>(
    `SELECT source_message_id AS id, max(sale_status = 'ACTIVE') AS isSold,
       max(sale_status = 'CANCELLED' AND order_id IS NULL AND EXISTS (
         SELECT 1 FROM sync_queue WHERE ${IS_UNSENT} AND entity_type = 'SALE' AND entity_id = sales.id)) AS isTakenBack
     FROM sales WHERE source_message_id IN (SELECT value FROM json_each(?)) GROUP BY source_message_id`,
    [JSON.stringify(messageIds)],
  );
  return {
    sold: sales.filter(({ isSold }) => isSold).map(({ id }) => id),
    takenBack: sales.filter(({ isSold, isTakenBack }) => !isSold && isTakenBack).map(({ id }) => id),
  };
}

/**
 * The numbers of two sales of one order: two phones without a line have both cashed it in. The second one is to be
 * cancelled, so that every phone has to name the same: the later one, and none that was paid online, as only the till can
 * give money back.
 */
export type DoubleSale = [kept: string, surplus: string];

export async function findDoubleSales(businessId: string): Promise<DoubleSale[]> {
  const db = await getDatabase();
  const sales = await db.all<{ number: string; message: string }>(
    // A cross join starts with the few orders; left to choose, SQLite goes through all sales of the business.
    `SELECT s.sale_number AS number, twice.message FROM (
       SELECT source_message_id AS message FROM sales
       WHERE source_message_id IS NOT NULL AND sale_status = 'ACTIVE' GROUP BY source_message_id HAVING count(*) > 1
     ) twice CROSS JOIN sales s ON s.source_message_id = twice.message
     WHERE s.business_id = ? AND s.sale_status = 'ACTIVE' ORDER BY twice.message, s.order_id IS NULL, s.sale_date, s.sale_number`,
    [businessId],
  );
  return sales.flatMap(({ number, message }, index): DoubleSale[] =>
    sales[index - 1]?.message === message ? [[sales[index - 1]!.number, number]] : [],
  );
}
