import type { ReactElement, ReactNode, Ref } from 'react';

export interface GeoPoint {
  latitude: number;
  longitude: number;
}

/** The part of the world that a map shows. */
export interface MapArea {
  minLatitude: number;
  maxLatitude: number;
  minLongitude: number;
  maxLongitude: number;
}

export interface MapViewHandle {
  flyTo(point: GeoPoint, zoom: number): void;
}

export interface MapViewProps {
  /** Where the map opens; it doesn't follow later changes. */
  center: GeoPoint;
  /** The whole world is 512 points wide at 0, and twice as wide with each step. */
  zoom: number;
  /** Seen where there is nothing to draw. */
  background: string;
  onPress?: (point: GeoPoint) => void;
  /** Off on cheap phones: then `flyTo` is there at once. */
  animated?: boolean;
  /** Each time the map rests after a movement; some maps also tell where they have opened. */
  onSettled?: (area: MapArea, zoom: number) => void;
  ref?: Ref<MapViewHandle>;
  /** `MapMarker`s. */
  children?: ReactNode;
}

interface MarkerPlace {
  at: GeoPoint;
  /** The part of the drawing that touches the point: `bottom` for a pin. */
  anchor?: 'center' | 'bottom';
  children: ReactElement;
}

/** A marker without `onPress` lets taps through to the map. */
export type MapMarkerProps = MarkerPlace &
  ({ onPress?: undefined; label?: undefined } | { onPress: () => void; label: string });
