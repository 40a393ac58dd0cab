import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { addRecord, changeRecord } from '@/db/syncedRecords';

export interface ArticleCategory {
  id: string;
  name: string;
}

export async function getArticleCategories(businessId: string): Promise<ArticleCategory[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT id, name FROM article_categories WHERE business_id = ? AND status = 'ACTIVE' ORDER BY name`,
    [businessId],
  );
}

export async function createArticleCategory(businessId: string, name: string): Promise<ArticleCategory> {
  const db = await getDatabase();
  const category = { id: generateId(), name };
  const now = nowISO();
  const row = {
    ...category,
    business_id: businessId,
    status: 'ACTIVE' as const,
    created_at: now,
    updated_at: now,
  };
  await db.transaction((tx) => addRecord(tx, businessId, 'ARTICLE_CATEGORY', row));
  return category;
}

export async function renameArticleCategory(
  businessId: string,
  categoryId: string,
  name: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    changeRecord(tx, businessId, 'ARTICLE_CATEGORY', categoryId, { name, updated_at: nowISO() }),
  );
}
