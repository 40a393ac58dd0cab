/*
 * Explains an empty list of suppliers and offers the way out that fits. It doesn't check that the
 * list is empty: the caller must render it only then.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import type { useProgressiveNetworkSearch } from './useProgressiveNetworkSearch';
import type { ResultFilters } from './useResultFilters';

/**
 * Has no text for `DEFAULT`, which is why the button below rules that level out before the lookup.
 */
const EXTEND = {
  WIDE: 'reappro.extendSearchWide',
  COUNTRY: 'reappro.extendSearchCountry',
  NETWORK: 'reappro.extendSearchNetwork',
} as const;

interface NothingFoundProps {
  search: ReturnType<typeof useProgressiveNetworkSearch>;
  results: ResultFilters;
}

/** Stands under a search for suppliers that shows nobody: without its filters, or farther away, there may be some. */
export function NothingFound({ search, results }: NothingFoundProps) {
  const { t } = useTranslation();
  const { searched, searching, searchError, level, nextLevel } = search;
  // These are the results before filtering. If there are some and still none is shown, the filters
  // hide them, and searching farther wouldn't help.
  if (search.results.length > 0) {
    return (
      <>
        <EmptyList>{t('reseau.noResultsFilter')}</EmptyList>
        <OutlineButton label={t('reseau.clearFiltersButton')} onPress={results.clear} style={inset} />
      </>
    );
  }
  // Before the first search, or after a failed one, "nothing found" would be untrue.
  if (!searched || searchError) return null;
  return (
    <>
      <EmptyList>{t(level === 'NETWORK' ? 'reappro.noResultsNetwork' : 'reappro.noResultsNearby')}</EmptyList>
      {nextLevel && nextLevel !== 'DEFAULT' && (
        <HeroButton label={t(EXTEND[nextLevel])} loading={searching} onPress={search.extend} style={inset} />
      )}
    </>
  );
}

const inset = { marginHorizontal: 20, marginTop: 12 };
