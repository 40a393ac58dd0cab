import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ArticleRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';
import { refreshQuoteLivePricesForArticle } from '@/services/quotes/quotePrices';
import { countSoldLines } from './articleTotals';
import { changeCommaList, type ListChange } from './commaList';
import { getStockBalance, writeCount } from './stockLedger';

/** An article without its photo, which can weigh over a megabyte: lists read photos with `getArticlePhotos`. */
export type Article = Omit<ArticleRow, 'photo_uri'>;

export type ArticleType = ArticleRow['article_type'];

const ARTICLE_COLUMNS = Object.keys({
  id: 0,
  business_id: 0,
  category_id: 0,
  article_type: 0,
  name: 0,
  selling_price: 0,
  description: 0,
  status: 0,
  unit_of_measure: 0,
  low_stock_threshold: 0,
  boutique_visible: 0,
  created_by_user_id: 0,
  created_at: 0,
  updated_at: 0,
  requires_date: 0,
  requires_time: 0,
  requires_gps: 0,
  requires_people_count: 0,
  requires_duration: 0,
  requires_comment: 0,
  available_colors: 0,
  available_sizes: 0,
  price_loss_acknowledged: 0,
  price_loss_acknowledged_reason: 0,
  price_loss_acknowledged_price: 0,
  reservation_price: 0,
  cancellation_refund_percentage: 0,
  cancellation_delay_hours: 0,
  service_duration_minutes: 0,
  deposit_startup_enabled: 0,
} satisfies Record<keyof Article, 0>)
  .map((column) => `a.${column}`)
  .join(', ');

/** What the customer is asked for when ordering a service. */
interface Requests {
  requiresDate?: boolean;
  requiresTime?: boolean;
  requiresGps?: boolean;
  requiresPeopleCount?: boolean;
  requiresDuration?: boolean;
  requiresComment?: boolean;
}

export interface CreateArticleInput extends Requests {
  businessId: string;
  createdByUserId: string;
  articleType: ArticleType;
  name: string;
  sellingPrice: number;
  description?: string | null;
  unitOfMeasure?: string;
  /** Colours and sizes are texts of entries joined by ", ". */
  availableColors?: string | null;
  availableSizes?: string | null;
  initialStock?: number;
}

/** A field that is absent keeps what is stored; null clears it, except for the unit, which every article has. */
export interface ArticleChanges extends Requests {
  name?: string;
  sellingPrice?: number;
  description?: string | null;
  unitOfMeasure?: string | null;
  lowStockThreshold?: number | null;
  availableColors?: string | null | ListChange;
  availableSizes?: string | null | ListChange;
  categoryId?: string | null;
}

/** One article with its photo, whatever its status. */
export async function getArticleById(articleId: string): Promise<ArticleRow | null> {
  const db = await getDatabase();
  return db.first<ArticleRow>('SELECT * FROM articles WHERE id = ?', [articleId]);
}

export const findArticle = (tx: Tx, articleId: string): Promise<Article | null> =>
  tx.first<Article>(`SELECT ${ARTICLE_COLUMNS} FROM articles a WHERE a.id = ?`, [articleId]);

/** The same outside of any work: as the lists have it, without its pictures. */
export const getListedArticle = async (articleId: string): Promise<Article | null> =>
  findArticle(await getDatabase(), articleId);

/** The article that an operation is about to change. */
export async function requireArticle(tx: Tx, articleId: string): Promise<Article> {
  const article = await findArticle(tx, articleId);
  if (!article) throw new Error('Article introuvable.');
  return article;
}

/** The business's articles on sale, newest first. */
export async function getArticlesByBusiness(
  businessId: string,
): Promise<(Article & { category_name: string | null })[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT ${ARTICLE_COLUMNS}, c.name AS category_name
     FROM articles a LEFT JOIN article_categories c ON c.id = a.category_id
     WHERE a.business_id = ? AND a.status = 'ACTIVE' ORDER BY a.created_at DESC`,
    [businessId],
  );
}

/** The same with no more than a sale needs of them, also only the first: it opens at once, however many there are. */
export async function getArticlesForSale(
  businessId: string,
  most = -1,
): Promise<Pick<Article, 'id' | 'name' | 'article_type' | 'selling_price'>[]> {
  const db = await getDatabase();
  return db.all(
    `SELECT id, name, article_type, selling_price FROM articles
     WHERE business_id = ? AND status = 'ACTIVE' ORDER BY created_at DESC, rowid LIMIT ?`,
    [businessId, most],
  );
}

/**
 * The articles that stand in most lines of sales that count. The home screen asks each time it is shown: the lines are
 * counted in short statements, so that a sale can begin in between.
 */
export async function getFrequentlySoldArticles(
  businessId: string,
  limit = 10,
): Promise<(Article & { sales_count: number })[]> {
  const db = await getDatabase();
  const sold = [...(await countSoldLines(db))].sort(([, a], [, b]) => b - a);
  // Some of the first may be gone from the catalogue, or another business's.
  for (let rank = 5 * limit; ; rank *= 5) {
    const least = Math.max(sold[rank]?.[1] ?? 1, 1);
    const articles = await db.all<Article & { sales_count: number }>(
      `SELECT ${ARTICLE_COLUMNS}, value ->> 1 AS sales_count FROM json_each(?) CROSS JOIN articles a ON a.id = value ->> 0
       WHERE a.business_id = ? AND a.status = 'ACTIVE' ORDER BY sales_count DESC, a.created_at DESC LIMIT ?`,
      [JSON.stringify(sold.filter(([, lines]) => lines >= least)), businessId, limit],
    );
    if (articles.length === limit || rank >= sold.length) return articles;
  }
}

/** The photos of the articles shown, by article id. Articles without a photo are left out. */
export async function getArticlePhotos(articleIds: readonly string[]): Promise<Map<string, string>> {
  const db = await getDatabase();
  const rows = await db.all<{ id: string; photo_uri: string }>(
    `SELECT id, photo_uri FROM articles
     WHERE id IN (${articleIds.map(() => '?').join(', ')}) AND photo_uri IS NOT NULL`,
    articleIds,
  );
  return new Map(rows.map((row) => [row.id, row.photo_uri]));
}

/** The names of those of the articles that are still on sale, by article id. */
export async function getActiveArticleNames(articleIds: readonly string[]): Promise<Map<string, string>> {
  const db = await getDatabase();
  const rows = await db.all<{ id: string; name: string }>(
    `SELECT id, name FROM articles WHERE id IN (SELECT value FROM json_each(?)) AND status = 'ACTIVE'`,
    [JSON.stringify(articleIds)],
  );
  return new Map(rows.map((row) => [row.id, row.name]));
}

export async function getCurrentStock(articleId: string): Promise<number> {
  return getStockBalance(await getDatabase(), articleId);
}

export async function createArticle(input: CreateArticleInput) {
  const db = await getDatabase();
  return db.transaction((tx) => insertArticle(tx, input));
}

/** `createArticle` as part of a caller's transaction. */
export async function insertArticle(tx: Tx, input: CreateArticleInput) {
  const now = nowISO();
  const article = {
    id: generateId(),
    business_id: input.businessId,
    category_id: null,
    article_type: input.articleType,
    name: input.name,
    selling_price: input.sellingPrice,
    description: input.description ?? null,
    status: 'ACTIVE' as const,
    unit_of_measure: input.unitOfMeasure || (input.articleType === 'PRODUCT' ? 'UNIT' : 'PRESTATION'),
    created_by_user_id: input.createdByUserId,
    created_at: now,
    updated_at: now,
    requires_date: Number(input.requiresDate ?? false),
    requires_time: Number(input.requiresTime ?? false),
    requires_gps: Number(input.requiresGps ?? false),
    requires_people_count: Number(input.requiresPeopleCount ?? false),
    requires_duration: Number(input.requiresDuration ?? false),
    requires_comment: Number(input.requiresComment ?? false),
    available_colors: input.availableColors ?? null,
    available_sizes: input.availableSizes ?? null,
  };
  await addRecord(tx, input.businessId, 'ARTICLE', article);
  await logAction(tx, {
    businessId: input.businessId,
    userId: input.createdByUserId,
    entityType: 'ARTICLE',
    entityId: article.id,
    actionType: 'CREATE',
    newData: article,
  });
  if (input.articleType === 'PRODUCT' && input.initialStock && input.initialStock > 0) {
    await writeCount(tx, {
      businessId: input.businessId,
      articleId: article.id,
      counted: input.initialStock,
      userId: input.createdByUserId,
      at: now,
    });
  }
  return article;
}

/**
 * Edits an article and keeps what it was before. Open quotes follow a new price. Where all is stored already, nothing
 * is written: the row would travel whole, and bring back what another phone has changed meanwhile.
 */
export async function updateArticle(
  articleId: string,
  changes: ArticleChanges,
  userId: string,
): Promise<void> {
  const db = await getDatabase();
  const priceChanged = await db.transaction(async (tx) => {
    const stored = await requireArticle(tx, articleId);
    const changed = changedColumns(stored, changes);
    if (Object.keys(changed).length === 0) return false;
    const now = nowISO();
    await keepHistory(tx, stored, userId, now);
    const written = { ...changed, updated_at: now };
    await changeRecord(tx, stored.business_id, 'ARTICLE', articleId, written);
    await logAction(tx, {
      businessId: stored.business_id,
      userId,
      entityType: 'ARTICLE',
      entityId: articleId,
      actionType: 'UPDATE',
      previousData: stored,
      newData: { ...stored, ...written },
    });
    return written.selling_price !== undefined;
  });
  if (priceChanged) await refreshQuoteLivePricesForArticle(articleId, userId);
}

/** The columns that the changes give another value. */
function changedColumns(stored: Article, changes: ArticleChanges): Partial<Article> {
  const flag = (given?: boolean) => (given === undefined ? undefined : Number(given));
  const list = (given: ArticleChanges['availableColors'], kept: string | null) =>
    typeof given === 'object' && given ? changeCommaList(kept, given) : given;
  const given: Partial<Article> = {
    name: changes.name,
    selling_price: changes.sellingPrice,
    description: changes.description,
    unit_of_measure: changes.unitOfMeasure ?? undefined,
    low_stock_threshold: changes.lowStockThreshold,
    requires_date: flag(changes.requiresDate),
    requires_time: flag(changes.requiresTime),
    requires_gps: flag(changes.requiresGps),
    requires_people_count: flag(changes.requiresPeopleCount),
    requires_duration: flag(changes.requiresDuration),
    requires_comment: flag(changes.requiresComment),
    available_colors: list(changes.availableColors, stored.available_colors),
    available_sizes: list(changes.availableSizes, stored.available_sizes),
    category_id: changes.categoryId,
  };
  const isChanged = ([column, value]: [string, unknown]) =>
    value !== undefined && value !== stored[column as keyof Article];
  return Object.fromEntries(Object.entries(given).filter(isChanged));
}

async function keepHistory(tx: Tx, stored: Article, userId: string, now: string): Promise<void> {
  await addRecord(tx, stored.business_id, 'ARTICLE_HISTORY', {
    id: generateId(),
    article_id: stored.id,
    business_id: stored.business_id,
    name: stored.name,
    selling_price: stored.selling_price,
    description: stored.description,
    unit_of_measure: stored.unit_of_measure,
    low_stock_threshold: stored.low_stock_threshold,
    requires_date: stored.requires_date,
    requires_time: stored.requires_time,
    requires_gps: stored.requires_gps,
    requires_people_count: stored.requires_people_count,
    requires_duration: stored.requires_duration,
    requires_comment: stored.requires_comment,
    available_colors: stored.available_colors,
    available_sizes: stored.available_sizes,
    category_id: stored.category_id,
    changed_by_user_id: userId,
    changed_at: now,
    created_at: now,
  });
}

/** Writes columns of an article and queues it, without history: for what is set apart from the edit form. */
export async function setArticleColumns(
  tx: Tx,
  businessId: string,
  articleId: string,
  columns: Partial<ArticleRow>,
): Promise<void> {
  const given = Object.entries(columns).filter(([, value]) => value !== undefined);
  await changeRecord(tx, businessId, 'ARTICLE', articleId, {
    ...Object.fromEntries(given),
    updated_at: nowISO(),
  });
}

async function setColumnsOfExistingArticle(articleId: string, columns: Partial<ArticleRow>): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const article = await tx.first<Pick<Article, 'business_id'>>(
      'SELECT business_id FROM articles WHERE id = ?',
      [articleId],
    );
    if (article) await setArticleColumns(tx, article.business_id, articleId, columns);
  });
}

export const updateArticlePhoto = (articleId: string, photo: string | null): Promise<void> =>
  setColumnsOfExistingArticle(articleId, { photo_uri: photo });

export const setArticleBoutiqueVisible = (articleId: string, visible: boolean): Promise<void> =>
  setColumnsOfExistingArticle(articleId, { boutique_visible: Number(visible) });

/**
 * What a customer pays to book the service, and what comes back when the booking is cancelled late. What is undefined
 * stays as it is: another phone may have set it meanwhile.
 */
export async function setArticleReservationPrice(
  articleId: string,
  businessId: string,
  price: number | null | undefined,
  refundPercentage: number | null | undefined,
  delayHours: number | null | undefined,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    setArticleColumns(tx, businessId, articleId, {
      reservation_price: price,
      cancellation_refund_percentage: refundPercentage,
      cancellation_delay_hours: delayHours,
    }),
  );
}

export async function setArticleServiceDuration(
  articleId: string,
  businessId: string,
  minutes: number | null,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    setArticleColumns(tx, businessId, articleId, { service_duration_minutes: minutes }),
  );
}

/** Lets the booking amount pay the suppliers of the linked quote's resources as soon as it is received. */
export async function setArticleDepositStartupEnabled(
  articleId: string,
  businessId: string,
  enabled: boolean,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    if (enabled && !(await hasOpenQuote(tx, articleId))) {
      throw new Error("Reliez d'abord un devis à ce service avant d'activer cet interrupteur.");
    }
    await setArticleColumns(tx, businessId, articleId, { deposit_startup_enabled: Number(enabled) });
  });
}

const hasOpenQuote = async (tx: Tx, articleId: string): Promise<boolean> =>
  (await tx.first(`SELECT 1 FROM quotes WHERE linked_article_id = ? AND lifecycle_status = 'OPEN' LIMIT 1`, [
    articleId,
  ])) !== null;
