/*
 * Draws the chips that steer a supplier search and keeps no state of its own. Open, in stock,
 * sector and order go to `results`, which works on candidates already found; radius and country go
 * to `search`, which decides where to look. A press calls a setter, and the new value comes back
 * through the props to mark its chip. The first row holds two independent switches; in the others
 * one value replaces another.
 */
import { COUNTRIES, countryDisplayName } from '@/i18n/countries';
import { useTranslation } from '@/i18n/I18nProvider';
import { FilterChip, FilterRow } from '@/ui/tags';
import type { useProgressiveNetworkSearch } from './useProgressiveNetworkSearch';
import type { ResultFilters } from './useResultFilters';

/**
 * The keys are the values given to `setOrder`, and `compareBySortOrder` has a case for each. Their
 * order here is the order of the chips.
 */
const ORDERS = {
  RELEVANCE: 'reseau.sortRelevance',
  DISTANCE: 'reseau.sortDistance',
  RATING: 'reseau.sortRating',
  RECENT: 'reseau.sortRecent',
} as const;

/**
 * In kilometres. The row puts null before them, for the chip of the default radius.
 */
const RADII = [10, 25, 50, 100, 200];

/** Each sector as businesses carry it. */
const SECTORS = {
  Commerce: 'businessProfile.sectorTrade',
  Restaurant: 'businessProfile.sectorRestaurant',
  Services: 'businessProfile.sectorServices',
} as const;

interface FilterRowsProps {
  search: ReturnType<typeof useProgressiveNetworkSearch>;
  results: ResultFilters;
}

/** Five rows of chips over the results of a search: filters, order, and where to look. */
export function FilterRows({ search, results }: FilterRowsProps) {
  const { t, language } = useTranslation();
  // Each chip hands `setFilters` only the field it changes and relies on the others being kept. A
  // sector is passed on by its key in `SECTORS`, which `candidatePassesFilters` compares exactly
  // with `businessType`; only the label may be translated.
  const { filters, setFilters, order, setOrder } = results;
  // Null means that the user has chosen nothing, and marks the default or automatic chip. A
  // country is held by its `dialCode`.
  const { manualRadiusKm, manualCountryCode } = search;
  return (
    <>
      <FilterRow isOneOfSeveral>
        <FilterChip
          label={t('reseau.filterOpenNow')}
          selected={filters.openNowOnly}
          onPress={() => setFilters({ openNowOnly: !filters.openNowOnly })}
        />
        <FilterChip
          label={t('reseau.filterInStock')}
          selected={filters.inStockOnly}
          onPress={() => setFilters({ inStockOnly: !filters.inStockOnly })}
        />
      </FilterRow>
      <FilterRow isOneOfSeveral>
        {(Object.keys(ORDERS) as (keyof typeof ORDERS)[]).map((name) => (
          <FilterChip
            key={name}
            label={t(ORDERS[name])}
            selected={name === order}
            onPress={() => setOrder(name)}
          />
        ))}
      </FilterRow>
      <FilterRow isOneOfSeveral>
        {[null, ...RADII].map((km) => (
          <FilterChip
            key={km}
            label={km === null ? t('reseau.radiusDefault') : `${km} km`}
            selected={km === manualRadiusKm}
            onPress={() => search.setManualRadiusKm(km)}
          />
        ))}
      </FilterRow>
      <FilterRow isOneOfSeveral>
        <FilterChip
          label={t('reseau.countryAuto')}
          selected={manualCountryCode === null}
          onPress={() => search.setManualCountryCode(null)}
        />
        {COUNTRIES.map((country) => (
          <FilterChip
            key={country.dialCode}
            label={countryDisplayName(country, language)}
            selected={country.dialCode === manualCountryCode}
            onPress={() => search.setManualCountryCode(country.dialCode)}
          />
        ))}
      </FilterRow>
      <FilterRow isOneOfSeveral>
        <FilterChip
          label={t('reseau.categoryAll')}
          selected={filters.businessType === null}
          onPress={() => setFilters({ businessType: null })}
        />
        {(Object.keys(SECTORS) as (keyof typeof SECTORS)[]).map((sector) => (
          <FilterChip
            key={sector}
            label={t(SECTORS[sector])}
            selected={sector === filters.businessType}
            onPress={() => setFilters({ businessType: sector })}
          />
        ))}
      </FilterRow>
    </>
  );
}
