import type { ServiceDatabase } from '../database';
import { getStocks } from '../network/businesses';
import type { RowOf } from '../records';
import { refuse } from '../refusals';

interface Ordered {
  item: string;
  all: number;
  /** Not handed over yet: the stock still has them. */
  waiting: number;
}

/**
 * How many of an article can still be ordered in an offer, null without a limit. Of a product whose stock is followed,
 * that is the stock of now: the offer's own quantity was the stock of the day on which it was made.
 */
export function readLeft(db: ServiceDatabase, businessId: string, exceptOrderId = '') {
  const ordered = new Map(
    db
      .prepare<string[], Ordered>(
        // An order that is to be paid online is sent once it is paid.
        `SELECT line.value ->> 'offerItemId' AS item, sum(line.value ->> 'quantity') AS "all",
           sum(iif(payment_status = 'NON_PAYEE' AND delivery_status IS NOT 'LIVREE' AND NOT EXISTS (
             SELECT 1 FROM records WHERE type = 'SALE' AND body ->> 'source_message_id' = o.message_id
               AND owner_id = o.business_id AND body ->> 'sale_status' = 'ACTIVE'
           ), line.value ->> 'quantity', 0)) AS waiting
         FROM orders o, json_each(o.articles) line
         WHERE business_id = ? AND o.id <> ? AND item IS NOT NULL AND cancelled_at IS NULL
           AND (payment_status <> 'NON_PAYEE' OR EXISTS (SELECT 1 FROM messages WHERE id = o.message_id))
         GROUP BY item`,
      )
      .all(businessId, exceptOrderId)
      .map((of) => [of.item, of]),
  );
  const stocks = getStocks(db, businessId);
  return ({ id, article_id, quantity }: RowOf<'OPPORTUNITY_ITEM'>): number | null => {
    const stock = stocks.get(article_id);
    if (stock !== undefined) return roundQuantity(stock - (ordered.get(id)?.waiting ?? 0));
    return quantity == null ? null : roundQuantity(quantity - (ordered.get(id)?.all ?? 0));
  };
}

/** Sums of decimals carry the machine's rounding. */
const roundQuantity = (quantity: number): number => Number(quantity.toFixed(6));

/** Nobody gets more at an offer's price than the offer has. */
export function checkLeft(name: string, quantity: number, left: number | null): void {
  if (left === null || quantity <= left) return;
  if (left > 0) {
    throw refuse(409, `${name} : il n'en reste que ${String(left).replace('.', ',')} à ce prix.`);
  }
  throw refuse(409, `${name} : il n'en reste plus à ce prix.`, { code: 'PRICE_CHANGED' });
}
