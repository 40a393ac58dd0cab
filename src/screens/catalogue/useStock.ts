/*
 * Feeds the stock list: the products of the business, narrowed by search and state and cut to a
 * growing length. Both lists load together under one key, while filtering and cutting are done
 * again at each render without another read.
 */
import { useState } from 'react';
import { useSession } from '@/services/session';
import {
  filterStockList,
  getNotYetIntegratedProducts,
  getStockList,
  type StockListFilters,
} from '@/services/stock';
import { useCachedLoad } from '@/ui/useCachedLoad';

const PAGE = 50;

/** The stock is read once each time the screen comes into view; search and filter work on what was read. */
export function useStock() {
  const { businessId } = useSession();
  const { data, loading } = useCachedLoad(`stock:${businessId}`, async () => ({
    products: await getStockList(businessId),
    notIntegrated: await getNotYetIntegratedProducts(businessId),
  }));
  const [view, setView] = useState({ search: '', state: 'ALL', shown: PAGE } as Required<StockListFilters> & {
    shown: number;
  });
  const found = filterStockList(data?.products ?? [], view);
  return {
    loading,
    filters: view,
    // A new filter starts again from the first 50. With 120 found, 70 remain; two calls of
    // `showMore` make `shown` 150, and the floor of 0 stops `remaining` from becoming -30.
    setFilters: (filters: StockListFilters) => setView({ ...view, ...filters, shown: PAGE }),
    products: found.slice(0, view.shown),
    remaining: Math.max(0, found.length - view.shown),
    showMore: () => setView({ ...view, shown: view.shown + PAGE }),
    notIntegrated: data?.notIntegrated ?? [],
  };
}
