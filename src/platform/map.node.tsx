import { useImperativeHandle } from 'react';
import { Pressable, View } from 'react-native';
import type { MapMarkerProps, MapViewProps } from './mapTypes';

export type { GeoPoint, MapArea, MapViewHandle } from './mapTypes';

/** A map without a picture. A test taps a place with `fireEvent(map, 'press', { latitude, longitude })`. */
export function MapView({ onPress, onSettled, ref, children }: MapViewProps) {
  useImperativeHandle(ref, () => ({
    flyTo: ({ latitude, longitude }) =>
      onSettled?.({
        minLatitude: latitude,
        maxLatitude: latitude,
        minLongitude: longitude,
        maxLongitude: longitude,
      }),
  }));
  return (
    <View testID="map" {...{ onPress }}>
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
