import { IS_UNSENT } from '@/db/syncQueue';

/** The ids of the sales of which some record has not reached the server, also because it was refused. */
export const PARTLY_UNSENT_SALES = `
  SELECT saleId FROM (
    SELECT COALESCE(s.id, i.sale_id, p.sale_id, mi.sale_id, d.sale_id, c.sale_id) AS saleId
    FROM sync_queue q
    LEFT JOIN sales s ON s.id = q.entity_id
    LEFT JOIN sale_items i ON i.id = q.entity_id
    LEFT JOIN sale_payments p ON p.id = q.entity_id
    LEFT JOIN stock_movements m ON m.id = q.entity_id LEFT JOIN sale_items mi ON mi.id = m.source_entity_id
    LEFT JOIN customer_debts d ON d.id = q.entity_id
    LEFT JOIN change_dues c ON c.id = q.entity_id
    WHERE ${IS_UNSENT}
  ) WHERE saleId IS NOT NULL`;
