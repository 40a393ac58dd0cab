/*
 * Sets the app's advice rules against bare SQL that finds the sold-out articles and the debts due,
 * then confirms one observation and queues one entry for each. The statements are prepared once,
 * outside the measured work.
 */
import { randomUUID } from 'node:crypto';
import { runAllRules } from '@/engine';
import { OPEN_CHANGE_DUES, OPEN_DEBTS } from '@/services/sales/owed';
import type { MakeMeasure } from '../run';

/** Reads the same records, and writes an observation and a queue entry for each. */
const measure: MakeMeasure = async ({ bare, businessId }) => {
  // The bare side only updates observations, so they must exist beforehand; without this run its
  // updates would match no row.
  await runAllRules(businessId);
  const stock = bare.prepare(
    `SELECT article_id AS id FROM stock_movements WHERE business_id = ? AND movement_status = 'ACTIVE'
     GROUP BY article_id HAVING SUM(iif(direction = 'IN', quantity, -quantity)) <= 0`,
  );
  const debts = bare.prepare(
    `SELECT id, still_owed FROM ${OPEN_DEBTS} WHERE business_id = ? AND due_date <= ?`,
  );
  const change = bare.prepare(`SELECT SUM(still_owed) FROM ${OPEN_CHANGE_DUES} WHERE business_id = ?`);
  // Appending an empty text writes the payload anew without changing it.
  const confirm = bare.prepare(
    `UPDATE economic_observations SET last_confirmed_at = ?, payload = payload || '' WHERE id = ?`,
  );
  const queue = bare.prepare(
    `INSERT INTO sync_queue (id, business_id, entity_type, entity_id, operation_type, created_at, updated_at)
     VALUES (?, ?, 'ECONOMIC_OBSERVATION', ?, 'UPDATE', ?, ?)`,
  );
  return {
    name: 'Advice rules, 1,500 alerts and 1,000 debts due',
    rounds: 10,
    // Both sides add to the queue, which would otherwise grow from round to round.
    prepare: () => bare.exec('DELETE FROM sync_queue'),
    app: () => runAllRules(businessId),
    bare: bare.transaction(() => {
      const now = new Date().toISOString();
      change.get(businessId);
      // These keys must be spelled as the rules spell the ids of their observations, or `confirm`
      // silently changes nothing.
      const keys = [
        ...(stock.all(businessId) as { id: string }[]).map(({ id }) => `obs-restock-${id}`),
        ...(debts.all(businessId, now) as { id: string }[]).map(({ id }) => `obs-debtdue-${id}`),
      ];
      for (const key of keys) {
        confirm.run(now, key);
        queue.run(randomUUID(), businessId, key, now, now);
      }
    }),
  };
};

export default measure;
