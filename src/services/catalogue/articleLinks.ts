import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { addRecord, changeRecord } from '@/db/syncedRecords';

/** The kinds of media that an article can link to, in the order in which they are offered. */
export const EXTERNAL_CONTENT_TYPES = [
  'VIDEO',
  'PHOTO',
  'GALLERY',
  'POST',
  'DEMO',
  'PRESENTATION',
  'SOCIAL',
] as const;

export type ExternalContentType = (typeof EXTERNAL_CONTENT_TYPES)[number];

/** A link to a video, photo or post elsewhere, shown with the article in the online shop. */
export interface ArticleExternalContent {
  id: string;
  url: string;
  /** Rows from the server may name kinds that this app doesn't know. */
  contentType: string;
  provider: string;
  title: string | null;
}

export async function getArticleExternalContents(articleId: string): Promise<ArticleExternalContent[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT id, url, content_type AS contentType, provider, title FROM article_external_contents
     WHERE article_id = ? AND status = 'ACTIVE' ORDER BY created_at`,
    [articleId],
  );
}

export async function addArticleExternalContent(
  businessId: string,
  articleId: string,
  url: string,
  contentType: ExternalContentType,
  userId: string,
): Promise<ArticleExternalContent> {
  const db = await getDatabase();
  const content = { id: generateId(), url, contentType, provider: 'OTHER', title: null };
  const now = nowISO();
  await db.transaction((tx) =>
    addRecord(tx, businessId, 'ARTICLE_EXTERNAL_CONTENT', {
      id: content.id,
      article_id: articleId,
      business_id: businessId,
      url,
      content_type: contentType,
      provider: content.provider,
      status: 'ACTIVE',
      created_by_user_id: userId,
      created_at: now,
      updated_at: now,
    }),
  );
  return content;
}

export async function removeArticleExternalContent(businessId: string, contentId: string): Promise<void> {
  const db = await getDatabase();
  const changes = { status: 'ARCHIVED', updated_at: nowISO() } as const;
  await db.transaction((tx) => changeRecord(tx, businessId, 'ARTICLE_EXTERNAL_CONTENT', contentId, changes));
}
