import { getDatabase } from '@/db/connection';
import type { Article, ArticleType } from './articles';
import { computeState } from './stock';
import { BALANCE, IS_TRACKED, roundQuantity, STOCK_LEVELS } from './stockLedger';

type ListedArticle = Pick<Article, 'id' | 'name' | 'article_type' | 'selling_price' | 'low_stock_threshold'>;

/** An article with its sales and, for a product under stock control, its stock. */
export interface CatalogueEntry extends ListedArticle {
  totalSalesCount: number;
  lastSaleDate: string | null;
  isStockTracked: boolean;
  currentStock: number;
  stockStatus: 'OK' | 'LOW' | 'OUT' | null;
}

export interface CatalogueFilters {
  search?: string;
  type?: 'ALL' | ArticleType;
  stockState?: 'ALL' | 'INTEGRATED' | 'NOT_INTEGRATED';
}

const LISTED = 'a.id, a.name, a.article_type, a.selling_price, a.low_stock_threshold';

const SOLD = `
  SELECT i.article_id, COUNT(*) AS lines, MAX(s.sale_date) AS lastSaleDate
  FROM sales s JOIN sale_items i ON i.sale_id = s.id
  WHERE s.business_id = ? AND s.sale_status = 'ACTIVE' GROUP BY i.article_id`;

/** The business's articles on sale, the latest sold first and those never sold last. */
export async function getCatalogue(
  businessId: string,
  filters: CatalogueFilters = {},
): Promise<CatalogueEntry[]> {
  const db = await getDatabase();
  const rows = await db.all<CatalogueRow>(
    `SELECT ${LISTED}, sold.lines, sold.lastSaleDate, stock.balance, stock.tracked
     FROM articles a
     LEFT JOIN (${SOLD}) sold ON sold.article_id = a.id
     LEFT JOIN (${STOCK_LEVELS}) stock ON stock.article_id = a.id
     WHERE a.business_id = ? AND a.status = 'ACTIVE' ORDER BY sold.lastSaleDate DESC`,
    [businessId, businessId, businessId],
  );
  return filterCatalogue(rows.map(toEntry), filters);
}

/** How the catalogue begins, without reading the rest of it. */
export async function getLastSoldArticles(businessId: string, limit: number): Promise<CatalogueEntry[]> {
  const db = await getDatabase();
  const rows = await db.all<CatalogueRow>(
    `SELECT ${LISTED}, sold.lines, sold.lastSaleDate, ${BALANCE} AS balance, ${IS_TRACKED} AS tracked
     FROM (${SOLD} ORDER BY lastSaleDate DESC LIMIT ?) sold JOIN articles a ON a.id = sold.article_id
     WHERE a.status = 'ACTIVE' ORDER BY sold.lastSaleDate DESC`,
    [businessId, limit],
  );
  return rows.map(toEntry);
}

interface CatalogueRow extends ListedArticle {
  lines: number | null;
  lastSaleDate: string | null;
  balance: number | null;
  tracked: number | null;
}

function toEntry({ lines, lastSaleDate, balance, tracked, ...article }: CatalogueRow): CatalogueEntry {
  const isStockTracked = article.article_type === 'PRODUCT' && tracked === 1;
  const currentStock = roundQuantity(balance ?? 0);
  const state = computeState(currentStock, article.low_stock_threshold);
  return {
    ...article,
    totalSalesCount: lines ?? 0,
    lastSaleDate,
    isStockTracked,
    currentStock,
    stockStatus: isStockTracked ? (state === 'NORMAL' ? 'OK' : state) : null,
  };
}

/** What a search and filters leave of a loaded catalogue. */
export function filterCatalogue(entries: CatalogueEntry[], filters: CatalogueFilters): CatalogueEntry[] {
  const { type = 'ALL', stockState = 'ALL' } = filters;
  const search = (filters.search ?? '').trim().toLowerCase();
  return entries.filter(
    (entry) =>
      entry.name.toLowerCase().includes(search) &&
      (type === 'ALL' || entry.article_type === type) &&
      (stockState === 'ALL' ||
        (entry.article_type === 'PRODUCT' && entry.isStockTracked === (stockState === 'INTEGRATED'))),
  );
}
