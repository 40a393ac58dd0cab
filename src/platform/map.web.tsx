import 'maplibre-gl/dist/maplibre-gl.css';
import { Map as BrowserMap, type LngLat } from 'maplibre-gl';
import {
  createContext,
  useContext,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { Pressable, View } from 'react-native';
import { emptyMapStyle, mapStyleAddress } from './mapStyle';
import type { GeoPoint, MapMarkerProps, MapViewProps } from './mapTypes';

export type { GeoPoint, MapArea, MapViewHandle } from './mapTypes';

const toLngLat = ({ latitude, longitude }: GeoPoint): [number, number] => [longitude, latitude];
const toPoint = ({ lat, lng }: LngLat): GeoPoint => ({ latitude: lat, longitude: lng });

const ShownMap = createContext<BrowserMap | null>(null);

/** A browser that can't draw maps shows an empty card. */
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
  const frame = useRef<HTMLDivElement>(null);
  const [map, setMap] = useState<BrowserMap | null>(null);
  useImperativeHandle(ref, () => ({
    flyTo: (point, closeness) => {
      const stop = { center: toLngLat(point), zoom: closeness };
      if (animated) map?.flyTo(stop);
      else map?.jumpTo(stop);
    },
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
    const edges = {
      minLatitude: area.getSouth(),
      maxLatitude: area.getNorth(),
      minLongitude: area.getWest(),
      maxLongitude: area.getEast(),
    };
    onSettled?.(edges, shown.getZoom());
  });

  useEffect(() => {
    try {
      const opened = open();
      opened.on('click', ({ lngLat, originalEvent: { target } }) => {
        if (target === opened.getCanvas()) press(toPoint(lngLat));
      });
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
      {/* Inside the map's own frame, which thus also moves for a finger that comes down on a marker. */}
      {map && createPortal(<ShownMap value={map}>{children}</ShownMap>, map.getCanvasContainer())}
    </View>
  );
}

export function MapMarker({ at, anchor = 'center', onPress, label, children }: MapMarkerProps) {
  const map = useContext(ShownMap);
  const marker = useRef<View>(null);
  const { latitude, longitude } = at;
  useLayoutEffect(() => {
    if (!map) return;
    const { style } = marker.current as unknown as HTMLElement;
    // Straight to the page: dozens of markers follow each frame of a movement.
    const follow = () => {
      const { x, y } = map.project([longitude, latitude]);
      style.transform = `translate(${x}px, ${y}px) translate(-50%, ${anchor === 'bottom' ? -100 : -50}%)`;
    };
    follow();
    map.on('move', follow);
    return () => {
      map.off('move', follow);
    };
  }, [map, latitude, longitude, anchor]);

  if (!map) return null;
  return (
    <Pressable
      ref={marker}
      accessible={!!onPress}
      accessibilityRole={onPress && 'button'}
      accessibilityLabel={label}
      onPress={onPress}
      style={{ position: 'absolute', left: 0, top: 0, pointerEvents: onPress ? 'auto' : 'none' }}
    >
      {children}
    </Pressable>
  );
}
