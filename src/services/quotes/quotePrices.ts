import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { QuoteItemRow } from '@/db/rows';
import { askSupplierOffer } from '@/services/catalogue/supplierOffers';
import { isForeign } from '@/services/shop/money';
import {
  type QuoteDetail,
  readActiveLines,
  readDetail,
  requireQuote,
  showDetail,
  supersedeLine,
  withLineTotal,
  writeTotals,
} from './quotes';

// The prices of an open quote follow the catalogue and the suppliers. The article service calls this module, which
// therefore reads the articles' prices itself.

/** How long somebody with a finger on the button waits for the suppliers of a quote. */
export const LONGEST_WAIT_FOR_OFFERS_MS = 5_000;

export interface RefreshedQuote {
  /** Whether a price has changed. */
  updated: boolean;
  detail: QuoteDetail;
}

/** Brings an open quote to today's prices. Suppliers are asked before anything is locked: they may take minutes. */
export async function refreshQuoteLivePrices(quoteId: string, userId: string): Promise<RefreshedQuote> {
  const db = await getDatabase();
  const offers = await askOffers(await findSuppliers(db, quoteId));
  return db.transaction((tx) => reprice(tx, quoteId, userId, offers));
}

/** The same without the suppliers: what is on the phone already, at once. */
export async function refreshCataloguePrices(quoteId: string, userId: string): Promise<RefreshedQuote> {
  const db = await getDatabase();
  return db.transaction((tx) => reprice(tx, quoteId, userId));
}

interface Supplier {
  business: string;
  article: string;
  /** In which the quote counts. */
  currency: string;
  /** When the line was, with the price that it has. */
  writtenAt: string;
}

/** Whose offer sets the price of a resource, by line: the first that was linked. A frozen quote asks nobody. */
async function findSuppliers(tx: Tx, quoteId: string): Promise<Map<string, Supplier>> {
  const links = await tx.all<Supplier & { line: string }>(
    `SELECT i.id AS line, l.supplier_business_id AS business, l.supplier_article_id AS article,
       b.default_currency AS currency, i.created_at AS writtenAt
     FROM quotes q JOIN businesses b ON b.id = q.business_id
       JOIN quote_items i ON i.quote_id = q.id JOIN article_supplier_links l ON l.quote_item_id = i.id
     WHERE q.id = ? AND q.lifecycle_status = 'OPEN' AND i.article_type = 'RESOURCE' AND i.is_cancelled = 0
       AND l.status = 'ACTIVE' AND l.supplier_article_id IS NOT NULL
       AND NOT EXISTS (SELECT 1 FROM quote_items WHERE supersedes_item_id = i.id)
     ORDER BY l.created_at DESC, l.rowid DESC`,
    [quoteId],
  );
  return new Map(links.map(({ line, ...supplier }) => [line, supplier]));
}

/** What these suppliers ask today, by their article. A price in another currency leaves the one that was typed. */
async function askOffers(suppliers: Map<string, Supplier>): Promise<Map<string, number>> {
  const offers = new Map<string, number>();
  for (const { business, article, currency, writtenAt } of suppliers.values()) {
    if (offers.has(article)) continue;
    const { data: offer, cachedAt } = await askSupplierOffer(business, article);
    // On a dead line comes the last answer that this phone has had: another one may have asked since.
    if (cachedAt && cachedAt < writtenAt) continue;
    if (offer?.price && !isForeign(offer.currency, currency)) offers.set(article, offer.price);
  }
  return offers;
}

/** Writes what differs by now: an edit, or another run, may have come between. */
async function reprice(
  tx: Tx,
  quoteId: string,
  userId: string,
  offers: Map<string, number> = new Map(),
): Promise<RefreshedQuote> {
  const quote = await requireQuote(tx, quoteId);
  const lines = quote.lifecycle_status === 'OPEN' ? await readActiveLines(tx, quoteId) : [];
  const prices = await readCataloguePrices(tx, lines);
  const suppliers = offers.size > 0 ? await findSuppliers(tx, quoteId) : new Map<string, Supplier>();
  const at = nowISO();
  const kept: QuoteItemRow[] = [];
  const changed: QuoteItemRow[] = [];
  for (const before of lines) {
    const price =
      before.article_type === 'RESOURCE'
        ? offers.get(suppliers.get(before.id)?.article ?? '')
        : prices.get(before.article_id ?? '');
    if (price === undefined || price === before.unit_price) {
      kept.push(before);
      continue;
    }
    const next = withLineTotal({ ...before, unit_price: price });
    changed.push(await supersedeLine(tx, quote, userId, { before, next, at, action: 'CREATE' }));
  }
  if (lines.length === 0) return { updated: false, detail: (await readDetail(tx, quoteId, userId))! };
  const shown = [...kept, ...changed];
  return {
    updated: changed.length > 0,
    detail: showDetail(await writeTotals(tx, quote, shown, userId), shown),
  };
}

/** All in one statement, and without the photos that the rows hold. */
async function readCataloguePrices(tx: Tx, lines: QuoteItemRow[]): Promise<Map<string, number>> {
  const ids = lines.flatMap((line) => line.article_id ?? []);
  if (ids.length === 0) return new Map();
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
  for (const { id } of quotes) await refreshCataloguePrices(id, userId);
}
