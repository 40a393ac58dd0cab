import type { Tx } from '@/db/connection';
import { ensureBusiness, ensureUsers } from '@/db/placeholders';
import { type Tables, USER_COLUMNS } from '@/db/rows';

export type PulledRow = Record<string, unknown>;

export const referencedUserIds = (table: string, row: PulledRow): string[] =>
  namesIn(row, USER_COLUMNS[table as keyof Tables] ?? []);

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
