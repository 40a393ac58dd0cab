/*
 * Compares the app's reading of the activity log with one bare query for the newest 300 entries
 * and the names of their users.
 */
import { getAuditLogForBusiness } from '@/services/accounts/auditLog';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = ({ bare, businessId }) => ({
  name: 'Activity log, newest 300 of 100,000',
  app: () => getAuditLogForBusiness(businessId),
  bare: () => {
    const rows = bare
      .prepare(
        `SELECT a.id, a.entity_type, a.entity_id, a.action_type, u.first_name, a.action_date, a.new_data,
           a.previous_data, a.user_id
         FROM audit_log a LEFT JOIN users u ON u.id = a.user_id
         WHERE a.business_id = ? ORDER BY a.action_date DESC LIMIT 300`,
      )
      .all(businessId) as { new_data: string; previous_data: string }[];
    // Entries of cancelled sales are written without these two texts; `JSON.parse` turns a null
    // into null.
    return rows.map((row) => [JSON.parse(row.new_data), JSON.parse(row.previous_data)]);
  },
});

export default measure;
