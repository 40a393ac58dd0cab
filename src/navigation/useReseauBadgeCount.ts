import { useIsFocused } from '@react-navigation/native';
import { createContext, useEffect, useEffectEvent, useState } from 'react';
import { getUnreadMessagesCount } from '@/api/conversations';
import { useLatestAnswer } from '@/ui/showAnswer';
import { useTicks } from '@/ui/useTicks';

const PERIOD_MS = 15_000;

/** The same count for the list that lies behind the badge; null elsewhere. */
export const ReseauBadgeCount = createContext<number | null>(null);

/**
 * How many messages wait for the user, as the list behind the badge shows them; what the server doesn't tell is none.
 * Detected opportunities don't count: no way leads to them, so the badge would never go out again.
 */
export function useReseauBadgeCount(): number {
  const [count, setCount] = useState(0);
  const show = useLatestAnswer();
  const refresh = async () => {
    const counted = countUnread();
    show(counted, setCount);
    await counted;
  };
  // Whoever comes back may just have read what an earlier answer still counts.
  const isFocused = useIsFocused();
  const refreshNow = useEffectEvent(refresh);
  useEffect(() => {
    if (isFocused) refreshNow();
  }, [isFocused]);
  useTicks(PERIOD_MS, refresh);
  return count;
}

const countUnread = async (): Promise<number> => (await getUnreadMessagesCount()).data?.unread ?? 0;
