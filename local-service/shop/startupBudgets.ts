import type { StartupBudgetSpends } from '@/api/orders';
import type { ServiceDatabase } from '../database';
import type { Order } from './orders';

export function createBudgetTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS startup_budgets (order_id TEXT PRIMARY KEY, amount REAL NOT NULL);
    CREATE TABLE IF NOT EXISTS startup_budget_spends (
      id TEXT PRIMARY KEY,
      order_id TEXT NOT NULL,
      amount REAL NOT NULL,
      supplier TEXT NOT NULL,
      resource TEXT NOT NULL,
      created_at TEXT NOT NULL
    );
  `);
}

/** What the seller has bought out of a deposit; not active where the deposit isn't meant for that. */
export function listSpends(db: ServiceDatabase, { id }: Pick<Order, 'id'>): StartupBudgetSpends {
  const budget = db
    .prepare<[string], { amount: number }>('SELECT amount FROM startup_budgets WHERE order_id = ?')
    .get(id);
  const spends = db
    .prepare<[string], StartupBudgetSpends['spends'][number]>(
      `SELECT id, amount, supplier AS supplierBusinessName, resource AS resourceName, created_at AS createdAt
       FROM startup_budget_spends WHERE order_id = ? ORDER BY rowid`,
    )
    .all(id);
  const spentAmount = spends.reduce((sum, { amount }) => sum + amount, 0);
  return {
    active: budget !== undefined,
    availableAmount: (budget?.amount ?? 0) - spentAmount,
    spentAmount,
    spends,
  };
}
