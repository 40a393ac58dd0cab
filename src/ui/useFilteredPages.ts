import { useState } from 'react';

export const PAGE = 50;

/** The filters above a long list, and as much of what they leave as is drawn: 50 entries, and 50 more on request. */
export function useFilteredPages<Filters extends object, Entry>(
  first: Filters,
  find: (filters: Filters) => Entry[],
) {
  const [view, setView] = useState({ filters: first, shown: PAGE });
  const found = find(view.filters);
  return {
    filters: view.filters,
    setFilters: (part: Partial<Filters>) => setView({ filters: { ...view.filters, ...part }, shown: PAGE }),
    entries: found.slice(0, view.shown),
    remaining: Math.max(0, found.length - view.shown),
    showMore: () => setView({ ...view, shown: view.shown + PAGE }),
  };
}
