import { useImperativeHandle } from 'react';
import { Pressable, View } from 'react-native';
import type { MapMarkerProps, MapViewProps } from './mapTypes';

export type { GeoPoint, MapArea, MapViewHandle } from './mapTypes';

/**
 * A map without a picture. A test taps a place with `fireEvent(map, 'press', { latitude, longitude })`, and moves the
 * map with `fireEvent(map, 'settled', area, zoom)`.
 */
export function MapView({ onPress, onSettled, ref, children }: MapViewProps) {
  useImperativeHandle(ref, () => ({
    flyTo: ({ latitude, longitude }, zoom) => {
      // A phone's width, in degrees at the equator.
      const reach = (390 / 512 / 2 ** zoom) * 180;
      const area = {
        minLatitude: latitude - reach,
        maxLatitude: latitude + reach,
        minLongitude: longitude - reach,
        maxLongitude: longitude + reach,
      };
      onSettled?.(area, zoom);
    },
  }));
  return (
    <View testID="map" {...{ onPress, onSettled }}>
      {children}
    </View>
  );
}

/** Tells its place to the tests as its value. */
export const MapMarker = ({ at, onPress, label, children }: MapMarkerProps) => (
  <Pressable
    testID="marker"
    accessibilityRole={onPress && 'button'}
    accessibilityLabel={label}
    accessibilityValue={{ text: `${at.latitude}, ${at.longitude}` }}
    onPress={onPress}
  >
    {children}
  </Pressable>
);
