import type { MapArea } from '@/platform/mapTypes';
import { type ApiResult, post, read } from './client';
import { loadEarlyRead, saveRead } from './offlineCache';

/** How far a search looks; without one the service looks around the position. */
export type NetworkSearchScope =
  { type: 'KM'; radiusKm: number } | { type: 'COUNTRY'; callingCode: string } | { type: 'WHOLE_NETWORK' };

/** A business proposed for a need. */
export interface SearchCandidate {
  businessId: string;
  businessName: string;
  /** Null when the business has no open online shop. */
  boutiqueSlug: string | null;
  /** The shop's article that fits the need, when one does. */
  matchedArticleId?: string | null;
  matchedArticleName?: string | null;
  /** Null when nobody knows. */
  isOpenNow?: boolean | null;
  stockQuantity?: number | null;
  businessType?: string | null;
  distanceKm: number;
  averageRating: number;
  reviewCount: number;
  seniorityDays: number;
  finalScore: number;
  reasons: string[];
}

/** What was found for one of the needs that the service has read in a query. */
export interface NeedResult {
  need: string;
  result: {
    recommendation: SearchCandidate | null;
    alternatives: SearchCandidate[];
    didYouMean?: string | null;
  };
}

export interface MultiNeedResult {
  results: NeedResult[];
}

/** Finds businesses and their articles by a few free words. */
export function searchNetwork(
  query: string,
  latitude: number,
  longitude: number,
  scope?: NetworkSearchScope,
): Promise<ApiResult<MultiNeedResult>> {
  const body = { query, latitude, longitude, ...scopeFields(scope) };
  return post('/search', body);
}

function scopeFields(scope: NetworkSearchScope | undefined): object {
  switch (scope?.type) {
    case 'KM':
      return { radiusKm: scope.radiusKm };
    case 'COUNTRY':
      return { scope: 'COUNTRY', callingCode: scope.callingCode };
    case 'WHOLE_NETWORK':
      return { scope: 'WHOLE_NETWORK' };
    default:
      return {};
  }
}

/** The shops and articles that a person or a business has marked. */
export interface Favorites {
  businesses: { id: string; business_name: string; logo_uri: string | null; boutique_slug: string | null }[];
  articles: {
    id: string;
    name: string;
    photo_uri: string | null;
    business_name: string;
    selling_price: number | string;
    /** In which that shop counts. */
    currency?: string | null;
    /** Of the shop that sells it. */
    boutique_slug: string | null;
  }[];
}

export const getFavorites = (
  ownerId: string,
  ownerType: 'USER' | 'BUSINESS',
): Promise<ApiResult<Favorites>> =>
  read(`/favorites?ownerId=${encodeURIComponent(ownerId)}&ownerType=${ownerType}`, [
    'businesses',
    'articles',
  ]);

export interface SupplierArticleOffer {
  /** Whether the supplier still sells it. */
  found: boolean;
  sellingPrice: number | null;
  /** In which the supplier counts. */
  currency?: string | null;
  availability: 'DISPONIBLE' | 'RUPTURE' | null;
  /** What the supplier has to be told with an order. */
  requiresDate: boolean;
  requiresTime: boolean;
  requiresPeopleCount: boolean;
  requiresDuration: boolean;
  requiresGps: boolean;
}

/** Today's price and availability of an article that another business sells. */
export const getSupplierArticleOffer = (
  supplierBusinessId: string,
  supplierArticleId: string,
): Promise<ApiResult<SupplierArticleOffer>> => {
  const business = encodeURIComponent(supplierBusinessId);
  const article = encodeURIComponent(supplierArticleId);
  return read(`/businesses/${business}/supplier-articles/${article}/offer`);
};

/** An offer of a business nearby, as buyers see it. Amounts come as texts. */
export interface DiscoveredOpportunity {
  id: string;
  type: 'EVENT' | 'PROMOTION' | 'SPECIAL_SALE' | 'APPOINTMENT' | 'OPPORTUNITY' | 'OTHER';
  title: string;
  description: string | null;
  date_start: string | null;
  date_end: string | null;
  price_type: 'FREE' | 'PAID';
  price_amount: string | null;
  /** Of all its prices: the one in which the business counts. */
  currency?: string | null;
  action_type: 'VOIR' | 'COMMANDER' | 'DEMANDER' | 'CONTACTER';
  image_uri: string | null;
  distance_km: number | string | null;
  business_id: string;
  business_name: string;
  business_city: string | null;
  /** Null when the business has no open online shop. */
  boutique_slug: string | null;
  certification_status: string;
  /** The articles of a promotion or special sale. */
  items: DiscoveredItem[];
}

export interface DiscoveredItem {
  id: string;
  article_id: string;
  article_name: string;
  price_amount: string;
  original_price: string | null;
  image_uri: string | null;
  /** How many can still be ordered at this price; null without a limit. */
  quantity_left?: number | null;
}

export interface OfferFeed {
  opportunities: DiscoveredOpportunity[];
}

/** The offers around a position, nearest first; without one, all of them. */
export const discoverOpportunities = (position?: {
  latitude: number;
  longitude: number;
}): Promise<ApiResult<OfferFeed>> => {
  const query = position ? `?lat=${position.latitude}&lng=${position.longitude}` : '';
  return read(`/opportunities/discover${query}`, ['opportunities']);
};

/** Not a path of the service: a read there would replace what is kept here. */
const NEARBY_OFFERS = 'offers around the phone';

/** Keeps the feed that was last shown around the phone, wherever that was: for the next start, and for one of its offers. */
export const keepNearbyOffers = (feed: OfferFeed): Promise<void> => saveRead(NEARBY_OFFERS, feed);

/** Without what has ended since: nobody can order it at its low price any more. */
export async function loadNearbyOffers(): Promise<OfferFeed | null> {
  const feed = (await loadEarlyRead(NEARBY_OFFERS))?.data as OfferFeed | undefined;
  return feed ? { ...feed, opportunities: feed.opportunities.filter((offer) => !hasEnded(offer)) } : null;
}

export const hasEnded = ({ date_end }: Pick<DiscoveredOpportunity, 'date_end'>): boolean =>
  date_end !== null && Date.parse(date_end) < Date.now();

/** A business that says where it is. */
export interface DiscoveredBusiness {
  id: string;
  business_name: string;
  business_type: string;
  latitude: number;
  longitude: number;
  /** Null when the business has never had an online shop. */
  boutique_slug: string | null;
  badges: { certified: boolean; boutiqueActive: boolean };
}

/** Some businesses of the network, as the map shows them. */
export interface BusinessMap {
  businesses: DiscoveredBusiness[];
}

const ON_MAP = '/businesses/discover';

/** The businesses in a part of the world; without one, all of them. */
export const discoverBusinesses = (area?: MapArea): Promise<ApiResult<BusinessMap>> => {
  const query = area
    ? `?minLat=${area.minLatitude}&maxLat=${area.maxLatitude}&minLng=${area.minLongitude}&maxLng=${area.maxLongitude}`
    : '';
  return read(ON_MAP + query, ['businesses']);
};

/** Keeps what the map has opened with, wherever that was: the next start is hardly ever at the very same place. */
export const keepBusinessMap = (map: BusinessMap): Promise<void> => saveRead(ON_MAP, map);

export const loadBusinessMap = async (): Promise<BusinessMap | null> =>
  ((await loadEarlyRead(ON_MAP))?.data ?? null) as BusinessMap | null;
