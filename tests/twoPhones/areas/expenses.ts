import type { ExpenseCategoryRow, ExpenseRow, FinancialMovementRow } from '@/db/rows';
import { type Area, type Deed, read } from '../area';
import { rowsIn } from '../serverRecords';

const spend: Deed = ({ app, userId, businessId }, random) =>
  app.createExpense({
    businessId,
    createdByUserId: userId,
    amount: random.pick([1, 33.33, 1500, 99_999_999])!,
    label: 'Transport',
    expenseDate: new Date().toISOString(),
  });

/** Few categories, and the last expenses: those for orders can be taken back at the same time. */
const file: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const expense = random.pick((await read<ExpenseRow>(actor, 'expenses')).slice(-4));
  const category =
    random.pick(await read<ExpenseCategoryRow>(actor, 'expense_categories')) ??
    (await app.createExpenseCategory(businessId, 'Transport'));
  if (expense) await app.updateExpenseCategory(expense.id, category.id, userId);
};

const renameCategory: Deed = async (actor, random) => {
  const category = random.pick(await read<ExpenseCategoryRow>(actor, 'expense_categories'));
  if (category) {
    await actor.app.renameExpenseCategory(actor.businessId, category.id, `Frais ${random.upTo(50)}`);
  }
};

export const expenses: Area = {
  deeds: {
    'spend money': [2, spend],
    'file an expense': [2, file],
    'rename a category of expenses': [1, renameCategory],
  },
  /** The money of each expense has left once, and come back once when it was cancelled. */
  findFaults: (server) => {
    const money = rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT');
    return rowsIn<ExpenseRow>(server, 'EXPENSE').flatMap(({ id, amount, expense_status }) => {
      const moved = money
        .filter((row) => row.source_entity_id === id)
        .map((row) => `${row.direction} ${row.amount}`)
        .sort();
      const expected = [...(expense_status === 'CANCELLED' ? [`IN ${amount}`] : []), `OUT ${amount}`];
      return String(moved) === String(expected) ? [] : [`expense ${id} of ${amount} moved ${moved}`];
    });
  },
};
