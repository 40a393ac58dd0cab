import { startTransition, useEffect, useRef, useState } from 'react';
import { Dimensions } from 'react-native';
import {
  type BusinessMap,
  type DiscoveredBusiness,
  discoverBusinesses,
  keepBusinessMap,
  loadBusinessMap,
} from '@/api/discovery';
import { textOf } from '@/api/replies';
import type { GeoPoint, MapArea } from '@/platform/mapTypes';
import { findPosition } from '@/platform/position';
import { showAnswer, useLatestAnswer } from '@/ui/showAnswer';
import { areaAround, areaSeen, FAR, isCenteredAt, isElsewhere, isIn, isWhole, widen } from './areas';

const DEFAULT_START: GeoPoint = { latitude: 6.3703, longitude: 2.3912 };
/** How far the first question reaches on each side, in degrees. */
const FIRST_REACH = 0.45;
export const FIRST_ZOOM = 12;
/** How long the map has to rest before it asks what is there. */
const REST_MS = 700;

/** What the map shows, and how close. */
export interface MapSight {
  area: MapArea;
  zoom: number;
}

/** The businesses where the map is, asked for again once it rests somewhere else. */
export function useBusinessMap() {
  const [start, setStart] = useState<GeoPoint | null>(null);
  const [businesses, setBusinesses] = useState<readonly DiscoveredBusiness[]>([]);
  const [view, setView] = useState<MapSight | null>(null);
  const lastAsked = useRef<MapArea | null>(null);
  const hasMoved = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useLatestAnswer();

  useEffect(() => {
    const drop = showAnswer(openMap(), (opening) => {
      lastAsked.current = opening.area;
      setBusinesses(opening.businesses);
      setStart(opening.start);
      // Until the map tells what it shows: no more than the whole screen.
      setView({ area: areaSeen(opening.start, FIRST_ZOOM, Dimensions.get('window')), zoom: FIRST_ZOOM });
    });
    return () => {
      drop();
      clearTimeout(timer.current);
    };
  }, []);

  const ask = (area: MapArea) => {
    if (lastAsked.current && !isElsewhere(area, lastAsked.current)) return;
    lastAsked.current = area;
    // What a short way brings into view must be there: close up it is many screens wide, and nothing is asked on it.
    latest(discoverBusinesses(widen(area, FAR)), ({ data }) => {
      const found = readBusinesses(data);
      // New pins are drawn bit by bit: a finger may be moving the map.
      if (found) startTransition(() => setBusinesses(found));
    });
  };

  const handleSettled = (area: MapArea, zoom: number) => {
    if (!start || !isWhole(area)) return;
    startTransition(() => setView({ area, zoom }));
    // Some maps report where they open, and again when they get another size.
    hasMoved.current ||= zoom !== FIRST_ZOOM || !isCenteredAt(area, start);
    if (!hasMoved.current) return;
    clearTimeout(timer.current);
    timer.current = setTimeout(() => ask(area), REST_MS);
  };

  return { start, businesses, view, handleSettled };
}

interface Opening {
  start: GeoPoint;
  area: MapArea;
  businesses: DiscoveredBusiness[];
}

/** Without a line it is what was seen last time, as far as that lies here. */
async function openMap(): Promise<Opening> {
  const fix = await findPosition();
  const start = fix.outcome === 'found' ? fix.point : DEFAULT_START;
  const area = areaAround(start, FIRST_REACH);
  const { data, offline } = await discoverBusinesses(area);
  const fresh = readBusinesses(data);
  if (fresh && !offline) await keepBusinessMap({ businesses: fresh });
  const businesses =
    fresh ?? readBusinesses(await loadBusinessMap())?.filter((business) => isIn(area, business)) ?? [];
  return { start, area, businesses };
}

/** Null when that is no answer. A business without a place can't be drawn. */
const readBusinesses = (map?: BusinessMap | null): DiscoveredBusiness[] | null =>
  Array.isArray(map?.businesses)
    ? map.businesses
        .filter(({ latitude, longitude }) => Number.isFinite(latitude) && Number.isFinite(longitude))
        .map((business) => ({ ...business, business_name: textOf(business.business_name) }))
    : null;
