import { startTransition, useEffect, useRef, useState } from 'react';
import { friendlyError } from './friendlyError';

interface SubmissionOptions {
  /**
   * For what a customer waits for: the phone's storage begins before the screen is drawn as busy. Until then only
   * `isRunning` knows of it.
   */
  isUrgent?: boolean;
}

/** A button that saves: one task at a time, busy until it has ended. What the task throws is there to be shown. */
export function useSubmission({ isUrgent = false }: SubmissionOptions = {}) {
  const [state, setState] = useState<{ busy: boolean; error: string | null }>({ busy: false, error: null });
  const running = useRef(false);

  // Not free before the outcome is on the screen: on a slow phone, a press on the old picture would do it all again.
  useEffect(() => {
    running.current = state.busy;
  }, [state]);

  const submit = async (task: () => Promise<unknown>): Promise<void> => {
    if (running.current) return;
    running.current = true;
    const showBusy = () => setState({ busy: true, error: null });
    if (isUrgent) startTransition(showBusy);
    else showBusy();
    try {
      await task();
      setState({ busy: false, error: null });
    } catch (failure) {
      setState({ busy: false, error: friendlyError(failure) });
    }
  };

  const showError = (error: string | null) => setState((shown) => ({ ...shown, error }));
  const isRunning = () => running.current;
  return { ...state, submit, showError, isRunning };
}
