import { useState } from 'react';
import { type CatalogueFilters, filterCatalogue, getCatalogue } from '@/services/catalogue';
import { useSession } from '@/services/session';
import { useCachedLoad } from '@/ui/useCachedLoad';

export const PAGE = 50;

/** The catalogue is read once each time the screen comes into view; search and filters work on what was read. */
export function useCatalogue() {
  const { businessId } = useSession();
  const { data, loading, reload } = useCachedLoad(`catalogue:${businessId}`, () => getCatalogue(businessId));
  const [view, setView] = useState({
    search: '',
    type: 'ALL',
    stockState: 'ALL',
    shown: PAGE,
  } as Required<CatalogueFilters> & { shown: number });

  const setFilters = (filters: CatalogueFilters) => setView({ ...view, ...filters, shown: PAGE });
  // No service is in stock: among services the choice made for products does not count.
  const stockState = view.type === 'SERVICE' ? 'ALL' : view.stockState;
  const found = filterCatalogue(data ?? [], { ...view, stockState });
  return {
    loading,
    reload,
    filters: view,
    setFilters,
    entries: found.slice(0, view.shown),
    remaining: Math.max(0, found.length - view.shown),
    showMore: () => setView({ ...view, shown: view.shown + PAGE }),
  };
}
