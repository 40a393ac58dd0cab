import type { SoldLine } from '@/api/orders';
import type { SaleItemRow, SalePaymentRow, SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../database';
import { refuse } from '../refusals';
import type { Order } from './orders';

export function indexSalesByMessage(db: ServiceDatabase): void {
  db.exec(`
    CREATE INDEX IF NOT EXISTS sales_by_message ON records (body ->> 'source_message_id') WHERE type = 'SALE';
    CREATE INDEX IF NOT EXISTS items_by_sale ON records (body ->> 'sale_id') WHERE type = 'SALE_ITEM';
    CREATE INDEX IF NOT EXISTS payments_by_sale ON records (body ->> 'sale_id') WHERE type = 'SALE_PAYMENT';
  `);
}

/** What the seller's till has made of an order. */
export interface TillSale {
  /** When it had the whole price, or null. */
  paidAt: string | null;
  /** Of the price: change that is still owed is none of it. */
  paidAmount: number;
  /** Null for what the service itself has sold: that was paid online, as ordered. */
  lines: SoldLine[] | null;
}

/** Cashed in twice, an order counts once: as the sale that was paid, or else the older one. */
export function findTillSale(
  db: ServiceDatabase,
  { message_id, business_id }: Pick<Order, 'message_id' | 'business_id'>,
): TillSale | null {
  const sales = db
    .prepare<string[], { body: string }>(
      `SELECT body FROM records
       WHERE type = 'SALE' AND body ->> 'source_message_id' = ? AND owner_id = ? ORDER BY body ->> 'sale_date', id`,
    )
    .all(message_id, business_id)
    .map(({ body }): SaleRow => JSON.parse(body))
    .filter((sale) => sale.sale_status === 'ACTIVE')
    .map((sale) => describe(db, sale));
  return sales.find(({ paidAt }) => paidAt) ?? sales[0] ?? null;
}

/** Whoever pays online for what the seller's till has sold pays twice. */
export function checkNotCashedIn(db: ServiceDatabase, order: Order): void {
  if (findTillSale(db, order)) throw refuse(409, 'Cette commande est déjà encaissée par le commerce.');
}

function describe(db: ServiceDatabase, sale: SaleRow): TillSale {
  const payments = listOf<SalePaymentRow>(db, 'SALE_PAYMENT', sale);
  const paid = payments.reduce((sum, { amount }) => sum + amount, 0);
  const paidAt = sale.payment_status === 'PAID' ? sale.sale_date : findLastRepayment(db, sale, payments);
  return {
    paidAt,
    paidAmount: paidAt ? sale.total_amount : Math.min(paid, sale.total_amount),
    lines: sale.order_id
      ? null
      : listOf<SaleItemRow>(db, 'SALE_ITEM', sale).map(
          ({ article_id, article_name, quantity, unit_price }) => ({
            article_id,
            article_name,
            quantity,
            unit_price,
          }),
        ),
  };
}

/** As the seller has sent them: a buyer with a business of their own could name the sale too. */
const listOf = <Row>(
  db: ServiceDatabase,
  type: 'SALE_ITEM' | 'SALE_PAYMENT',
  { id, business_id }: SaleRow,
): Row[] =>
  db
    .prepare<string[], { body: string }>(
      `SELECT body FROM records WHERE type = '${type}' AND body ->> 'sale_id' = ? AND owner_id = ? ORDER BY rowid`,
    )
    .all(id, business_id)
    .map(({ body }) => JSON.parse(body));

/** Of a sale on credit whose debt is paid: its own row stays as it was on the day. */
function findLastRepayment(
  db: ServiceDatabase,
  { id, business_id }: SaleRow,
  payments: SalePaymentRow[],
): string | null {
  const debt = db
    .prepare<string[], { updated_at: string }>(
      `SELECT body ->> 'updated_at' AS updated_at FROM records
       WHERE owner_id = ? AND type = 'CUSTOMER_DEBT' AND body ->> 'sale_id' = ? AND body ->> 'debt_status' = 'PAID'`,
    )
    .get(business_id, id);
  if (!debt) return null;
  // The debt may be touched again later.
  return (
    payments
      .map((payment) => payment.payment_date)
      .sort()
      .at(-1) ?? debt.updated_at
  );
}
