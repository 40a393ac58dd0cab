import {
  Camera,
  type CameraRef,
  type LngLat,
  Marker,
  Map as NativeMap,
} from '@maplibre/maplibre-react-native';
import { createContext, useContext, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { emptyMapStyle, mapStyleAddress } from './mapStyle';
import type { GeoPoint, MapMarkerProps, MapViewProps } from './mapTypes';

export type { GeoPoint, MapArea, MapViewHandle } from './mapTypes';

const toLngLat = ({ latitude, longitude }: GeoPoint): LngLat => [longitude, latitude];
const toPoint = ([longitude, latitude]: LngLat): GeoPoint => ({ latitude, longitude });

const MapPress = createContext<MapViewProps['onPress']>(undefined);

/** A map to look at, move and tap. Without a line it stays empty; markers and taps work all the same. */
export function MapView({
  center,
  zoom,
  background,
  animated = true,
  onPress,
  onSettled,
  ref,
  children,
}: MapViewProps) {
  const camera = useRef<CameraRef>(null);
  const [opening] = useState({ center: toLngLat(center), zoom });
  const [unreachable, setUnreachable] = useState(false);
  useImperativeHandle(ref, () => ({
    flyTo: (point, closeness) => {
      const stop = { center: toLngLat(point), zoom: closeness };
      if (animated) camera.current?.flyTo(stop);
      else camera.current?.jumpTo(stop);
    },
  }));
  return (
    <MapPress value={onPress}>
      <NativeMap
        style={{ flex: 1, backgroundColor: background }}
        mapStyle={mapStyleAddress && !unreachable ? mapStyleAddress : emptyMapStyle(background)}
        logo={false}
        onDidFailLoadingMap={() => setUnreachable(true)}
        onPress={({ nativeEvent }) => onPress?.(toPoint(nativeEvent.lngLat))}
        onRegionDidChange={({ nativeEvent }) => {
          const [minLongitude, minLatitude, maxLongitude, maxLatitude] = nativeEvent.bounds;
          onSettled?.({ minLatitude, maxLatitude, minLongitude, maxLongitude }, nativeEvent.zoom);
        }}
      >
        <Camera ref={camera} initialViewState={opening} />
        {children}
      </NativeMap>
    </MapPress>
  );
}

export function MapMarker({ at, anchor = 'center', onPress, label, children }: MapMarkerProps) {
  const pressMap = useContext(MapPress);
  return (
    <Marker
      lngLat={toLngLat(at)}
      anchor={anchor}
      onPress={({ nativeEvent }) => (onPress ? onPress() : pressMap?.(toPoint(nativeEvent.lngLat)))}
    >
      <View
        accessible={!!onPress}
        accessibilityRole={onPress && 'button'}
        accessibilityLabel={label}
        accessibilityActions={onPress && [{ name: 'activate' }]}
        onAccessibilityAction={onPress}
      >
        {children}
      </View>
    </Marker>
  );
}
