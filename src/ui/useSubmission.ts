import { useState } from 'react';
import { friendlyError } from './friendlyError';
import { useSubmitGuard } from './useSubmitGuard';

/** A button that saves: one task at a time, busy until it has ended. What the task throws is there to be shown. */
export function useSubmission() {
  const [state, setState] = useState<{ busy: boolean; error: string | null }>({ busy: false, error: null });
  const guard = useSubmitGuard();
  const submit = (task: () => Promise<unknown>) =>
    guard(async () => {
      setState({ busy: true, error: null });
      try {
        await task();
        setState({ busy: false, error: null });
      } catch (failure) {
        setState({ busy: false, error: friendlyError(failure) });
      }
    });
  const showError = (error: string | null) => setState((shown) => ({ ...shown, error }));
  return { ...state, submit, showError };
}
