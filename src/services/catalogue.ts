import { getDatabase, type Tx } from '@/db/connection';
import type { Article, ArticleType } from './articles';
import { computeState } from './stock';
import { getStockLevels } from './stockLedger';

/** An article with its sales and, for a product under stock control, its stock. */
export interface CatalogueEntry
  extends Pick<Article, 'id' | 'name' | 'article_type' | 'selling_price' | 'low_stock_threshold'> {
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

/** The business's articles on sale, the latest sold first and those never sold last. */
export async function getCatalogue(
  businessId: string,
  filters: CatalogueFilters = {},
): Promise<CatalogueEntry[]> {
  const db = await getDatabase();
  const articles = await db.all<Omit<CatalogueEntry, keyof SalesFigures>>(
    `SELECT id, name, article_type, selling_price, low_stock_threshold
     FROM articles WHERE business_id = ? AND status = 'ACTIVE'`,
    [businessId],
  );
  const sales = await getSalesFigures(db, businessId);
  const stock = await getStockLevels(db, businessId);
  const entries = articles.map((article): CatalogueEntry => {
    const level = stock.get(article.id);
    const isStockTracked = article.article_type === 'PRODUCT' && (level?.tracked ?? false);
    const currentStock = level?.balance ?? 0;
    const state = computeState(currentStock, article.low_stock_threshold);
    return {
      ...article,
      totalSalesCount: sales.get(article.id)?.totalSalesCount ?? 0,
      lastSaleDate: sales.get(article.id)?.lastSaleDate ?? null,
      isStockTracked,
      currentStock,
      stockStatus: isStockTracked ? (state === 'NORMAL' ? 'OK' : state) : null,
    };
  });
  return filterCatalogue(entries.sort(latestSaleFirst), filters);
}

type SalesFigures = Pick<CatalogueEntry, 'totalSalesCount' | 'lastSaleDate'>;

async function getSalesFigures(db: Tx, businessId: string): Promise<Map<string, SalesFigures>> {
  const rows = await db.all<SalesFigures & { article_id: string }>(
    `SELECT i.article_id, COUNT(*) AS totalSalesCount, MAX(s.sale_date) AS lastSaleDate
     FROM sales s JOIN sale_items i ON i.sale_id = s.id
     WHERE s.business_id = ? AND s.sale_status = 'ACTIVE' GROUP BY i.article_id`,
    [businessId],
  );
  return new Map(rows.map((row) => [row.article_id, row]));
}

const latestSaleFirst = (a: CatalogueEntry, b: CatalogueEntry): number => {
  const [before, after] = [a.lastSaleDate ?? '', b.lastSaleDate ?? ''];
  return before < after ? 1 : before > after ? -1 : 0;
};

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
