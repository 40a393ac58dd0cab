import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { OPEN_DEBTS } from '@/services/sales/owed';
import { localRule } from './localRule';

const DAY_MS = 86_400_000;

export const debtDueRule = localRule({ id: 'RULE_DEBT_DUE', domain: 'CREANCES' }, async (businessId) => {
  const debts = await findDueDebts(businessId);
  return debts.map((debt) => {
    const daysLate = Math.max(0, Math.floor((Date.now() - Date.parse(debt.dueDate)) / DAY_MS));
    return {
      deterministicKey: `obs-debtdue-${debt.debtId}`,
      severity: Math.min(95, 60 + 3 * daysLate),
      target: { screen: 'DebtDetail', debtId: debt.debtId },
      payload: { ...debt, daysLate },
      explanationChain: [
        daysLate > 0
          ? 'Date de recouvrement convenue depassee'
          : "Date de recouvrement convenue atteinte aujourd'hui",
      ],
    };
  });
});

interface DueDebt {
  debtId: string;
  customerName: string;
  customerPhone: string | null;
  amount: number;
  dueDate: string;
}

async function findDueDebts(businessId: string): Promise<DueDebt[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT d.id AS debtId, c.full_name AS customerName, c.phone_number AS customerPhone,
       d.still_owed AS amount, d.due_date AS dueDate
     FROM ${OPEN_DEBTS} d JOIN customers c ON c.id = d.customer_id
     WHERE d.business_id = ? AND d.due_date <= ? ORDER BY d.due_date`,
    [businessId, nowISO()],
  );
}
