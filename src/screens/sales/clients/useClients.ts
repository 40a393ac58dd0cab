import { useEffect } from 'react';
import { useNavigation, useTabParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { getCustomersWithStats } from '@/services/sales/customers';
import { useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';
import { type ClientsFilters, filterClients, isClientsFilter } from './clients';
import { useIdentities } from './useIdentities';

const everybody: ClientsFilters = { search: '', filter: 'ALL' };

/** The business's customers with what is open between them; search and filters work on what was read. */
export function useClients() {
  const { businessId } = useSession();
  const navigation = useNavigation();
  const { data, loading, reload } = useRecords(`clients:${businessId}`, () =>
    getCustomersWithStats(businessId),
  );
  const pages = useFilteredPages(everybody, (filters) => filterClients(data ?? [], filters));
  const identityOf = useIdentities(pages.entries);

  // The tab lives on: a figure that leads here counts each time, and not again when the user comes back by the bar.
  const { initialFilter } = useTabParams<'Clients'>() ?? {};
  useEffect(() => {
    if (!initialFilter) return;
    if (isClientsFilter(initialFilter)) pages.setFilters({ search: '', filter: initialFilter });
    navigation.setParams({ initialFilter: undefined });
  }, [initialFilter]);

  return { ...pages, identityOf, loading, reload };
}
