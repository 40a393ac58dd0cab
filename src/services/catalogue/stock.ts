import { getDatabase, type Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { StockMovementRow } from '@/db/rows';
import { logAction } from '@/services/accounts/auditLog';
import { matches } from '@/services/search';
import { type Article, findArticle, requireArticle, setArticleColumns } from './articles';
import { getStockTotals } from './articleTotals';
import {
  addLoggedMovement,
  IS_TRACKED,
  roundQuantity,
  SIGNED_QUANTITY,
  signedQuantity,
  writeCount,
} from './stockLedger';

export type StockState = 'NORMAL' | 'LOW' | 'OUT';

export interface StockListEntry {
  article: Pick<Article, 'id' | 'name' | 'unit_of_measure' | 'low_stock_threshold'>;
  currentStock: number;
  state: StockState;
}

export interface StockListFilters {
  search?: string;
  state?: 'ALL' | 'LOW' | 'OUT';
}

export interface StockCardMovement
  extends Pick<StockMovementRow, 'id' | 'movement_date' | 'movement_type' | 'direction' | 'quantity'> {
  quantityAfter: number;
}

export interface StockCardDetail {
  article: Article;
  currentStock: number;
  state: StockState;
  /** Newest first. */
  movements: StockCardMovement[];
}

export function computeState(stock: number, threshold: number | null): StockState {
  if (stock <= 0) return 'OUT';
  return threshold !== null && stock <= threshold ? 'LOW' : 'NORMAL';
}

/** How the list of `getStockList` begins, without adding up the stock of the rest. */
export async function getStockListStart(businessId: string, limit: number): Promise<StockListEntry[]> {
  const db = await getDatabase();
  const products = await db.all<StockListEntry['article'] & { balance: number }>(
    `SELECT id, name, unit_of_measure, low_stock_threshold,
       (SELECT SUM(${SIGNED_QUANTITY}) FROM stock_movements
        WHERE article_id = a.id AND movement_status = 'ACTIVE') AS balance
     FROM articles a
     WHERE business_id = ? AND status = 'ACTIVE' AND article_type = 'PRODUCT' AND ${IS_TRACKED}
     ORDER BY name LIMIT ?`,
    [businessId, limit],
  );
  return products.map(({ balance, ...article }) => toEntry(article, balance));
}

function toEntry(article: StockListEntry['article'], balance: number): StockListEntry {
  const currentStock = roundQuantity(balance);
  return { article, currentStock, state: computeState(currentStock, article.low_stock_threshold) };
}

/** The products under stock control with their stock, by name. */
export async function getStockList(
  businessId: string,
  filters: StockListFilters = {},
): Promise<StockListEntry[]> {
  const totals = await getStockTotals();
  const db = await getDatabase();
  const products = await db.all<StockListEntry['article']>(
    `SELECT id, name, unit_of_measure, low_stock_threshold FROM articles
     WHERE business_id = ? AND status = 'ACTIVE' AND article_type = 'PRODUCT' ORDER BY name`,
    [businessId],
  );
  const entries = products.flatMap((article): StockListEntry[] => {
    const total = totals.get(article.id);
    return total?.tracked ? [toEntry(article, total.balance)] : [];
  });
  return filterStockList(entries, filters);
}

/** What a search and a state leave of a loaded stock list. */
export function filterStockList(entries: StockListEntry[], filters: StockListFilters): StockListEntry[] {
  const { search = '', state = 'ALL' } = filters;
  return entries.filter(
    (entry) => matches(entry.article.name, search) && (state === 'ALL' || entry.state === state),
  );
}

/** The products that are not under stock control yet, by name. */
export async function getNotYetIntegratedProducts(
  businessId: string,
): Promise<Pick<Article, 'id' | 'name'>[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT a.id, a.name FROM articles a
     WHERE a.business_id = ? AND a.status = 'ACTIVE' AND a.article_type = 'PRODUCT' AND NOT ${IS_TRACKED}
     ORDER BY a.name`,
    [businessId],
  );
}

/** Whether the article is a product on sale whose stock is followed. */
export async function isArticleStockTracked(articleId: string): Promise<boolean> {
  const db = await getDatabase();
  const tracked = await db.first(
    `SELECT 1 FROM articles a
     WHERE a.id = ? AND a.status = 'ACTIVE' AND a.article_type = 'PRODUCT' AND ${IS_TRACKED}`,
    [articleId],
  );
  return tracked !== null;
}

/** One product's stock and how it came about. */
export async function getStockCardDetail(articleId: string): Promise<StockCardDetail | null> {
  const db = await getDatabase();
  const article = await findArticle(db, articleId);
  if (!article) return null;
  const rows = await db.all<Omit<StockCardMovement, 'quantityAfter'>>(
    `SELECT id, movement_date, movement_type, direction, quantity FROM stock_movements
     WHERE article_id = ? AND movement_status = 'ACTIVE' ORDER BY movement_date, rowid`,
    [articleId],
  );
  let balance = 0;
  const movements = rows.map((row): StockCardMovement => {
    balance = roundQuantity(balance + signedQuantity(row));
    return { ...row, quantityAfter: balance };
  });
  return {
    article,
    currentStock: balance,
    state: computeState(balance, article.low_stock_threshold),
    movements: movements.reverse(),
  };
}

export interface StockIntegration {
  articleId: string;
  /** What was counted; null when the quantity was left as the form showed it. */
  initialQuantity: number | null;
  /** Without it the article keeps its unit. */
  unitOfMeasure?: string;
  lowStockThreshold?: number | null;
  actingUserId: string;
}

/** Counts a product that another phone may have counted meanwhile, and says from when on it runs low. */
export async function integrateIntoStock(integration: StockIntegration): Promise<void> {
  const { articleId, actingUserId: userId } = integration;
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const article = await requireProduct(tx, articleId);
    const written = {
      unit_of_measure: integration.unitOfMeasure ?? article.unit_of_measure,
      low_stock_threshold: integration.lowStockThreshold ?? null,
    };
    await setArticleColumns(tx, article.business_id, articleId, written);
    await countProduct(tx, article, integration.initialQuantity, userId);
    await logAction(tx, {
      businessId: article.business_id,
      userId,
      entityType: 'ARTICLE',
      entityId: articleId,
      actionType: 'UPDATE',
      previousData: article,
      newData: { ...article, ...written },
    });
  });
}

/** Brings the stock to a counted quantity; with null it stays, and is followed from now on. */
export async function correctStock(
  articleId: string,
  actualQuantity: number | null,
  userId: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) =>
    countProduct(tx, await requireProduct(tx, articleId), actualQuantity, userId),
  );
}

async function requireProduct(tx: Tx, articleId: string): Promise<Article> {
  const article = await requireArticle(tx, articleId);
  if (article.article_type !== 'PRODUCT') {
    throw new Error('Seul un produit peut être intégré au stock (§3.24.6 — jamais un service).');
  }
  return article;
}

const countProduct = (tx: Tx, article: Article, counted: number | null, userId: string): Promise<void> =>
  writeCount(tx, {
    businessId: article.business_id,
    articleId: article.id,
    counted,
    userId,
    at: nowISO(),
  });

/** Adds what a supplier has delivered. */
export async function receiveRestock(articleId: string, quantity: number, userId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) => addRestock(tx, articleId, quantity, userId));
}

/** The same as part of somebody's work; with an id, what another phone has received too counts once. */
export async function addRestock(
  tx: Tx,
  articleId: string,
  quantity: number,
  userId: string,
  id?: string,
): Promise<void> {
  if (quantity <= 0) throw new Error('La quantité reçue doit être supérieure à zéro.');
  const { business_id: businessId } = await requireArticle(tx, articleId);
  await addLoggedMovement(tx, {
    id,
    businessId,
    articleId,
    type: 'RESTOCK',
    direction: 'IN',
    quantity,
    userId,
    at: nowISO(),
  });
}
