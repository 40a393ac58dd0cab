import { IS_UNSENT } from '@/db/syncQueue';

const salesWith = (entries: string): string => `
  SELECT saleId FROM (
    SELECT COALESCE(s.id, i.sale_id, p.sale_id, mi.sale_id, d.sale_id, c.sale_id) AS saleId
    FROM sync_queue q
    LEFT JOIN sales s ON s.id = q.entity_id
    LEFT JOIN sale_items i ON i.id = q.entity_id
    LEFT JOIN sale_payments p ON p.id = q.entity_id
    LEFT JOIN stock_movements m ON m.id = q.entity_id LEFT JOIN sale_items mi ON mi.id = m.source_entity_id
    LEFT JOIN customer_debts d ON d.id = q.entity_id
    LEFT JOIN change_dues c ON c.id = q.entity_id
    WHERE ${entries}
  ) WHERE saleId IS NOT NULL`;

/** The ids of the sales of which something has not reached the server, also because it was refused. */
export const PARTLY_UNSENT_SALES = salesWith(IS_UNSENT);

/** Those of which the server lacks a record. A change that waits takes nothing away from them. */
export const INCOMPLETE_SALES = salesWith(`${IS_UNSENT} AND q.operation_type = 'CREATE'`);
