import { getDatabase, type Tx } from '@/db/connection';
import { matches } from '@/services/search';
import type { Article, ArticleType } from './articles';
import {
  countLastSold,
  getLatestSaleDates,
  getSalesTotals,
  getStockTotals,
  type SalesTotal,
  type StockTotal,
  type Totals,
} from './articleTotals';
import { computeState } from './stock';
import { roundQuantity } from './stockLedger';

type ListedArticle = Pick<Article, 'id' | 'name' | 'article_type' | 'selling_price' | 'low_stock_threshold'>;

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
  const totals = { sales: await getSalesTotals(), stock: await getStockTotals() };
  const articles = await getListedArticles(await getDatabase(), businessId);
  return filterCatalogue(withFigures(articles, totals), filters);
}

/** The catalogue in nearly the same order, at once: for as long as the first count of all sales takes. */
export async function getUncountedCatalogue(businessId: string): Promise<UncountedEntry[]> {
  const dates = await getLatestSaleDates();
  const articles = await getListedArticles(await getDatabase(), businessId);
  return latestFirst(articles, (article) => dates.get(article.id));
}

/** How the catalogue begins, without reading the rest of it. */
export async function getLastSoldArticles(businessId: string, limit: number): Promise<CatalogueEntry[]> {
  const db = await getDatabase();
  // In one turn: the count of all, which begins at the same time, would come between its statements.
  return db.transaction(async (tx) => {
    const totals = await countLastSold(tx, businessId, limit);
    return withFigures(await getListedArticles(tx, businessId, [...totals.sales.keys()]), totals);
  });
}

async function getListedArticles(db: Tx, businessId: string, ids?: string[]): Promise<ListedArticle[]> {
  return db.all(
    `SELECT id, name, article_type, selling_price, low_stock_threshold FROM articles
     WHERE business_id = ? AND status = 'ACTIVE' ${ids ? 'AND id IN (SELECT value FROM json_each(?))' : ''} ORDER BY rowid`,
    ids ? [businessId, JSON.stringify(ids)] : [businessId],
  );
}

function latestFirst<Entry>(entries: Entry[], dateOf: (entry: Entry) => string | null | undefined): Entry[] {
  return entries.sort((one, other) => {
    const [date, otherDate] = [dateOf(one) ?? '', dateOf(other) ?? ''];
    return date < otherDate ? 1 : date > otherDate ? -1 : 0;
  });
}

const withFigures = (articles: ListedArticle[], { sales, stock }: Totals): CatalogueEntry[] =>
  latestFirst(
    articles.map((article) => toEntry(article, sales.get(article.id), stock.get(article.id))),
    (entry) => entry.lastSaleDate,
  );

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
