import type { MultiNeedResult } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton, LinkText } from '@/ui/buttons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import type { NeedSearch } from './useNeedSearch';

const EXTEND = {
  WIDE: 'reseau.extendSearchWide',
  COUNTRY: 'reseau.extendSearchCountry',
  NETWORK: 'reseau.extendSearchNetwork',
} as const;

interface UnmetNeedProps extends Omit<NeedSearch, 'needs'> {
  reply: MultiNeedResult;
}

/** Nobody is shown: without the filters, by another word or farther away there may be somebody. */
export function UnmetNeed({ search, results, reply }: UnmetNeedProps) {
  const { t } = useTranslation();
  const { level, nextLevel } = search;
  if (reply.results.some(({ result }) => result.recommendation)) {
    return (
      <GlassCard style={{ gap: 16 }}>
        <Words>{t('reseau.noResultsFilter')}</Words>
        <LinkText label={t('reseau.clearFiltersButton')} onPress={results.clear} />
      </GlassCard>
    );
  }
  const rewording = reply.results.map(({ result }) => result.didYouMean).find(Boolean);
  return (
    <GlassCard style={{ gap: 16 }}>
      <Words>{t(level === 'NETWORK' ? 'reseau.noResultsNetwork' : 'reseau.noResultsText')}</Words>
      {rewording && (
        <LinkText
          label={`${t('reseau.didYouMeanPrefix')} "${rewording}" ?`}
          onPress={() => search.setQuery(rewording)}
        />
      )}
      {nextLevel && nextLevel !== 'DEFAULT' && (
        <HeroButton label={t(EXTEND[nextLevel])} loading={search.searching} onPress={search.extend} />
      )}
    </GlassCard>
  );
}

const Words = ({ children }: { children: string }) => (
  <AText size="body" style={{ lineHeight: 23, textAlign: 'center' }}>
    {children}
  </AText>
);
