import { useSession } from '@/services/accounts/session';
import {
  filterStockList,
  getNotYetIntegratedProducts,
  getStockList,
  type StockListFilters,
} from '@/services/catalogue/stock';
import { useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';

const everything: Required<StockListFilters> = { search: '', state: 'ALL' };

/** The stock is read once each time the screen comes into view; search and filter work on what was read. */
export function useStock() {
  const { businessId } = useSession();
  const { data, loading } = useRecords(`stock:${businessId}`, async () => ({
    products: await getStockList(businessId),
    notIntegrated: await getNotYetIntegratedProducts(businessId),
  }));
  const pages = useFilteredPages(everything, (filters) => filterStockList(data?.products ?? [], filters));
  return { ...pages, loading, notIntegrated: data?.notIntegrated ?? [] };
}
