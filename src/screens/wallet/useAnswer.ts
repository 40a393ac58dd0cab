import { useState } from 'react';
import type { ApiResult } from '@/api/client';
import { CONNECTION_FAILED } from '@/api/replies';
import { useLatestAnswer } from '@/ui/showAnswer';

interface Answer<Data> {
  /** The last that was brought. */
  data?: Data;
  /** Why the last question has brought nothing. */
  error: string | null;
  isAsking: boolean;
}

/**
 * What the service says to one question, which `ask` puts, again and again if need be. For money: nothing of an earlier visit
 * is shown, and a failure is told.
 */
export function useAnswer<Data>(question: () => Promise<ApiResult<Data>>) {
  const [answer, setAnswer] = useState<Answer<Data>>({ error: null, isAsking: true });
  const latest = useLatestAnswer();
  const ask = () => {
    setAnswer(({ data }) => ({ data, error: null, isAsking: true }));
    return latest(question(), ({ data, errorMessage = CONNECTION_FAILED }) =>
      setAnswer((known) => ({
        data: data ?? known.data,
        error: data ? null : errorMessage,
        isAsking: false,
      })),
    );
  };
  return { ...answer, ask };
}
