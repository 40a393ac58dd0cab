import type { ExpenseRow, FinancialMovementRow } from '@/db/rows';
import type { Area, Deed } from '../area';
import { rowsIn } from '../serverRecords';

export const loadExpenses = () =>
  require('@/services/catalogue/expenses') as typeof import('@/services/catalogue/expenses');

const spend: Deed = ({ app, userId, businessId }, random) =>
  app.createExpense({
    businessId,
    createdByUserId: userId,
    amount: random.pick([1, 33.33, 1500, 99_999_999])!,
    label: 'Transport',
    expenseDate: new Date().toISOString(),
  });

export const expenses: Area = {
  deeds: { 'spend money': [2, spend] },
  /** The money of each expense has left once. */
  findFaults: (server) => {
    const money = rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT');
    return rowsIn<ExpenseRow>(server, 'EXPENSE').flatMap(({ id, amount }) => {
      const left = money.filter((row) => row.source_entity_id === id).map((row) => row.amount);
      return String(left) === String(amount) ? [] : [`expense ${id} of ${amount} took ${left}`];
    });
  },
};
