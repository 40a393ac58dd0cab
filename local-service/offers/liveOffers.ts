import type { ServiceDatabase } from '../database';
import { findShownArticle } from '../network/businesses';
import { changeRecord, findRecord, type RowOf } from '../records';
import { readLeft } from './offerStock';

/** An article of a promotion or special sale, as it is sold now. */
export interface OfferedItem {
  offer: RowOf<'OPPORTUNITY'>;
  item: RowOf<'OPPORTUNITY_ITEM'>;
  price: number;
  /** A promotion that no longer lowers the price of the catalogue. */
  isUsualPrice: boolean;
  /** How many can still be ordered at this price; null without a limit. */
  left: number | null;
}

export interface LiveOffer {
  offer: RowOf<'OPPORTUNITY'>;
  business: RowOf<'BUSINESS'>;
  /** In the order in which they were added. */
  items: OfferedItem[];
}

/** Of one business or of all, newest first: neither withdrawn nor over. */
const listRunning = (db: ServiceDatabase, businessId?: string): RowOf<'OPPORTUNITY'>[] =>
  db
    .prepare<unknown[], { body: string }>(
      `SELECT body FROM records WHERE type = 'OPPORTUNITY' AND owner_id = coalesce(?, owner_id)
         AND body ->> 'status' IN ('ACTIVE', 'EXHAUSTED') AND coalesce(body ->> 'date_end', '9') >= ?
       ORDER BY body ->> 'created_at' DESC`,
    )
    .all(businessId ?? null, new Date().toISOString())
    .map(({ body }) => JSON.parse(body));

const listItems = (db: ServiceDatabase, offer: RowOf<'OPPORTUNITY'>): RowOf<'OPPORTUNITY_ITEM'>[] =>
  db
    .prepare<unknown[], { body: string }>(
      `SELECT body FROM records WHERE type = 'OPPORTUNITY_ITEM' AND owner_id = ?
         AND body ->> 'opportunity_id' = ? AND body ->> 'status' = 'ACTIVE' ORDER BY rowid`,
    )
    .all(offer.business_id, offer.id)
    .map(({ body }) => JSON.parse(body));

/** What verified businesses offer now. Of a promotion or special sale, only what the shop shows and still has. */
export function liveOffers(db: ServiceDatabase, businessId?: string): LiveOffer[] {
  const leftIn = new Map<string, ReturnType<typeof readLeft>>();
  return listRunning(db, businessId).flatMap((offer) => {
    const { business_id: sellerId } = offer;
    const business = findRecord(db, 'BUSINESS', sellerId)?.row;
    if (business?.certification_status !== 'CERTIFIED') return [];
    if (offer.type !== 'PROMOTION' && offer.type !== 'SPECIAL_SALE') return [{ offer, business, items: [] }];
    const leftOf = leftIn.get(sellerId) ?? readLeft(db, sellerId);
    leftIn.set(sellerId, leftOf);
    const items = listItems(db, offer).flatMap((item): OfferedItem[] => {
      const article = findShownArticle(db, sellerId, item.article_id);
      const left = leftOf(item);
      if (!article || (left !== null && left <= 0)) return [];
      const isUsualPrice = offer.type === 'PROMOTION' && article.selling_price <= item.price_amount;
      const price = isUsualPrice ? article.selling_price : item.price_amount;
      return [{ offer, item, price, isUsualPrice, left }];
    });
    return items.length > 0 ? [{ offer, business, items }] : [];
  });
}

/** The offer by which a business sells an article now, the newest that names it; none where it costs what it always does. */
export function readOffers(db: ServiceDatabase, businessId: string) {
  const offered = new Map<string, OfferedItem>();
  for (const one of liveOffers(db, businessId).flatMap(({ items }) => items)) {
    if (!one.isUsualPrice && !offered.has(one.item.article_id)) offered.set(one.item.article_id, one);
  }
  return ({ id }: Pick<RowOf<'ARTICLE'>, 'id'>): OfferedItem | null => offered.get(id) ?? null;
}

/** Writes into a business's offers whether anything is left of them: its phones read it there. */
export function noteSoldOut(db: ServiceDatabase, businessId: string): void {
  const offers = listRunning(db, businessId).map((offer) => ({ offer, items: listItems(db, offer) }));
  if (offers.every(({ items }) => items.length === 0)) return;
  const leftOf = readLeft(db, businessId);
  for (const { offer, items } of offers) {
    const isSoldOut = items.length > 0 && items.every((item) => (leftOf(item) ?? 1) <= 0);
    const status = isSoldOut ? 'EXHAUSTED' : 'ACTIVE';
    if (status !== offer.status) changeRecord(db, 'OPPORTUNITY', offer.id, { status });
  }
}
