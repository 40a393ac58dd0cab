import { type CatalogueFilters, filterCatalogue, getCatalogue } from '@/services/catalogue';
import { useSession } from '@/services/session';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useFilteredPages } from '@/ui/useFilteredPages';

const everything: Required<CatalogueFilters> = { search: '', type: 'ALL', stockState: 'ALL' };

/** The catalogue is read once each time the screen comes into view; search and filters work on what was read. */
export function useCatalogue() {
  const { businessId } = useSession();
  const { data, loading, reload } = useCachedLoad(`catalogue:${businessId}`, () => getCatalogue(businessId));
  const pages = useFilteredPages(everything, (filters) =>
    filterCatalogue(data ?? [], {
      ...filters,
      // No service is in stock: among services the choice made for products does not count.
      stockState: filters.type === 'SERVICE' ? 'ALL' : filters.stockState,
    }),
  );
  return { ...pages, loading, reload };
}
