import { getDatabase, type Tx } from '@/db/connection';
import { generateId, idFor, nowISO } from '@/db/ids';
import type { ExpenseRow } from '@/db/rows';
import { addRecordsOnce, changeRecord, type NewRecord } from '@/db/syncedRecords';
import { logAction, newLogEntry } from '@/services/accounts/auditLog';
import { addMoneyMovement, newMoneyMovement } from '@/services/sales/moneyLedger';
import { matches } from '@/services/search';

export interface ExpenseInput {
  /** Given for an expense that another phone may book too. */
  id?: string;
  businessId: string;
  createdByUserId: string;
  amount: number;
  label: string;
  expenseDate: string;
  categoryId?: string | null;
  /** More about it. */
  description?: string | null;
  /** The conversation and the order that were paid. */
  networkInteractionId?: string | null;
  networkOrderId?: string | null;
}

export type ExpenseListEntry = ExpenseRow & {
  categoryName: string | null;
  categoryDefaultCode: string | null;
  categorySource: string | null;
};

/** Back from this moment: a day, a week, 31 days. */
export type ExpensePeriod = 'ALL' | 'TODAY' | 'WEEK' | 'MONTH';

const PERIOD_DAYS = { TODAY: 1, WEEK: 7, MONTH: 31 };
const DAY_MS = 86_400_000;

export interface ExpenseFilters {
  search?: string;
  period?: ExpensePeriod;
  categoryId?: string;
}

export async function createExpense(input: ExpenseInput): Promise<ExpenseRow> {
  const db = await getDatabase();
  const [expense] = await db.transaction((tx) => addExpenses(tx, input.businessId, [input]));
  return expense!;
}

/** Books expenses with the money that left for them. Those that are there already are left as they are. */
export async function addExpenses(
  tx: Tx,
  businessId: string,
  inputs: readonly Omit<ExpenseInput, 'businessId'>[],
): Promise<ExpenseRow[]> {
  const known = await tx.all<ExpenseRow>(
    'SELECT * FROM expenses WHERE id IN (SELECT value FROM json_each(?))',
    [JSON.stringify(inputs.flatMap(({ id }) => id ?? []))],
  );
  const isKnown = new Set(known.map(({ id }) => id));
  const added = inputs.filter(({ id }) => !id || !isKnown.has(id)).map((input) => toRow(businessId, input));
  await addRecordsOnce(tx, businessId, added.flatMap(recordsOf));
  return [...known, ...added];
}

function toRow(businessId: string, input: Omit<ExpenseInput, 'businessId'>): ExpenseRow {
  const now = nowISO();
  return {
    id: input.id ?? generateId(),
    business_id: businessId,
    category_id: input.categoryId ?? null,
    expense_date: input.expenseDate,
    amount: input.amount,
    description: input.label,
    expense_status: 'ACTIVE',
    receipt_reference: null,
    notes: input.description ?? null,
    created_by_user_id: input.createdByUserId,
    created_at: now,
    updated_at: now,
    network_interaction_id: input.networkInteractionId ?? null,
    network_order_id: input.networkOrderId ?? null,
  };
}

function recordsOf(expense: ExpenseRow): NewRecord[] {
  const { id, business_id: businessId, created_by_user_id: userId } = expense;
  return [
    ['EXPENSE', expense],
    newMoneyMovement({
      id: idFor('money of expense', id),
      businessId,
      type: 'EXPENSE',
      direction: 'OUT',
      amount: expense.amount,
      source: { type: 'EXPENSE', id },
      userId,
      at: expense.created_at,
    }),
    newLogEntry({
      businessId,
      userId,
      entityType: 'EXPENSE',
      entityId: id,
      actionType: 'CREATE',
      newData: expense,
    }),
  ];
}

/** How the ids of all expenses for one order begin. The end tells the payment. */
export const beginningOfIds = (...order: string[]): string => idFor(...order).slice(0, 24);

interface Kept {
  amount: number;
  userId: string;
  /** One whose id begins in another way. */
  known?: string | null;
  /** Now, unless the money of the others was back earlier. */
  backAt?: string;
}

/**
 * Phones that were apart may have booked other payments for the same order. The expense of this amount stays, and each
 * other one is taken back.
 */
export async function keepOneExpense(
  tx: Tx,
  beginning: string,
  { amount, userId, known = null, backAt }: Kept,
): Promise<ExpenseRow | undefined> {
  const booked = await tx.all<ExpenseRow>(
    `SELECT * FROM expenses WHERE (id > ? AND id < ? OR id = ?) AND expense_status = 'ACTIVE'
     ORDER BY expense_date DESC, id`,
    [beginning, `${beginning}~`, known],
  );
  const right = booked.find((expense) => Math.abs(expense.amount - amount) < 0.005);
  for (const expense of booked) {
    if (expense !== right) await takeBackExpense(tx, expense, { kept: 0, userId, backAt });
  }
  return right;
}

/**
 * An id with this beginning for the expense of one payment, which its date or its amount tells from others: the same on
 * each phone that sees it. An expense that was taken back has used its id up: booked again, the payment gets the next one.
 */
export async function findExpenseId(tx: Tx, beginning: string, payment: string): Promise<string> {
  const ids = ['', '2', '3'].map((time) => beginning + idFor(payment, time).slice(24));
  const used = await tx.all<{ id: string }>(
    `SELECT id FROM expenses WHERE expense_status = 'CANCELLED' AND id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(ids)],
  );
  return ids.find((id) => !used.some((expense) => expense.id === id)) ?? generateId();
}

/**
 * Money of an expense has come back: it is lowered to what was kept, or cancelled when that is nothing. Two phones that
 * see it write the same.
 */
export async function takeBackExpense(
  tx: Tx,
  expense: ExpenseRow,
  { kept, userId, backAt }: Pick<Kept, 'userId' | 'backAt'> & { kept: number },
): Promise<void> {
  const { id, business_id: businessId, amount } = expense;
  if (expense.expense_status === 'CANCELLED' || kept >= amount) return;
  const at = nowISO();
  const changes =
    kept > 0 ? { amount: kept, updated_at: at } : { expense_status: 'CANCELLED' as const, updated_at: at };
  await changeRecord(tx, businessId, 'EXPENSE', id, changes);
  await addMoneyMovement(tx, {
    id: idFor('money back of expense', id, String(kept)),
    businessId,
    type: 'EXPENSE_CANCELLATION',
    direction: 'IN',
    amount: amount - Math.max(kept, 0),
    source: { type: 'EXPENSE', id },
    userId,
    at: backAt ?? at,
  });
  await logAction(tx, {
    businessId,
    userId,
    entityType: 'EXPENSE',
    entityId: id,
    actionType: 'UPDATE',
    previousData: expense,
    newData: { ...expense, ...changes },
  });
}

const findExpense = (tx: Tx, id: string): Promise<ExpenseRow | null> =>
  tx.first<ExpenseRow>('SELECT * FROM expenses WHERE id = ?', [id]);

const WITH_CATEGORY = `SELECT e.*, c.name AS categoryName, c.default_code AS categoryDefaultCode,
  c.source AS categorySource FROM expenses e LEFT JOIN expense_categories c ON c.id = e.category_id`;

/** The newest first. */
export async function getExpenses(
  businessId: string,
  { search = '', period = 'ALL', categoryId }: ExpenseFilters = {},
): Promise<ExpenseListEntry[]> {
  const conditions = [`e.business_id = ?`, `e.expense_status = 'ACTIVE'`];
  const values = [businessId];
  if (period !== 'ALL') {
    conditions.push('julianday(e.expense_date) > julianday(?)');
    values.push(new Date(Date.now() - PERIOD_DAYS[period] * DAY_MS).toISOString());
  }
  if (categoryId) {
    conditions.push('e.category_id = ?');
    values.push(categoryId);
  }
  const db = await getDatabase();
  const expenses = await db.all<ExpenseListEntry>(
    `${WITH_CATEGORY} AND c.business_id = e.business_id AND c.status = 'ACTIVE'
     WHERE ${conditions.join(' AND ')} ORDER BY e.expense_date DESC`,
    values,
  );
  if (!search.trim()) return expenses;
  return expenses.filter(
    ({ description, categoryName }) => matches(description, search) || matches(categoryName ?? '', search),
  );
}

/** By the date in universal time. */
export async function getExpensesTotalToday(businessId: string): Promise<number> {
  const db = await getDatabase();
  const { total } = (await db.first<{ total: number }>(
    `SELECT total(amount) AS total FROM expenses
     WHERE business_id = ? AND expense_status = 'ACTIVE' AND substr(expense_date, 1, 10) = ?`,
    [businessId, nowISO().slice(0, 10)],
  ))!;
  return total;
}

export async function getExpenseById(expenseId: string): Promise<ExpenseListEntry | null> {
  return (await getDatabase()).first<ExpenseListEntry>(`${WITH_CATEGORY} WHERE e.id = ?`, [expenseId]);
}

/** Files an expense under a category, or under none. */
export async function updateExpenseCategory(
  expenseId: string,
  categoryId: string | null,
  userId: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const expense = await findExpense(tx, expenseId);
    if (!expense) throw new Error('Dépense introuvable.');
    const { business_id: businessId } = expense;
    await changeRecord(tx, businessId, 'EXPENSE', expenseId, {
      category_id: categoryId,
      updated_at: nowISO(),
    });
    await logAction(tx, {
      businessId,
      userId,
      entityType: 'EXPENSE',
      entityId: expenseId,
      actionType: 'UPDATE',
      previousData: expense,
      newData: { ...expense, category_id: categoryId },
    });
  });
}

export interface NetworkExpenseSource {
  interactionId: string;
  orderId: string;
}

/** The conversation and the order behind an expense, its own or those of the restocking that it paid. */
export async function getNetworkSourceForExpense(expenseId: string): Promise<NetworkExpenseSource | null> {
  return (await getDatabase()).first<NetworkExpenseSource>(
    `SELECT network_interaction_id AS interactionId, network_order_id AS orderId FROM (
       SELECT 0 AS place, network_interaction_id, network_order_id FROM expenses WHERE id = ?
       UNION ALL
       SELECT rowid, network_interaction_id, network_order_id FROM reappro_orders WHERE expense_id = ?
     ) WHERE network_interaction_id <> '' AND network_order_id <> '' ORDER BY place LIMIT 1`,
    [expenseId, expenseId],
  );
}
