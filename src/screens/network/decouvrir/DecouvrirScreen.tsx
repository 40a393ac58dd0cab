/*
 * Draws a two-column grid of offers around the phone, which can be narrowed to one type. The
 * offers come from useNearbyOffers, and the chosen type is state of the screen; the filter runs in
 * memory on every render, so picking another chip asks the service for nothing. The heading, the
 * map button and the chips sit in the header of the list and scroll away with the cards. Pressing
 * a card opens its detail page, and the button in the heading opens the map. An identity that may
 * not navigate gets a refusal instead of the grid.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { DiscoveredOpportunity } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { useNavigation } from '@/navigation/useNavigation';
import { useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { OFFER_MARKS } from '@/services/offers/marks';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { IconBadge } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LongList } from '@/ui/LongList';
import { Press } from '@/ui/press';
import { AubeScreen } from '@/ui/screen';
import { surfaceStyle } from '@/ui/shadow';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { OfferCard } from './OfferCard';
import { useNearbyOffers } from './useNearbyOffers';

type OfferType = DiscoveredOpportunity['type'];

/**
 * The order of the keys is the order of the chips, because TypeRow walks Object.keys. The values
 * are text keys, looked up at render, so the chips follow the language in use.
 */
const TYPES: Record<OfferType, TextKey> = {
  EVENT: 'opportunityType.event',
  PROMOTION: 'opportunityType.promotion',
  SPECIAL_SALE: 'opportunityType.specialSale',
  APPOINTMENT: 'opportunityType.appointment',
  OPPORTUNITY: 'opportunityType.opportunity',
  OTHER: 'opportunityType.other',
};

/** What businesses around the phone offer. */
export function DecouvrirScreen() {
  const { userId } = useSession();
  const { activeIdentity } = useReseauIdentity();
  const navigation = useNavigation();
  const offers = useNearbyOffers();
  const tabBarRoom = useTabBarRoom();
  // 'ALL' is no type of an offer but stands for no filter. The choice is kept apart from the
  // offers, so it survives when a fresh answer replaces them.
  const [type, setType] = useState<OfferType | 'ALL'>('ALL');
  // Has to stay below the hooks: the identity may change while the screen is up, and React needs
  // the same hooks in the same order on every render. While there is no active identity the grid
  // is shown; the refusal needs an identity whose canNavigate is false.
  if (activeIdentity && !activeIdentity.canNavigate) {
    return <AccessDeniedView screen="Decouverte" hideHeader />;
  }
  // Null counts as an empty list here. With five offers, two of them EVENT, 'EVENT' leaves two
  // cards in their old order, while a type that none of the five has leaves an empty grid. The
  // empty slot below looks at offers and not at shown, so that case gets Nothing and not an
  // endless spinner.
  const shown = (offers ?? []).filter((offer) => type === 'ALL' || offer.type === type);
  return (
    <AubeScreen>
      <LongList
        data={shown}
        numColumns={2}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <View style={styles.cell}>
            <OfferCard
              offer={item}
              onPress={() => navigation.navigate('OpportunityDetail', { opportunityId: item.id, userId })}
            />
          </View>
        )}
        columnWrapperStyle={styles.row}
        contentContainerStyle={{ paddingBottom: tabBarRoom }}
        ListHeaderComponent={
          <>
            <Title onMap={() => navigation.navigate('DecouverteCarte')} />
            <TypeRow type={type} onChange={setType} />
          </>
        }
        ListEmptyComponent={offers ? <Nothing /> : <Loading />}
      />
    </AubeScreen>
  );
}

/**
 * The heading may shrink, so a long translation wraps instead of pushing the button out of the
 * row.
 */
function Title({ onMap }: { onMap: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.title}>
      <AText w={600} accessibilityRole="header" size="headline" style={{ flexShrink: 1 }}>
        {t('decouvrir.title')}
      </AText>
      <Press
        label={t('decouvrir.mapButton')}
        onPress={onMap}
        style={[styles.map, { backgroundColor: palette.glassStrong }, surfaceStyle(palette)]}
      >
        <Icon d={icons.pin} color={palette.brand} size={20} />
        <AText w={600} size="message">
          {t('decouvrir.mapButton')}
        </AText>
      </Press>
    </View>
  );
}

interface TypeRowProps {
  type: OfferType | 'ALL';
  onChange: (type: OfferType | 'ALL') => void;
}

/**
 * Keeps no state: the screen owns the choice, and one chip is marked at a time. 'ALL' gets a chip
 * of its own because it has no entry in TYPES. Pressing the marked chip again reports the same
 * value and so doesn't clear the filter.
 */
function TypeRow({ type, onChange }: TypeRowProps) {
  const { t } = useTranslation();
  return (
    <FilterRow>
      <FilterChip
        label={t('decouvrir.filterAll')}
        selected={type === 'ALL'}
        onPress={() => onChange('ALL')}
      />
      {(Object.keys(TYPES) as OfferType[]).map((one) => (
        <FilterChip
          key={one}
          label={`${OFFER_MARKS[one]} ${t(TYPES[one])}`}
          selected={type === one}
          onPress={() => onChange(one)}
        />
      ))}
    </FilterRow>
  );
}

/**
 * Stands in for the cards while offers is null. useNearbyOffers falls back to an empty array once
 * its questions are answered with nothing, and that is what ends the spinner.
 */
function Loading() {
  const { palette } = useAube();
  return <ActivityIndicator size="large" color={palette.brand} style={{ marginTop: 80 }} />;
}

function Nothing() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.nothing}>
      <IconBadge d={icons.star} tone="amber" size={72} />
      <AText w={600} size="lead" style={styles.words}>
        {t('decouvrir.empty')}
      </AText>
      <AText size="message" style={[styles.words, { color: palette.muted, lineHeight: 22 }]}>
        Événements, promotions et ventes spéciales des commerces autour de vous apparaîtront ici.
      </AText>
    </View>
  );
}

/**
 * The side padding of a row and the padding of a cell add up to 14 + 6 = 20, the margin of the
 * title, so cards and heading share their edges. Two neighbouring cards are 6 + 6 = 12 apart.
 */
const styles = StyleSheet.create({
  title: {
    marginTop: 20,
    marginHorizontal: 20,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  map: {
    minHeight: 44,
    borderRadius: 22,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  row: { paddingHorizontal: 14 },
  // Half of the row, also for the last one alone.
  cell: { width: '50%', padding: 6 },
  nothing: { alignItems: 'center', gap: 14, marginTop: 48, marginHorizontal: 36 },
  words: { textAlign: 'center' },
});
