import { getDatabase, type Tx } from '@/db/connection';
import { generateId, idFor, nowISO } from '@/db/ids';
import type { ExpenseCategoryRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import type { TextKey } from '@/i18n/texts';
import { beginningOfIds } from './expenses';

/** The categories that every business had once: they are shown in the user's language, whatever their stored name. */
const DEFAULT_CODES = [
  'GOODS_PURCHASE',
  'TRANSPORT',
  'ELECTRICITY',
  'WATER',
  'INTERNET',
  'RENT',
  'SALARY',
  'MAINTENANCE',
  'MISC',
] as const;

/** What is paid over the network is filed by itself: for the stock, for other goods, and ahead of a service. */
export const NETWORK_CATEGORIES = {
  restocking: 'Réapprovisionnement',
  goods: 'Achat réseau',
  deposit: 'Acompte de service',
} as const;

export function categoryDisplayName(
  { name, default_code }: Pick<ExpenseCategoryRow, 'name' | 'default_code'>,
  t: (key: TextKey) => string,
): string {
  const code = DEFAULT_CODES.find((known) => known === default_code);
  return code ? t(`expenseCategory.${code}`) : name;
}

export async function getExpenseCategoriesByBusiness(businessId: string): Promise<ExpenseCategoryRow[]> {
  return (await getDatabase()).all<ExpenseCategoryRow>(
    `SELECT * FROM expense_categories WHERE business_id = ? AND status = 'ACTIVE' ORDER BY name`,
    [businessId],
  );
}

export async function createExpenseCategory(
  businessId: string,
  name: string,
  defaultCode: string | null = null,
): Promise<ExpenseCategoryRow> {
  const category = newCategory({
    id: generateId(),
    business_id: businessId,
    name,
    default_code: defaultCode,
    source: 'USER',
  });
  const db = await getDatabase();
  await db.transaction((tx) => addRecord(tx, businessId, 'EXPENSE_CATEGORY', category));
  return category;
}

export async function renameExpenseCategory(
  businessId: string,
  categoryId: string,
  newName: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const owned = await tx.first('SELECT 1 FROM expense_categories WHERE id = ? AND business_id = ?', [
      categoryId,
      businessId,
    ]);
    if (!owned) return;
    await changeRecord(tx, businessId, 'EXPENSE_CATEGORY', categoryId, {
      name: newName,
      updated_at: nowISO(),
    });
  });
}

/** The category under which purchases over the network are filed, made when the first one comes. */
export async function getOrCreateNetworkExpenseCategory(
  businessId: string,
  name: string,
): Promise<ExpenseCategoryRow> {
  const db = await getDatabase();
  return db.transaction((tx) => ensureNetworkExpenseCategory(tx, businessId, name));
}

export async function ensureNetworkExpenseCategory(
  tx: Tx,
  businessId: string,
  name: string,
): Promise<ExpenseCategoryRow> {
  const known = await tx.first<ExpenseCategoryRow>(
    `SELECT * FROM expense_categories
     WHERE business_id = ? AND name = ? AND source = 'NETWORK' AND status = 'ACTIVE' ORDER BY created_at, id`,
    [businessId, name],
  );
  if (known) return known;
  // Two phones that need it first at the same time make the same one. Renamed or archived since, it keeps that id.
  const sharedId = idFor('network expense category', businessId, name);
  const isTaken = await tx.first('SELECT 1 FROM expense_categories WHERE id = ?', [sharedId]);
  const category = newCategory({
    id: isTaken ? beginningOfNetworkIds(businessId, name) + generateId().slice(24) : sharedId,
    business_id: businessId,
    name,
    default_code: null,
    source: 'NETWORK',
  });
  await addRecord(tx, businessId, 'EXPENSE_CATEGORY', category);
  return category;
}

/** How the ids of all that were made with this name begin: somebody may have renamed them since. */
export const beginningOfNetworkIds = (businessId: string, name: string): string =>
  beginningOfIds('network expense category', businessId, name);

const newCategory = (
  fields: Pick<ExpenseCategoryRow, 'id' | 'business_id' | 'name' | 'default_code' | 'source'>,
): ExpenseCategoryRow => {
  const now = nowISO();
  return { ...fields, status: 'ACTIVE', created_at: now, updated_at: now };
};
