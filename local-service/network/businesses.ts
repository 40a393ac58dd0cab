import {
  findOpening,
  hasCardHours,
  hoursColumnsOf,
  resolveWeeklyHours,
} from '@/services/profile/weeklyHours';
import type { ServiceDatabase } from '../database';
import { findRecord, type RowOf } from '../records';

type Business = RowOf<'BUSINESS'>;

export interface Place {
  latitude: number;
  longitude: number;
}

/** Every business that others may find: open for trade, and somewhere on the map. */
export const listPlacedBusinesses = (db: ServiceDatabase): (Business & Place)[] =>
  db
    .prepare<unknown[], { body: string }>(
      `SELECT body FROM records WHERE type = 'BUSINESS' AND json_extract(body, '$.latitude') IS NOT NULL
         AND json_extract(body, '$.longitude') IS NOT NULL AND json_extract(body, '$.status') = 'ACTIVE'`,
    )
    .all()
    .map(({ body }) => JSON.parse(body));

/** The address of its online shop, while that is open. */
export const openShopSlug = (business: Business): string | null =>
  business.boutique_active ? business.boutique_slug : null;

/** What a business sells to others: nothing that it hides or has archived. */
export const listShownArticles = (db: ServiceDatabase, businessId: string): RowOf<'ARTICLE'>[] =>
  db
    .prepare<unknown[], { body: string }>(
      `SELECT body FROM records WHERE type = 'ARTICLE' AND owner_id = ?
         AND json_extract(body, '$.boutique_visible') = 1 AND json_extract(body, '$.status') = 'ACTIVE'
       ORDER BY rowid`,
    )
    .all(businessId)
    .map(({ body }) => JSON.parse(body));

/** The same for one of them, asked for by a stranger. */
export function findShownArticle(
  db: ServiceDatabase,
  businessId: string,
  articleId: string,
): RowOf<'ARTICLE'> | null {
  const article = findRecord(db, 'ARTICLE', articleId);
  const isShown =
    article?.ownerId === businessId && article.row.boutique_visible && article.row.status === 'ACTIVE';
  return isShown ? article.row : null;
}

/** How much is left of each article that a business counts, or of one of them. */
export function getStocks(
  db: ServiceDatabase,
  businessId: string,
  articleId: string | null = null,
): ReadonlyMap<string, number> {
  const counted = db
    .prepare<unknown[], [articleId: string, balance: number]>(
      `SELECT body ->> 'article_id' AS article,
         sum((body ->> 'quantity') * iif(body ->> 'direction' = 'IN', 1, -1))
       FROM records WHERE type = 'STOCK_MOVEMENT' AND owner_id = ? AND body ->> 'movement_status' = 'ACTIVE'
         AND body ->> 'article_id' = coalesce(?, body ->> 'article_id')
       GROUP BY article HAVING max(body ->> 'movement_type' IN ('INITIAL_STOCK', 'RESTOCK'))`,
    )
    .raw()
    .all(businessId, articleId);
  return new Map(counted);
}

/** How much of an article is left; null for one that nobody counts. */
export const getStock = (db: ServiceDatabase, { id, business_id }: RowOf<'ARTICLE'>): number | null =>
  getStocks(db, business_id, id).get(id) ?? null;

const toRadians = (degrees: number): number => (degrees * Math.PI) / 180;

/** Kilometres as the crow flies. */
export function distanceKm(from: Place, to: Place): number {
  const north = toRadians(to.latitude - from.latitude);
  const east = toRadians(to.longitude - from.longitude);
  const half =
    Math.sin(north / 2) ** 2 +
    Math.cos(toRadians(from.latitude)) * Math.cos(toRadians(to.latitude)) * Math.sin(east / 2) ** 2;
  return 2 * 6371 * Math.asin(Math.sqrt(half));
}

/** By the clock of the business; null when it doesn't say when it is open. */
export function isOpenAt(business: Business, time: Date): boolean | null {
  const columns = hoursColumnsOf(business);
  if (!hasCardHours(...columns)) return null;
  const minutesAhead = (business.timezone_offset_minutes ?? 0) + time.getTimezoneOffset();
  const there = new Date(time.getTime() + minutesAhead * 60_000);
  return findOpening(resolveWeeklyHours(...columns), there).isOpen;
}
