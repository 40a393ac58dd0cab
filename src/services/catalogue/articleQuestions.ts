import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { addRecord, changeRecord } from '@/db/syncedRecords';

/** A question put to the customer who orders the article in the online shop. */
export interface ArticleQuestion {
  id: string;
  label: string;
  displayOrder: number;
}

export async function getArticleCustomFields(articleId: string): Promise<ArticleQuestion[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT id, label, display_order AS displayOrder FROM article_custom_fields
     WHERE article_id = ? AND status = 'ACTIVE' ORDER BY display_order`,
    [articleId],
  );
}

export async function addArticleCustomField(
  businessId: string,
  articleId: string,
  userId: string,
  label: string,
): Promise<ArticleQuestion> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const question = { id: generateId(), label, displayOrder: await countQuestions(tx, articleId) };
    const now = nowISO();
    await addRecord(tx, businessId, 'ARTICLE_CUSTOM_FIELD', {
      id: question.id,
      article_id: articleId,
      business_id: businessId,
      label,
      display_order: question.displayOrder,
      status: 'ACTIVE',
      created_by_user_id: userId,
      created_at: now,
      updated_at: now,
    });
    return question;
  });
}

const countQuestions = async (tx: Tx, articleId: string): Promise<number> =>
  (await tx.first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM article_custom_fields WHERE article_id = ? AND status = 'ACTIVE'`,
    [articleId],
  ))!.count;

export const renameArticleCustomField = (businessId: string, fieldId: string, label: string): Promise<void> =>
  updateQuestion(businessId, fieldId, { label });

export const removeArticleCustomField = (businessId: string, fieldId: string): Promise<void> =>
  updateQuestion(businessId, fieldId, { status: 'ARCHIVED' });

async function updateQuestion(
  businessId: string,
  fieldId: string,
  changes: { label: string } | { status: 'ARCHIVED' },
): Promise<void> {
  const db = await getDatabase();
  const written = { ...changes, updated_at: nowISO() };
  await db.transaction((tx) => changeRecord(tx, businessId, 'ARTICLE_CUSTOM_FIELD', fieldId, written));
}
