import { useEffect, useRef, useState } from 'react';
import { inTime, waitInFront } from '@/services/inTime';
import { roundToCents } from '@/services/sales/saleMoney';
import { pullAnew } from '@/sync/pull';
import { useNoStepBack } from './useAskBeforeLeaving';

/** Somebody who has pressed, or a customer who waits, waits no longer than this for a slow line. */
export const LONGEST_WAIT_MS = 4000;

interface Decision {
  businessId: string;
  userId: string;
  /** What is being asked, as text; null while nothing is. */
  question: string | null;
  /** The sum that it is about. */
  sum?: {
    shown: number | undefined;
    read: () => Promise<number | undefined>;
    reload: () => Promise<unknown>;
  };
}

/**
 * Whoever decides about money or stock hears first what others have written. The phone asks for it when a question opens;
 * the press waits for the rest, and without a line goes on all the same.
 *
 * Returns what the press begins with: it resolves to whether the screen still shows the right sum. If it doesn't, it does
 * now, and nothing else may happen until somebody presses again.
 */
export function useNewsFirst({ businessId, userId, question, sum }: Decision): () => Promise<boolean> {
  const news = useRef<Promise<unknown>>(null);
  useEffect(() => {
    if (question === null) return;
    // A pull that runs already may have asked before the others wrote.
    const heard = pullAnew(businessId, userId).catch((failure) => console.warn('[news]', failure));
    news.current = inTime(heard, LONGEST_WAIT_MS);
  }, [question]);

  const [isWaiting, setWaiting] = useState(false);
  useNoStepBack(isWaiting);

  const isStillSo = async () => {
    // Whoever has pressed may put the phone away, where timers stand still and the app may end: it is done before that.
    if (news.current) await inTime(news.current, LONGEST_WAIT_MS, waitInFront);
    if (sum?.shown === undefined) return true;
    const now = await sum.read();
    if (now === undefined || roundToCents(now) === roundToCents(sum.shown)) return true;
    await sum.reload();
    return false;
  };

  return async () => {
    setWaiting(true);
    try {
      return await isStillSo();
    } finally {
      setWaiting(false);
    }
  };
}
