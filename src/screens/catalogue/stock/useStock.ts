import { useSession } from '@/services/accounts/session';
import {
  filterStockList,
  getNotYetIntegratedProducts,
  getStockList,
  getStockListStart,
  type StockListFilters,
} from '@/services/catalogue/stock';
import { PAGE, useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';

const everything: Required<StockListFilters> = { search: '', state: 'ALL' };

/** The stock is read once each time the screen comes into view; search and filter work on what was read. */
export function useStock() {
  const { businessId } = useSession();
  // Adding up years of movements takes a while: until then the list begins with its first page.
  const start = useRecords(`stockStart:${businessId}`, async () =>
    data ? [] : getStockListStart(businessId, PAGE),
  );
  const { data, loading } = useRecords(`stock:${businessId}`, async () => ({
    products: await getStockList(businessId),
    notIntegrated: await getNotYetIntegratedProducts(businessId),
  }));
  const products = data?.products ?? start.data ?? [];
  const pages = useFilteredPages(everything, (filters) => filterStockList(products, filters));
  return {
    ...pages,
    loading,
    notIntegrated: data?.notIntegrated ?? [],
    /** Whether there is anything whose stock is counted, whatever the filters leave. */
    isTracked: products.length > 0,
  };
}
