import { getDatabase } from '@/db/connection';
import { matches } from '@/services/search';
import type { Article, ArticleType } from './articles';
import { getSalesTotals, getStockTotals, type SalesTotal, type StockTotal } from './articleTotals';
import { computeState } from './stock';
import { IS_TRACKED, roundQuantity, SIGNED_QUANTITY } from './stockLedger';

type ListedArticle = Pick<Article, 'id' | 'name' | 'article_type' | 'selling_price' | 'low_stock_threshold'>;

const LISTED = 'a.id, a.name, a.article_type, a.selling_price, a.low_stock_threshold';

interface Figures {
  totalSalesCount: number;
  lastSaleDate: string | null;
  isStockTracked: boolean;
  currentStock: number;
  stockStatus: 'OK' | 'LOW' | 'OUT' | null;
}

/** An article with its sales and, for a product under stock control, its stock. */
export type CatalogueEntry = ListedArticle & Figures;

/** An article whose sales and stock are still being added up. */
export type UncountedEntry = ListedArticle & { [Figure in keyof Figures]?: undefined };

export interface CatalogueFilters {
  search?: string;
  type?: 'ALL' | ArticleType;
  stockState?: 'ALL' | 'INTEGRATED' | 'NOT_INTEGRATED';
}

/** The business's articles on sale, the latest sold first and those never sold last. */
export async function getCatalogue(
  businessId: string,
  filters: CatalogueFilters = {},
): Promise<CatalogueEntry[]> {
  const [sales, stock] = [await getSalesTotals(), await getStockTotals()];
  const db = await getDatabase();
  const articles = await db.all<ListedArticle>(
    `SELECT ${LISTED} FROM articles a WHERE business_id = ? AND status = 'ACTIVE' ORDER BY rowid`,
    [businessId],
  );
  const entries = articles.map((article) => toEntry(article, sales.get(article.id), stock.get(article.id)));
  const dateOf = ({ lastSaleDate }: CatalogueEntry) => lastSaleDate ?? '';
  entries.sort((one, other) => (dateOf(one) < dateOf(other) ? 1 : dateOf(one) > dateOf(other) ? -1 : 0));
  return filterCatalogue(entries, filters);
}

/**
 * When each article was last sold, as the latest sales of a business tell it. All of one moment are in or out: no other
 * article was sold later than one of these.
 */
const LAST_SOLD = `
  SELECT i.article_id, MAX(s.sale_date) AS lastSaleDate
  FROM sales s CROSS JOIN sale_items i ON i.sale_id = s.id
  WHERE s.business_id = ? AND s.sale_status = 'ACTIVE' AND s.sale_date > COALESCE(
    (SELECT sale_date FROM sales WHERE business_id = ? ORDER BY sale_date DESC LIMIT 1 OFFSET 1000), '')
  GROUP BY i.article_id`;

/** The catalogue in nearly the same order, at once: for as long as the first count of all sales takes. */
export async function getUncountedCatalogue(businessId: string): Promise<UncountedEntry[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT ${LISTED} FROM articles a LEFT JOIN (${LAST_SOLD}) ON article_id = a.id
     WHERE a.business_id = ? AND a.status = 'ACTIVE' ORDER BY lastSaleDate DESC, a.rowid`,
    [businessId, businessId, businessId],
  );
}

/**
 * How the catalogue begins, figures included, as far as the latest sales tell it. One statement: the count of all sales
 * begins at the same time and would come between two.
 */
export async function getLastSoldArticles(businessId: string, limit: number): Promise<CatalogueEntry[]> {
  const db = await getDatabase();
  const rows = await db.all<ListedArticle & SalesTotal & StockTotal>(
    `WITH first AS MATERIALIZED (
       SELECT ${LISTED}, lastSaleDate FROM (${LAST_SOLD}) CROSS JOIN articles a ON a.id = article_id
       WHERE a.business_id = ? AND a.status = 'ACTIVE' ORDER BY lastSaleDate DESC, a.rowid LIMIT ?
     ), cancelled AS MATERIALIZED (
       SELECT i.article_id, COUNT(*) AS lines FROM sales s CROSS JOIN sale_items i ON i.sale_id = s.id
       WHERE s.business_id = ? AND s.sale_status = 'CANCELLED' GROUP BY i.article_id
     )
     SELECT a.*,
       (SELECT COUNT(*) FROM sale_items WHERE article_id = a.id)
         - COALESCE((SELECT lines FROM cancelled WHERE article_id = a.id), 0) AS lines,
       (SELECT SUM(${SIGNED_QUANTITY}) FROM stock_movements
        WHERE article_id = a.id AND movement_status = 'ACTIVE') AS balance,
       ${IS_TRACKED} AS tracked
     FROM first a`,
    [businessId, businessId, businessId, limit, businessId],
  );
  return rows.map(({ lines, lastSaleDate, balance, tracked, ...article }) =>
    toEntry(article, { lines, lastSaleDate }, { balance, tracked }),
  );
}

function toEntry(article: ListedArticle, sales?: SalesTotal, stock?: StockTotal): CatalogueEntry {
  const isStockTracked = article.article_type === 'PRODUCT' && stock?.tracked === 1;
  const currentStock = roundQuantity(stock?.balance ?? 0);
  const state = computeState(currentStock, article.low_stock_threshold);
  return {
    ...article,
    totalSalesCount: sales?.lines ?? 0,
    lastSaleDate: sales?.lastSaleDate ?? null,
    isStockTracked,
    currentStock,
    stockStatus: isStockTracked ? (state === 'NORMAL' ? 'OK' : state) : null,
  };
}

/** What a search and filters leave of a loaded catalogue. */
export function filterCatalogue<Entry extends CatalogueEntry | UncountedEntry>(
  entries: Entry[],
  filters: CatalogueFilters,
): Entry[] {
  const { search = '', type = 'ALL', stockState = 'ALL' } = filters;
  return entries.filter(
    (entry) =>
      matches(entry.name, search) &&
      (type === 'ALL' || entry.article_type === type) &&
      (stockState === 'ALL' ||
        (entry.article_type === 'PRODUCT' && entry.isStockTracked === (stockState === 'INTEGRATED'))),
  );
}
