/*
 * Turns the businesses and the current view into markers. A finder built by pinFinder sorts what
 * is in view into single pins and groups, and each kind gets its own component. Presses go up to
 * the caller, which selects a business or flies to a group.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DiscoveredBusiness } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { MapMarker } from '@/platform/map';
import { CertificationBadge } from '@/ui/CertificationBadge';
import { Glyph } from '@/ui/glyph';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type PinGroup, pinColor, pinFinder, pinSize } from './pinFinder';
import type { MapSight } from './useBusinessMap';

interface PinsProps {
  businesses: readonly DiscoveredBusiness[];
  selected: DiscoveredBusiness | null;
  view: MapSight;
  onSelect: (business: DiscoveredBusiness) => void;
  /**
   * Gets the whole group, because the zoom at which it parts is worked out on demand by its
   * findPartingZoom and not for each group drawn.
   */
  onApproach: (group: PinGroup) => void;
}

/** The businesses in view. The selected one stands by itself, whatever is around it. */
export function Pins({ businesses, selected, view, onSelect, onApproach }: PinsProps) {
  // It keeps the groups of a town for the next view: without that each movement would take twice as long.
  const findPins = useMemo(
    () => pinFinder(selected ? businesses.filter(({ id }) => id !== selected.id) : businesses),
    [businesses, selected],
  );
  // With at most 50 businesses in and just around the view there are no groups; above that both
  // lists may be filled. The selected one was taken out before, so adding it below can't give a
  // second pin with the same key, and it is drawn even when it lies outside the view.
  const { alone, groups } = findPins(view.area, view.zoom);
  return (
    <>
      {groups.map((group, index) => (
        // One that is gone lends its marker to the next.
        <GroupPin key={index} group={group} onPress={onApproach} />
      ))}
      {[...alone, ...(selected ? [selected] : [])].map((business) => (
        <BusinessPin key={business.id} business={business} onPress={onSelect} />
      ))}
    </>
  );
}

interface BusinessPinProps {
  business: DiscoveredBusiness;
  onPress: (business: DiscoveredBusiness) => void;
}

/**
 * The marker stands on its bottom edge, so the glyph at the foot of the column is at the place
 * itself and the label floats above it.
 */
function BusinessPin({ business, onPress }: BusinessPinProps) {
  // Label, arrow and glyph share one colour. Certified is tried first: a business that is
  // certified and has an active shop gets the certified colour and size 30, not 26.
  const color = pinColor(business);
  return (
    <MapMarker at={business} anchor="bottom" label={business.business_name} onPress={() => onPress(business)}>
      <View style={styles.pin}>
        <View style={[styles.label, { backgroundColor: color }]}>
          {business.badges?.certified && <CertificationBadge size={10} />}
          <AText w={600} size="caption" numberOfLines={1} style={styles.name}>
            {business.business_name}
          </AText>
        </View>
        <View style={[styles.arrow, { borderTopColor: color }]} />
        <Glyph name="location" size={pinSize(business)} color={color} />
      </View>
    </MapMarker>
  );
}

/**
 * The count goes into the marker's label as well as into the circle, so the group can be named
 * without reading what is drawn.
 */
function GroupPin({ group, onPress }: { group: PinGroup; onPress: (group: PinGroup) => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { count } = group;
  return (
    <MapMarker at={group} label={t('decouverteCarte.group', { count })} onPress={() => onPress(group)}>
      <View style={[styles.group, { backgroundColor: palette.inkButton.bg, borderColor: palette.white }]}>
        <AText w={700} size="body" style={{ color: palette.inkButton.fg }}>
          {count}
        </AText>
      </View>
    </MapMarker>
  );
}

/**
 * The arrow is a box without size whose borders form a triangle, 10 wide and 6 high, pointing
 * down. A group is a circle of 48 until its number needs more than 26 points (48 less two borders
 * of 3 and two paddings of 8); then it grows sideways.
 */
const styles = StyleSheet.create({
  pin: { alignItems: 'center' },
  label: {
    maxWidth: 160,
    minHeight: 24,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    borderRadius: 12,
    paddingHorizontal: 9,
  },
  name: {
    flexShrink: 1,
    color: '#FFFFFF',
    // White alone could hardly be read on the two lighter colours.
    textShadowColor: 'rgba(0, 0, 0, .55)',
    textShadowRadius: 3,
  },
  arrow: {
    width: 0,
    height: 0,
    borderLeftWidth: 5,
    borderRightWidth: 5,
    borderTopWidth: 6,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
  },
  group: {
    minWidth: 48,
    height: 48,
    borderRadius: 24,
    borderWidth: 3,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
