import 'maplibre-gl/dist/maplibre-gl.css';
import { Map as BrowserMap, type LngLat, type Point } from 'maplibre-gl';
import {
  createContext,
  useContext,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { Pressable, View } from 'react-native';
import { emptyMapStyle, mapStyleAddress } from './mapStyle';
import type { GeoPoint, MapMarkerProps, MapViewProps } from './mapTypes';

export type { GeoPoint, MapArea, MapViewHandle } from './mapTypes';

const toLngLat = ({ latitude, longitude }: GeoPoint): [number, number] => [longitude, latitude];
const toPoint = ({ lat, lng }: LngLat): GeoPoint => ({ latitude: lat, longitude: lng });

const ShownMap = createContext<BrowserMap | null>(null);

/** A browser that can't draw maps shows an empty card. */
export function MapView({ center, zoom, background, onPress, onSettled, ref, children }: MapViewProps) {
  const frame = useRef<HTMLDivElement>(null);
  const [map, setMap] = useState<BrowserMap | null>(null);
  useImperativeHandle(ref, () => ({
    flyTo: (point, closeness) => map?.flyTo({ center: toLngLat(point), zoom: closeness }),
  }));

  const open = useEffectEvent(() => {
    const opened = new BrowserMap({
      container: frame.current!,
      style: mapStyleAddress ?? emptyMapStyle(background),
      center: toLngLat(center),
      zoom,
      attributionControl: mapStyleAddress ? { compact: true } : false,
    });
    let unreachable = false;
    opened.on('error', () => {
      if (unreachable || opened.isStyleLoaded()) return;
      unreachable = true;
      opened.setStyle(emptyMapStyle(background));
    });
    return opened;
  });
  const press = useEffectEvent((point: GeoPoint) => onPress?.(point));
  const settle = useEffectEvent((shown: BrowserMap) => {
    const area = shown.getBounds();
    onSettled?.({
      minLatitude: area.getSouth(),
      maxLatitude: area.getNorth(),
      minLongitude: area.getWest(),
      maxLongitude: area.getEast(),
    });
  });

  useEffect(() => {
    try {
      const opened = open();
      opened.on('click', ({ lngLat }) => press(toPoint(lngLat)));
      opened.on('moveend', () => settle(opened));
      setMap(opened);
      return () => opened.remove();
    } catch (error) {
      console.warn('[map] not drawn', error);
    }
  }, []);

  return (
    <View style={{ flex: 1, backgroundColor: background }}>
      <div ref={frame} style={{ position: 'absolute', inset: 0 }} />
      <ShownMap value={map}>{children}</ShownMap>
    </View>
  );
}

export function MapMarker({ at, anchor = 'center', onPress, label, children }: MapMarkerProps) {
  const map = useContext(ShownMap);
  const [spot, setSpot] = useState<Point | null>(null);
  useEffect(() => {
    if (!map) return;
    const follow = () => setSpot(map.project([at.longitude, at.latitude]));
    follow();
    map.on('move', follow);
    return () => {
      map.off('move', follow);
    };
  }, [map, at.latitude, at.longitude]);

  if (!spot) return null;
  return (
    <Pressable
      accessible={!!onPress}
      accessibilityRole={onPress && 'button'}
      accessibilityLabel={label}
      onPress={onPress}
      style={{
        position: 'absolute',
        left: spot.x,
        top: spot.y,
        transform: [{ translateX: '-50%' }, { translateY: anchor === 'bottom' ? '-100%' : '-50%' }],
        pointerEvents: onPress ? 'auto' : 'none',
      }}
    >
      {children}
    </Pressable>
  );
}
