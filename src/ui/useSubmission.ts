import { useEffect, useRef, useState } from 'react';
import { friendlyError } from './friendlyError';

/** A button that saves: one task at a time, busy until it has ended. What the task throws is there to be shown. */
export function useSubmission() {
  const [state, setState] = useState<{ busy: boolean; error: string | null }>({ busy: false, error: null });
  const running = useRef(false);

  // Not free before the outcome is on the screen: on a slow phone, a press on the old picture would do it all again.
  useEffect(() => {
    running.current = state.busy;
  }, [state]);

  const submit = async (task: () => Promise<unknown>): Promise<void> => {
    if (running.current) return;
    running.current = true;
    setState({ busy: true, error: null });
    try {
      await task();
      setState({ busy: false, error: null });
    } catch (failure) {
      setState({ busy: false, error: friendlyError(failure) });
    }
  };

  const showError = (error: string | null) => setState((shown) => ({ ...shown, error }));
  return { ...state, submit, showError };
}
