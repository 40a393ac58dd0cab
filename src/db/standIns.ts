import type { Tx } from './connection';
import { PLACEHOLDER_TIMESTAMP } from './placeholders';
import { type EntityType, enqueueInOrder, IS_UNSENT } from './syncQueue';

// The service takes no sale before its customer, and no line before its article. Where a rescue has lost one of these
// before it was sent, everything that names it would wait for good. So it is made anew from what the sales know of it. As
// the oldest of all rows it gives way to what the service has.

const isWaiting = (type: EntityType, id: string): string =>
  `${id} IN (SELECT entity_id FROM sync_queue WHERE entity_type = '${type}' AND ${IS_UNSENT})`;

/** Each gives the business and the id of what it has added. */
const STAND_INS: Partial<Record<EntityType, string>> = {
  ARTICLE: `
    INSERT OR IGNORE INTO articles (business_id, id, article_type, name, selling_price, created_by_user_id, created_at, updated_at)
    SELECT s.business_id, i.article_id, i.article_type, i.article_name, i.unit_price, s.created_by_user_id, MIN(s.created_at), '${PLACEHOLDER_TIMESTAMP}'
    FROM sale_items i JOIN sales s ON s.id = i.sale_id
    WHERE ${isWaiting('SALE_ITEM', 'i.id')} AND i.article_id NOT IN (SELECT id FROM articles)
    GROUP BY i.article_id`,
  CUSTOMER: `
    INSERT OR IGNORE INTO customers (business_id, id, customer_reference, full_name, created_by_user_id, created_at, updated_at)
    SELECT business_id, customer_id, customer_id, 'Client à renommer', created_by_user_id, MIN(created_at), '${PLACEHOLDER_TIMESTAMP}'
    FROM sales
    WHERE ${isWaiting('SALE', 'id')} AND customer_id IS NOT NULL AND customer_id NOT IN (SELECT id FROM customers)
    GROUP BY customer_id`,
};

/** For a rescue that knows what waits. */
export async function addStandIns(db: Tx): Promise<void> {
  for (const [type, statement] of Object.entries(STAND_INS) as [EntityType, string][]) {
    const added = await db.all<{ business_id: string; id: string }>(`${statement} RETURNING business_id, id`);
    for (const { business_id: businessId, id } of added) {
      await enqueueInOrder(db, { businessId, operationType: 'CREATE' }, [[type, id]]);
    }
  }
}
