import { useState } from 'react';
import type { SearchCandidate } from '@/api/discovery';
import {
  filterSearchCandidates,
  type SearchFilters,
  type SearchSortOrder,
  sortSearchCandidates,
} from './candidates';

const NO_FILTERS: SearchFilters = { openNowOnly: false, inStockOnly: false, businessType: null };

/** What somebody wants to see of the results: it applies at once and asks nobody. */
export function useResultFilters() {
  const [filters, setFilters] = useState(NO_FILTERS);
  const [order, setOrder] = useState<SearchSortOrder>('RELEVANCE');
  return {
    filters,
    order,
    setOrder,
    setFilters: (changes: Partial<SearchFilters>) => setFilters({ ...filters, ...changes }),
    clear: () => setFilters(NO_FILTERS),
    apply: (candidates: SearchCandidate[]) =>
      sortSearchCandidates(filterSearchCandidates(candidates, filters), order),
  };
}

export type ResultFilters = ReturnType<typeof useResultFilters>;
