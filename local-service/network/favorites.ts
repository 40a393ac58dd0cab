/*
 * Turns the marks of one owner into a list of businesses and a list of articles. Both start from
 * the same active marks, and each entry is looked up again at the time of asking, so a closed shop
 * drops out while its mark stays stored. Whether the caller may see these marks has to be settled
 * beforehand.
 */
import type { getFavorites } from '@/api/discovery';
import type { ServiceDatabase } from '../database';
import type { ReplyTo } from '../paths';
import { pictureAddress } from '../pictures';
import { findRecord, listRecords } from '../records';
import { findShownArticle, openShopSlug } from './businesses';

/** What somebody has marked and can still buy from, the latest first. */
export function listFavorites(
  db: ServiceDatabase,
  ownerId: string,
  origin: string,
): ReplyTo<typeof getFavorites> {
  // Latest first holds as long as the records come oldest first. The filter makes a new list, so
  // reversing in place leaves the one it read alone.
  const marked = listRecords(db, 'FAVORITE', ownerId)
    .filter(({ status }) => status === 'ACTIVE')
    .reverse();
  const idsOf = (type: string) =>
    marked.filter(({ entity_type }) => entity_type === type).map(({ entity_id }) => entity_id);
  // Active is not enough: a business without an open online shop gives null as well.
  const findOpen = (businessId: string) => {
    const business = findRecord(db, 'BUSINESS', businessId)?.row;
    return business?.status === 'ACTIVE' && openShopSlug(business) ? business : null;
  };
  return {
    businesses: idsOf('BUSINESS').flatMap((id) => {
      const business = findOpen(id);
      if (!business) return [];
      return {
        id,
        business_name: business.business_name,
        logo_uri: pictureAddress(origin, 'BUSINESS', business),
        boutique_slug: openShopSlug(business),
      };
    }),
    articles: idsOf('ARTICLE').flatMap((id) => {
      // A mark holds only the article's id; the seller is the owner of the article's record.
      const sellerId = findRecord(db, 'ARTICLE', id)?.ownerId ?? '';
      const business = findOpen(sellerId);
      // The article is looked up only when its shop is open; a hidden article drops out even then.
      const article = business && findShownArticle(db, sellerId, id);
      if (!business || !article) return [];
      return {
        id,
        name: article.name,
        photo_uri: pictureAddress(origin, 'ARTICLE', article),
        business_name: business.business_name,
        selling_price: article.selling_price,
        currency: business.default_currency ?? null,
        boutique_slug: openShopSlug(business),
      };
    }),
  };
}
