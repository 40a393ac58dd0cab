import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useRef, useState } from 'react';
import type { ApiResult } from '@/api/client';

export type FocusLoad = ReturnType<typeof useFocusLoad>;

/**
 * Loads each time the screen comes into view, which meanwhile shows a spinner. `load` puts what it gets into the
 * screen's state and returns the reply that everything depends on.
 */
export function useFocusLoad(load: () => Promise<ApiResult>) {
  const [state, setState] = useState<{ loading: boolean; failure?: string }>({ loading: true });
  const loads = useRef(0);
  const reload = async () => {
    loads.current += 1;
    const turn = loads.current;
    setState({ loading: true });
    const { errorMessage } = await load().catch((error): ApiResult => {
      console.warn('[reseau] chargement interrompu', error);
      return { success: false };
    });
    if (turn === loads.current) setState({ loading: false, failure: errorMessage });
  };

  const reloadOnFocus = useEffectEvent(reload);
  useFocusEffect(
    useCallback(() => {
      void reloadOnFocus();
    }, []),
  );
  return { ...state, reload };
}
