import { useSession } from '@/services/accounts/session';
import {
  type CatalogueEntry,
  type CatalogueFilters,
  filterCatalogue,
  getCatalogue,
  getLastSoldArticles,
  getUncountedCatalogue,
  type UncountedEntry,
} from '@/services/catalogue/catalogue';
import { PAGE, useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';

const everything: Required<CatalogueFilters> = { search: '', type: 'ALL', stockState: 'ALL' };

/** The catalogue is read once each time the screen comes into view; search and filters work on what was read. */
export function useCatalogue() {
  const { businessId } = useSession();
  // The first count of a year of sales takes a while. Until then the articles stand there without their figures, the
  // first page of them ahead of the thousands behind it.
  const unlessCounted = (read: () => Promise<UncountedEntry[]>) => async () => (counted.data ? [] : read());
  const start = useRecords(
    `catalogueStart:${businessId}`,
    unlessCounted(() => getLastSoldArticles(businessId, PAGE)),
  );
  const uncounted = useRecords(
    `catalogueUncounted:${businessId}`,
    unlessCounted(() => getUncountedCatalogue(businessId)),
  );
  const counted = useRecords(`catalogue:${businessId}`, () => getCatalogue(businessId));
  const entries: (CatalogueEntry | UncountedEntry)[] = counted.data ?? uncounted.data ?? start.data ?? [];
  const pages = useFilteredPages(everything, (filters) =>
    filterCatalogue(entries, {
      ...filters,
      // No service is in stock: among services the choice made for products does not count.
      stockState: filters.type === 'SERVICE' ? 'ALL' : filters.stockState,
    }),
  );
  // Without its stock, no article passes a stock filter yet.
  const loading = !counted.data && pages.entries.length === 0;
  const reload = async () => {
    await Promise.all([uncounted.reload(), counted.reload()]);
  };
  return { ...pages, loading, reload };
}
