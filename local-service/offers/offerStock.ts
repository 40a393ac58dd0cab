import type { ServiceDatabase } from '../database';
import { getStocks } from '../network/businesses';
import type { RowOf } from '../records';
import { refuse } from '../refusals';
import type { OrderedArticle } from '../shop/orders';

interface Ordered {
  item: string;
  all: number;
  /** Not handed over yet: the stock still has them. */
  waiting: number;
}

/**
 * How many of an article can still be ordered in an offer, null without a limit. Of a product whose stock is followed,
 * that is the stock of now: the offer's own quantity was the stock of the day on which it was made, unless somebody typed
 * it before the product was first counted.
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
  const counted = listFirstCounts(db, businessId);
  return ({ id, article_id, quantity, created_at }: RowOf<'OPPORTUNITY_ITEM'>): number | null => {
    const stock = stocks.get(article_id);
    const isTyped = quantity != null && (counted.get(article_id) ?? '9') > created_at;
    const limits = [
      ...(stock === undefined ? [] : [stock - (ordered.get(id)?.waiting ?? 0)]),
      ...(isTyped ? [quantity - (ordered.get(id)?.all ?? 0)] : []),
    ];
    return limits.length > 0 ? roundQuantity(Math.min(...limits)) : null;
  };
}

/** Since when the stock of each product is followed. */
const listFirstCounts = (db: ServiceDatabase, businessId: string): ReadonlyMap<string, string> =>
  new Map(
    db
      .prepare<string[], [articleId: string, at: string]>(
        `SELECT body ->> 'article_id' AS article, min(body ->> 'created_at') FROM records
         WHERE type = 'STOCK_MOVEMENT' AND owner_id = ? AND body ->> 'movement_type' IN ('INITIAL_STOCK', 'RESTOCK')
         GROUP BY article`,
      )
      .raw()
      .all(businessId),
  );

/** Sums of decimals carry the machine's rounding. */
const roundQuantity = (quantity: number): number => Number(quantity.toFixed(6));

/** Nobody gets more at an offer's price than the offer has, on however many lines. */
export function checkLeft<Line extends Pick<OrderedArticle, 'articleId' | 'name' | 'quantity'>>(
  lines: readonly Line[],
  leftOf: (line: Line) => number | null,
): void {
  for (const line of lines) {
    const left = leftOf(line);
    const alike = lines.filter(({ articleId }) => articleId === line.articleId);
    if (left === null || alike.reduce((sum, { quantity }) => sum + quantity, 0) <= left) continue;
    if (left > 0) {
      throw refuse(409, `${line.name} : il n'en reste que ${String(left).replace('.', ',')} à ce prix.`);
    }
    throw refuse(409, `${line.name} : il n'en reste plus à ce prix.`, { code: 'PRICE_CHANGED' });
  }
}
