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
  // The first count of a year of sales takes a while. Until then only the articles sold last have their figures, and
  // stand there ahead of the thousands behind them.
  const unlessCounted =
    <Entry>(read: () => Promise<Entry[]>) =>
    async () =>
      counted.data ? [] : read();
  const start = useRecords(
    `catalogueStart:${businessId}`,
    unlessCounted(() => getLastSoldArticles(businessId, PAGE)),
  );
  const uncounted = useRecords(
    `catalogueUncounted:${businessId}`,
    unlessCounted(() => getUncountedCatalogue(businessId)),
  );
  const counted = useRecords(`catalogue:${businessId}`, () => getCatalogue(businessId));
  const entries = counted.data ?? beginWith(start.data, uncounted.data);
  const pages = useFilteredPages(everything, (filters) => {
    // No service is in stock: among services the choice made for products does not count.
    const stockState = filters.type === 'SERVICE' ? 'ALL' : filters.stockState;
    // The few whose stock is known already would pass for all.
    if (stockState !== 'ALL' && !counted.data) return [];
    return filterCatalogue(entries, { ...filters, stockState });
  });
  const loading = !counted.data && pages.entries.length === 0;
  const reload = async () => {
    await Promise.all([uncounted.reload(), counted.reload()]);
  };
  return { ...pages, loading, reload };
}

function beginWith(
  start: CatalogueEntry[] = [],
  all: UncountedEntry[] = [],
): (CatalogueEntry | UncountedEntry)[] {
  const ids = new Set(start.map(({ id }) => id));
  return [...start, ...all.filter(({ id }) => !ids.has(id))];
}
