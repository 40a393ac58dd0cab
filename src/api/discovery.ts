import { type ApiResult, directAuthorizedFetch } from './client';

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
  return directAuthorizedFetch('/search', { method: 'POST', body });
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

export interface SupplierArticleOffer {
  /** Whether the supplier still sells it. */
  found: boolean;
  sellingPrice: number | null;
  availability: 'DISPONIBLE' | 'RUPTURE' | null;
}

/** Today's price and availability of an article that another business sells. */
export const getSupplierArticleOffer = (
  supplierBusinessId: string,
  supplierArticleId: string,
): Promise<ApiResult<SupplierArticleOffer>> => {
  const business = encodeURIComponent(supplierBusinessId);
  const article = encodeURIComponent(supplierArticleId);
  return directAuthorizedFetch(`/businesses/${business}/supplier-articles/${article}/offer`, {
    method: 'GET',
  });
};
