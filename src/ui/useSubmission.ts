import { useEffect, useRef, useState } from 'react';
import { friendlyError } from './friendlyError';

interface SubmissionOptions {
  /** For what a customer waits for: it shows as busy only when it takes long, as drawing that takes time as well. */
  isUrgent?: boolean;
}

/** What ends sooner is felt as the answer to the press. */
const LONG_MS = 400;

/** A button that saves: one task at a time, busy until it has ended. What the task throws is there to be shown. */
export function useSubmission({ isUrgent = false }: SubmissionOptions = {}) {
  const [state, setState] = useState<{ busy: boolean; error: string | null }>({ busy: false, error: null });
  const task = useRef<'none' | 'running' | 'ended'>('none');

  // Not free before the outcome is on the screen: on a slow phone, a press on the old picture would do it all again.
  useEffect(() => {
    if (task.current === 'ended' && !state.busy) task.current = 'none';
  }, [state]);

  const submit = async (work: () => Promise<unknown>): Promise<void> => {
    if (isRunning()) return;
    task.current = 'running';
    const showBusy = () => setState({ busy: true, error: null });
    let timer: ReturnType<typeof setTimeout> | undefined;
    // An error from before goes at once.
    if (isUrgent && !state.error) timer = setTimeout(showBusy, LONG_MS);
    else showBusy();
    let error: string | null = null;
    try {
      await work();
    } catch (failure) {
      error = friendlyError(failure);
    }
    clearTimeout(timer);
    task.current = 'ended';
    setState({ busy: false, error });
  };

  const showError = (error: string | null) => setState((shown) => ({ ...shown, error }));
  const isRunning = () => task.current !== 'none';
  return { ...state, submit, showError, isRunning };
}
