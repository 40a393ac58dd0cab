import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { enqueueSync } from '@/db/syncQueue';
import { insertRow, updateRow } from '@/db/writeRow';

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
  await db.transaction(async (tx) => {
    await insertRow(tx, 'article_categories', {
      ...category,
      business_id: businessId,
      status: 'ACTIVE',
      created_at: now,
      updated_at: now,
    });
    await enqueueSync(tx, {
      businessId,
      entityType: 'ARTICLE_CATEGORY',
      entityId: category.id,
      operationType: 'CREATE',
    });
  });
  return category;
}

export async function renameArticleCategory(
  businessId: string,
  categoryId: string,
  name: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    await updateRow(tx, 'article_categories', categoryId, { name, updated_at: nowISO() });
    await enqueueSync(tx, {
      businessId,
      entityType: 'ARTICLE_CATEGORY',
      entityId: categoryId,
      operationType: 'UPDATE',
    });
  });
}
