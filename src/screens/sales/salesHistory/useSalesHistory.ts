/*
 * Keeps two answers side by side: the unfiltered history, held by useRecords, and a filtered one
 * in state, which wins while it is there. Changing a filter goes back to the first page, and
 * asking for more raises the limit and reads again from the top.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useSession } from '@/services/accounts/session';
import {
  countSales,
  getSalesHistory,
  type SaleHistoryRow,
  type SalesPeriod,
} from '@/services/sales/salesHistory';
import { showAnswer } from '@/ui/showAnswer';
import { usePulls } from '@/ui/useAfterPull';
import { PAGE } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';

interface Filters {
  search: string;
  period: SalesPeriod;
}

interface Found {
  sales: SaleHistoryRow[];
  total: number;
}

/** The sales of the business, cut and filtered by the database: there may be a hundred thousand. */
export function useSalesHistory() {
  const { businessId } = useSession();
  const [{ filters, shown }, setView] = useState({
    filters: { search: '', period: 'ALL' } as Filters,
    shown: PAGE,
  });
  const isFiltered = filters.search.trim() !== '' || filters.period !== 'ALL';

  // While a filter is on, `shown` counts filtered sales, so this key stays at one page and the
  // plain history is not read again as they grow.
  const all = useRecords(`salesHistory:${businessId}:${isFiltered ? PAGE : shown}`, () =>
    find(businessId, {}, isFiltered ? PAGE : shown),
  );
  // Periods move with the clock, so what they leave is read each time. Until it is there, the last answer stays.
  const pulls = usePulls();
  const [found, setFound] = useState<Found | null>(null);
  useFocusEffect(
    useCallback(() => {
      // What showAnswer returns becomes the effect's cleanup. `pulls` is not read here; it is a
      // dependency so that a change in it reads again.
      if (isFiltered) return showAnswer(find(businessId, filters, shown), setFound);
      setFound(null);
    }, [businessId, filters, shown, pulls]),
  );

  const { sales, total } = found ?? all.data ?? { sales: [], total: 0 };
  return {
    filters,
    setFilters: (part: Partial<Filters>) => setView({ filters: { ...filters, ...part }, shown: PAGE }),
    sales,
    remaining: Math.max(0, total - sales.length),
    showMore: () => setView({ filters, shown: shown + PAGE }),
    loading: all.loading && !found,
  };
}

async function find(businessId: string, filters: Partial<Filters>, limit: number): Promise<Found> {
  const sales = await getSalesHistory(businessId, { ...filters, limit });
  // Fewer rows than the limit are the whole result: 52 rows for a limit of 100 make a total of 52
  // without a count. A full page may have more behind it, so it is counted.
  return { sales, total: sales.length < limit ? sales.length : await countSales(businessId, filters) };
}
