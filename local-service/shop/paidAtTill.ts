import type { SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../database';
import type { Order } from './orders';

export function indexSalesByMessage(db: ServiceDatabase): void {
  db.exec(
    `CREATE INDEX IF NOT EXISTS sales_by_message ON records (body ->> 'source_message_id') WHERE type = 'SALE'`,
  );
}

/** When the seller's till had the whole price of an order, or null. */
export function findPayment(
  db: ServiceDatabase,
  { message_id, business_id }: Pick<Order, 'message_id' | 'business_id'>,
): string | null {
  const sales = db
    .prepare<string[], { body: string }>(
      `SELECT body FROM records
       WHERE type = 'SALE' AND body ->> 'source_message_id' = ? AND owner_id = ?`,
    )
    .all(message_id, business_id)
    .map(({ body }): SaleRow => JSON.parse(body))
    .filter((sale) => sale.sale_status === 'ACTIVE');
  for (const sale of sales) {
    if (sale.payment_status === 'PAID') return sale.sale_date;
    const repaidAt = findLastRepayment(db, sale);
    if (repaidAt) return repaidAt;
  }
  return null;
}

/** Of a sale on credit whose debt is paid: its own row stays as it was on the day. */
const findLastRepayment = (db: ServiceDatabase, { id, business_id }: SaleRow): string | null =>
  db
    .prepare<string[], { updated_at: string }>(
      `SELECT body ->> 'updated_at' AS updated_at FROM records
       WHERE owner_id = ? AND type = 'CUSTOMER_DEBT' AND body ->> 'sale_id' = ? AND body ->> 'debt_status' = 'PAID'`,
    )
    .get(business_id, id)?.updated_at ?? null;
