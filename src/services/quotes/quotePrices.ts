import { getSupplierArticleOffer } from '@/api/discovery';
import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { QuoteItemRow } from '@/db/rows';
import { activeLines, totalsOf } from './quoteLines';
import {
  findQuote,
  getQuoteDetail,
  type QuoteDetail,
  readDetail,
  readQuoteRows,
  requireQuote,
  supersedeLine,
  withLineTotal,
  writeTotals,
} from './quotes';

// The prices of an open quote follow the catalogue and the suppliers. The article service calls this module, which
// therefore reads the articles' prices itself.

/** Brings an open quote to today's prices. */
export async function refreshQuoteLivePrices(
  quoteId: string,
  userId: string,
): Promise<{ updated: boolean; detail: QuoteDetail }> {
  const db = await getDatabase();
  const quote = await requireQuote(db, quoteId);
  const lines = activeLines(await readQuoteRows(db, quoteId));
  if (quote.lifecycle_status === 'OPEN' && lines.length > 0) {
    const offers = await askOffers(db, lines);
    const detail = await db.transaction((tx) => reprice(tx, quoteId, userId, offers));
    if (detail) return { updated: true, detail };
  }
  const detail = await getQuoteDetail(quoteId, userId);
  if (!detail) throw new Error('Devis introuvable.');
  return { updated: false, detail };
}

/** What the first supplier of each resource line asks today, by the supplier's article. Asked before anything is locked. */
async function askOffers(db: Tx, lines: QuoteItemRow[]): Promise<Map<string, number>> {
  const offers = new Map<string, number>();
  for (const line of lines) {
    const supplier = line.article_type === 'RESOURCE' ? await findSupplier(db, line.id) : null;
    if (!supplier) continue;
    const { success, data } = await getSupplierArticleOffer(supplier.business, supplier.article);
    if (success && data?.found === true && data.sellingPrice != null) {
      offers.set(supplier.article, Number(data.sellingPrice));
    }
  }
  return offers;
}

const findSupplier = (tx: Tx, quoteItemId: string) =>
  tx.first<{ business: string; article: string }>(
    `SELECT supplier_business_id AS business, supplier_article_id AS article FROM article_supplier_links
     WHERE quote_item_id = ? AND status = 'ACTIVE' AND supplier_article_id IS NOT NULL
     ORDER BY created_at, rowid LIMIT 1`,
    [quoteItemId],
  );

/** Writes what differs by now: an edit, or another run, may have come between. Null when nothing does. */
async function reprice(
  tx: Tx,
  quoteId: string,
  userId: string,
  offers: Map<string, number>,
): Promise<QuoteDetail | null> {
  const quote = await findQuote(tx, quoteId);
  if (quote?.lifecycle_status !== 'OPEN') return null;
  const lines = activeLines(await readQuoteRows(tx, quoteId));
  const prices = await readCataloguePrices(tx, lines);
  const at = nowISO();
  let changed = false;
  for (const before of lines) {
    const price =
      before.article_type === 'RESOURCE'
        ? offers.get((await findSupplier(tx, before.id))?.article ?? '')
        : prices.get(before.article_id ?? '');
    if (price === undefined || !Number.isFinite(price) || price === before.unit_price) continue;
    const next = withLineTotal({ ...before, unit_price: price });
    await supersedeLine(tx, quote, userId, { before, next, at, action: 'CREATE' });
    changed = true;
  }
  if (!changed) return null;
  await writeTotals(tx, quote, totalsOf(activeLines(await readQuoteRows(tx, quoteId))), userId);
  const detail = await readDetail(tx, quoteId, userId);
  if (!detail) throw new Error('Devis introuvable après rafraîchissement du prix vivant.');
  return detail;
}

/** All in one statement, and without the photos that the rows hold. */
async function readCataloguePrices(tx: Tx, lines: QuoteItemRow[]): Promise<Map<string, number>> {
  const ids = lines.flatMap((line) => line.article_id ?? []);
  const articles = await tx.all<{ id: string; selling_price: number }>(
    'SELECT id, selling_price FROM articles WHERE id IN (SELECT value FROM json_each(?))',
    [JSON.stringify(ids)],
  );
  return new Map(articles.map((article) => [article.id, article.selling_price]));
}

/**
 * Brings the open quotes that hold this article to its new price. `updateArticle` waits for it after each change of
 * price, so no supplier is asked: on a dead line that takes minutes, and whoever opens the quote asks anyway.
 */
export async function refreshQuoteLivePricesForArticle(articleId: string, userId: string): Promise<void> {
  const db = await getDatabase();
  const quotes = await db.all<{ id: string }>(
    `SELECT DISTINCT q.id FROM quotes q JOIN quote_items i ON i.quote_id = q.id
     WHERE q.lifecycle_status = 'OPEN' AND i.article_id = ? AND i.article_type <> 'RESOURCE' AND i.is_cancelled = 0
       AND NOT EXISTS (SELECT 1 FROM quote_items WHERE supersedes_item_id = i.id)`,
    [articleId],
  );
  for (const { id } of quotes) await db.transaction((tx) => reprice(tx, id, userId, new Map()));
}
