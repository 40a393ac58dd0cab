import { useEffect, useRef, useState } from 'react';
import {
  type MultiNeedResult,
  type NetworkSearchScope,
  type SearchCandidate,
  searchNetwork,
} from '@/api/discovery';
import { useLatestAnswer } from '@/ui/showAnswer';
import { completeReply, flattenResult } from './candidates';

/** How far a search reaches: around the position, 50 km, the person's country, everywhere. */
export type SearchLevel = 'DEFAULT' | 'WIDE' | 'COUNTRY' | 'NETWORK';

export const NEXT_SEARCH_LEVEL: Record<SearchLevel, SearchLevel | null> = {
  DEFAULT: 'WIDE',
  WIDE: 'COUNTRY',
  COUNTRY: 'NETWORK',
  NETWORK: null,
};

const WIDE_KM = 50;

export interface NetworkSearchOptions {
  getPosition: () => Promise<{ latitude: number; longitude: number }>;
  /** The dial code of the person's country, asked for by a search of the country; null when there is none. */
  getCallingCode?: () => Promise<string | null>;
  /** The business that searches: never listed in `results`. */
  excludeBusinessId?: string;
  minQueryLength?: number;
  debounceMs?: number;
  defaultErrorMessage?: string;
}

interface Found {
  results: SearchCandidate[];
  rawResult: MultiNeedResult | null;
  searched: boolean;
  searchError: string | null;
}

const NOTHING: Found = { results: [], rawResult: null, searched: false, searchError: null };

/** What a search around the position is limited to by hand. */
interface ByHand {
  radiusKm: number | null;
  countryCode: string | null;
}

/** A search of the network by free text, widened step by step. Only the newest search's answer counts. */
export function useProgressiveNetworkSearch({
  getPosition,
  getCallingCode,
  excludeBusinessId,
  minQueryLength = 2,
  debounceMs = 450,
  defaultErrorMessage,
}: NetworkSearchOptions) {
  const [query, showQuery] = useState('');
  const [level, setLevel] = useState<SearchLevel>('DEFAULT');
  const [found, setFound] = useState(NOTHING);
  const [searching, setSearching] = useState(false);
  const [byHand, setByHand] = useState<ByHand>({ radiusKm: null, countryCode: null });
  const callingCode = useRef<string | null>(null);
  const typingPause = useRef<ReturnType<typeof setTimeout>>(undefined);
  const showLatest = useLatestAnswer();
  useEffect(() => () => clearTimeout(typingPause.current), []);

  /** Asks for what is needed at this level; without a dial code the country gives way to the whole network. */
  async function ask(text: string, wanted: SearchLevel, { radiusKm, countryCode }: ByHand) {
    const { latitude, longitude } = await getPosition();
    if (wanted === 'COUNTRY' && getCallingCode) callingCode.current ??= await getCallingCode();
    const reached = wanted === 'COUNTRY' && getCallingCode && !callingCode.current ? 'NETWORK' : wanted;
    const scope = ((): NetworkSearchScope | undefined => {
      if (reached === 'WIDE') return { type: 'KM', radiusKm: WIDE_KM };
      if (reached === 'NETWORK') return { type: 'WHOLE_NETWORK' };
      const country = reached === 'COUNTRY' ? callingCode.current : countryCode;
      if (country) return { type: 'COUNTRY', callingCode: country };
      return reached === 'DEFAULT' && radiusKm ? { type: 'KM', radiusKm } : undefined;
    })();
    return { reached, reply: await searchNetwork(text, latitude, longitude, scope) };
  }

  function run(text: string, wanted: SearchLevel, limits = byHand): void {
    clearTimeout(typingPause.current);
    if (!text.trim()) return;
    if (wanted === 'DEFAULT') setLevel('DEFAULT');
    setSearching(true);
    setFound((before) => ({ ...before, searchError: null }));
    const fail = (message: string | undefined) => {
      setSearching(false);
      setFound({ ...NOTHING, searched: true, searchError: message || defaultErrorMessage || null });
    };
    showLatest(
      ask(text.trim(), wanted, limits),
      ({ reached, reply }) => {
        setLevel(reached);
        const next = reply.success && reply.data ? read(reply.data) : null;
        if (!next) return fail(reply.errorMessage);
        setSearching(false);
        setFound(next);
      },
      (error) => fail(error instanceof Error ? error.message : undefined),
    );
  }

  /** Null for what is no answer to a search. */
  function read(data: MultiNeedResult): Found | null {
    try {
      const rawResult = completeReply(data);
      const results = flattenResult(rawResult, excludeBusinessId);
      return { results, rawResult, searched: true, searchError: null };
    } catch (error) {
      console.warn('[recherche] réponse illisible', error);
      return null;
    }
  }

  const isLongEnough = (text: string): boolean => text.trim().length >= minQueryLength;

  function setQuery(text: string): void {
    showQuery(text);
    clearTimeout(typingPause.current);
    if (isLongEnough(text)) {
      typingPause.current = setTimeout(() => run(text, 'DEFAULT'), debounceMs);
      return;
    }
    // Whatever is still awaited answers a question that nobody asks any more.
    showLatest(Promise.resolve(), () => {});
    setSearching(false);
    setFound(NOTHING);
  }

  function limitByHand(limits: ByHand): void {
    setByHand(limits);
    if (isLongEnough(query)) run(query, 'DEFAULT', limits);
  }

  const nextLevel = NEXT_SEARCH_LEVEL[level];
  return {
    query,
    setQuery,
    searching,
    ...found,
    level,
    nextLevel,
    search: () => run(query, 'DEFAULT'),
    extend: () => {
      if (nextLevel) run(query, nextLevel);
    },
    manualRadiusKm: byHand.radiusKm,
    /** A radius and a country exclude each other. */
    setManualRadiusKm: (radiusKm: number | null) =>
      limitByHand({ radiusKm, countryCode: radiusKm === null ? byHand.countryCode : null }),
    manualCountryCode: byHand.countryCode,
    setManualCountryCode: (countryCode: string | null) =>
      limitByHand({ countryCode, radiusKm: countryCode === null ? byHand.radiusKm : null }),
  };
}
