import { getDatabase } from '@/db/connection';
import { OPEN_CHANGE_DUES } from '@/services/sales/owed';
import { localRule } from './localRule';

export const changeDueReminderRule = localRule(
  { id: 'RULE_CHANGE_DUE_REMINDER', domain: 'MONNAIES_DUES' },
  async (businessId) => {
    const db = await getDatabase();
    const owed = (await db.first<{ count: number; total: number | null }>(
      `SELECT count(*) AS count, sum(still_owed) AS total FROM ${OPEN_CHANGE_DUES} WHERE business_id = ?`,
      [businessId],
    ))!;
    if (owed.count === 0) return [];
    return [
      {
        deterministicKey: `obs-changedue-${businessId}`,
        severity: 40,
        target: { screen: 'ClientsChangeDue' },
        payload: owed,
        explanationChain: ['Monnaie due restant en attente'],
      },
    ];
  },
);
