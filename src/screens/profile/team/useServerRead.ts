import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { CONNECTION_FAILED } from '@/api/replies';
import { useLatestAnswer } from '@/ui/showAnswer';

/**
 * Reads what the user is about to change, each time the screen comes into view. The copy of an earlier reply is shown
 * too, but `failure` then says that nothing may be written over it: somebody else may have changed it meanwhile.
 */
export function useServerRead<Data>(
  read: () => Promise<ApiResult<Data>>,
  show: (data: Data, isCopy: boolean) => void,
) {
  const [state, setState] = useState<{ loading: boolean; failure: string | null }>({
    loading: true,
    failure: null,
  });
  const latest = useLatestAnswer();
  const load = () => {
    latest(read(), ({ data, offline = false, errorMessage }) => {
      if (data) show(data, offline);
      const failure = data && !offline ? null : (errorMessage ?? CONNECTION_FAILED);
      setState({ loading: false, failure });
    });
  };
  const loadOnFocus = useEffectEvent(load);
  useFocusEffect(useCallback(() => loadOnFocus(), []));
  return { ...state, load };
}
