/*
 * Turns the live offers into what the app's discovery screen receives. liveOffers decides what is
 * on sale at all; here each offer gets its distance, those too far away are dropped, and the rest
 * are described with prices as text and pictures as addresses.
 */
import type { DiscoveredOpportunity } from '@/api/discovery';
import type { ServiceDatabase } from '../database';
import { distanceKm, openShopSlug, type Place } from '../network/businesses';
import type { ReplyTo } from '../paths';
import { pictureAddress } from '../pictures';
import type { RowOf } from '../records';
import { type LiveOffer, liveOffers } from './liveOffers';

const RADIUS_KM = 15;

/** What verified businesses offer: around a position, nearest first; without one, everywhere. */
export function offerFeed(
  db: ServiceDatabase,
  origin: string,
  position: Place | null,
): ReplyTo<DiscoveredOpportunity>[] {
  const found = liveOffers(db).flatMap((live) => {
    // Stays null without a position, and also when neither the offer nor its business has a place.
    const distance = position && distanceTo(position, live.offer, live.business);
    // With a position, an offer that can't be placed counts as far; without one, nothing does.
    const isFar = position !== null && (distance === null || distance > RADIUS_KM);
    return isFar ? [] : [describe(live, distance, origin)];
  });
  // The sort is stable, so offers at the same distance stay newest first, as liveOffers returns
  // them.
  return position ? found.sort((one, other) => Number(one.distance_km) - Number(other.distance_km)) : found;
}

/** To the place of the offer itself, or else of its business. */
function distanceTo(
  position: Place,
  offer: RowOf<'OPPORTUNITY'>,
  business: RowOf<'BUSINESS'>,
): number | null {
  // Both coordinates must come from the same record, so half a place is passed over. Zero is a
  // valid coordinate, hence the comparison with null.
  const place = [offer, business].find(({ latitude, longitude }) => latitude != null && longitude != null);
  return place ? distanceKm(position, place as Place) : null;
}

/**
 * An amount of 0 becomes '0'; only a missing one stays null.
 */
const text = (amount: number | null | undefined): string | null => (amount == null ? null : String(amount));

const describe = (
  { offer, business, items }: LiveOffer,
  distance: number | null,
  origin: string,
): ReplyTo<DiscoveredOpportunity> => ({
  id: offer.id,
  type: offer.type,
  title: offer.title,
  description: offer.description ?? null,
  date_start: offer.date_start ?? null,
  date_end: offer.date_end ?? null,
  price_type: offer.price_type,
  price_amount: text(offer.price_amount),
  currency: business.default_currency ?? null,
  action_type: offer.action_type,
  image_uri: pictureAddress(origin, 'OPPORTUNITY', offer),
  distance_km: distance,
  business_id: business.id,
  business_name: business.business_name,
  business_city: business.city ?? null,
  boutique_slug: openShopSlug(business),
  certification_status: business.certification_status ?? 'NONE',
  items: items.map(({ item, price, isUsualPrice, left }) => ({
    id: item.id,
    article_id: item.article_id,
    article_name: item.article_name,
    price_amount: String(price),
    original_price: isUsualPrice ? null : text(item.original_price),
    image_uri: pictureAddress(origin, 'OPPORTUNITY_ITEM', item),
    quantity_left: left,
  })),
});
