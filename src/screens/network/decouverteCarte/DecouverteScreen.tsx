/*
 * Puts businesses on a map with a search field over it and a bar under it. useBusinessMap supplies
 * the start, the businesses and the current view, and is told through handleSettled where the map
 * came to rest. The selection is the state that the parts share: a pin or a search result sets it,
 * and it decides whether the sheet or the legend is shown. Movements go through the map's handle,
 * not through props.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { DiscoveredBusiness } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import type { GeoPoint, MapArea, MapViewHandle } from '@/platform/mapTypes';
import { openDirections } from '@/services/network/directions';
import { matches } from '@/services/search';
import { BottomBar } from '@/ui/BottomBar';
import { Glyph } from '@/ui/glyph';
import { AubeHeader } from '@/ui/header';
import { MapCard } from '@/ui/MapCard';
import { MapSearch } from '@/ui/MapSearch';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { isInMiddle } from './areas';
import { BusinessSheet } from './BusinessSheet';
import { Pins } from './Pins';
import { PIN_KINDS, pinColor } from './pinFinder';
import { FIRST_ZOOM, type MapSight, useBusinessMap } from './useBusinessMap';

const CLOSE_ZOOM = 15;
/**
 * Further matches are cut off in the order of the businesses: of 12 the first 8 are listed.
 */
const MOST_FOUND = 8;

/** The network's businesses on a map, to be found by hand or by name. */
export function DecouverteScreen() {
  // BusinessMap is mounted once both start and view are there, so inside it the view needs no null
  // check.
  const { start, businesses, view, handleSettled } = useBusinessMap();
  const { palette } = useAube();
  return (
    <AubeScreen>
      {start && view ? (
        <BusinessMap start={start} businesses={businesses} view={view} onSettled={handleSettled} />
      ) : (
        <ActivityIndicator size="large" color={palette.brand} style={styles.fill} />
      )}
    </AubeScreen>
  );
}

interface BusinessMapProps {
  start: GeoPoint;
  businesses: readonly DiscoveredBusiness[];
  view: MapSight;
  onSettled: (area: MapArea, zoom: number) => void;
}

function BusinessMap({ start, businesses, view, onSettled }: BusinessMapProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const map = useRef<MapViewHandle>(null);
  const [selected, setSelected] = useState<DiscoveredBusiness | null>(null);
  const [text, setText] = useState('');
  // Read by selectPin when a pin is pressed, so that even a handler from an earlier render sees
  // the latest view. The effect refreshes it after each render that brings a new one.
  const lastView = useRef(view);
  useEffect(() => {
    lastView.current = view;
  }, [view]);

  // Blank text gives an empty list straight away, without asking matches.
  const found = text.trim() ? businesses.filter(({ business_name }) => matches(business_name, text)) : [];
  // Unlike a pressed pin, a result may lie out of sight, so the map flies there in any case and
  // comes close. Emptying the text also empties the list of results.
  const handleSelectSearchResult = (business: DiscoveredBusiness) => {
    setText('');
    setSelected(business);
    map.current?.flyTo(business, CLOSE_ZOOM);
  };
  const selectPin = (business: DiscoveredBusiness) => {
    setSelected(business);
    // The sheet leaves the map less room: what stands near its edge would go out of sight.
    const { area, zoom } = lastView.current;
    // Only latitude counts, since the sheet takes away height. On a map from 6.0 to 6.4 the middle
    // is 6.2 and the limit 0.1: a pin at 6.25 leaves the map still, one at 6.35 moves it. The zoom
    // stays as it was.
    if (!isInMiddle(area, business)) map.current?.flyTo(business, zoom);
  };
  const openShop = (business: DiscoveredBusiness) => {
    navigation.navigate('Boutique', { slug: business.boutique_slug ?? '' });
    // Clears the selection so that the sheet isn't still standing there if one comes back to this
    // screen.
    setSelected(null);
  };

  return (
    <>
      <AubeHeader title={t('decouverteCarte.title')} screen="DecouverteCarte" />
      <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
        {t('decouverteCarte.subtitle', { count: businesses.length })}
      </AText>
      <AboveKeyboard>
        <View style={styles.fill}>
          <MapCard ref={map} center={start} zoom={FIRST_ZOOM} onSettled={onSettled}>
            <Pins
              businesses={businesses}
              selected={selected}
              view={view}
              onSelect={selectPin}
              onApproach={(group) => map.current?.flyTo(group, group.findPartingZoom())}
            />
          </MapCard>
          {!selected && <Legend />}
          <MapSearch
            value={text}
            onChangeText={setText}
            placeholder={t('decouverteCarte.searchPlaceholder')}
            found={found.slice(0, MOST_FOUND).map((business) => ({
              name: business.business_name,
              color: pinColor(business),
              onPress: () => handleSelectSearchResult(business),
            }))}
          />
        </View>
        {selected ? (
          <BusinessSheet
            business={selected}
            onShop={() => openShop(selected)}
            onGuide={() => openDirections(selected)}
            onClose={() => setSelected(null)}
          />
        ) : (
          <BottomBar />
        )}
      </AboveKeyboard>
    </>
  );
}

/** What the colours of the pins say. */
function Legend() {
  // The rows come from PIN_KINDS, the table that colours the pins too, so the two can't drift
  // apart. The legend text is also the React key and has to differ from kind to kind.
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.legend}>
      <View style={[styles.kinds, { backgroundColor: palette.white }]}>
        {Object.values(PIN_KINDS).map(({ color, legend }) => (
          <View key={legend} style={styles.kind}>
            <Glyph name="location" size={14} color={color} />
            <AText size="detail">{t(legend)}</AText>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The legend lies over the map; pointerEvents 'none' lets touches through to what is under it.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  subtitle: { marginHorizontal: 26, marginTop: 10 },
  legend: {
    position: 'absolute',
    bottom: 14,
    left: 32,
    right: 32,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  kinds: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 12,
    borderRadius: 16,
    paddingHorizontal: 12,
    paddingVertical: 7,
  },
  kind: { flexDirection: 'row', alignItems: 'center', gap: 3 },
});
