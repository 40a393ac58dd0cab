import { IS_CHANGE_NOTE, NOTED_ENTRY } from '@/db/changedColumns';
import { getDatabase } from '@/db/connection';
import { IS_UNSENT } from '@/db/syncQueue';
import { PARTLY_UNSENT_SALES } from './unsentSales';

/** Whose rows two phones change apart. */
const TABLES = [
  'customers',
  'customer_notes',
  'customer_debts',
  'change_dues',
  'sales',
  'quotes',
  'expenses',
] as const;

/** An address has room for no more. */
const MOST = 200;

/**
 * What other people have left unsent here, or just sent. It leaves as whole rows: although its news are not for the person
 * who works here now, the phone needs them, or it would take back what other phones have written.
 */
export async function findHeldRecords(businessId: string, userId: string): Promise<string[]> {
  const db = await getDatabase();
  const held = TABLES.map(
    (table) => `SELECT id FROM ${table} WHERE id IN (SELECT id FROM waiting)
      AND business_id = (SELECT business_id FROM here) AND created_by_user_id <> (SELECT user_id FROM here)`,
  );
  const rows = await db.all<{ id: string }>(
    `WITH here (business_id, user_id) AS (SELECT ?, ?), waiting (id) AS (
       SELECT q.entity_id FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY} WHERE ${IS_CHANGE_NOTE}
       UNION ${PARTLY_UNSENT_SALES}
       UNION SELECT quote_id FROM sync_queue JOIN quote_items ON quote_items.id = entity_id WHERE ${IS_UNSENT})
     ${held.join(' UNION ALL ')} LIMIT ${MOST}`,
    [businessId, userId],
  );
  return rows.map(({ id }) => id);
}
