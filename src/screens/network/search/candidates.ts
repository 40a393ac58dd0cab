import type { MultiNeedResult, NeedResult, SearchCandidate } from '@/api/discovery';
import { figureOf, formatOneDecimal } from '@/ui/format';

export interface SearchFilters {
  openNowOnly: boolean;
  inStockOnly: boolean;
  /** A sector as businesses carry it, or null for all. */
  businessType: string | null;
}

export type SearchSortOrder = 'RELEVANCE' | 'DISTANCE' | 'RATING' | 'RECENT';

const isFiltered = ({ openNowOnly, inStockOnly, businessType }: SearchFilters): boolean =>
  openNowOnly || inStockOnly || Boolean(businessType);

/** Only what is known to be closed or sold out is left out; a business without a sector is in none. */
export function candidatePassesFilters(candidate: SearchCandidate, filters: SearchFilters): boolean {
  if (filters.openNowOnly && candidate.isOpenNow === false) return false;
  if (filters.inStockOnly && (candidate.stockQuantity ?? 1) <= 0) return false;
  return !filters.businessType || candidate.businessType === filters.businessType;
}

export const filterSearchCandidates = (
  candidates: SearchCandidate[],
  filters: SearchFilters,
): SearchCandidate[] =>
  isFiltered(filters)
    ? candidates.filter((candidate) => candidatePassesFilters(candidate, filters))
    : candidates;

/** Behind all others: whose figure nobody knows. */
const LAST = Number.MAX_VALUE;

export function compareBySortOrder(order: SearchSortOrder, a: SearchCandidate, b: SearchCandidate): number {
  switch (order) {
    case 'RELEVANCE':
      return 0;
    case 'DISTANCE':
      return (figureOf(a.distanceKm) ?? LAST) - (figureOf(b.distanceKm) ?? LAST);
    case 'RATING':
      return (
        Number(b.averageRating) - Number(a.averageRating) || Number(b.reviewCount) - Number(a.reviewCount)
      );
    case 'RECENT':
      return (figureOf(a.seniorityDays) ?? LAST) - (figureOf(b.seniorityDays) ?? LAST);
    default:
      return b.finalScore - a.finalScore;
  }
}

export const sortSearchCandidates = (
  candidates: SearchCandidate[],
  order: SearchSortOrder,
): SearchCandidate[] =>
  order === 'RELEVANCE' ? candidates : [...candidates].sort((a, b) => compareBySortOrder(order, a, b));

/** A shop without a name can't be shown. */
const isWhole = (candidate: SearchCandidate | null | undefined): boolean => Boolean(candidate?.businessName);

/** A reply as the screens read it: what the service leaves out is nothing found. */
export const completeReply = (reply: MultiNeedResult): MultiNeedResult => ({
  ...reply,
  results: reply.results.map(({ need, result }) => ({
    need: need ?? '',
    result: {
      ...result,
      recommendation: isWhole(result?.recommendation) ? result.recommendation : null,
      alternatives: (result?.alternatives ?? []).filter(isWhole),
    },
  })),
});

/** All that was proposed for a need, the recommendation first. */
const candidatesOf = ({ result }: NeedResult): SearchCandidate[] =>
  [result.recommendation, ...result.alternatives].filter((candidate) => candidate !== null);

/** The first of the candidates that remain is the one recommended. A need without any stays in the list. */
function rearrange(
  answer: MultiNeedResult,
  change: (candidates: SearchCandidate[]) => SearchCandidate[],
): MultiNeedResult {
  const results = answer.results.map((found) => {
    const [recommendation = null, ...alternatives] = change(candidatesOf(found));
    return { ...found, result: { ...found.result, recommendation, alternatives } };
  });
  return { ...answer, results };
}

export const filterMultiNeedResult = (answer: MultiNeedResult, filters: SearchFilters): MultiNeedResult =>
  isFiltered(filters)
    ? rearrange(answer, (candidates) => filterSearchCandidates(candidates, filters))
    : answer;

export const sortMultiNeedResult = (answer: MultiNeedResult, order: SearchSortOrder): MultiNeedResult =>
  order === 'RELEVANCE' ? answer : rearrange(answer, (candidates) => sortSearchCandidates(candidates, order));

/** Each business once, as proposed for the first need that it fits. */
export function flattenResult(answer: MultiNeedResult, excludeBusinessId?: string): SearchCandidate[] {
  const byBusiness = new Map<string, SearchCandidate>();
  for (const candidate of answer.results.flatMap(candidatesOf)) {
    if (!byBusiness.has(candidate.businessId)) byBusiness.set(candidate.businessId, candidate);
  }
  if (excludeBusinessId) byBusiness.delete(excludeBusinessId);
  return [...byBusiness.values()];
}

/** "★ 4.5 (12)", once somebody has given stars. */
export const ratingText = ({ averageRating, reviewCount }: SearchCandidate): string | null =>
  reviewCount > 0 ? `★ ${formatOneDecimal(averageRating) ?? '–'} (${reviewCount})` : null;
