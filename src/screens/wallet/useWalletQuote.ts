import { useEffect, useState } from 'react';
import { CONNECTION_FAILED } from '@/api/replies';
import { getWalletQuote, type WalletQuote } from '@/api/wallet';
import { showAnswer } from '@/ui/showAnswer';

const PAUSE_MS = 350;

interface Answer {
  quote: WalletQuote | null;
  error: string | null;
}

const NONE: Answer = { quote: null, error: null };

/** What the service takes for an amount, asked once it has not changed for a moment; never that of another amount. */
export function useWalletQuote(type: 'deposit' | 'withdrawal', amount: number): Answer & { ask: () => void } {
  const [answer, setAnswer] = useState({ ...NONE, amount: 0 });
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    if (amount === 0) return;
    let drop = () => {};
    const timer = setTimeout(() => {
      drop = showAnswer(getWalletQuote(type, amount), ({ data, errorMessage }) =>
        setAnswer({ amount, quote: data ?? null, error: data ? null : (errorMessage ?? CONNECTION_FAILED) }),
      );
    }, PAUSE_MS);
    return () => {
      clearTimeout(timer);
      drop();
      setAnswer({ ...NONE, amount: 0 });
    };
  }, [type, amount, attempt]);
  return { ...(answer.amount === amount ? answer : NONE), ask: () => setAttempt((count) => count + 1) };
}
