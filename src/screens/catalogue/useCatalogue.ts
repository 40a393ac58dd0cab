import {
  type CatalogueFilters,
  filterCatalogue,
  getCatalogue,
  getLastSoldArticles,
} from '@/services/catalogue';
import { useSession } from '@/services/session';
import { PAGE, useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';

const everything: Required<CatalogueFilters> = { search: '', type: 'ALL', stockState: 'ALL' };

/** The catalogue is read once each time the screen comes into view; search and filters work on what was read. */
export function useCatalogue() {
  const { businessId } = useSession();
  // On a first visit the first page comes ahead of the thousands of rows behind it.
  const start = useRecords(`catalogueStart:${businessId}`, async () =>
    whole.data ? [] : getLastSoldArticles(businessId, PAGE),
  );
  const whole = useRecords(`catalogue:${businessId}`, () => getCatalogue(businessId));
  const entries = whole.data ?? (start.data?.length ? start.data : undefined);
  const pages = useFilteredPages(everything, (filters) =>
    filterCatalogue(entries ?? [], {
      ...filters,
      // No service is in stock: among services the choice made for products does not count.
      stockState: filters.type === 'SERVICE' ? 'ALL' : filters.stockState,
    }),
  );
  return { ...pages, loading: !entries, reload: whole.reload };
}
