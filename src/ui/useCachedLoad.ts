import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { doubtCopies } from '@/api/offlineCache';
import { CONNECTION_FAILED } from '@/api/replies';
import { useSessionOptional } from '@/services/accounts/session';
import { friendlyError } from './friendlyError';

const cache = new Map<string, unknown>();

/** For a screen that loads in its own way: what it keeps here is shown at once when it is opened again. */
export const keepShown = (key: string, data: unknown): void => void cache.set(key, data);
export const getShown = <Data>(key: string): Data | null => (cache.get(key) as Data | undefined) ?? null;

const keyFor = (userId: string, key: string): string => `${userId}:${key}`;

/** For what is read before the screen opens: `useCachedLoad` begins with it. */
export const keepLoaded = (userId: string, key: string, data: unknown): void =>
  keepShown(keyFor(userId, key), data);

/** After a screen couldn't be drawn: what it was shown may be the cause, so the service is asked before that shows again. */
export function forgetShown(): void {
  cache.clear();
  doubtCopies();
}

/**
 * For a load that is neither records alone (`useRecords`) nor several replies (`useReplies`).
 * Shows what the last load of this key gave, and loads again whenever the screen comes into view.
 * A failed load changes nothing but the `error`, nor does one that a later load has overtaken. Keys name the data and its
 * owner: `debts:${businessId}`.
 */
export function useCachedLoad<Value>(
  key: string,
  /** `shown` is what is in view meanwhile; a screen that has just come into view has none. */
  load: (shown?: Value) => Promise<Value>,
) {
  // The next person who signs in on this phone must not see what this one was shown.
  const cacheKey = keyFor(useSessionOptional()?.userId ?? '', key);
  const [shown, setShown] = useState(() => ({
    data: cache.get(cacheKey) as Value | undefined,
    loading: !cache.has(cacheKey),
    /** Why the last load has failed. */
    error: null as string | null,
  }));

  const wantedKey = useRef(cacheKey);
  useEffect(() => {
    wantedKey.current = cacheKey;
  }, [cacheKey]);

  /** How many loads have begun, and which of them brought what is shown. */
  const loads = useRef({ begun: 0, shown: 0 });
  const read = async (inView?: Value) => {
    loads.current.begun += 1;
    const turn = loads.current.begun;
    try {
      const data = await load(inView);
      if (turn < loads.current.shown) return;
      loads.current.shown = turn;
      cache.set(cacheKey, data);
      if (wantedKey.current === cacheKey) setShown({ data, loading: false, error: null });
    } catch (failure) {
      // The screen keeps what it shows; it loads again when it next comes into view.
      if (turn >= loads.current.shown && wantedKey.current === cacheKey) {
        setShown((last) => ({ ...last, error: friendlyError(failure) }));
      }
    }
  };

  const readOnFocus = useEffectEvent(() => read());
  // The focus effect runs again for each new callback, so this one may change only with the key.
  useFocusEffect(
    useCallback(() => {
      void readOnFocus();
    }, [cacheKey]),
  );

  return { ...shown, reload: () => read(shown.data) };
}

/** For a load of one reply: what the service has sent, or its refusal as the `error`. */
export function dataOf<Data>({ data, errorMessage }: ApiResult<Data>): Data {
  if (data == null) throw new Error(errorMessage ?? CONNECTION_FAILED);
  return data;
}
