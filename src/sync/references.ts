import type { Tx } from '@/db/connection';
import { ensureBusiness, ensureUsers } from '@/db/placeholders';

/** The columns of each table that name a user. */
export const USER_REFERENCES_BY_TABLE: Readonly<Record<string, readonly string[]>> = {
  businesses: ['owner_user_id'],
  business_users: ['user_id'],
  user_devices: ['user_id'],
  audit_log: ['user_id'],
  articles: ['created_by_user_id'],
  sales: ['created_by_user_id'],
  sale_payments: ['created_by_user_id'],
  customers: ['created_by_user_id'],
  customer_debts: ['created_by_user_id'],
  customer_notes: ['created_by_user_id'],
  change_dues: ['created_by_user_id'],
  change_returns: ['created_by_user_id'],
  expenses: ['created_by_user_id'],
  financial_movements: ['created_by_user_id'],
  stock_movements: ['created_by_user_id'],
  receipts: ['created_by_user_id'],
  quotes: ['created_by_user_id'],
  opportunities: ['created_by_user_id'],
};

export type PulledRow = Record<string, unknown>;

export const referencedUserIds = (table: string, row: PulledRow): string[] =>
  namesIn(row, USER_REFERENCES_BY_TABLE[table] ?? []);

export const ensureReferencedUsers = (tx: Tx, table: string, row: PulledRow): Promise<void> =>
  ensureUsers(tx, referencedUserIds(table, row));

/** Makes placeholders for the people and suppliers that the rows name and the phone has never heard of. */
export async function ensureReferences(tx: Tx, table: string, rows: PulledRow[]): Promise<void> {
  await ensureUsers(tx, [...new Set(rows.flatMap((row) => referencedUserIds(table, row)))]);
  if (table !== 'article_supplier_links') return;
  const suppliers = new Set(rows.flatMap((row) => namesIn(row, ['supplier_business_id'])));
  for (const supplier of suppliers) await ensureBusiness(tx, supplier);
}

function namesIn(row: PulledRow, columns: readonly string[]): string[] {
  const values = columns.map((column) => row[column]);
  return [...new Set(values.filter((value) => typeof value === 'string' && value.trim() !== ''))] as string[];
}
