/*
 * Links a quote to a service article, unlinks it again and sets who can see it. Each operation
 * reads the quote inside a transaction, makes its checks there and then writes through
 * changeQuote, which stores the change and logs it. Visibility depends on the link: it can be set
 * only while one exists, and unlinking makes the quote private.
 */
import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { ArticleRow, QuoteRow } from '@/db/rows';
import { changeRecord } from '@/db/syncedRecords';
import { setArticleColumns } from '@/services/catalogue/articles';
import { logQuote, requireQuote } from './quotes';

// A quote can stand with a service of the shop, where visitors see it or ask for it.

async function changeQuote(tx: Tx, quote: QuoteRow, userId: string, changes: Partial<QuoteRow>) {
  // The time is stamped here, so callers pass only the columns they mean to change, and the log
  // entry holds just those.
  await changeRecord(tx, quote.business_id, 'QUOTE', quote.id, { ...changes, updated_at: nowISO() });
  await logQuote(tx, quote, userId, 'UPDATE', changes);
}

export async function linkQuoteToArticle(quoteId: string, articleId: string, userId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const quote = await requireQuote(tx, quoteId);
    const article = await tx.first<Pick<ArticleRow, 'article_type'>>(
      'SELECT article_type FROM articles WHERE id = ?',
      [articleId],
    );
    // An article that isn't found fails here too, as its type is then undefined.
    if (article?.article_type !== 'SERVICE') {
      throw new Error("Un devis ne peut être relié qu'à un article de type Service.");
    }
    // Only open quotes occupy a service. The quote itself is left out, so linking it again to the
    // same service passes.
    const other = await tx.first<Pick<QuoteRow, 'quote_number'>>(
      `SELECT quote_number FROM quotes WHERE linked_article_id = ? AND lifecycle_status = 'OPEN' AND id <> ?`,
      [articleId, quoteId],
    );
    if (other) {
      throw new Error(
        `Ce service est deja relie au devis ${other.quote_number}. Deliez-le d'abord avant d'en relier un nouveau.`,
      );
    }
    await changeQuote(tx, quote, userId, { linked_article_id: articleId });
  });
}

/** Also takes back the deposit that only a linked quote allows. */
export async function unlinkQuoteArticle(quoteId: string, userId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const quote = await requireQuote(tx, quoteId);
    // This has to precede the query below, which looks for open quotes still linked to the
    // article: an open quote would otherwise find itself and the deposit would stay on.
    await changeQuote(tx, quote, userId, { linked_article_id: null, visibility: 'PRIVATE' });
    // The article's id comes from the row read before the unlinking. If the quote had no link, the
    // id is null, which equals nothing in SQL, so no article is touched.
    const article = await tx.first<Pick<ArticleRow, 'id' | 'business_id'>>(
      `SELECT id, business_id FROM articles a WHERE id = ? AND deposit_startup_enabled <> 0
         AND NOT EXISTS (SELECT 1 FROM quotes WHERE linked_article_id = a.id AND lifecycle_status = 'OPEN')`,
      [quote.linked_article_id],
    );
    if (article) {
      await setArticleColumns(tx, article.business_id, article.id, { deposit_startup_enabled: 0 });
    }
  });
}

export async function setQuoteVisibility(
  quoteId: string,
  userId: string,
  visibility: 'PRIVATE' | 'PUBLISHED',
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const quote = await requireQuote(tx, quoteId);
    // Required for PRIVATE as well as for PUBLISHED.
    if (!quote.linked_article_id) {
      throw new Error("Ce devis doit d'abord être relié à un article avant de changer sa visibilité.");
    }
    await changeQuote(tx, quote, userId, { visibility });
  });
}
